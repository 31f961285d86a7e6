/*
 * Derives the stages of two alternating league wars from one timetable, and keeps the player's
 * standing, rewards and battle map data for each. The timetable message stores the dates, enters
 * the event in the activity list and starts a timer that calls nextStage at each change. Stages
 * are computed from server time when asked for, so the timer serves to tell listeners and to fetch
 * new standings. Both managers receive the same messages; where an answer belongs to one war, its
 * handler compares warType with kind.
 */
#include "Logic/Activity/Wars/LeagueWar.h"

#include "Base/DateTime.h"
#include "Config/Text.h"
#include "Config/Xml/LordWar.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/Wars/COverlordActivityManager.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "Logic/Activity/Wars/WarScores.h"
#include "Logic/Bag/Gains.h"
#include "Logic/CGameLogic.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/PlayerUser.h"

using Stage = SOverlordActivityStage;

static const Lord_war_eventXml::Cell* warRules()
{
    // Null when the table is empty; the callers test for it and then do without the limits it
    // sets.
    return Lord_war_eventXml::singleton().getCellByIndex(0);
}

template <class Self>
void LeagueWarManager<Self>::init()
{
    // The type list picks the overload of on for each message, so a new message needs both an
    // overload and an entry here.
    hear<
        CMSG_SYS_LEAGUE_BATTLEFIELD_INFO, CMSG_SYNC_LEAGUE_BATTLEFIELD_ACTION, View, Ranks,
        CMSG_LEAGUE_BATTLEFIELD_SIGNUP_RETURN, CMSG_LEAGUE_BATTLEFIELD_REWARD_CONFIG_RETURN,
        CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_RETURN, MapInfo, CMSG_LEAGUE_BATTLEFIELD_POINT_VIEW_RETURN,
        CMSG_LEAGUE_BATTLE_FIELD_DOMINION_OCCUPY>();
    this->listen(leagues().ownerInfoCame, [this] { askForStanding(); });
    // Empty answers go through the usual handlers, so the pages that wait for ranksCame are told
    // as well.
    this->listen(leagues().left, [this] { // its war is no longer his
        on(View());
        on(Ranks());
        changed();
    });
}
// The body of init stands in this file and not in the header, so it has to be instantiated here
// for both managers.
template class LeagueWarManager<COverlordActivityManager>;
template class LeagueWarManager<OverlordBuffWarManager>;

// When

unsigned LeagueWar::GetOvlerlordActivityId() const
{
    return warRules() ? unsigned(kind == Plain ? warRules()->ActivityId : warRules()->ActivityIdNew) : 0;
}

int64_t LeagueWar::getCycleSec() const // the battles of both wars, and the time for the rewards of each
{
    // The first operand is widened so that the sum and the doubling are done in 64 bits. A battle
    // phase of 100 and a claim time of 50 make a cycle of 300.
    return 2 * (int64_t(m_state.times.battlePhaseTime) + m_state.times.claimTime);
}

EventTimes::Round LeagueWar::getCycle(int64_t time) const
{
    constexpr int64_t kEverSec = int64_t(1) << 38;
    const auto& times = m_state.times;
    const int64_t length = times.roundTime, cycle = getCycleSec(), end = int64_t(times.endTime);
    // An endTime of 0 means no end. The test uses the present and not the time asked about, so
    // after the end no date gives a cycle.
    if (end && SSTimer::getServerTime() >= end) return {}; // until then the last war's rewards can be taken
    // A cycle shorter than its round would make the pause below negative.
    if (length <= 0 || cycle < length || !CGameLogic::singleton().IsFunctionThisVersionOpened(1)) return {};
    // With a cycle of 300, a roundTime of 100 and no gap, the plain war runs from 0 to 100 and
    // again from 300, the other from 150 to 250. Round and pause add up to the cycle, which keeps
    // the two half a cycle apart.
    return EventTimes{
        .begin = int64_t(times.beginTime) + (kind == Plain ? 0 : cycle / 2 + times.roundGap),
        .roundSec = length,
        .pauseSec = cycle - length,
        .beforeSec = kEverSec}
        .at(time);
}

