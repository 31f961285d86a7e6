/*
 * Works out the timetable of the war and keeps what the server has told about it. The stage is not
 * stored: it is derived from the config message, the first row of the rules and the server's clock
 * whenever it is asked for. A timer set to the end of the stage drops what the next one makes
 * stale and has the config sent again; unless the war is closed, its arrival asks for the player's
 * signup. Handlers of replies write to m_state before they signal the change, so listeners can
 * read the new values through the getters.
 */
#include "Logic/Empire/CEmperorWarActivityManager.h"

#include "Base/Format.h"
#include "Config/Xml/EmperorWar.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/Wars/WarScores.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/Map/KingdomMap.h"

using Stage = SEmperorWarActivityStage;

// Null when the table has no row. getCycle() then yields nothing and the stage is Closed, which is
// why onConfig() can use the rules unchecked in the other stages.
static const World_champion_eventXml::Cell* rules()
{
    return World_champion_eventXml::singleton().getCellByIndex(0);
}

void CEmperorWarActivityManager::init()
{
    using Self = CEmperorWarActivityManager;
    receive(
        &Self::onConfig, &Self::onSystemInfo, &Self::onChatHonour, &Self::onSignup, &Self::onSignedUp,
        &Self::onView, &Self::onScores, &Self::onPlayerRanks, &Self::onGroupRanks);
    initGroups();
    initOffices();
    listen(
        KingdomMap::singleton().serverChanged,
        [this] { // from the city the way there leads over the own kingdom
            const bool isThere = KingdomMap::singleton().getCurrentServer() == kBattleMap;
            // The permission ends only on a step from the battle map to another one. Home, own
            // kingdom, battle map: isLookedAt is false, false, then true, and mayLookOn stays. The
            // next step away finds true and takes it back.
            if (std::exchange(m_state.isLookedAt, isThere) && !isThere) m_state.mayLookOn = false;
        });
}

// When

unsigned CEmperorWarActivityManager::GetEmperorActivityId()
{
    return rules() ? unsigned(rules()->ActivityId) : 0;
}

int CEmperorWarActivityManager::getPreparationSec()
{
    return rules() ? rules()->WarZonePrepareTime : 0;
}

// Each cycle begins a while later than the one before, until that starts anew after some of them.
std::optional<CEmperorWarActivityManager::Cycle> CEmperorWarActivityManager::getCycle() const
{
    constexpr int kFeature = 2;
    const auto& config = m_state.config;
    const int64_t now = SSTimer::getServerTime(), first = int64_t(config.firstRoundTime);
    const int64_t period = int64_t(config.cyclePartA) + config.cyclePartB;
    // The period divides below, so 0 must not get past this test.
    if (!rules() || period <= 0 || now >= int64_t(config.endTime) ||
        !CGameLogic::singleton().IsFunctionThisVersionOpened(kFeature))
        return {};
    // With 3 rotation rounds and a step of 3600, cycles 0, 1, 2 and 3 are shifted by 0, 3600, 7200
    // and 0 seconds. Without rounds there is no shift, which also avoids a remainder by 0.
    const auto at = [&](int64_t number) {
        const int64_t shift =
            config.rotationRounds ? number % config.rotationRounds * config.rotationStep : 0;
        const int64_t begin = first + number * period + shift, matching = begin - config.signupLead;
        // Take begin 10000, signupLead 500, registration 2000, preparation 300 and battleLength
        // 4000: signup is at 7500, matching at 9500, battle at 10300 and end at 14000. The length
        // counts from begin, so the fight itself lasts 3700.
        return Cycle{
            matching - rules()->TegistrationTime, matching, begin + rules()->WarZonePrepareTime,
            begin + config.battleLength};
    };
    // Before the first round the quotient is 0 or negative, and cycle 0 is meant. Once the battle
    // of a cycle has ended, the pause after it already belongs to the next cycle.
    const int64_t number = std::max<int64_t>(0, (now - first) / period);
    const Cycle cycle = at(number);
    return now < cycle.end ? cycle : at(number + 1);
}

