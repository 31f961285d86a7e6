#include "UI/Hero/HeroSourceUI.h"

#include "Config/Item.h"
#include "Config/MarkupText.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Activity/Gifts/LogicBeginnerSignkill.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/Items/ItemText.h"
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Hero/HeroDetailUI.h"
#include "UI/Hero/HeroIntroductionUI.h"
#include "UI/Hero/HeroStorageUI.h"
#include "UI/Store/CGiftPackNewUI.h"
#include "UI/Task/TaskRoute.h"

static const HeroQualitySourceCell::Source* sourceOf(int id)
{
    return Hero_source_typeXml::singleton().getCellByKey(id);
}

// A source

void HeroQualitySourceCell::bindController()
{
    ui.localise("m_pTextJump");
    ui.click("m_pBtnJump", [this] { onBtnJumpClick(); });
}

void HeroQualitySourceCell::show(int id)
{
    m_source = id;
    const Source* source = sourceOf(id);
    if (!source) return;
    const bool leadsOn = source->SkipType > 0;
    ui.image("m_pImageIcon", source->SourceImage);
    ui.show("Panel_1", !leadsOn);
    ui.show("Panel_2", leadsOn);
    const char* title = leadsOn ? "m_pTextTitle_2" : "m_pTextTitle_1";
    ui.text(title, own, tr(source->Source));
    ui.showLong(title);
    growWithText(
        *this, leadsOn ? "m_pTextDetail_2" : "m_pTextDetail_1",
        fillMarkup("hero_plain_value", {tr(source->SourceText)}));
}

static constexpr int kEventPages = 9; // a way

bool HeroQualitySourceUI::isSourceWayUnlock(int id)
{
    enum { kScreen = 1, kActivity = 8, kGiftShop = 10 };
    constexpr int kBeginnerSign = 19;
    const auto* source = sourceOf(id);
    if (!source) return false;
    const auto isOneOf = [source](auto condition) {
        return std::ranges::any_of(source->SkipValue, condition);
    };
    switch (source->SkipType) {
    case kScreen:
        return !source->SkipValue.empty() &&
            (source->SkipValue[0] != kBeginnerSign || LogicBeginnerSignkill::singleton().isCanReward());
    case kActivity:
        return !source->SkipValue.empty() &&
            CActivityManager::singleton().getActionInfoByActionID(unsigned(source->SkipValue[0]));
    case kGiftShop:
        return std::ranges::count(CGiftPackNewUI::getPages(), source->SkipEmptyIndex) &&
            (source->SkipValue.empty() ||
             isOneOf([](int pack) { return CGiftPackManager::singleton().getInfo(pack) != nullptr; }));
    case kEventPages:
        return isOneOf([](int page) { return EventOperationsManager::singleton().isShown(page); });
    default: return true;
    }
}

void HeroQualitySourceCell::onBtnJumpClick()
{
    const Source* source = sourceOf(m_source);
    if (!source) return;
    if (!HeroQualitySourceUI::isSourceWayUnlock(m_source)) {
        CMessageBoxMgr::singleton().showTip("hero_source_type_tips");
        return;
    }
    const Ref<HeroQualitySourceCell> alive(this); // the ways may close the screen
    std::vector<int> values(source->SkipValue.begin(), source->SkipValue.end());
    if (source->SkipType == kEventPages) // the first that is on
        std::erase_if(values, [](int page) { return !EventOperationsManager::singleton().isShown(page); });
    if (values.empty()) values.push_back(0);
    for (const int value : values) {
        const TaskTarget target{
            .skipType = source->SkipType,
            .skipValue = value,
            .type = source->Type,
            .emptyIndex = source->SkipEmptyIndex};
        if (!TaskRoute::go(target, source->GuideID)) continue;
        if (auto* screen = HeroQualitySourceUI::_getDialog()) screen->closeUI();
        if (auto* screen = HeroDetailUI::_getDialog()) screen->closeUI();
        if (auto* screen = HeroStorageUI::_getDialog()) screen->closeUI();
        return;
    }
}

// All of them

void HeroQualitySourceUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pText_1");
}

void HeroQualitySourceUI::initData(const int& id)
{
    const auto* hero = HeroConfig::singleton().getHeroCfgInfoByID(id);
    if (!hero) return;
    std::vector<int> known;
    for (const int source : hero->Source_type)
        if (sourceOf(source)) known.push_back(source);
    m_sources.fill<HeroQualitySourceCell>(known);
}

// Pieces

void HeroChipInfoUI::bindController()
{
    ui.localise("m_pTextTitle");
    ui.text("m_pTextHeroPowerLv", "hero_introduction_hero_power_lv", tr("hero_power_num"));
}

void HeroChipInfoUI::initData(const int& id)
{
    const ClientItem* item = ItemManager::singleton().getItemByID(id);
    const auto* hero = item ? HeroDataManager::singleton().getHeroInfoByID(item->config->Hero) : nullptr;
    if (!hero) return;
    for (int mark = 1; mark <= kStrengths; ++mark)
        ui.show(numbered("img_hero_power_lv_%d", mark), mark <= hero->config.Strong);
    Node* holder = ui.find(Name<>("m_pLayerBaglist"));
    if (holder) holder->removeAllChildren();
    if (auto* cell = ItemCellUI::createItemCell(holder)) {
        cell->setItemID(id);
        cell->setItemCount(0);
    }
    TextInfo name = *TextConfigManager::singleton().getConfig("hero_plain_value");
    name.text = tr(item->config->NameID);
    if (item->config->ColorDisplay) colourByQuality(name, item->config->Quality);
    ui.text("m_pPanelItemName", name);
    ui.text("m_pPanelItemNum", "hero_books_have", item->count);
    m_lines.clear();
    m_lines.add<HeroIntroductionCell3>("hero_intro_src_title");
    m_lines.add<HeroIntroductionCell1>("hero_intro_text_style", hero->getSourceText());
    m_lines.add<HeroIntroductionCell1>("hero_intro_text", tr("hero_chip_army", hero->getArmyTypeName()));
    m_lines.add<HeroIntroductionCell1>("hero_intro_text", tr("hero_chip_tip", hero->config.CallNeed));
    m_lines.add<HeroIntroductionCell3>("hero_intro_skill_title");
    for (const auto& skill : hero->skills())
        m_lines.add<HeroIntroductionCell2>(skill.id);
}
