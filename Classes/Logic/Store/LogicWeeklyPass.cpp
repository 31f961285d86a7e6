/*
 * Keeps the weekly passes: when they run, how far the player has come in them, and which rewards
 * wait. onConfig stores the server's actions and asks for the player's state of those that are
 * seen; the answers fill m_state.passes, which the later returns update in place. Times come from
 * the actions and rules from the tables, so a pass needs both to have a round. Gears are handled
 * as bits throughout, and a reward is ready where the open, untaken and filled bits meet. Changes
 * go out through change(), to listeners and to the event hub.
 */
#include "Logic/Store/LogicWeeklyPass.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Tip.h"

static constexpr int kShopPages[] = {36, 37};

static const Weekly_passXml::Cell* passRow(int pass)
{
    return Weekly_passXml::singleton().getCellByKey(pass);
}

void LogicWeeklyPass::init()
{
    using Self = LogicWeeklyPass;
    receive(
        &Self::onConfig, &Self::onPass, &Self::onOldPass, &Self::onReward, &Self::onDonate, &Self::onPack,
        &Self::onGoldUnlock);
    // The tips depend on whether the bag holds the item to give, so the hub entries of the known
    // passes are renewed when the bag changes.
    listen(ItemManager::singleton().itemsChanged, [this](const auto&, const std::vector<int>&) {
        for (const auto& [pass, action] : m_state.actions)
            if (const auto* row = passRow(pass))
                EventOperationsManager::singleton().change(row->ActivityIDClient);
    });
    constexpr int kNewServerBoxes = 20;
    CActivityManager::singleton().setSpecialCondition(
        kNewServerBoxes, [this] { return isNewSeverActivityEnable(); });
    // The callbacks look up the pass at each call instead of keeping one, because the pass shown
    // on a page changes with the time and with onConfig.
    for (const int page : kShopPages)
        EventOperationsManager::singleton().add(
            page,
            {.round = [this, page] { return getRound(getActivityID(page)); },
             .tips = [this, page] { return getActivityTips(getActivityID(page)); }});
}

EventTimes::Round LogicWeeklyPass::getRound(int pass) const
{
    const auto* action = lookUp(m_state.actions, pass);
    const auto* row = passRow(pass);
    // A pass that the server has not announced, or that has no row in the table, gets a default
    // round.
    if (!action || !row) return {};
    return EventTimes{
        .begin = int64_t(action->beginTime),
        .end = int64_t(action->endTime),
        .beforeSec = row->ShowTime,
        .afterSec = row->ShowTimeEnd}
        .now();
}

int LogicWeeklyPass::getActivityID(int page) const
{
    // If two passes of a page are seen at once, the first in the table's order wins.
    for (const auto* row : Weekly_passXml::singleton().getDataArr())
        if (row->ActivityIDClient == page && getRound(row->Id).isSeen()) return row->Id;
    return 0;
}

bool LogicWeeklyPass::isNewSeverActivityEnable() const
{
    constexpr int kNewServer = 1;
    return std::ranges::any_of(m_state.actions, [this](const auto& action) {
        const auto* row = passRow(action.first);
        return row && row->TypeID == kNewServer && getRound(action.first).isRunning();
    });
}

LogicWeeklyPass::Pass LogicWeeklyPass::getUserInfo(int pass) const
{
    const auto* row = passRow(pass);
    const auto* first = row ? Weekly_pass_lvXml::singleton().getCellByKey(row->LevelExp, 0) : nullptr;
    // Until the server has told of a pass, this stands in for it, with the experience that level 0
    // needs. It is a copy, so changing it does not touch the stored state.
    return lookUp(m_state.passes, pass, Pass{.actionId = pass, .levelExp = first ? first->Exp : 0});
}

// Bit 4 is the free gear and is open in each case; OpenGear says which unlock flags open the other
// two. With OpenGear 3, flag 1 gives 4 | 2 = 6, flag 2 alone gives 4 | 1 = 5, and both give 7.
// With OpenGear 4 the same gears hang on flags 2 and 4.
int LogicWeeklyPass::getOpenGears(int pass) const
{
    const auto* row = passRow(pass);
    const int flags = getUserInfo(pass).unlockFlags;
    switch (row ? row->OpenGear : 0) {
    case 1: return flags & 1 ? 6 : 4;
    case 2: return flags & 2 ? 6 : 4;
    case 3: return 4 | (flags & 1 ? 2 : 0) | (flags & 2 ? 1 : 0);
    case 4: return 4 | (flags & 2 ? 2 : 0) | (flags & 4 ? 1 : 0);
    default: return 4;
    }
}

