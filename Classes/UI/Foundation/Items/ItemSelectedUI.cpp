#include "UI/Foundation/Items/ItemSelectedUI.h"

#include "Config/Item.h"
#include "Config/MarkupText.h"
#include "Config/Xml/Soul.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Items/CItemViewUI.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/Items/ItemText.h"
#include "UI/Foundation/Texts/BBRichText.h"
#include "UI/Foundation/Texts/TextActions.h"
#include "UI/Foundation/Texts/WrappedText.h"

static constexpr Name<Button> kUse{"m_pBtnItemuse"}, kView{"m_pBtnItemView"};
static constexpr Name<Layout> kText{"m_pTextItemuseb"};
static constexpr int kCastle = 1, kChips = 1;

struct ItemSelectedUI::Shown {
    const ItemCfgInfo* item = nullptr;
    std::optional<ItemAnswers::SSoul> soul;
    const SoulXml::Cell* soulLevel = nullptr;
    bool isHighest = false; // a soul at its last level
};

ItemSelectedUI::ItemSelectedUI(ItemPanelType panel)
    : IBaseUIComponent(isSoulPanel(panel) ? "ui/itemuse_5.csb" : "ui/itemuse.csb"),
      m_panel(panel)
{
}

void ItemSelectedUI::bindController()
{
    ui.localise("Text_1", "Text_2", "m_TextUseTip");
    ui.hide("img_exp");
    ui.click(kUse, [this] { onUseButtonClicked(); });
    ui.click(kView, [this] { onViewButtonClicked(); });
    m_size = getContentSize();
    const Layout* panel = ui.find(kText);
    if (!panel) return;
    m_textHeight = panel->getContentSize().h;
    m_textTop = panel->getPosition().y + m_textHeight * (1 - panel->getAnchorPoint().y);
}

// Content

bool ItemSelectedUI::findShown(Shown& shown)
{
    if (!isSoulPanel(m_panel)) {
        const ClientItem* item = ItemManager::singleton().getItemByID(m_itemId);
        shown.item = item ? item->config : nullptr;
        return shown.item;
    }
    shown.soul = ItemAnswers::singleton().findSoul(m_itemId);
    if (!shown.soul) return false;
    shown.item = ItemConfig::singleton().getItemInofByID(shown.soul->itemId);
    if (const auto* levels = SoulXml::singleton().getHeadByKey(shown.soul->itemId)) {
        shown.isHighest = size_t(shown.soul->level) == levels->getDataArr().size();
        shown.soulLevel = levels->getCellByKey(shown.soul->level);
    }
    return shown.item;
}

void ItemSelectedUI::setItemID(int id, int column)
{
    m_itemId = id;
    Shown shown;
    const bool isKnown = findShown(shown);
    ui.show("m_TextUseTip", shown.soul && shown.soul->isUsed);
    ui.show("img_exp", isSoulPanel(m_panel));
    if (!isKnown) return;
    if (shown.soul) showSoul(shown);
    showButtons(shown);
    const bool isBag = m_panel == ItemPanelType::Bag;
    ui.text("m_pTextItemusea", isBag ? own : Tid("item_ui_07"), tr(shown.item->NameID));
    showDescription(shown);
    setArrowVisable(column);
}

void ItemSelectedUI::showSoul(const Shown& shown)
{
    ui.show("m_pTextExperience", !shown.isHighest);
    ui.show("m_pImgExpMax2", shown.isHighest);
    if (shown.isHighest) return ui.percent("m_pLoadingBar_1", 100);
    if (!shown.soulLevel) return;
    const int whole = shown.soulLevel->EXP;
    ui.text("m_pTextExperience", own, shown.soul->exp, whole);
    ui.percent("m_pLoadingBar_1", float(shown.soul->exp) * 100 / float(std::max(1, whole)));
}

static const char* useTitle(ItemPanelType panel, const ItemCfgInfo& item)
{
    switch (panel) {
    case ItemPanelType::SoulUse: return "heroui_soul_btn_use";
    case ItemPanelType::SoulChange: return "heroui_badge_change_title";
    case ItemPanelType::BurnCheck: return "hzrl_next_check_burn";
    case ItemPanelType::Placement: return "place_item_ui_text5";
    case ItemPanelType::Bag: break;
    }
    const bool isCombined = item.Type == kItemPieces && item.SubType != kChips;
    return isCombined ? "heroui_soul_compose_title" : "item_ui_btn_use";
}

