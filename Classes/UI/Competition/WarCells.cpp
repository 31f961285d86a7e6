/*
 * Fills the rows and headings that the pages of the wars share. The functions that take a List
 * append finished cells to it, so the order of the calls is the order on the page. Rows from the
 * server and from the config table are first turned into the plain structures that the cells show.
 */
#include "UI/Competition/WarCells.h"

#include "Config/Activity.h"
#include "Logic/League/LeagueDataManager.h"
#include "UI/Activity/ActivityRushRankUI.h"
#include "UI/Foundation/Layouts/GrowWith.h"

void WarStageCell::show(const char* name, int number, bool isCurrent)
{
    ui.text("m_pTextName", name);
    ui.plain("m_pTextNum", std::to_string(number));
    ui.show("m_pImgLight", isCurrent);
}

void showStages(Controls& ui, const std::vector<const char*>& names, int current)
{
    Node* place = ui.find(Name<>("m_pPanelStages"));
    if (!place) return;
    const Size size = place->getContentSize();
    // At least 1, so that an empty list of names does not divide by zero.
    const float width = size.w / float(std::max<size_t>(1, names.size()));
    for (int i = 0; i < int(names.size()); ++i) {
        // Cells are kept under their index as tag, so a later call refills them. Four names on a
        // panel 600 wide give cells of 150 at 0, 150, 300 and 450.
        auto* cell = dynamic_cast<WarStageCell*>(place->getChildByTag(i));
        if (!cell) {
            const auto made = makeCell<WarStageCell>();
            if (!made) return;
            place->addChild(made, 0, i);
            cell = made.get();
        }
        cell->setContentSize({width, size.h});
        cell->setPosition({width * float(i), 0});
        cell->show(names[size_t(i)], i + 1, i == current);
    }
}

void WarHeadingCell::show(const FilledText& title, const FilledText& caption)
{
    ui.text("Text_24_1", title.get());
    ui.text("Text_26_1", caption.get());
}

void WarScoreCell::show(const SWarScore& score)
{
    ui.text("Text_18", score.title.get());
    ui.text("m_pTextScorenum1", score.score.get());
    // Without a place the line is hidden and the cell cut to a height of 64. Nothing here makes it
    // taller again.
    ui.show("m_pCurrRankTxt1", bool(score.place));
    constexpr float kWithoutPlace = 64;
    if (score.place)
        ui.text("m_pCurrRankTxt1", score.place.get());
    else
        setContentSize({getContentSize().w, kWithoutPlace});
}

void addScore(List& list, const SWarScore& score)
{
    list.add<WarScoreCell>(score);
    fillTargets(list, score.sources);
}

SEventTarget sourceOf(int task, std::vector<int64_t> marks)
{
    const auto* row = CActivityIconConfig::singleton().getActivityTargetCfgInfo(task);
    // A task that the table lacks gives an empty target, and its marks are dropped.
    return row ? SEventTarget{row->Icon, row->NameTid, row->DescribeTid, std::move(marks)} : SEventTarget{};
}

void WarRuleCell::show(const FilledText& title, const FilledText& text)
{
    ui.text("m_pRularTitle", title.get());
    growWithText(*this, "m_pRularText", text.get());
}

SRushPlace toPlace(const SBattleMapActivityInfo& row, WarRanks kind)
{
    // row.ownerId is compared with a league's number or a player's, so kind must fit the rows.
    const uint64_t own = kind == WarRanks::Leagues ? LeagueDataManager::singleton().getLeagueId()
                                                   : uint64_t(GetMainPlayer()->getQoxID());
    // A name from the player's own server stands alone; others are shown with their server's
    // number.
    const bool isNeighbour = int(row.serverId) == GetMainPlayer()->getServerId();
    return {
        .rank = int(row.rank),
        .points = row.score,
        .name = isNeighbour ? row.name : tr("war_rank_name", row.serverId, row.name),
        .tag = row.shortName,
        .isOwn = row.ownerId == own};
}

void addRanks(
    List& list, WarRanks kind, const FilledText& title, const FilledText& caption,
    const std::vector<SBattleMapActivityInfo>& rows)
{
    // With no rows the heading stays and says so in place of the caption.
    list.add<WarHeadingCell>(title, rows.empty() ? FilledText("war_rank_none") : caption);
    for (const auto& row : rows)
        list.add<ActivityRushRankUIRankCell>(toPlace(row, kind));
}