int LogicWeeklyPass::getUnlock(int pass, size_t gear) const
{
    // Rows go by OpenGear, from 1, and columns by the place in kGears. Values from 0 up are places
    // in the row's Package list. These rows must agree with the cases of getOpenGears, or a
    // purchase would be offered for a gear that it does not open.
    static constexpr int kWays[][3] = {
        {kNothing, kGold, kNothing}, {kNothing, 0, kNothing}, {kNothing, kGold, 0}, {kNothing, 0, 1}};
    const auto* row = passRow(pass);
    const bool isKnown = row && row->OpenGear >= 1 && row->OpenGear <= 4 && gear < std::size(kGears);
    const int way = isKnown ? kWays[row->OpenGear - 1][gear] : kNothing;
    // With OpenGear 4 and one pack in the list, gear 2 asks for pack 1, finds none and becomes
    // kNothing. The test for way >= 0 comes first because kGold, cast to size_t, would look like a
    // place beyond the list.
    return way >= 0 && size_t(way) >= row->Package.size() ? kNothing : way; // nobody sells it
}

bool LogicWeeklyPass::isOffered(int pass, int way) const
{
    if (way == kNothing || !getRound(pass).isRunning()) return false; // what is paid now brings nothing
    // Starts at 1, as gear 0 is the free one.
    for (size_t gear = 1; gear < std::size(kGears); ++gear)
        if (getUnlock(pass, gear) == way) return !(getOpenGears(pass) & kGears[gear]);
    return false;
}

bool LogicWeeklyPass::isAllOpen(int pass) const
{
    // A locked gear that nothing can open does not count. With OpenGear 1, the last gear stays
    // shut for good, yet the pass is all open once flag 1 is set.
    for (size_t gear = 1; gear < std::size(kGears); ++gear)
        if (getUnlock(pass, gear) != kNothing && !(getOpenGears(pass) & kGears[gear])) return false;
    return true;
}

int LogicWeeklyPass::getNextUnlock(int pass) const
{
    if (!getRound(pass).isRunning()) return kNothing; // what is paid now brings nothing
    // Takes the first closed gear, even if there is no way to open it. With OpenGear 1 and open
    // bits 6, that is the last gear, and getUnlock answers kNothing.
    for (size_t gear = 1; gear < std::size(kGears); ++gear)
        if (!(getOpenGears(pass) & kGears[gear])) return getUnlock(pass, gear);
    return kNothing;
}

bool LogicWeeklyPass::isWeeklyPassPackage(int packType)
{
    for (const auto* row : Weekly_passXml::singleton().getDataArr())
        for (const auto& pack : row->Package)
            if (pack.category == packType) return true;
    return false;
}

LogicWeeklyPass::Levels LogicWeeklyPass::getLevels(int pass)
{
    Levels levels;
    const auto* row = passRow(pass);
    if (const auto* rewards = row ? Weekly_pass_rewardXml::singleton().getHeadByKey(row->RewardID) : nullptr)
        for (const auto* level : rewards->getDataArr())
            levels.push_back(level);
    return levels;
}

int LogicWeeklyPass::getTakenGears(int pass, int level) const
{
    const Pass own = getUserInfo(pass);
    const bool isOver = getRound(pass).phase == EventPhase::Over; // what was left has come by mail
    // Once the pass is over, reached levels count as taken in all open gears, so isReady finds
    // nothing there. Levels above the player's still go by the record.
    return isOver && level <= own.level ? getOpenGears(pass) : lookUp(own.takenRewards, level, 0);
}