Stage CEmperorWarActivityManager::GetActivityStage() const
{
    const auto cycle = getCycle();
    const int64_t now = SSTimer::getServerTime();
    if (!cycle) return {};
    // The latest part is tested first, since a later time also passes the earlier tests. The
    // second in which a part ends belongs to the part that follows.
    if (now >= cycle->battle) return {Stage::Battle, cycle->battle, cycle->end};
    if (now >= cycle->matching) return {Stage::Matching, cycle->matching, cycle->battle};
    if (now >= cycle->signup) return {Stage::Apply, cycle->signup, cycle->matching};
    return {Stage::Cooling, now, cycle->signup};
}

EventTimes::Round CEmperorWarActivityManager::getRound() const
{
    const auto cycle = getCycle();
    if (!cycle) return {};
    const Stage stage = GetActivityStage();
    return {
        .phase = stage.stage == Stage::Battle ? EventPhase::Running : EventPhase::Announced,
        .begin = cycle->battle,
        .end = cycle->end,
        .changesAt = stage.end};
}

void CEmperorWarActivityManager::onConfig(const CMSG_SYNC_WORLD_BATTLE_ACTION_CONFIG& m)
{
    // Must be read before the config is replaced, because the stage is computed from it.
    const Stage before = GetActivityStage();
    m_state.config = m;
    awaitStage();
    if (before.stage && before.stage != GetActivityStage().stage) { // the dates are others
        if (IsInViewStatus()) viewEnded();
        stageBegan();
    }
    auto& events = CActivityManager::singleton();
    if (isStage(Stage::Closed)) {
        events.deleteAction(GetEmperorActivityId());
    } else {
        events.insertAction(
            {.activityId = GetEmperorActivityId(),
             .startNoticeMinutes = {rules()->NoticeTimeStart.begin(), rules()->NoticeTimeStart.end()},
             .endNoticeMinutes = {rules()->NoticeTimeEnd.begin(), rules()->NoticeTimeEnd.end()}},
            CActivityManager::Owner{
                .tips = [this] { return int(IsRegisterAndNotJoinForce()); },
                .round = [this] { return getRound(); },
                .clock = [this]() -> CActivityManager::Clock {
                    // Apply, Matching and Battle are 2, 3 and 4, so the text ids end in 1, 2 and
                    // 3. The order of the enum therefore matters here.
                    const int stage = GetActivityStage().stage;
                    if (stage == Stage::Cooling) return {}; // it begins later
                    return {"champion_war_event_stage" + std::to_string(stage - 1)};
                },
                .isGreat = true});
        requestWorldBattleSignupCondition();
    }
    changed();
}

void CEmperorWarActivityManager::awaitStage()
{
    // The callback sets the timer for the stage that has just begun before it does that stage's
    // work, so the chain goes on from stage to stage.
    m_state.clock = awaitNextPhase({{.changesAt = GetActivityStage().end}}, [this] {
        awaitStage();
        beginStage();
    });
}

void CEmperorWarActivityManager::beginStage()
{
    constexpr int kServerNeedsMs = 1000;
    const Stage stage = GetActivityStage();
    m_state.visits = 0;
    // Matching falls through both branches: signup, groups and members are still needed for the
    // battle to come.
    if (stage.stage == Stage::Battle) {
        m_state.ownOffice = 0; // others are fought for
        m_state.chatHonour = 0;
        officesChanged();
    } else if (stage.stage != Stage::Matching) { // a battle is over
        // Listeners hear this while the scores and groups of the ended battle are still there;
        // they are cleared just below.
        if (IsInViewStatus()) viewEnded();
        m_state.signup = {};
        m_state.groups.clear(), m_state.members.clear();
        m_state.playerRanks.clear(), m_state.groupRanks.clear(), m_state.scores = {};
    }
    // The reply runs onConfig(), which enters the event in the list anew and then asks for the
    // signup that was cleared above.
    m_state.ask = DelayCaller::create([this] {
        isStage(Stage::Closed) ? CActivityManager::singleton().deleteAction(GetEmperorActivityId())
                               : requestWorldBattleActionConfig(); // the player's part in it follows
    });
    m_state.ask->start(kServerNeedsMs);
    stageBegan();
    tellChange();
}

