#include "Logic/Bag/LostPrizes.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Logic/ToldAgain.h"
#include "Net/PaidOnce.h"
#include "Net/SentRequests.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/BuildingOperation.h"
#include "Protocol/Events/LuckyBoxMsg.h"
#include "Protocol/Events/LuckyWheelMsg.h"
#include "Protocol/Events/SecretBossMsg.h"
#include "Protocol/Events/SolomonMsg.h"
#include "Protocol/Family/WifeMsg.h"
#include "Protocol/League/LeagueTechMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Social/ChatMsg.h"

void LostPrizes::init()
{
    using Self = LostPrizes;
    receive(
        &Self::onAnswer<CMSG_WHEEL_TURN_RETURN>, &Self::onAnswer<CMSG_LUCKY_TURNTABLE_TURN_RETURN>,
        &Self::onAnswer<CMSG_LUCKY_TURNTABLE_TURN_NEW_SERVER_RETURN>,
        &Self::onAnswer<CMSG_SOLOMON_ROLL_DICE_RETURN>, &Self::onAnswer<CMSG_ATTACK_SECRET_BOSS_RETURN>,
        &Self::onAnswer<CMSG_ATTACK_SECRET_BOSS_TEN_RETURN>, &Self::onAnswer<CMSG_WIFE_ANSWER_RETURN>,
        &Self::onAnswer<CMSG_WIFE_PRICK_BUBBLE_NUM_RETURN>, &Self::onAnswer<CMSG_WIFE_WATERING_RETURN>,
        &Self::onAnswer<CMSG_WIFE_DINING_ROOM_NUM_RETURN>, &Self::onAnswer<CMSG_WIFE_BEDROOM_NUM_RETURN>,
        &Self::onAnswer<CMSG_WIFE_CARD_FINISH_RETURN>, &Self::onAnswer<CMSG_WIFE_HUNTING_RESULT_RETURN>,
        &Self::onAnswer<CMSG_WIFE_QUICK_FINISH_DATE_RETURN>, &Self::onAnswer<CMSG_SYSTEM_MESSAGE>);
    listen(SentRequests::singleton().sent, [this](unsigned id, auto&) {
        if (id != CMSG_KEEPLIVE{}.id && id != CMSG_KEEP_LIVE_TEST{}.id) m_askedMs = SSTimer::getTimeCountMS();
    });
    listen(game().loginLeft, [this] { tell(); });
    listen(game().userInfoComplete, [this] { tell(); });
}

static constexpr int kPurse[] = {kAttrGold, kAttrFood, kAttrWood, kAttrIron, kAttrSilver, kAttrSteel};

static std::array<int64_t, 6> purse()
{
    std::array<int64_t, 6> has;
    std::ranges::transform(kPurse, has.begin(), [](int kind) { return GetMainPlayer()->getValue(kind); });
    return has;
}

void LostPrizes::expect()
{
    if (isToldAgain()) return; // the bag is empty until then, and all of it would be a prize
    auto& had = m_had->emplace(SSTimer::getAwakeMS());
    for (const ClientItem* item : ItemManager::singleton().getHaveCountItem())
        had.items[item->id] = item->count;
    had.purse = purse();
}

void LostPrizes::lineBroke()
{
    m_purse = purse();
    if (*m_had) (*m_had)->purse = m_purse; // what came since then was told
    if (SSTimer::getTimeCountMS() - m_askedMs >= SSTimer::kPatienceMs || *m_had) return;
    expect();
    if (*m_had) (*m_had)->inDialog = false; // a reward, a letter's gift, a purchase: most of them are small
}

// An order may have gone with the line: its window has closed, and nothing has changed.
static bool isOrder(const std::string& frame)
{
    static const unsigned kToldOtherwise[] = {
        CMSG_START_MARCH{}.id, CMSG_START_BUILDUP{}.id, CMSG_LEAGUE_SCIENCE_DONATE_NEW_REQUEST{}.id,
        CMSG_DO_LEAGUE_DONATE_CRIT_NEW_REQUEST{}.id, CMSG_CHAT_SEND{}.id};
    CMsg request;
    if (!request.Create(frame.data(), uint16_t(frame.size()))) return false;
    CMSG_BUILDING_OPERAT_REQUEST work;
    const bool isHarvest = request.id() == work.id && getData(work, request.GetBuf()) &&
        BuildingOperation(work.operation) == BuildingOperation::Collect; // it is brought in by itself
    return !isHarvest && !std::ranges::count(kToldOtherwise, request.id());
}

void LostPrizes::tell()
{
    if (game().getGameState() == E_Game_State::Entering) return; // once the city can be seen
    constexpr int64_t kLongestMs = 120'000; // that a login takes; else the server has refused without a word
    const auto had = std::exchange(*m_had, {});
    bool isKnown = false;
    told(isKnown);
    if (isKnown) return void(PaidOnce::singleton().takeLost());
    GainList items;
    std::vector<NumberValue64> resources;
    bool isPaid = false; // what has taken something was heard, and he sees what has come of it
    if (had && SSTimer::getAwakeMS() - had->sinceMs <= kLongestMs) {
        for (const ClientItem* item : ItemManager::singleton().getHaveCountItem())
            if (const int more = item->count - lookUp(had->items, item->id, 0); more > 0)
                items.push_back({item->id, more});
        isPaid = std::ranges::any_of(had->items, [](const auto& item) {
            return ItemManager::singleton().getItemCount(item.first) < item.second;
        });
        for (size_t i = 0; i < std::size(kPurse); ++i)
            if (const int64_t more = purse()[i] - had->purse[i]; more > 0)
                resources.push_back({kPurse[i], more});
    }
    if (!items.empty() || !resources.empty()) {
        PaidOnce::singleton().takeLost();
        came(items);
        return tellGains(items, resources, had->inDialog);
    }
    constexpr int kAgainMs = 1000; // a second tap may give the order anew, now that there is a line
    m_lost = DelayCaller::create([this, isPaid] {
        const auto lost = std::ranges::count_if(PaidOnce::singleton().takeLost(), isOrder);
        if (lost > (isPaid || !std::ranges::equal(purse(), m_purse, std::ranges::greater_equal())))
            showTip({.textId = "order_no_answer"});
    });
    m_lost->start(kAgainMs);
}

MADE_HERE(LostPrizes);