Stage LeagueWar::GetOverlordActivityStage() const
{
    const auto cycle = getCycle();
    // A matching time longer than the round is cut at its end, which leaves no battle.
    const int64_t battle = std::min(cycle.end, cycle.begin + std::max(0, m_state.times.matchTime));
    if (!cycle.isSeen()) return {};
    // Between rounds the cycle is the coming one, so its end less a full cycle is the end of the
    // round before. For a round from 1000 to 1100, a cycle of 300 and a matching time of 20, sign
    // up lasts from 800 to 1000, matching to 1020 and the battle to 1100.
    if (!cycle.isRunning()) return {Stage::SignUp, cycle.end - getCycleSec(), cycle.begin};
    if (SSTimer::getServerTime() < battle) return {Stage::Matching, cycle.begin, battle};
    return {Stage::Battle, battle, cycle.end};
}

EventTimes::Round LeagueWar::getRound() const
{
    const auto cycle = getCycle();
    const Stage stage = GetOverlordActivityStage();
    if (stage.stage == Stage::Closed) return {};
    // The list sees the battle alone as running; sign up and matching are announced. changesAt is
    // cut at endTime, so that the timer also wakes when the whole event closes.
    return {
        .phase = stage.stage == Stage::Battle ? EventPhase::Running : EventPhase::Announced,
        .number = cycle.number,
        .begin = cycle.begin + std::max(0, m_state.times.matchTime),
        .end = cycle.end,
        .changesAt = m_state.times.endTime ? std::min(stage.end, int64_t(m_state.times.endTime)) : stage.end};
}

bool LeagueWar::IsInBattleScene() const
{
    // The visit mark is the same for both wars, so the stage decides whether it is this one.
    return BattleMapVisit::isOn(BattleMapVisit::LeagueWar) && isStage(Stage::Battle);
}

int LeagueWar::getBuffWarType(int64_t time) const
{
    constexpr int kTypes = 4;
    // Rounds count from 0: numbers 0 to 3 give types 1 to 4, and number 4 gives 1 again.
    return kind == Plain ? 0 : int(getCycle(time).number % kTypes) + 1;
}

int LeagueWar::getRewardedType() const
{
    const int type = getBuffWarType();
    // While rewards can be claimed the cycle is already the next one, so the type goes back by one
    // and 1 wraps to 4. The plain war stays at 0.
    return !type || !getClaimEnd() ? type : type > 1 ? type - 1 : 4;
}

std::string LeagueWar::getBuffWarName(int64_t time) const
{
    const auto* buff = Lord_war_event_buffXml::singleton().getCellByKey(getBuffWarType(time));
    return tr(buff ? buff->Map_Name : "elemental_war_subtitle_1");
}

void LeagueWar::on(const CMSG_SYNC_LEAGUE_BATTLEFIELD_ACTION& m)
{
    // Must be read before the new times are stored, since the stage is computed from them.
    const auto before = GetOverlordActivityStage().stage;
    m_state.times = m;
    // getCycleSec adds these two, so a negative one would shorten the cycle and shift every later
    // round.
    for (int32_t* part : {&m_state.times.battlePhaseTime, &m_state.times.claimTime})
        *part = std::max(0, *part);
    // Closed is 0, so the first timetable after a reload does not count as a change of stage.
    if (before && !isStage(before)) stageBegan(); // the dates are others
    auto& events = CActivityManager::singleton();
    // The event leaves the list before any timer or request is set up for it.
    if (isStage(Stage::Closed)) return events.deleteAction(GetOvlerlordActivityId()), changed();
    CActivityManager::SActionInfo event{.activityId = GetOvlerlordActivityId()};
    if (warRules()) {
        event.startNoticeMinutes.assign(
            warRules()->NoticeTimeStart.begin(), warRules()->NoticeTimeStart.end());
        event.endNoticeMinutes.assign(warRules()->NoticeTimeEnd.begin(), warRules()->NoticeTimeEnd.end());
    }
    // The callbacks compute their answers when the list asks, so the entry need not be inserted
    // again at each stage.
    CActivityManager::Owner owner{
        .tips = [this] { return int(canClaimReward()); },
        .round = [this] { return getRound(); },
        .isOpen =
            [this] { // for who fights, and who may sign his league up
                const Stage stage = GetOverlordActivityStage();
                if (stage.stage == Stage::Battle) return LeagueDataManager::singleton().isSelfInLeague();
                // Sign up is put forward in its last three days, and to those who may decide for
                // the league. During matching the result is false.
                return stage.stage == Stage::SignUp && mayDecide() &&
                    stage.end - SSTimer::getServerTime() < 3 * kDaySec;
            },
        .clock = [this]() -> CActivityManager::Clock {
            const int stage = GetOverlordActivityStage().stage;
            return {
                stage == Stage::Battle         ? "lord_war_event_stage4"
                    : stage == Stage::Matching ? "lord_war_event_stage3"
                                               : "lord_war_event_stage1"};
        }};
    // The buff changes with each round, so name and image are looked up for the time that is asked
    // about.
    if (kind == WithBuff) {
        owner.nameValue = [this](int64_t time) { return getBuffWarName(time); };
        owner.image = [this](int64_t time) {
            const auto* buff = Lord_war_event_buffXml::singleton().getCellByKey(getBuffWarType(time));
            return buff ? buff->Activity_Image : "";
        };
    }
    events.insertAction(event, std::move(owner));
    awaitStage();
    askForStanding();
    changed();
}

