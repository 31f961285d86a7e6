#include "UI/Activity/ActivityRushRankUI.h"

#include "Base/Format.h"
#include "Logic/Activity/RushRankManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Layouts/BarBelow.h"
#include "UI/Foundation/Rewards/RewardItems.h"

static RushRankManager& races()
{
    return RushRankManager::singleton();
}

void ActivityRushRankUIRankCell::show(const SRushPlace& place)
{
    const bool hasMedal = place.rank >= 1 && place.rank <= 3;
    ui.show("m_pImageRanknum", hasMedal);
    if (hasMedal) ui.image("m_pImageRanknum", "events/medal_" + std::to_string(place.rank) + ".png");
    ui.show("m_pTextRanknum", !hasMedal);
    ui.plain("m_pTextRanknum", place.rank > 0 ? std::to_string(place.rank) : tr("rank_list_myrank_over2"));
    ui.image("m_pImageBg", place.isOwn ? "theme/cell_selected" : "theme/cell");
    if (place.tag.empty())
        ui.text("m_pTextLeagueOrLordName", "rush_event_rank_tag4_value", place.name);
    else
        ui.text("m_pTextLeagueOrLordName", "rush_event_rank_league", place.tag, place.name);
    ui.showLong("m_pTextLeagueOrLordName");
    ui.text(
        "m_pTextAtknum", "rush_event_points",
        place.isShort ? FormateNumber(place.points) : getFormatCount(place.points));
}

void ActivityRushRankUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextRewardDesc", "m_pTextNoneRank");
    ui.click("m_pBtnHelp", [this] { showHelp(); });
    listen(races().changed, [this](int kind) {
        if (kind != data) return;
        if (m_begin != races().getRound(data).begin) askForRanking();
        updateUI();
    });
}

void ActivityRushRankUI::askForRanking() // of the race that is shown: each begins without points
{
    m_begin = races().getRound(data).begin;
    races().requestRushRankDetailData(data);
}

void ActivityRushRankUI::initData(const int&)
{
    askServer(*this, [this] {
        askForRanking();
        ui.await<CMSG_SYNC_RUSH_ACTION>("m_pPanelRankPage");
    });
    updateUI();
}

void ActivityRushRankUI::updateUI()
{
    const auto* race = races().getCurRushXmlInfoByType(data);
    const auto round = races().getRound(data);
    if (!race || !round.isSeen()) return closeAsOver(*this, round);
    ui.text("m_pTextRushType", "rush_event_type", tr(race->Name));
    ui.image("m_pImageActivity", race->Image);
    showClock(
        ui, "m_pTextRushTime", round, [this] { updateUI(); },
        {.announced = "rush_event_time2", .running = "rush_event_time", .over = "rush_event_time1"});

    const auto& own = races().getRushRankDetailData(data);
    ui.text("m_pTextMyScore", "rush_event_my_score", getFormatCount(own.score));
    const std::string gap = getFormatCount(own.scoreGap);
    ui.text(
        "m_pTextMyRank", "rush_event_my_rank",
        own.rank > 0 ? std::to_string(own.rank) : tr("rush_event_none"));
    ui.show("m_pTextRankDesc", own.rank < 0 || own.rank > 1);
    if (own.rank < 0) ui.text("m_pTextRankDesc", "rush_event_info2", gap);
    if (own.rank > 1) ui.text("m_pTextRankDesc", "rush_event_info3", gap, own.rank - 1);
    const bool isOver = round.phase == EventPhase::Over; // then all places are shown, not the way to the next
    showBarBelow(ui, "m_pPanelListPanel", "m_pPanelBottom", !isOver);
    ui.showNone("m_pPanelBottom", !isOver, "m_pPanelRankPage"); // or his points

    m_rewards.clear();
    if (const auto* rewards = Rush_event_rewardXml::singleton().getHeadByKey(race->Reward))
        for (const auto* band : rewards->getDataArr())
            m_rewards.add<AcitiviRankMarkOrRankUI>(
                rankRow(band->Rank.first, band->Rank.second, toRewards(band->ItemReward)));
    std::vector<SRushPlace> places;
    for (const auto& row : own.ranks)
        places.push_back(
            {int(row.rank) + 1, row.score, row.name, row.leagueName,
             own.rank > 0 && int(row.rank) + 1 == own.rank});
    ui.showNone("m_pPanelEmpty", places.empty(), "m_pPanelRankPage");
    m_places.fill(std::move(places));
}

void ActivityRushRankUI::showHelp() const
{
    constexpr int kSteps = 4; // all numbers of the row are in its text
    std::string text = tr("rush_event_detail");
    for (const int type : races().getRushRankEventTypeByType(data)) {
        const auto* row = Rush_event_scoreXml::singleton().getCellByKey(type);
        if (!row) continue;
        std::vector<TextValue> values(row->PowerUp.begin(), row->PowerUp.end());
        if (type != kSteps && !values.empty()) values = {values[0], row->Mark};
        text += '\n' + formatText(row->Detail, values);
    }
    showUniqueDialog<CHelpUI>(FilledText::plain(text));
}

static const EventScreen s_races(
    [](unsigned event) { return races().getKindOf(event) >= 0; },
    [](unsigned event) { showUniqueDialog<ActivityRushRankUI>(races().getKindOf(event)); });