static const char* viewTitle(const ItemCfgInfo& item)
{
    if (item.Type == kItemPieces && item.SubType == kChips) return "heroui_soul_compose_title";
    return item.Type == kItemSoul ? "heroui_soul_btn_upgrade" : "item_ui_btn_03";
}

void ItemSelectedUI::showButtons(const Shown& shown)
{
    const ItemCfgInfo& item = *shown.item;
    const auto enable = [this](Name<Button> name, bool on) {
        Button* button = ui.find(name);
        if (button) button->setTouchEnabled(on);
        SetButtonGray(button, !on);
    };
    enable(
        kUse,
        shown.soul ? !shown.soul->isUsed : ItemAnswers::singleton().buildingLevel(kCastle) >= item.UseLevel);
    enable(kView, !shown.isHighest);
    const bool isUsed = m_panel != ItemPanelType::Bag || item.Use;
    ui.show(kUse, isUsed);
    ui.show("Text_1", isUsed);
    ui.text("Text_1", useTitle(m_panel, item));
    const bool isChip = item.Type == kItemPieces && item.SubType == kChips;
    const bool isViewed =
        shown.soul || isChip || item.Type == kItemTask || ItemManager::isDropBoxItem(item.Id);
    ui.show(kView, isViewed);
    ui.show("Text_2", isViewed);
    ui.text("Text_2", viewTitle(item));
}

std::string ItemSelectedUI::describe(const Shown& shown, int64_t& countdownSec)
{
    if (!shown.soulLevel) {
        const SItemText des = describeItem(*shown.item);
        if (des.runsOut) countdownSec = des.leftSec;
        return des.text.text;
    }
    std::string text;
    for (int effect : shown.soulLevel->BuffId)
        text += (text.empty() ? "" : "\n") + getBuffEffectDes(effect);
    return text;
}

void ItemSelectedUI::showDescription(const Shown& shown)
{
    constexpr unsigned kTimeParts = 4;
    Layout* panel = ui.find(kText);
    if (!panel) return;
    int64_t countdownSec = -1;
    const std::string text = describe(shown, countdownSec);
    const TextInfo info = fillMarkup(m_panel == ItemPanelType::Bag ? "item_ui_03" : "item_ui_08", {text});
    BBRichText& des = showTextIn(*panel, info);
    if (countdownSec >= 0) {
        des.runAction(CTimeRichTextCounterAction::create(countdownSec, 0, kTimeParts, info.text));
        des.layOut();
    }
    growTo(des.getContentSize().h);
}

// The text has the panel's room, down to the buttons.
void ItemSelectedUI::growTo(float textHeight)
{
    Layout* panel = ui.find(kText);
    const Widget* button = ui.find(kUse);
    if (!button || !button->isVisible()) button = ui.find(kView);
    const float below = button && button->isVisible() ? button->getContentSize().h : 0;
    const float more = std::max(0.f, textHeight + below - m_textHeight);
    setContentSize({m_size.w, m_size.h + more});
    panel->setPosition(
        {panel->getPosition().x, m_textTop + more - textHeight * (1 - panel->getAnchorPoint().y)});
}

void ItemSelectedUI::setArrowVisable(int column)
{
    for (int i = 0; i < getPropCellItemMaxCount(m_panel); ++i)
        ui.show(numbered("m_pImgArrow%d", i), i == column);
}

void ItemSelectedUI::onViewButtonClicked()
{
    if (isSoulPanel(m_panel)) {
        ScreenClasses::open("SoulUpgrade", m_itemId);
        return;
    }
    const ClientItem* item = ItemManager::singleton().getItemByID(m_itemId);
    if (!item) return;
    if (item->config->Type == kItemPieces && item->config->SubType == kChips)
        ScreenClasses::open("CChipCompose", m_itemId);
    else
        CItemViewUI::showItemViewUIByItemID(m_itemId);
}
