#include "UI/Competition/BlackKnightActivityScreens.h"

#include "Base/Format.h"
#include "Config/Xml/Knight.h"
#include "Logic/Activity/Wars/CBlackKnightActivityManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Competition/WarCells.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Rewards/RewardItems.h"

using Knights = CBlackKnightActivityManager;

// The best

void BlackKnightActivityRankUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "m_pTextNullTip", "Text_NoLeagueTip", "m_pTextAct_title_1_t2",
        "m_pTextAct_title_2_t2");
    listen(knights().ranksCame, [this] { showRanks(); });
    listen(knights().detailCame, [this] { showRanks(); });
}

void BlackKnightActivityRankUI::initControls()
{
    m_tabs.choose(0);
    askServer(*this, [this] {
        knights().requestBlackKnightData();
        for (const auto whose : {Knights::League, Knights::Personal})
            knights().requestRanks(whose);
        ui.await<CMSG_KNIGHT_ACTION_PLAYER_RANK_RETURN>("m_pPanelRanks"); // the last answer
    });
}

static SRankRow toRow(const SKnightActionRankData& data)
{
    SRankRow row;
    row.id = uint64_t(data.id), row.iconId = data.iconId, row.serverId = data.serverId;
    row.name = data.name, row.value = data.score, row.rank = data.rank + 1;
    if (!data.leagueName.empty()) row.leagueText = getNameWithLeague(data.leagueShortName, data.leagueName);
    return row;
}

static SRankRow ownRow(Knights::Whose whose) // of who is not among the best
{
    const auto& league = leagues().getLeague();
    const bool isLeague = whose == Knights::League;
    return toRow(
        {.id = int64_t(isLeague ? league.leagueId : uint64_t(GetMainPlayer()->getQoxID())),
         .rank = -1,
         .serverId = GetMainPlayer()->getServerId(),
         .score = knights().getScore(whose),
         .name = isLeague ? league.leaderName : GetMainPlayer()->getName(),
         .leagueShortName = league.shortName,
         .leagueName = league.leagueName,
         .iconId = int32_t(isLeague ? league.bannerId : uint64_t(GetMainPlayer()->getValue(kAttrPortrait)))});
}

void BlackKnightActivityRankUI::showRanks()
{
    const auto whose = m_tabs.current() == 1 ? Knights::Personal : Knights::League;
    const int kind = whose == Knights::League ? kRankLeagueKill : kRankKill; // as those lists look
    std::vector<std::pair<int, SRankRow>> rows;
    SRankRow own = ownRow(whose);
    for (const auto& data : knights().getRanks(whose)) {
        rows.emplace_back(kind, toRow(data));
        if (rows.back().second.id == own.id) own = rows.back().second;
    }
    ui.showNone("m_pTextNullTip", rows.empty(), "m_pPanelRanks");
    m_rows.fill(std::move(rows));
    const bool hasOwn = whose == Knights::Personal || leagues().isSelfInLeague();
    Node* holder = ui.find(Name<>("m_pMyPersonInfoNode"));
    ui.showNone("m_pMyPersonInfoNode", hasOwn, "m_pPanelRanks"); // no place before it is told
    ui.show("Text_NoLeagueTip", !hasOwn);
    if (!holder || !hasOwn) return;
    holder->removeAllChildren();
    if (const auto cell = makeCell<RankCell>(RankCell::ECellType::Own)) {
        cell->show({kind, own});
        if (!own.rank)
            cell->ui.text("m_pTextRanknum", "rank_list_myrank_over2"); // in a round, unlike in the kingdom
        holder->addChild(cell);
    }
}

// Rewards

void BlackKnightActivityRewardUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextAct_title_1", "m_pTextAct_title_2", "m_pTextAct_title_3");
    listen(knights().detailCame, [this] { showRewards(); });
}

void BlackKnightActivityRewardUI::initControls()
{
    m_tabs.choose(0);
    askServer(*this, [this] {
        if (!leagues().isSelfInLeague()) return;
        knights().requestBlackKnightData();
        ui.await<Knights::Detail>("m_pValueText");
    });
}

