#include "UI/Foundation/Items/ItemCellUI.h"

#include "Config/Client.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Items/CItemViewUI.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/Items/ItemText.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Texts/BBRichText.h"

static constexpr Name<Text> kCount{"m_pTextCount"}, kFreeCount{"m_pTextCount2"};
static constexpr Name<ImageView> kFrame{"Sprite_1"}, kIcon{"pIconImage"}, kGlow{"m_pimgEffect"};
static constexpr Name<Button> kGround{"m_pLayerBaglistback"};
static constexpr int kChipPieces = 1; // a sub-type
static constexpr int kGlowEffect = 8131, kGlowTag = 5342841;

ItemCellUI::ItemCellUI(Style style)
    : IBaseUIComponent(style == Style::Round ? "ui/baglist_round.csb" : "ui/baglist.csb"),
      m_style(style)
{
}

Ref<ItemCellUI> ItemCellUI::createItemCell(Style style, Size size)
{
    auto cell = makeCell<ItemCellUI>(style);
    if (cell && size != Size()) cell->setScale(size.w / std::max(1.f, cell->getContentSize().w));
    return cell;
}

ItemCellUI* ItemCellUI::createItemCell(Node* parent, Style style)
{
    if (!parent) return nullptr;
    for (const auto& child : parent->getChildren())
        if (auto* own = dynamic_cast<ItemCellUI*>(child.get())) return own;
    const auto cell = createItemCell(style, parent->getContentSize());
    if (cell) parent->addChild(cell);
    return cell.get();
}

void ItemCellUI::bindController()
{
    ui.localise("m_pTextSoulUseTip");
    ui.click(kGround, [this] { onItemClicked(); });
    activeClickZoom(false);
    reset();
}

void ItemCellUI::reset()
{
    m_itemId = m_row = -1;
    m_clicked = nullptr;
    m_clickable = true;
    setSelected(false);
    hideItemCount();
    ui.hide("m_pLayerBaglist_2", kGlow, "m_pEffectText", "m_pImgChipQualityBg", "m_pPane_lv");
    ui.hide("m_pImageButtonView", "img_soul_used");
}

// Content

const ItemCfgInfo* ItemCellUI::findItem(ItemPanelType panel, int& count)
{
    if (!isSoulPanel(panel)) {
        const ClientItem* item = ItemManager::singleton().getItemByID(m_itemId);
        count = item ? item->count : 0;
        return item ? item->config : nullptr;
    }
    const auto soul = ItemAnswers::singleton().findSoul(m_itemId);
    if (!soul) return nullptr;
    ui.text("m_pText_lv", own, soul->level);
    return ItemConfig::singleton().getItemInofByID(soul->itemId);
}

void ItemCellUI::show(const ItemCount& item)
{
    setItemID(item.id);
    setItemCount(item.count);
    setClickEnabled(true);
}

void ItemCellUI::setItemID(int id, ItemPanelType panel)
{
    m_itemId = id;
    int count = 0;
    const ItemCfgInfo* item = findItem(panel, count);
    ui.show("m_pPane_lv", item && isSoulPanel(panel));
    if (isSoulPanel(panel)) ui.hide("img_soul_used");
    if (item) {
        showItem(*item);
        return setItemCount(count);
    }
    setSelected(false);
    hideItemCount();
    ui.hide("m_pLayerBaglist_2", kGlow, "m_pImgChipQualityBg");
}

void ItemCellUI::showItem(const ItemCfgInfo& item)
{
    ImageView* icon = ui.find(kIcon);
    if (icon) icon->removeAllChildren();
    setIconImg(item.IconFile);
    const bool isPieces = item.Type == kItemPieces, isChip = isPieces && item.SubType == kChipPieces;
    if (isPieces) setSoulSubScript(icon);
    std::string chipFrame;
    ui.show("m_pImgChipQualityBg", isChip);
    if (isChip && CClientGlobalConfig::singleton().getChipQualityPic(item.Quality, chipFrame))
        ui.image("m_pImgChipQuality", chipFrame);
    ui.show(
        "m_pImageButtonView",
        m_clickable && !isChip && (item.Type == kItemTask || ItemManager::isDropBoxItem(item.Id)));

    const auto* quality = ItemConfig::singleton().getQualityImage(item.Quality);
    const bool isRound = m_style == Style::Round && quality;
    if (!item.qualityBg.empty())
        ui.image(kFrame, isRound && !quality->imageBgRound.empty() ? quality->imageBgRound : item.qualityBg);
    ui.image(kGlow, isRound ? quality->beforeImageRound : item.qualityBefore);
    ui.show(kGlow, !item.Txt.empty());
    ui.show("m_pEffectText", !item.Txt.empty());
    if (!item.Txt.empty()) ui.text("m_pEffectText", "item_ui_04", tr(item.Txt));
}

