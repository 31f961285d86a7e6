#include "Config/Xml/Wife.h"
#include "Logic/PlayerUser.h"
#include "Logic/Wife/WifeDataManager.h"

static const Wife_gameXml::Head* rules()
{
    constexpr int kHunt = 6;
    return Wife_gameXml::singleton().getHeadByKey(kHunt);
}

void WifeDataManager::initHunt()
{
    using Self = WifeDataManager;
    receive(&Self::onHunting, &Self::onHuntResult, &Self::onMoreHunts);
}

int WifeDataManager::getHuntLeftCount() const
{
    const auto* row = m_state.wives.empty() ? nullptr : rules(); // nobody hunts alone
    return row ? std::max(0, row->Game_Times + m_state.hunt.extra - m_state.hunt.freeUsed) + isPaid(kHunt)
               : 0;
}

int64_t WifeDataManager::getHuntLeftTime() const
{
    const auto* row = rules();
    const int64_t left = GetMainPlayer()->getValue(kAttrHuntEnd) - SSTimer::getServerTime();
    if (left >= 0 || !row || row->Rank_CD <= 0) return std::max<int64_t>(0, left);
    return row->Rank_CD - -left % row->Rank_CD; // of a later period
}

int64_t WifeDataManager::getHuntRankScore() const
{
    return GetMainPlayer()->getValue(kAttrHuntScore);
}

float WifeDataManager::getHuntBonus(int wife) const
{
    const auto* row = WifeXml::singleton().getCellByKey(wife, getWifeImpressionID(wife));
    return 1 + 0.01f * float(row ? row->Shoot_Buff : 0);
}

void WifeDataManager::requestHunting(int wife)
{
    m_huntWith = wife;
    if (isPaid(kHunt)) return tellPlay(kHunt);
    beginPlay(kHunt);
    send(CMSG_WIFE_HUNTING_REQUEST{.wifeId = wife});
}

void WifeDataManager::onHunting(const CMSG_WIFE_HUNTING_RETURN&)
{
    m_owed->plays.erase(kHunt);
    Hunt& hunt = m_state.hunt;
    const auto* row = rules();
    if (hunt.freeUsed < (row ? row->Game_Times : 1))
        ++hunt.freeUsed;
    else
        hunt.extra = std::max(0, hunt.extra - 1);
    ++hunt.total;
    tellPlay(kHunt);
    wifeChanged(0);
}

bool WifeDataManager::requestHuntResult(const HuntScore& score)
{
    const auto* row = rules();
    if (!row || row->Max_Score.size() < 2 || score.score >= row->Max_Score[0]) return false;
    const int mostArrows = row->Arrow_Max, mostFavour = int(row->Max_Score[1]);
    askForReward(score.wife, [=, this] {
        Hunt& hunt = m_state.hunt;
        const int arrows = std::clamp(score.arrows, 0, std::max(0, mostArrows - hunt.rewardsToday));
        hunt.rewardsToday += arrows;
        hunt.scoreSum += score.plainHits;
        send(CMSG_WIFE_HUNTING_RESULT_REQUEST{
            .wifeId = score.wife,
            .plainHits = score.plainHits,
            .score = score.score,
            .impression = std::min(score.favour, mostFavour),
            .bonusPickups = arrows});
    });
    return true;
}

void WifeDataManager::onHuntResult(const CMSG_WIFE_HUNTING_RESULT_RETURN& m)
{
    m_state.hunt.best = std::max(m_state.hunt.best, m.huntScore);
    setImpressionData(m);
    settle(m.wifeId);
    SHuntResult result;
    result.wife = m.wifeId, result.favour = m.impressionGain, result.score = m.shownValue;
    result.items.assign(m.rewards.begin(), m.rewards.end());
    huntRewarded(result);
}

void WifeDataManager::onMoreHunts(const CMSG_SYNC_WIFE_ADD_HUNT_COUNT& m)
{
    m_state.hunt.extra = std::max(0, m.huntExtraCount);
    wifeChanged(0);
}