// The red dot counts a player who has signed up but has no group, so this is used where signup or
// group may have changed, and changed() alone elsewhere.
void CEmperorWarActivityManager::tellChange()
{
    changed();
    CActivityManager::singleton().refreshActivityTipNum(); // its red dot
}

// The player's part in it

void CEmperorWarActivityManager::onSystemInfo(const CMSG_WORLD_BATTLEFIELD_SYS_INFO& m)
{
    m_state.visits = m.enterTimes;
    m_state.nextSignup = int64_t(m.nextSignupTime);
    m_state.ownOffice = m.playerOfficialId;
    officesChanged();
    changed();
}

void CEmperorWarActivityManager::onSignup(const Signup& m)
{
    m_state.signup = m;
    tellChange();
}

void CEmperorWarActivityManager::onSignedUp(const CMSG_WORLD_BATTLE_NEW_SIGN_UP_RETURN& m)
{
    // Here 1 means success, unlike the other replies, where a result of 0 does.
    constexpr uint8_t kSignedUp = 1;
    if (m.result == kSignedUp) {
        m_state.signup.signedUp = true;
        m_state.signup.ownGroup = m.ownGroup;
        m_state.signup.groupMemberCount = m.ownGroup.memberCount;
    }
    tellChange();
}

// Without rules nothing is met. Places are met only below the maximum: with a MaxNum of 100, 99
// taken still leaves one and 100 none.
CEmperorWarActivityManager::SCondition CEmperorWarActivityManager::getCondition(Condition condition) const
{
    if (!rules()) return {};
    if (condition == kCastle) {
        const int level = CBuildingDataManager::singleton().getHighestLvl(BuildingType::kCastle);
        return {level >= rules()->NeedCastleLv, level, rules()->NeedCastleLv};
    }
    if (condition == kPlaces) {
        const int64_t taken = m_state.signup.groupMemberCount;
        return {taken < rules()->MaxNum, taken, rules()->MaxNum};
    }
    const int64_t tickets = ItemManager::singleton().getItemCount(rules()->Claim);
    return {tickets > 0, tickets, 1};
}

std::optional<STip> CEmperorWarActivityManager::whyNotSignUp() const
{
    // No time told, or one that has passed, gives a value below 1 and so no obstacle. With 60
    // seconds left the tip shows these as a clock text.
    const int64_t left = m_state.nextSignup - SSTimer::getServerTime();
    if (left < 1) return {};
    return STip{.textId = "champion_war_event_sign_tip", .values = {clockText(left)}};
}

// Measured to the end of the current stage. With an EndWarZoneTime of 600, 600 seconds left are
// still enough and 599 are not.
bool CEmperorWarActivityManager::isTooLate() const // for another fight
{
    return rules() && GetActivityStage().end - SSTimer::getServerTime() < rules()->EndWarZoneTime;
}

// The first reason found is the one shown, so the order decides which tip the player sees.
std::optional<STip> CEmperorWarActivityManager::whyNotEnter() const
{
    if (BattleMapVisit::isOn(BattleMapVisit::LeagueWar)) return STip{.textId = "lord_war_event_msg_1"};
    if (isTooLate()) return STip{.textId = "champion_war_event_warzone_info_2"};
    if (HeroQueueDataManager::singleton().haveExpedition()) return STip{.textId = "lord_war_event_msg_11"};
    return {};
}

// Troops on an expedition are no obstacle here, in contrast to whyNotEnter().
std::optional<STip> CEmperorWarActivityManager::whyNotView() const
{
    if (BattleMapVisit::isOn(BattleMapVisit::LeagueWar)) return STip{.textId = "lord_war_event_msg_1"};
    if (isTooLate()) return STip{.textId = "lord_war_event_msg_10"};
    return {};
}

std::optional<STip> CEmperorWarActivityManager::whyNotLeave() const
{
    if (!HeroQueueDataManager::singleton().haveExpedition()) return {};
    return STip{.textId = "map_move_city_limit_note_1"};
}

bool CEmperorWarActivityManager::IsInBattleScene() const
{
    return BattleMapVisit::isOn(BattleMapVisit::EmperorWar);
}

