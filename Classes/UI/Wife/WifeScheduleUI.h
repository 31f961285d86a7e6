#pragma once
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Where a wife is in the course of the day, and where she will be tomorrow. It opens with her.
class WifeScheduleUI final : public UniqueDialog<WifeScheduleUI, int> {
public:
    WifeScheduleUI() : UniqueDialog({.layout = "ui/wife_schedule_view.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& wife) override;

private:
    void refresh();
};

// The player asks her to be elsewhere tomorrow, for gold.
struct SWifeTime {
    int wife = 0;
    WifeDataManager::TimeOfDay time = WifeDataManager::kMorning;
};
class WifeScheduleModifyUI final : public UniqueDialog<WifeScheduleModifyUI, SWifeTime> {
public:
    WifeScheduleModifyUI()
        : UniqueDialog({.layout = "ui/wife_modify_schedule.csb", .level = 12, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const SWifeTime& time) override;

private:
    void setSelected(int place);
    void confirm();
    int getCost() const;
    int m_place = 1;
};
