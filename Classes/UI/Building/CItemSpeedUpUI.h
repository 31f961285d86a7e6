#pragma once
#include "Logic/Stands.h"
#include "UI/Building/SpeedUpPackages.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

struct SpeedUpQueue;

// An item that shortens the work; a tap chooses it.
class CItemSpeedUpCell final : public IBaseUIComponent {
public:
    CItemSpeedUpCell() : IBaseUIComponent("ui/props_accelerate_1.csb") {}
    void show(int item);
    int getItemID() const { return m_item; }
    void setSelected(int item);

private:
    int m_item = 0;
    class ItemCellUI* m_icon = nullptr;
};

// Shortens a running work: with items of the bag, for gold, or for nothing when what is left is short enough. It closes
// with the end of the work.
class CItemSpeedUpUI final : public UniqueDialog<CItemSpeedUpUI, SpeedUpTarget> {
public:
    CItemSpeedUpUI() : UniqueDialog({.layout = "ui/props_accelerate.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SpeedUpTarget& target) override;
    void onClose() override;
    // "0" names the first item.
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;
    void onClickItem(int item);
    void clickItemIdCount(int item, int count); // uses them
    int getClickItemID() const { return m_item; }
    bool isFree() const; // what is left
    const SpeedUpTarget& getTarget() const { return data; }

private:
    void updateUI();
    void followTime();
    void bringIntoView(size_t item); // of the list
    void updateScrollBtn();
    int usualItem() const;
    void updateItemsTime();
    void onUsedItemButtonClicked();
    void onUsedGoldButtonClicked();
    std::vector<int> heldItems() const;
    const SpeedUpQueue* queue() const;

    List m_items{ui, "m_pListView"};
    AmountChooser m_count{
        ui, {"m_pBtnLessen", "m_pBtnAdd", "Slider_1", "TextField_1"}, [this](int64_t) { updateItemsTime(); }};
    SpeedUpPackages m_packages{ui};
    int m_item = 0;        // the chosen one; 0: none
    int64_t m_endSec = 0;  // of the work as it is shown
    bool m_isFree = false; // as it is shown, too
};

struct SpeedUpWaste {
    SpeedUpTarget target = {};
    int item = 0, count = 0;
    int64_t leftSec = 0; // after their use
};

// Asks before items are used that save more time than is left.
class ItemSpeedTips final : public UniqueDialog<ItemSpeedTips, SpeedUpWaste> {
public:
    ItemSpeedTips()
        : UniqueDialog(
              {.layout = "ui/messagebox_ok_0.csb", .level = 20, .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const SpeedUpWaste& waste) override;

private:
    Stands m_stands = Stands::Lasts;
};