bool CEmperorWarActivityManager::IsInViewStatus() const
{
    const KingdomMap& map = KingdomMap::singleton();
    return m_state.mayLookOn && map.isWatched() && map.getCurrentServer() == kBattleMap;
}

void CEmperorWarActivityManager::requestLeaveBattleField() const
{
    BattleMapVisit::singleton().leaves();
    send(CMSG_WORLD_BATTLE_EXIT_REQUEST{});
}

void CEmperorWarActivityManager::onView(const CMSG_WORLD_BATTLE_ENTER_VIEW_RETURN& m)
{
    // The stage is checked again on arrival, because the battle may have ended while the request
    // was under way.
    const bool runs = isStage(Stage::Battle);
    if (m.result || !runs) {
        showTip({.textId = runs ? "champion_war_event_warzone_info_1" : "champion_war_event_warzone_info_3"});
    } else {
        m_state.mayLookOn = true;
        m_state.isLookedAt = false; // he is on the way: an earlier visit counts no more
        viewBegan();
    }
    changed();
}

// Places and scores

void CEmperorWarActivityManager::onPlayerRanks(const CMSG_WORLD_BATTLE_PLAYER_RANK_RETURN& m)
{
    m_state.playerRanks = m.ranks;
    ranksCame();
}

void CEmperorWarActivityManager::onGroupRanks(const CMSG_WORLD_BATTLE_GROUP_RANK_RETURN& m)
{
    m_state.groupRanks = m.ranks;
    ranksCame();
}

// Points into m_state.groupRanks, so it must not be kept beyond the next ranking or change of
// stage. Null when the group is not ranked.
const SWorldBattleRankInfo* CEmperorWarActivityManager::GetGroupScoreRankInfo(uint64_t group) const
{
    const auto found = std::ranges::find(m_state.groupRanks, group, &SWorldBattleRankInfo::id);
    return found == m_state.groupRanks.end() ? nullptr : &*found;
}

int64_t CEmperorWarActivityManager::GetPersonScore(uint64_t player) const
{
    // A player without a place counts as 0 points, which puts him last among equals in rank when
    // members are sorted.
    const auto found = std::ranges::find(m_state.playerRanks, player, &SWorldBattleRankInfo::id);
    return found == m_state.playerRanks.end() ? 0 : found->score;
}

void CEmperorWarActivityManager::onScores(const CMSG_WORLD_BATTLE_ACTION_DETAIL_RETURN& m)
{
    m_state.scores = m;
    scoresCame();
}

static int bitOf(CEmperorWarActivityManager::Whose whose) // in the types of the scores
{
    // Two separate bits, so that a type of 1 + 2 = 3 can name both.
    return whose == CEmperorWarActivityManager::Group ? 1 : 2;
}

SEmperorWarSoreData CEmperorWarActivityManager::GetSoreData(Whose whose) const
{
    const auto& told = m_state.scores;
    const bool isGroup = whose == Group;
    SEmperorWarSoreData all{
        isGroup ? told.groupScore : told.personalScore, int64_t(isGroup ? told.groupGap : told.personalGap),
        isGroup ? told.groupRank : told.personalRank};
    // One message carries both halves; whose picks the same half for the sums and for the sources,
    // which are then matched to the rows of the table.
    all.items = warSources<World_champion_event_scoreXml>(
        bitOf(whose), isGroup ? told.groupSources : told.personalSources);
    return all;
}

std::vector<int64_t> CEmperorWarActivityManager::GetTargetMarkDetail(Whose whose, int kindOfScore) const
{
    const bool counts = isStage(Stage::Battle);
    // Outside the battle an empty list goes in, so scores still held from before do not count as
    // earned.
    return warMarks<World_champion_event_scoreXml>(
        kindOfScore, counts ? GetSoreData(whose).items : std::vector<NumberValue64>());
}

int CEmperorWarActivityManager::getTargetMarkLimit(Whose whose, int kindOfScore) const
{
    const auto* row = World_champion_event_scoreXml::singleton().getHeadByKey(kindOfScore);
    // An unknown kind, and one that does not count for this side, both give 0.
    return row && countsFor(row->ClientScoreType, bitOf(whose)) ? row->MaxMark : 0;
}

MADE_HERE(CEmperorWarActivityManager);
