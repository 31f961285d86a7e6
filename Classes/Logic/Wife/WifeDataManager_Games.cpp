#include "Config/Xml/Wife.h"
#include "Engine/Core/KeyValueStore.h"
#include "Logic/PlayerUser.h"
#include "Logic/Wife/WifeDataManager.h"
#include "Net/Taps.h"

#include <numeric>

static constexpr int kScheduleType = 1;
enum GameCount : uint8_t { kStartGame = 1, kDinner }; // what is counted for ever

static int playsToday(const WifeInfo& wife)
{
    return std::accumulate(wife.playCounts.begin(), wife.playCounts.end(), 0, [](int sum, const auto& entry) {
        return sum + entry.second;
    });
}

int WifeDataManager::getPlayGameGoldNum(int wife) const
{
    const auto* known = getWifeInfoByID(wife);
    const auto prices = Wife_game_refreshXml::singleton().getDataArr();
    if (!known || playsToday(*known) <= 0 || prices.empty() || isPaid(wife)) return 0;
    int next = 1; // of the paid ones
    for (const auto& [id, other] : m_state.wives)
        next += std::max(playsToday(other) - 1, 0);
    const auto* price = Wife_game_refreshXml::singleton().getCellByKey(next);
    return (price ? price : prices[prices.size() - 1])->CostNew;
}

int WifeDataManager::getLoveLevel(int wife)
{
    if (const auto* row = WifeXml::singleton().getHeadByKey(wife))
        for (const auto* level : row->getDataArr())
            if (level->Unlock_love) return level->Level;
    return 0;
}

bool WifeDataManager::isGameOpen(int wife) const
{
    return getPlaceNow(wife) != kParlour || getWifeImpressionID(wife) >= getLoveLevel(wife);
}

bool WifeDataManager::isGameFree(int wife) const
{
    return getWifeInfoByID(wife) && !getPlayGameLock() && isGameOpen(wife) && !getPlayGameGoldNum(wife);
}

int WifeDataManager::getCanFreePlayGameCheckAllWife() const
{
    return int(
        std::ranges::count_if(m_state.wives, [this](const auto& wife) { return isGameFree(wife.first); }));
}

// What he has asked for

void WifeDataManager::initGames()
{
    using Self = WifeDataManager;
    receive(
        &Self::onGameStarted, &Self::onGamePaid, &Self::onBubbles, &Self::onWatered, &Self::onDined,
        &Self::onPillows, &Self::onCard, &Self::onWifeCardFinishReturn);
    auto& game = CGameLogic::singleton();
    listen(game.loginLeft, [this, &game] {
        if (game.getGameState() == E_Game_State::Entering) return; // it comes again
        for (const auto& [id, wife] : m_state.wives)
            if (isPaid(id)) m_owed->plays.insert(id);
        if (isPaid(kHunt)) m_owed->plays.insert(kHunt);
        askAgain();
    });
    listen(reconnected, [this, &game] {
        if (game.getGameState() != E_Game_State::Entering) askAgain(); // else once the city can be seen
    });
}

int WifeDataManager::countPlays(int wife) const
{
    const auto* known = getWifeInfoByID(wife);
    return wife == kHunt ? m_state.hunt.total : known ? playsToday(*known) : 0;
}

WifeDataManager::Owed::Count WifeDataManager::countResults(int wife) const
{
    const auto* known = getWifeInfoByID(wife);
    return {known ? known->todayImpression : 0, m_state.hunt.scoreSum + m_state.hunt.rewardsToday};
}

void WifeDataManager::beginPlay(int wife)
{
    m_owed->plays.insert(wife);
    KeyValueStore::singleton().setInt(paidKey(wife), countPlays(wife) + 1);
}

std::string WifeDataManager::paidKey(int wife)
{
    return "wife-game-" + std::to_string(wife) + '-' + std::to_string(GetMainPlayer()->getQoxID());
}

bool WifeDataManager::isPaid(int wife) const
{
    const int plays = countPlays(wife); // with the next plan they are counted anew, and all are free
    return plays && KeyValueStore::singleton().getInt(paidKey(wife)) == plays;
}

void WifeDataManager::endPlay(int wife)
{
    KeyValueStore::singleton().remove(paidKey(wife));
    wifeChanged(wife);
}

void WifeDataManager::tellPlay(int wife)
{
    wife == kHunt ? huntStarted(m_huntWith) : gameStarted(wife);
}

void WifeDataManager::askForReward(int wife, std::function<void()> ask)
{
    const bool isAsked = !Taps::singleton().isLineAway(); // else `askAgain` does it
    m_owed->results.push_back({wife, countResults(wife), ask, isAsked});
    if (isAsked) ask();
}

