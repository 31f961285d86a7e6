#include "UI/Hero/HeroStorageUI.h"

#include "Base/Format.h"
#include "Config/Item.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Hero/HeroDetailUI.h"
#include "UI/Hero/HeroIntroductionUI.h"

void setHeroNameWithQuality(Controls& ui, Name<TextHolder> name, const char* styleId, int hero, int quality)
{
    const auto* row = HeroConfig::singleton().getHeroCfgInfoByID(hero);
    if (!row) return;
    TextInfo text = *TextConfigManager::singleton().getConfig(styleId);
    text.text = tr(row->Name);
    if (quality >= 0) {
        text.hasColor = true;
        text.color = CClientGlobalConfig::singleton().getQualityInfo(quality)->nameTextColor;
    }
    ui.text(name, text);
}

// A card

void HeroCell::bindController()
{
    ui.click("m_pLayerOne", [this] { onCellClicked(); });
    ui.click("m_pBtnNext", [this] { HeroIntroductionUI::open(m_hero); });
}

void HeroCell::onCellClicked()
{
    const auto* hero = heroes().getHeroInfoByID(m_hero);
    if (!hero) return;
    if (hero->recruited) return HeroDetailUI::open(m_hero);
    if (hero->isReadiness()) heroes().reqRecruit(m_hero);
}

Widget* HeroCell::getTouchNode()
{
    // In the middle of the card the finger would point at the button beside his picture, which only tells of him.
    auto* invitation = ui.find(Name<Widget>("m_pLayerPice"));
    return invitation && invitation->isVisible() ? invitation : ui.find(Name<Widget>("m_pLayerOne"));
}

void HeroCell::setHeroID(int id)
{
    m_hero = id;
    const auto* found = heroes().getHeroInfoByID(id);
    if (!found) return;
    const ClientHeroInfo& hero = *found;
    const bool isOwn = hero.recruited;
    ui.text("m_pTextName", own, hero.getNameText());
    ui.image("m_pImageHero", hero.config.IconSmall);
    ui.image("m_pImgHero_photo", hero.quality().image);
    const auto* soldier = LogicNewSoldier::getSoldierConfigById(HeroDataManager::getSoldierID(id));
    ui.image("m_pImgSoldierType1", soldier ? soldier->IconSmall : hero.getArmyTypeIcon());
    ui.text("m_pTextLevel", own, hero.star);
    ui.text("m_pTextHero_lv", own, hero.level);
    ui.show("m_pTextHero_lv", isOwn);
    ui.show("m_pPanelSkillLv", isOwn);
    ui.show("m_pBtnNext", !isOwn);
    ui.show("m_pImageTip", isOwn && hero.isCanUpGrade());
    ui.show("m_pLayerHeroActivity", isOwn);
    ui.show("m_pLayerPice", !isOwn);
    ui.gray("m_pNodeHead", !isOwn);
    ui.text("m_pTextSkillBuf", own, getFormatCount(hero.getSoldierNumEx()));
    ui.text("m_pTextPower", own, getFormatCount(hero.power));
    for (int mark = 1; mark <= kStrengths; ++mark)
        ui.show(numbered("img_hero_power_lv_%d", mark), mark <= hero.config.Strong);
    showPieces(hero);
}

void HeroCell::showPieces(const ClientHeroInfo& hero)
{
    Node* holder = ui.find(Name<>("m_pNodeEffect"));
    if (holder) holder->removeAllChildren();
    if (hero.recruited) return;
    if (const auto* piece = ItemConfig::singleton().getItemInofByID(hero.config.PieceID))
        ui.image("m_pImageHero_pice", piece->IconFile);
    ui.percent("m_pLoadingBar_pice", std::min(hero.chipNum(), hero.config.CallNeed), hero.config.CallNeed);
    if (!hero.isReadiness())
        return ui.text("m_pTextProgress_pice", own, hero.chipNum(), hero.config.CallNeed);
    ui.text("m_pTextProgress_pice", "hero_bag_recruit");
    ui.effect("m_pNodeEffect", 1104);
}

// A row

void HeroListRow::bindController()
{
    m_cells.clear();
    ui.localise("m_pUnlockLabel");
    for (int column = 1; column <= kColumns; ++column) {
        Node* holder = ui.reader.FindController(numbered("m_pCell_%d", column));
        const auto cell = holder ? makeCell<HeroCell>() : Ref<HeroCell>();
        if (!cell) continue;
        holder->addChild(cell);
        m_cells.push_back(cell.get());
    }
}

void HeroListRow::show(const Heroes& shown)
{
    for (size_t i = 0; i < m_cells.size(); ++i) {
        m_cells[i]->setVisible(shown[i]);
        if (shown[i]) m_cells[i]->setHeroID(shown[i]);
    }
}

HeroCell* HeroListRow::findCell(int hero) const
{
    for (HeroCell* cell : m_cells)
        if (cell->isVisible() && (!hero || cell->getHeroID() == hero)) return cell;
    return nullptr;
}

// The screen

void HeroStorageUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextBuilding_info", "m_pTextGarrison");
    ui.click("m_pBtnGarrisonWalls", [] { ScreenClasses::openOrTell("WallUI"); });
    listen(heroes().heroesChanged, [this](const std::vector<int>&) { updateHeroList(); });
}

static void addRows(std::vector<HeroListRow::Heroes>& rows, const std::vector<int>& heroes)
{
    for (size_t i = 0; i < heroes.size(); ++i) {
        if (i % HeroListRow::kColumns == 0) rows.emplace_back();
        rows.back()[i % HeroListRow::kColumns] = heroes[i];
    }
}

static std::vector<HeroListRow::Heroes> sortedRows()
{
    std::vector<HeroListRow::Heroes> rows;
    std::vector<int> first = heroes().getReadinessHeroID();
    const auto& strongest = heroes().getHeroIDSortByFightPower();
    first.insert(first.end(), strongest.begin(), strongest.end());
    addRows(rows, first);
    if (!heroes().getPreparationHeroID().empty()) {
        rows.emplace_back(); // the line
        addRows(rows, heroes().getPreparationHeroID());
    }
    return rows;
}

void HeroStorageUI::updateHeroList()
{
    if (m_rows.empty()) return sort();
    m_list.refresh();
    if (m_rows == sortedRows()) return;
    // Whoever looks at them, or aims at one who can join now, finds them where they were: they move below a window, such as
    // that which welcomes him.
    schedule("below", [this](float) {
        if (isCovered(*this)) sort();
    });
}

void HeroStorageUI::sort()
{
    unschedule("below");
    m_rows = sortedRows();
    m_list.refresh();
}

void HeroStorageUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    const bool isUpgrade = name == "_herocellUpgrade";
    if (!isUpgrade && name != "_herocell") return IUniqueDialog::getWidgetAsync(name, found);
    if (m_rows != sortedRows()) sort(); // who joins next stands first
    HeroCell *first = nullptr, *chosen = nullptr;
    m_list.forEachCell([&](HeroListRow& row, size_t) {
        if (!first) first = row.findCell(0);
        if (!chosen && isUpgrade) chosen = row.findCell(CTutorialManager::singleton().getUpgradeHero());
    });
    if (!chosen) chosen = first;
    if (chosen) found(chosen->getTouchNode());
}