static int gearsWithGoods(int pass, int level)
{
    const auto* row = passRow(pass);
    const auto* goods = row ? Weekly_pass_rewardXml::singleton().getCellByKey(row->RewardID, level) : nullptr;
    if (!goods) return 0;
    // The bits match kGears, so that isReady can combine them with the open and taken ones.
    return (goods->Gear1.empty() ? 0 : 4) | (goods->Gear2.empty() ? 0 : 2) | (goods->Gear3.empty() ? 0 : 1);
}

bool LogicWeeklyPass::isReady(int pass, int level) const
{
    if (getRound(pass).phase == EventPhase::Announced) return false; // these are the last pass's levels
    // With open bits 6, taken 4 and goods in all three gears, 6 & ~4 & 7 leaves 2: the second gear
    // waits.
    return level <= getUserInfo(pass).level &&
        getOpenGears(pass) & ~getTakenGears(pass, level) & gearsWithGoods(pass, level);
}

int LogicWeeklyPass::countReady(int pass) const
{
    return int(std::ranges::count_if(
        getLevels(pass), [=, this](const auto* level) { return isReady(pass, level->Level); }));
}

int LogicWeeklyPass::getActivityTips(int pass) const
{
    const auto* row = passRow(pass);
    const bool canGive = row && getRound(pass).isRunning() && getUserInfo(pass).level < row->LevelCap &&
        ItemManager::singleton().getItemCount(row->Item) > 0;
    // Being able to give adds 1, however many of the item there are.
    return countReady(pass) + canGive;
}

int64_t LogicWeeklyPass::getMissingExp(int pass) const
{
    const auto* row = passRow(pass);
    const Pass own = getUserInfo(pass);
    // own.exp counts within the current level. At level 2 with 30 experience, a cap of 4 and needs
    // of 100 and 150, the sum is -30 + 100 + 150 = 220. At the cap no need is added and the result
    // is 0.
    int64_t missing = -int64_t(own.exp);
    for (int level = own.level; row && level < row->LevelCap; ++level) {
        const auto* needed = Weekly_pass_lvXml::singleton().getCellByKey(row->LevelExp, level);
        if (!needed) break;
        missing += needed->Exp;
    }
    return std::max<int64_t>(0, missing);
}

void LogicWeeklyPass::requestActivityInfo(int pass) const
{
    if (getRound(pass).phase == EventPhase::Over)
        send(CMSG_SUPERCHAMPIONSHIP_SHOWACTION_REQUEST{.actionId = pass});
    else
        send(CMSG_SUPERCHAMPIONSHIP_ACTION_REQUEST{.actionId = pass});
}

bool LogicWeeklyPass::checkActivityEnable(int pass) const
{
    const auto phase = getRound(pass).phase;
    // A pass that is not among the actions is refused without a tip.
    if (phase != EventPhase::Running && lookUp(m_state.actions, pass))
        showTip({.textId = phase == EventPhase::Announced ? "solomon_tips1" : "weekly_pass_event_over"});
    return phase == EventPhase::Running;
}

void LogicWeeklyPass::requestReward(int pass, int level) const
{
    if (!checkActivityEnable(pass)) return;
    // Level 0 sets takeAll and sends the player's current level in its place.
    send(CMSG_SUPERCHAMPIONSHIP_REWARD_REQUEST{
        .actionId = pass, .takeAll = level == 0, .level = level ? level : getUserInfo(pass).level});
}

void LogicWeeklyPass::requestDonate(int pass, int count, Give how) const
{
    if (count > 0 && checkActivityEnable(pass))
        send(CMSG_SUPERCHAMPIONSHIP_DONATE_REQUEST{
            .actionId = pass, .count = uint32_t(count), .batch = how == Give::Chosen});
}

void LogicWeeklyPass::requestGoldUnlock(int pass) const
{
    if (checkActivityEnable(pass)) send(CMSG_SUPERCHAMPIONSHIP_GOLD_UNLOCK_REQUEST{.actionId = pass});
}

void LogicWeeklyPass::change(int pass)
{
    changed(pass);
    if (const auto* row = passRow(pass)) EventOperationsManager::singleton().change(row->ActivityIDClient);
}