void ItemCellUI::setIconImg(const std::string& picture)
{
    ui.image(kIcon, picture);
    ui.show("m_pLayerBaglist_2");
}

bool ItemCellUI::isIconVisible()
{
    const Node* panel = ui.reader.FindController("m_pLayerBaglist_2");
    return panel && panel->isVisible();
}

// Counts

void ItemCellUI::showHolder(Name<Text> label, bool visible)
{
    if (Text* text = ui.find(label)) text->getParent()->setVisible(visible);
}

void ItemCellUI::hideItemCount()
{
    showHolder(kCount, false);
    showHolder(kFreeCount, false);
}

void ItemCellUI::setItemCount(int64_t count)
{
    showHolder(kFreeCount, false);
    showHolder(kCount, count > 0);
    if (Text* label = ui.find(kCount)) label->removeAllChildren(); // a needed count
    ui.text(kCount, own, count);
}

void ItemCellUI::setNeededCount(int count)
{
    setItemCount(count);
    const ClientItem* item = ItemManager::singleton().getItemByID(m_itemId);
    const int held = item ? item->count : 0;
    if (Text* label = ui.find(kCount))
        showRichText(*label, FilledText(held >= count ? "item_ui_09" : "item_ui_10", held, count).get());
}

void ItemCellUI::setItemCount(const std::string& text, const Color* colour)
{
    const Text* label = ui.find(kFreeCount);
    if (text.empty() || !label) return hideItemCount();
    TextInfo info = FilledText(label->getLayoutText(), {text}).get();
    if (colour) info.color = *colour; // shows where the style has a colour at all
    setItemCount(info);
}

void ItemCellUI::setItemCount(const TextInfo& text)
{
    showHolder(kCount, false);
    showHolder(kFreeCount, true);
    ui.text(kFreeCount, text);
}

// Looks

void ItemCellUI::setItemGray(bool gray)
{
    for (const char* part : {"pIconImage", "m_pimgEffect", "m_pEffectText", "Sprite_1", "m_pPane_lv"})
        ui.gray(part, gray);
    for (const auto label : {kCount, kFreeCount})
        if (const Text* text = ui.find(label); text && text->getParent()->isVisible()) ui.gray(label, gray);
    constexpr Color kWhite, kGray{166, 166, 166, 255};
    if (Node* caption = ui.reader.FindController("m_pEffectText")) caption->setColor(gray ? kGray : kWhite);
}

void ItemCellUI::setEffect(bool glows)
{
    Button* ground = ui.find(kGround);
    if (!ground) return;
    if (Node* before = ground->getChildByTag(kGlowTag)) before->removeFromParent();
    auto* effect = glows ? IEffect::adorn(kGlowEffect, ground) : nullptr;
    if (!effect) return;
    const Size size = ground->getContentSize();
    effect->setScale(1.65f);
    effect->setPosition({size.w / 2, size.h / 2});
    effect->setTag(kGlowTag);
    effect->stir();
}

void ItemCellUI::setEffectType(eItemCellEffectType type)
{
    constexpr uint8_t kFaded = 204;
    if (type == eItemCellEffectType::Faded) {
        if (ImageView* frame = ui.find(kFrame)) frame->setOpacity(kFaded);
        return;
    }
    setItemGray(type == eItemCellEffectType::Gray);
    setEffect(type == eItemCellEffectType::Glow);
}

void ItemCellUI::set_imgEffect_visible(bool)
{
    ui.hide(kGlow, "m_pEffectText");
}

void ItemCellUI::activeClickZoom(bool on)
{
    Button* ground = ui.find(kGround);
    if (!ground) return;
    ground->setPressAction(on);
    ground->setZoomScale(on ? 0.1f : 0);
}

// Clicks

void ItemCellUI::setClickedFun(Clicked function)
{
    m_clicked = std::move(function);
    m_clickable = true;
}

static void showWhatItIs(int id, int /*row*/)
{
    const ClientItem* item = ItemManager::singleton().getItemByID(id);
    if (item && item->config->Type == kItemHeroChip)
        ScreenClasses::open("HeroChipInfoUI", id);
    else
        CItemViewUI::showItemViewUIByItemID(id);
}

void ItemCellUI::setClickEnabled(bool on)
{
    m_clickable = on;
    if (Button* ground = ui.find(kGround)) ground->setTouchEnabled(on); // else what lies below gets the taps
    if (!on) ui.hide("m_pImageButtonView");
    if (on && !m_clicked) m_clicked = showWhatItIs;
}

void ItemCellUI::onItemClicked()
{
    if (!m_clickable || !m_clicked) return;
    const auto clicked = m_clicked; // it may empty the cell
    clicked(m_itemId, m_row);
}

void ItemCellUI::activeUsedAction(const std::function<void()>& function)
{
    if (function) function();
}