void LeagueWar::awaitStage()
{
    // Storing the new clock replaces the one set for the former dates.
    m_state.clock = awaitNextPhase({getRound()}, [this] { nextStage(); });
}

void LeagueWar::nextStage()
{
    const Stage stage = GetOverlordActivityStage();
    // The joins are counted for each war, and a new one begins with the matching.
    if (stage.stage == Stage::Matching) m_state.visits = 0;
    // The view is still that of the last battle: matched together with sign up means that the
    // league's fight has just ended, and its final scores are fetched below.
    const bool hasFought = m_state.view.matched && stage.stage == Stage::SignUp;
    awaitStage();
    stageBegan();
    changed();
    if (hasFought) requestOverlordActivityData();
}

void LeagueWar::askForStanding() const
{
    // Outside a running round and the claim time there is no standing to show, so no request is
    // sent.
    if (leagues().isSelfInLeague() && isInShowRank()) requestOverlordActivityData();
}

// The standing

void LeagueWar::on(const View& m)
{
    m_state.view = m;
    // Rewards are claimed during sign up, so the mark is dropped in the other stages.
    if (!isStage(Stage::SignUp)) m_state.view.rewardClaimable = false;
    // Both managers hear the answer, so one of them asks and a second request is spared.
    if (kind == Plain) send(CMSG_LEAGUE_BATTLEFIELD_REWARD_CONFIG_REQUEST{}); // the answer is for both wars
    changed();
}

void LeagueWar::on(const CMSG_LEAGUE_BATTLEFIELD_SIGNUP_RETURN& m)
{
    if (m.warType != kind) return;
    const bool isSignedUp = m.signUp == 1; // the others are refusals
    m_state.view.matched = isSignedUp;
    // The bit is 1 for the plain war and 2 for the other; isSignUp shifts by kind to read it back.
    m_state.view.signUpFlags = uint8_t(isSignedUp ? 1 << kind : 0); // for one war at a time
    changed();
}

bool LeagueWar::mayTakePart() const
{
    if (!leagues().isSelfInLeague() || !m_state.view.conditionMet) return false;
    // The number of members matters for the plain war alone, and without a table it is not tested.
    return kind == WithBuff || !warRules() ||
        int(leagues().getLeague().memberCount) >= warRules()->NeedMemberNum;
}

bool LeagueWar::mayDecide()
{
    constexpr auto kWars = LeagueRight(31);
    return leagues().isSelfInLeague() && leagues().may(kWars);
}

int LeagueWar::getJoinsLeft() const
{
    // visits comes from the server's enterTimes, not from the requests sent here. Three joins with
    // one visit leave 2; more visits than joins give 0.
    return warRules() ? std::max(0, warRules()->JoinTimes - m_state.visits) : 0;
}

SOverlordSoreData LeagueWar::GetOverlordSoreData(Whose whose) const
{
    const View& v = m_state.view;
    const bool isOwn = whose == Personal;
    // The values follow the order of the fields in the struct: score, gap, rank.
    SOverlordSoreData all{
        isOwn ? v.personalScore : v.leagueScore, isOwn ? v.personalScoreGap : v.leagueScoreGap,
        isOwn ? v.personalRank : v.leagueRank};
    const int side = isOwn ? 2 : 1; // a bit of a score's type
    all.items =
        warSources<Lord_war_event_scoreXml>(side, isOwn ? v.personalScoreSources : v.leagueScoreSources);
    return all;
}