void BlackKnightActivityRewardUI::showRewards()
{
    ui.showNone("m_pValueText", true, "m_pValueText"); // no points before they are told
    m_rewards.clear();
    const auto add = [this](const Stu_Activity_Rank_Mark_Info& row) {
        m_rewards.add<AcitiviRankMarkOrRankUI>(row);
    };
    if (m_tabs.current() == 1) {
        for (const auto* row : Activity_knight_guild_rewardXml::singleton().getDataArr())
            add(rankRow(
                row->Guild_Rank.first, row->Guild_Rank.second - 1, toRewards(row->Guild_Rank_Reward)));
        if (knights().isJoinedLate()) return ui.text("m_pValueText", "activity_220_ui_main_text22");
        ui.text(
            "m_pValueText", "activity_220_ui_reward_text6",
            getFormatCount(knights().getScore(Knights::League)));
    } else if (m_tabs.current() == 2) {
        for (const auto* row : Activity_knight_point_rewardXml::singleton().getDataArr())
            add(rankRow(
                row->Point_Rank.first, row->Point_Rank.second - 1, toRewards(row->Point_Rank_Reward)));
        ui.text(
            "m_pValueText", "activity_220_ui_reward_text7",
            getFormatCount(knights().getScore(Knights::Personal)));
    } else {
        const auto waves = Activity_knight_number_rewardXml::singleton().getDataArr();
        for (size_t i = waves.size(); i-- > 0;) { // the most waves first
            const auto [first, end] = waves[i]->Rank;
            const FilledText caption = end - first < 2
                ? FilledText("activity_220_ui_reward_text5", first)
                : FilledText("activity_220_ui_reward_text8", first, end - 1);
            add({.caption = caption, .rewards = toRewards(waves[i]->Def_Number_Reward)});
        }
        ui.text("m_pValueText", "activity_220_ui_reward_text4", getFormatCount(knights().getDefended()));
    }
}

// Scores

void BlackKnightActivityScoreUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextAct_title_1_t2", "m_pTextAct_title_2_t2");
    listen(knights().detailCame, [this] { refresh(); });
    listen(knights().changed, [this] { refresh(); });
}

void BlackKnightActivityScoreUI::initControls()
{
    m_tabs.choose(0);
    askServer(*this, [this] {
        knights().requestBlackKnightData();
        ui.await<Knights::Detail>("m_pDetailListView");
    });
}

void BlackKnightActivityScoreUI::refresh()
{
    const auto stage = knights().GetStage();
    if (stage == Knights::Hidden) return closeUI();
    const int64_t until = stage == Knights::Waiting ? knights().getRound().begin
        : stage == Knights::Settlement              ? knights().getRound().end
                                                    : knights().getSettlement();
    const char* clock = stage == Knights::Waiting ? "activity_220_ui_score_txt_time3"
        : stage == Knights::Settlement            ? "activity_220_ui_score_txt_time2"
                                                  : "activity_220_ui_score_txt_time1";
    ui.countdown("m_pTimeTxt", clock, until - SSTimer::getServerTime(), {});
    ui.showNone("m_pDetailListView", true, "m_pDetailListView"); // no points before they are told
    m_details.clear();
    if (m_tabs.current() == 1)
        m_details.add<WarRuleCell>("activity_220_ui_rule_title", "activity_220_ui_rule_text2");
    else
        showScores();
}

void BlackKnightActivityScoreUI::showScores()
{
    const bool isDue = knights().GetStage() != Knights::Waiting;
    for (const auto whose : {Knights::League, Knights::Personal}) {
        const bool isLeague = whose == Knights::League;
        SWarScore score{
            .title = isLeague ? "lord_war_event_detail_league" : "lord_war_event_detail_individual",
            .score = {
                isLeague ? "activity_220_ui_main_text23" : "activity_220_ui_main_text24",
                getFormatCount(isDue ? knights().getScore(whose) : 0)}};
        if (!isLeague) score.place = {"activity_220_ui_waves_held", isDue ? knights().getDefended() : 0};
        if (isLeague && knights().isJoinedLate())
            score.score = FilledText::plain(""), score.place = "activity_220_ui_main_text22";
        for (const auto& source : knights().getSources(whose))
            score.sources.push_back(
                sourceOf(int(source.id), knights().GetTargetMarkDetail(whose, int(source.id))));
        addScore(m_details, score);
    }
}
