#pragma once
#include "Config/Records.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Texts/FilledText.h"

// Where an item is shown decides what its id means: an item of the bag, or a hero's soul.
enum class ItemPanelType { Bag, SoulUse, SoulChange, BurnCheck, Placement };
inline bool isSoulPanel(ItemPanelType panel)
{
    return panel == ItemPanelType::SoulUse || panel == ItemPanelType::SoulChange;
}
enum class eItemCellEffectType { Normal, Glow, Gray, Faded };

// One item wherever the game lists items: its picture in the frame of its quality, and how many there are.
//   if (auto* cell = ItemCellUI::createItemCell(ui.find(kReward))) cell->setItemID(10001), cell->setClickEnabled(true);
class ItemCellUI final : public IBaseUIComponent {
public:
    enum class Style { Plain, Shop, Round };
    explicit ItemCellUI(Style style = Style::Plain);
    // Null when the layout can't be read. With a size it is scaled to that width.
    static Ref<ItemCellUI> createItemCell(Style style = Style::Plain, Size size = {});
    static ItemCellUI* createItemCell(Node* parent, Style style = Style::Plain); // as wide as its parent
    void bindController() override;
    void reset();

    // Content
    // With its count; a tap tells what it is: List::fill<ItemCellUI>(row->ItemReward)
    void show(const ItemCount& item);
    void setItemID(int id, ItemPanelType panel = ItemPanelType::Bag); // with the bag's count; -1: none
    int getItemID() const { return m_itemId; }
    void setItemCount(int64_t count);                                          // below 1 it is hidden
    void setNeededCount(int count);                                            // beside what the player has
    void setItemCount(const std::string& text, const Color* colour = nullptr); // in the layout's style
    void setItemCount(const TextInfo& text);
    void hideItemCount();
    void setIconImg(const std::string& picture);
    bool isIconVisible();
    void setSoulUsedTipVisible(bool visible) { ui.show("img_soul_used", visible); }

    // Looks
    void setSelected(bool selected) { ui.show("m_pLayerBaglist_3", selected); }
    void setItemGray(bool gray);
    void setEffect(bool glows);
    void setEffectType(eItemCellEffectType type);
    // The glow of the quality and its caption; they only show with an item.
    void set_imgEffect_visible(bool visible);
    void activeClickZoom(bool on);

    // Clicks. Without a function a tap shows what the item is.
    using Clicked = std::function<void(int itemId, int row)>;
    void setClickedFun(Clicked function);
    void setClickEnabled(bool on);
    void setRowIndex(int row) { m_row = row; }
    int getRowIndex() const { return m_row; }
    void activeUsedAction(const std::function<void()>& function);

private:
    const struct ItemCfgInfo* findItem(ItemPanelType panel, int& count);
    void showItem(const ItemCfgInfo& item);
    void showHolder(Name<Text> label, bool visible); // a count lies on a ground of its own
    void onItemClicked();
    const Style m_style;
    int m_itemId = -1, m_row = 0;
    bool m_clickable = true;
    Clicked m_clicked;
};