std::vector<int64_t> LeagueWar::GetTargetMarkDetail(Whose whose, int kindOfScore) const
{
    // After the battle the view still holds the old scores, so an empty list is passed and nothing
    // counts as earned.
    const bool counts = isStage(Stage::Battle);
    return warMarks<Lord_war_event_scoreXml>(
        kindOfScore, counts ? GetOverlordSoreData(whose).items : std::vector<NumberValue64>());
}

void LeagueWar::requestOverlordRankData()
{
    // Old ranks are cleared first. When no request goes out, the signal comes at once, so a
    // waiting page shows an empty list and does not wait on.
    m_state.ranks = {};
    if (isInShowRank() && leagues().isSelfInLeague())
        send(CMSG_LEAGUE_BATTLEFIELD_RANK_VIEW_REQUEST{});
    else
        ranksCame();
}

void LeagueWar::requestSignUp(bool on) const
{
    send(CMSG_LEAGUE_BATTLEFIELD_SIGNUP_REQUEST{.signUp = on, .warType = uint16_t(kind)});
}

// Rewards

int64_t LeagueWar::getClaimEnd() const
{
    const auto cycle = getCycle();
    // Rewards belong to a finished war: there are none during a round, and round number 0 has no
    // war before it.
    if (!cycle.isSeen() || cycle.isRunning() || !cycle.number) return 0;
    const int64_t end = cycle.begin - getCycleSec() + m_state.times.claimTime;
    return SSTimer::getServerTime() < end ? end : 0;
}

bool LeagueWar::mayLookAtRanks() const
{
    const int stage = GetOverlordActivityStage().stage;
    // In a battle the ranks are for leagues that were matched, and during the matching for nobody.
    return leagues().isSelfInLeague() && stage != Stage::Matching &&
        (stage != Stage::Battle || m_state.view.matched);
}

bool LeagueWar::mayLookAtRewards() const
{
    // After the battle the league also needs a score and an open claim time.
    return mayLookAtRanks() && (isStage(Stage::Battle) || (getClaimEnd() && m_state.view.leagueScore > 0));
}

std::vector<SOverlordGuildRewardRow> LeagueWar::GetOverlordGuildRewardList() const
{
    constexpr int kUsual = 16; // leagues
    constexpr size_t kChoices = 3;
    std::vector<SOverlordGuildRewardRow> rows;
    const auto& told =
        kind == Plain ? m_state.rewards.leagueRewardOptions : m_state.rewards.otherRewardOptions;
    const auto* table = Lord_war_event_rewardXml::singleton().getHeadByKey(getRewardedType());
    if (!table) return rows;
    // Rows that end up without items are left out. The choices sent to the server go by position
    // in this result, so whoever offers them must keep its order.
    for (const auto& [id, row] : table->getDataMap()) { // in the order of the choices that the server reads
        SOverlordGuildRewardRow reward{.score = row->Score};
        // The server's rewards come first. The table's stand in when it told none at all; if it
        // told some but not this row, the row stays empty and is dropped.
        if (const auto found = told.find(uint8_t(row->Id)); found != told.end())
            reward.items = found->second;
        else if (told.empty() && row->ActivityLeague == kUsual)
            for (const auto& item : row->ItemReward)
                reward.items.push_back({item.id, item.count});
        if (reward.items.size() > kChoices) reward.items.resize(kChoices);
        if (!reward.items.empty()) rows.push_back(std::move(reward));
    }
    return rows;
}

LeagueWar::Claim LeagueWar::getClaim() const
{
    const View& v = m_state.view;
    if (!isStage(Stage::SignUp) || v.leagueScore <= 0) return Claim::None;
    // A cleared claim mark means taken just for a player who has scored. One without a score gets
    // Open, but canClaimReward refuses him.
    return v.personalScore > 0 && !v.rewardClaimable ? Claim::Taken : Claim::Open;
}

bool LeagueWar::canClaimReward() const
{
    if (getClaim() != Claim::Open || m_state.view.personalScore < 1) return false;
    if (!leagues().isSelfInLeague() || !getClaimEnd()) return false;
    const auto rewards = GetOverlordGuildRewardList();
    // Reaching the first row is enough, as the further rows need not be claimed.
    return !rewards.empty() && m_state.view.leagueScore >= rewards.front().score;
}

