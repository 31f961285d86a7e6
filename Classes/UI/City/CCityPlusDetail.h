#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

struct CityPlusStatus;

// A bonus that runs.
class CCityPlusDetailTimeCell final : public IBaseUIComponent {
public:
    CCityPlusDetailTimeCell() : IBaseUIComponent("ui/city_construction_list_5.csb") {}
    void show(const CityPlusStatus& running, const std::string& noteTid, bool showsValue);
    void flashFor(int buff); // that one has changed; 0: any of them

private:
    int m_buff = 0;
};

struct BonusItem {
    int plusId = 0, itemId = 0, shopId = 0; // shopId 0: it can't be bought
};

// An item that switches the bonus on: it is used, or bought and used.
class CCityPlusDetailItemCell final : public IBaseUIComponent {
public:
    CCityPlusDetailItemCell() : IBaseUIComponent("ui/city_construction_list_6.csb") {}
    void bindController() override;
    void show(const BonusItem& item);

private:
    BonusItem m_item;
};

// One bonus of the city: how long it still runs, and the items that switch it on. Opens with its row of the bonus table.
class CCityPlusDetail final : public UniqueDialog<CCityPlusDetail, int> {
public:
    CCityPlusDetail() : UniqueDialog({.layout = "ui/city_construction_3.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& plusId) override;

private:
    void initList();
    std::vector<CityPlusStatus> getRunning() const;
    void addRunning(const struct CityPlus& bonus);
    int64_t m_endSec = 0; // of what runs
    List m_running{ui, "m_pListView_top"}, m_items{ui, "m_pListView"};
};