void WifeDataManager::settle(int wife)
{
    auto& results = m_owed->results;
    const auto first = std::ranges::find(results, wife, &Owed::Result::wife);
    if (first == results.end()) return;
    results.erase(first);
    for (auto& result : results)
        if (result.wife == wife) result.before = countResults(wife);
}

void WifeDataManager::askAgain()
{
    const Owed before = std::exchange(*m_owed, {});
    for (const int wife : before.plays)
        if (isPaid(wife)) tellPlay(wife);
    std::map<int, int> rewarded; // by wife: the server has counted it, only its answer was lost
    for (const auto& result : before.results)
        if (const auto now = countResults(result.wife);
            result.isAsked && (now.favour > result.before.favour || now.hunted > result.before.hunted))
            rewarded[result.wife] = std::max(0, now.favour - result.before.favour);
        else
            askForReward(result.wife, result.ask);
    for (const auto& [wife, favour] : rewarded)
        gameRewarded({.wife = wife, .favour = favour});
}

void WifeDataManager::requestPlay(int wife)
{
    if (isPaid(wife)) return tellPlay(wife);
    beginPlay(wife);
    if (getPlayGameGoldNum(wife) > 0)
        send(CMSG_WIFE_GOLD_ADD_COUNT_NEW_REQUEST{.wifeId = wife, .scheduleType = kScheduleType});
    else
        send(CMSG_WIFE_START_GAME_REQUEST{.wifeId = wife, .scheduleType = kScheduleType});
}

void WifeDataManager::countGame(int wife)
{
    m_owed->plays.erase(wife);
    if (auto* known = lookUp(m_state.wives, wife)) {
        ++known->playCounts[kScheduleType];
        ++known->gameCounts[kStartGame];
    }
    tellPlay(wife);
    wifeChanged(wife);
}

// Their rewards

void WifeDataManager::requestPickBubble(int wife, int score)
{
    askForReward(
        wife, [=, this] { send(CMSG_WIFE_PRICK_BUBBLE_NUM_REQUEST{.wifeId = wife, .count = score}); });
}

void WifeDataManager::requestWatering(int wife)
{
    askForReward(wife, [=, this] { send(CMSG_WIFE_WATERING_REQUEST{.wifeId = wife}); });
}

void WifeDataManager::requestDining(int wife, int plates)
{
    askForReward(
        wife, [=, this] { send(CMSG_WIFE_DINING_ROOM_NUM_REQUEST{.wifeId = wife, .count = plates}); });
}

void WifeDataManager::requestBedroom(int wife, int hits)
{
    askForReward(wife, [=, this] { send(CMSG_WIFE_BEDROOM_NUM_REQUEST{.wifeId = wife, .count = hits}); });
}

void WifeDataManager::requestChooseCard(int wife, int card, Turn turn)
{
    askForReward(wife, [=, this] {
        send(CMSG_WIFE_CHOOSE_CARD_REQUEST{.wifeId = wife, .card = uint8_t(card), .turn = turn});
    });
}

void WifeDataManager::requestCardTimeout(int wife)
{
    askForReward(wife, [=, this] { send(CMSG_WIFE_CHOOSE_CARD_TIMEOUT_REQUEST{.wifeId = wife}); });
}

void WifeDataManager::reward(const auto& m)
{
    setImpressionData(m);
    settle(m.wifeId);
    SGameReward reward{m.wifeId, m.impressionGain, {m.rewards.begin(), m.rewards.end()}};
    if constexpr (requires { m.extraRewards; })
        reward.items.insert(reward.items.end(), m.extraRewards.begin(), m.extraRewards.end());
    gameRewarded(reward);
}

void WifeDataManager::onBubbles(const CMSG_WIFE_PRICK_BUBBLE_NUM_RETURN& m)
{
    ++m_state.seed;
    reward(m);
}

void WifeDataManager::onWatered(const CMSG_WIFE_WATERING_RETURN& m)
{
    reward(m);
}

void WifeDataManager::onDined(const CMSG_WIFE_DINING_ROOM_NUM_RETURN& m)
{
    if (auto* known = lookUp(m_state.wives, m.wifeId)) ++known->gameCounts[kDinner];
    reward(m);
}

void WifeDataManager::onPillows(const CMSG_WIFE_BEDROOM_NUM_RETURN& m)
{
    reward(m);
}

void WifeDataManager::onCard(const CMSG_WIFE_CHOOSE_CARD_RETURN& m)
{
    if (const auto& results = m_owed->results; !results.empty()) settle(results[0].wife);
    cardChosen(m);
}

void WifeDataManager::onWifeCardFinishReturn(const CMSG_WIFE_CARD_FINISH_RETURN& m)
{
    auto* known = lookUp(m_state.wives, m.wifeId);
    if (known && (m.result == 1 || m.result == 4)) ++known->cardWinCount;
    reward(m);
}
