#include "UI/Foundation/Items/CItemViewUI.h"

#include "Config/Buff.h"
#include "Config/Item.h"
#include "Config/MarkupText.h"
#include "Config/Xml/CitySkin.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/Items/ItemText.h"
#include "UI/Foundation/Texts/BBRichText.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Foundation/Texts/TextActions.h"

static constexpr Name<Layout> kNamePanel{"m_pPanelItemName"}, kCountPanel{"m_pPanelItemNum"},
    kDescription{"m_pPanelDes"};

void CItemViewUI::showItemViewUIByItemID(int id, Boxes boxes)
{
    const auto* item = ItemConfig::singleton().getItemInofByID(id);
    if (boxes == Boxes::ShowContent) {
        if (!item) return;
        const bool isBox = ItemManager::isDropBoxItem(id);
        if (item->Type == kItemPieces ? isBox && item->SubType != 1 : isBox || item->Type == kItemTask)
            if (ScreenClasses::open("LordEquipMatBoxInfoUI", id)) return;
    }
    showUniqueDialog<CItemViewUI>({id});
}

void CItemViewUI::bindController()
{
    ui.text("m_pTextHeroPowerLv", "ui_item_view_item_des", tr("hero_power_num"));
}

void CItemViewUI::showInfo(const ItemViewInfo& info)
{
    m_lines.clear();
    ui.hide("m_pTextHeroPowerLv");
    for (const auto& name : {kNamePanel, kCountPanel})
        if (Layout* panel = ui.find(name)) panel->removeAllChildren();
    if (Node* holder = ui.find(Name<>("m_pLayerBaglist"))) {
        holder->removeAllChildren();
        if (auto* cell = ItemCellUI::createItemCell(holder)) {
            cell->setEnabled(false);
            cell->setClickEnabled(false);
            cell->setItemID(info.id);
            cell->hideItemCount();
        }
    }
    const ClientItem* entry = ItemManager::singleton().getItemByID(info.id);
    if (!entry) return;
    const ItemCfgInfo& item = *entry->config;

    TextInfo name = FilledText("ui_item_view_item_name", tr(item.NameID)).get();
    if (item.ColorDisplay) colourByQuality(name, item.Quality);
    if (Layout* panel = ui.find(kNamePanel)) showTextIn(*panel, name);
    const int count =
        item.Type == kItemSoul ? ItemAnswers::singleton().soulCountOf(item.Value) : entry->count;
    if (Layout* panel = ui.find(kCountPanel))
        showTextIn(*panel, FilledText("ui_item_view_item_have", count).get());

    SItemText des = describeItem(item);
    des.text = fillMarkup("ui_item_view_item_des", {des.text.text});
    addListDes(des.text, des.runsOut ? des.leftSec : -1);
    if (item.Type == kItemHeroChip) showPower(item.Hero);
    if (item.Type == kItemGem) {
        const std::string effects = ItemAnswers::singleton().gemText(item.Id);
        if (!effects.empty()) addListDes(fillMarkup("ui_item_view_item_des", {effects}));
    }
    if (item.Type == kItemPieces) showSkin(item.Value);
    m_content.fit();
}

void CItemViewUI::showPower(int heroId)
{
    const auto hero = ItemAnswers::singleton().findHero(heroId);
    ui.show("m_pTextHeroPowerLv", hero.has_value());
    for (int mark = 1; mark <= 6; ++mark)
        ui.show(numbered("img_hero_power_lv_%d", mark), hero && mark <= hero->power);
}

static const BuffData* findSkinBuff(int skin)
{
    for (const auto* kind : City_skinXml::singleton().getDataArr())
        if (const auto* row = kind->getCellByKey(skin)) return CBuffConfig::singleton().getBuff(row->BuffID);
    return nullptr;
}

void CItemViewUI::showSkin(int skinItem)
{
    const auto* skin = ItemConfig::singleton().getItemInofByID(skinItem);
    if (!skin || skin->Type != kItemCitySkin) return;
    m_lines.add<ItemViewLineCell>();
    addListDes(FilledText("item_view_buf_value", tr("city_skin_main_attributes_permanent")).get());
    if (const BuffData* buff = findSkinBuff(skin->Value))
        for (int effect : buff->EffectID)
            m_lines.add<ItemViewBufDesCell>(effect);
}

void CItemViewUI::addListDes(const TextInfo& text, int64_t countdownSec)
{
    if (m_lines.size() == 1) m_lines.add<ItemViewCell>(); // a gap after the first
    m_lines.add<ItemViewCell>(text, countdownSec);
}

// Cells

void ItemViewCell::updateUI(const TextInfo& text, int64_t countdownSec)
{
    Layout* panel = ui.find(kDescription);
    if (!panel) return;
    constexpr unsigned kParts = 4;
    BBRichText& shown = showTextIn(*panel, text);
    if (countdownSec >= 0) {
        shown.runAction(CTimeRichTextCounterAction::create(countdownSec, 0, kParts, text.text));
        shown.layOut();
    }
    const Size size = shown.getContentSize();
    panel->setContentSize(size);
    panel->setPosition({panel->getPosition().x, size.h * panel->getAnchorPoint().y});
    setContentSize({getContentSize().w, size.h});
}

void ItemViewBufDesCell::show(int effectId)
{
    const auto* effect = CBuffEffect::singleton().getBuffEffectData(effectId);
    ui.show("m_pTextName", effect);
    ui.show("m_pTextValue", effect);
    ui.show("m_pTextNonAttrib", !effect);
    if (!effect) return;
    ui.text("m_pTextName", own, tr(effect->getNameTid()));
    ui.text("m_pTextValue", own, getBuffEffectString(effectId, true));
}
