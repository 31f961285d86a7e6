#pragma once
#include "Engine/Core/Signal.h"
#include "UI/Foundation/Items/PropItem.h"
#include "UI/Foundation/MessageBox/MessageBoxParams.h"

struct ClientItem;

// The panel that opens below a row of a grid of items: what the tapped one is, a button to use it and one to see more.
// It becomes as high as its text needs. What "use" means for each kind of item stands in ItemSelectedUI_Use.cpp.
class ItemSelectedUI final : public IBaseUIComponent {
public:
    explicit ItemSelectedUI(ItemPanelType panel);
    static Ref<ItemSelectedUI> createSelectedUI(ItemPanelType panel)
    {
        return makeCell<ItemSelectedUI>(panel);
    }
    Signal<> selectionEnded; // the item is used, and nothing else is to be done with it

    void bindController() override;
    void setPanelType(std::function<void()> function) // of the use button, outside the bag
    {
        m_use = std::move(function);
    }
    void setItemID(int id, int column);
    int getItemID() const { return m_itemId; }
    void setArrowVisable(int column);
    void onViewButtonClicked();
    void onUseButtonClicked();

private:
    struct Shown;
    bool findShown(Shown& shown);
    void showSoul(const Shown& shown);
    void showButtons(const Shown& shown);
    void showDescription(const Shown& shown);
    std::string describe(const Shown& shown, int64_t& countdownSec);
    void growTo(float textHeight);

    using Use = void (ItemSelectedUI::*)(const ClientItem& item);
    std::function<void(eMessageBoxEvent)> whenConfirmed(const ClientItem& item, Use use);
    void _defaultTypeUseItem(const ClientItem& item);
    void usePieces(const ClientItem& item);
    void _useBuffItem(const ClientItem& item);
    void useBuff(const ClientItem& item);
    void onUseFunctionItem(const ClientItem& item);
    void moveCity(const ClientItem& item);

    const ItemPanelType m_panel;
    int m_itemId = -1;
    std::function<void()> m_use;
    Size m_size; // this and the next as the layout has them
    float m_textHeight = 0, m_textTop = 0;
};
