/*
 * Fills a dialog with a table of what a kind of building does at each configured level, followed
 * by the buffs that those levels grant. initData first settles which columns there are, then makes
 * the heading and the level rows from that same selection, so that values stand under their
 * titles. Buffs are gathered while the rows are made and added after the last of them.
 */
#include "UI/Building/CBuildingDetailListUI.h"

#include "Config/Building.h"
#include "Config/Grants.h"
#include "Logic/City/CMainCityBuilding.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Building/BuildingFacts.h"

#include <algorithm>
#include <ranges>

static constexpr int kMostLevels = 30, kBankKind = 10; // which gives no power

static const char* layoutFor(size_t columns)
{
    // There are layouts for 2 to 6 columns only, so other counts take the nearest: 1 column uses
    // the layout of 2, and 8 use that of 6.
    return numbered("ui/building_message_text_%d.csb", int(std::clamp<size_t>(columns, 2, 6)));
}

CBuildingDetailCell::CBuildingDetailCell(size_t columns) : IBaseUIComponent(layoutFor(columns)) {}

void CBuildingDetailCell::show(const std::vector<std::string>& texts, int row, bool isOwnLevel)
{
    // Text i goes to the control whose name ends in i, counted from 0. Row 0 is the heading and
    // has a style of its own.
    for (size_t i = 0; i < texts.size(); ++i)
        ui.text(numbered("m_pText%d", int(i)), row ? "build_info_more_normol" : "build_info_sub_0", texts[i]);
    ui.show("m_pimgHide", row % 2 == 1);
    ui.show("m_pPanelCur", isOwnLevel);
    ui.hide("img_face");
}

void CBuildingDetailCell::showFaceImg()
{
    Text* words = ui.find(Name<Text>("m_pText1"));
    Node* face = ui.find(Name<>("img_face"));
    if (!words || !face) return;
    constexpr float kGap = 8;
    const float column = words->getContentSize().w, width = face->getContentSize().w;
    // A position is that of the anchor, so its share of the width is taken off to get the left
    // edge. At position 100 with anchor 0.5 and width 120, the column begins at 40. Words 50 wide
    // and a face 30 wide then give 40 + (120 - 50 - 8 - 30) = 72, so the face ends one gap before
    // words that are set against the right edge.
    const float begin = words->getPosition().x - words->getAnchorPoint().x * column;
    const float left = begin + std::max(0.f, column - words->getRenderedSize().w - kGap - width);
    face->setPosition({left + face->getAnchorPoint().x * width, face->getPosition().y});
    face->setVisible(true);
}

void CBuildingDetailBuffCell::show(const LevelBuff& entry, int row)
{
    const SBuffText text = getBuffEffectAttribPair(entry.buff);
    ui.show("m_pimgHide", row % 2 == 1);
    ui.text("m_pTextLv", own, entry.level);
    ui.text("m_pTextEff", "build_msg_buff_eff_value", text.name, text.value);
}

void CBuildingDetailListUI::initData(const BuildingOfLevel&)
{
    const int kind = data.kind;
    ui.hide("m_pTextLoadingTip");
    // Level 0 has no look of its own here; level 1 stands in for it.
    if (const auto* look = CClientBuildingConfigManager::singleton().getInfo(kind, std::max(1, data.level))) {
        ui.text("m_pTextBuilding_info", "build_info_build_name", tr(look->name_tid));
        ui.text("m_pTextBuilding", "build_info_build_text", tr(look->detail_tid));
    }
    auto columns = getColumnsOf(kind);
    // Read before blank columns are dropped, so a kind whose facts are all blank still counts as
    // having facts when levels are skipped below.
    const bool hasFacts = !columns.empty();
    std::erase_if(columns, [kind](const BuildingFact* fact) { // no level has any
        const auto levels = std::views::iota(1, kMostLevels + 1);
        return std::ranges::all_of(levels, [&](int level) { return fact->getCell(kind, level).empty(); });
    });
    const bool hasPower = kind != kBankKind && kind != kWishPool;
    std::vector<std::string> texts{tr("build_info_sub_1")};
    for (const BuildingFact* fact : columns)
        texts.push_back(fact->getTitle());
    if (hasPower) texts.push_back(tr("build_info_sub_4"));
    // Only the wording is replaced, by place in the row; the number of columns stays as gathered
    // above.
    if (CBuildingFunctionConfig::singleton().getResource(kind)) // all fields have the titles of their table
        for (size_t i = 0; i < texts.size(); ++i)
            texts[i] = CClientBuildingConfigManager::singleton().getDetailText(int(i))->text;
    // Holds texts by reference: each call shows what is in it at that moment, first the titles,
    // later the values of a level.
    const auto makeRow = [&](int row, bool isOwn) {
        auto cell = makeCell<CBuildingDetailCell>(texts.size());
        if (cell) cell->show(texts, row, isOwn);
        return cell;
    };
    if (Node* head = ui.find(Name<>{"m_pNode"})) {
        head->removeAllChildren();
        if (const auto cell = makeRow(0, false)) {
            if (kind >= kFirstHold && kind <= kLastHold) cell->showFaceImg();
            head->addChild(cell);
        }
    }

    m_levels.clear();
    std::vector<LevelBuff> buffs;
    for (int level = 1; level <= kMostLevels; ++level) {
        const LevelUpInfo* row = CBuildingLevelUpConfig::singleton().getBuildInfo(kind, level);
        // Levels are expected without gaps, for the first one that has no entry ends the table.
        if (!row) break;
        const auto* granted = buffsOf(kind, level);
        if (!granted && hasFacts) continue;
        texts = {std::to_string(level)};
        for (const BuildingFact* fact : columns)
            texts.push_back(fact->getCell(kind, level));
        if (hasPower) texts.push_back(getFormatCount(row->power));
        // The level serves as row number, so it is never 0 and never gets the heading's style.
        if (const auto cell = makeRow(level, level == data.level); cell && m_levels.view())
            m_levels.view()->addItem(cell);
        for (const int buff : granted ? *granted : std::vector<int>())
            if (!getBuffEffectAttribPair(buff).name.empty()) buffs.push_back({level, buff});
    }
    if (!buffs.empty()) m_levels.add<CBuildingDetailBuffTitleCell>();
    for (int row = 0; const LevelBuff& buff : buffs)
        m_levels.add<CBuildingDetailBuffCell>(buff, row++);
    // Level 10 scrolls by 6; levels up to 4 leave the list at its top.
    m_levels.scrollBy(float(std::max(0, data.level - 4))); // so that it can be seen
}