void LeagueWar::on(const CMSG_LEAGUE_BATTLEFIELD_REWARD_CONFIG_RETURN& m)
{
    m_state.rewards = m;
    // The number of tips depends on canClaimReward, which may turn true only now that the rewards
    // are known.
    CActivityManager::singleton().refreshActivityTipNum();
    changed();
}

void LeagueWar::requestClaimGuildReward(const std::vector<uint8_t>& choices)
{
    // Kept until the answer, which brings a result but not the items that were chosen.
    m_state.choices = choices;
    CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_REQUEST request{.warType = uint32_t(kind)};
    request.rewardChoices.assign(choices.begin(), choices.end());
    send(request);
}

void LeagueWar::on(const CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_RETURN& m)
{
    if (int(m.warType) != kind) return;
    // The choices are taken out even on failure, so a later answer cannot announce the same items
    // again.
    const auto choices = std::exchange(m_state.choices, {});
    if (m.result) return showTip({.textId = "msg_event_league_failure"});
    std::vector<NumberValue> items;
    const auto rewards = GetOverlordGuildRewardList();
    for (size_t row = 0; row < std::min(choices.size(), rewards.size()); ++row)
        if (choices[row] < rewards[row].items.size()) items.push_back(rewards[row].items[choices[row]]);
    // Cleared here so that getClaim gives Taken without a new view from the server.
    m_state.view.rewardClaimable = false;
    CActivityManager::singleton().refreshActivityTipNum();
    changed();
    tellGains(items);
}

// The battle map

std::optional<STip> LeagueWar::whyNotEnter() const
{
    const int64_t now = SSTimer::getServerTime(), left = GetOverlordActivityStage().end - now;
    // With kAttrOverlordTime at 1000 and a CdTime of 600, at 1300 there are 300 seconds to wait.
    // Without a table there is no wait.
    const int64_t rest =
        warRules() ? GetMainPlayer()->getValue(kAttrOverlordTime) + warRules()->CdTime - now : 0;
    if (BattleMapVisit::isOn(BattleMapVisit::EmperorWar)) return STip{"lord_war_event_msg_1"};
    if (rest > 0) return STip{"lord_war_event_stage_desc5", {FormateDateTime(unsigned(rest))}};
    if (warRules() && left < warRules()->EndWarZoneTime) return STip{"lord_war_event_msg_10"};
    // Heroes on an expedition stop the player from entering just as they stop him from leaving.
    return whyNotLeave();
}

std::optional<STip> LeagueWar::whyNotLeave()
{
    if (HeroQueueDataManager::singleton().haveExpedition()) return STip{"lord_war_event_msg_11"};
    return {};
}

void LeagueWar::requestEnterBattleField()
{
    // Taken before the request, because the server's new count of visits may follow it.
    // IsFirstJoinBattleField reads the mark once and clears it.
    m_state.isFirstVisit = !m_state.visits;
    send(CMSG_ENTER_LEAGUE_BATTLEFIELD_REQUEST{});
}

void LeagueWar::requestLeaveBattleField() const
{
    // The visit ends at once on the player's side, without waiting for an answer.
    BattleMapVisit::singleton().leaves();
    send(CMSG_EXIT_LEAGUE_BATTLEFIELD_REQUEST{});
}

void LeagueWar::on(const MapInfo& m)
{
    m_state.map = m;
    mapCame();
}

void LeagueWar::on(const CMSG_LEAGUE_BATTLEFIELD_POINT_VIEW_RETURN& m)
{
    m_state.points = m.leaguePoints;
    // Names and banners come from the map as it is at this moment; leagues not found there keep
    // what the message says.
    for (auto& row : m_state.points) // those that signed up are known better
        if (const auto found = m_state.map.signedLeagues.find(row.ownerId);
            found != m_state.map.signedLeagues.end())
            row.bannerId = uint8_t(found->second.bannerId), row.name = found->second.leagueName;
    // Leagues with equal points keep the server's order: 50, 80, 50 becomes 80, then the first 50,
    // then the second.
    std::ranges::stable_sort(m_state.points, std::greater(), &SBattleMapActivityInfo::score);
    pointsCame();
}

MADE_HERE(COverlordActivityManager);
