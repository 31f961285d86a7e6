#pragma once
#include "Logic/Activity/Games/SweetyActivityManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A dish: on the menu, where a tap chooses it, or on a plate.
class EventPageSweetyActivityItem final : public CellTemplate {
public:
    struct Look {
        int plate = 0, dish = 0;
        bool isChosen = false, isEaten = false;
        std::function<void()> tap = {};
    };
    EventPageSweetyActivityItem() : CellTemplate("ui/event_page_sweety_activity_item.csb") {}
    void show(const Look& look);
};

// Four of them side by side.
class EventPageSweetyActivityListItem final : public IBaseUIComponent {
public:
    static constexpr int kRow = 4;
    EventPageSweetyActivityListItem() : IBaseUIComponent("ui/event_page_sweety_activity_list_item.csb") {}
    void show(const std::vector<EventPageSweetyActivityItem::Look>& looks);
};

// Pudding hour: choose for four plates, have it cooked, eat it.
class EventPageSweetyActivity final : public IBaseUIComponent {
public:
    EventPageSweetyActivity() : IBaseUIComponent("ui/event_operations_page_sweety_activity.csb") {}
    void bindController() override;

private:
    using Looks = std::vector<EventPageSweetyActivityItem::Look>;
    void refreshUI();
    bool isNewMeal() const;
    void showIntroduction();
    void showPlates();
    void showMenu();
    void showDesserts();
    void fill(const Looks& looks);
    void onBtnDoClick();
    void open(int plate);
    void choose(int dish);
    void follow(); // the server has laid or cleared the open plate
    void cook();
    List m_rows{ui, "m_pListView_items"};
    int m_plate = 0;           // the open one; 0: all four are seen
    bool m_isLaid = false;     // the server has it
    bool m_hasBegun = false;   // he has read what it is about
    bool m_isAsked = false;    // to cook
    bool m_isCooking = false;  // nothing else shows meanwhile
    std::vector<int> m_chosen; // for it
};

// Everything is thrown away, for gold.
class SweetyActivityMsgBox final : public UniqueDialog<SweetyActivityMsgBox> {
public:
    SweetyActivityMsgBox()
        : UniqueDialog({.layout = "ui/sweety_activity_msg_box.csb", .level = 40, .fullScreen = false})
    {
    }
    void bindController() override;
    void initControls() override;

private:
    void refresh();
    void onBtnOKClick();
};