void LogicWeeklyPass::onConfig(const CMSG_SYNC_SUPERCHAMPIONSHIP_CONFIG& m)
{
    const auto before = std::exchange(m_state.actions, {});
    for (const auto& action : m.actions) {
        // Stored before getRound is asked, because getRound reads the action from this map.
        m_state.actions[action.actionId] = action;
        if (getRound(action.actionId).isSeen()) requestActivityInfo(action.actionId);
        change(action.actionId);
    }
    // If passes 1 and 2 were known and 2 and 3 come, the loop above reports 2 and 3, and this one
    // reports 1, whose round is now empty.
    for (const auto& [pass, action] : before)
        if (!m_state.actions.contains(pass)) change(pass); // it is withdrawn
}

void LogicWeeklyPass::onPass(const Pass& m)
{
    m_state.passes[m.actionId] = m;
    change(m.actionId);
}

void LogicWeeklyPass::onOldPass(const CMSG_SUPERCHAMPIONSHIP_SHOWACTION_RETURN& m)
{
    // The taken rewards are left empty. getTakenGears makes up for it when the pass is over, by
    // treating the reached levels as taken.
    m_state.passes[m.actionId] = {
        .actionId = m.actionId,
        .level = m.level,
        .levelExp = m.levelExp,
        .exp = m.exp,
        .unlockFlags = m.unlockFlags};
    change(m.actionId);
}

void LogicWeeklyPass::onReward(const CMSG_SUPERCHAMPIONSHIP_REWARD_RETURN& m)
{
    Pass& own = m_state.passes[m.actionId];
    Gained gained;
    for (const auto* rewards : getLevels(m.actionId)) { // some levels may have none
        const int level = rewards->Level;
        // takeAll covers the levels up to the player's own; otherwise only the level named in the
        // message is handled.
        if (m.takeAll ? level > own.level : level != m.level) continue;
        int& taken = own.takenRewards[level];
        // Only gears that were not yet recorded are told as gains. If 4 was taken and now is 6,
        // taken becomes 6 and fresh is 6 & ~4 = 2. A return that comes twice therefore adds no
        // gains.
        const int now = m.takeAll ? getOpenGears(m.actionId) : m.takenGears,
                  fresh = now & ~std::exchange(taken, taken | now);
        const std::vector<ItemCount>* lists[] = {&rewards->Gear1, &rewards->Gear2, &rewards->Gear3};
        for (size_t gear = 0; gear < std::size(lists); ++gear)
            if (fresh & kGears[gear])
                for (const auto& [id, count] : *lists[gear])
                    gained.push_back({id, count});
    }
    change(m.actionId);
    tellGains(gained);
}

void LogicWeeklyPass::onDonate(const CMSG_SUPERCHAMPIONSHIP_DONATE_RETURN& m)
{
    constexpr int kRefused = 1;
    if (m.result == kRefused) return;
    Pass& own = m_state.passes[m.actionId];
    // A copy, since own is overwritten next and the gain is reckoned from the old level and
    // experience.
    const Pass before = own;
    own.level = m.level, own.exp = m.exp, own.levelExp = m.levelExp;
    change(m.actionId);
    const auto* row = passRow(m.actionId);
    if (!row) return;
    // From level 2 with 30 to level 4 with 20, where levels 2 and 3 need 100 and 150, the gain is
    // 20 - 30 + 100 + 150 = 240.
    int64_t gained = int64_t(m.exp) - before.exp; // and all that the levels between them took
    for (int level = before.level; level < std::min(m.level, row->LevelCap); ++level)
        if (const auto* needed = Weekly_pass_lvXml::singleton().getCellByKey(row->LevelExp, level))
            gained += needed->Exp;
    donated({m.actionId, int(gained), m.critMultiplier, m.level != before.level});
}

void LogicWeeklyPass::onPack(const CMSG_SYNC_SUPERCHAMPIONSHIP_GIFT_ID& m)
{
    // This message carries the whole set of flags and replaces it, while the gold return below
    // only adds its own.
    m_state.passes[m.actionId].unlockFlags = m.unlockFlags;
    change(m.actionId);
}

void LogicWeeklyPass::onGoldUnlock(const CMSG_SUPERCHAMPIONSHIP_GOLD_UNLOCK_RETURN& m)
{
    m_state.passes[m.actionId].unlockFlags |= m.unlockFlags; // a refusal has none
    change(m.actionId);
}

MADE_HERE(LogicWeeklyPass);
