#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

struct EmperorHonourUIData {
    enum Mode { Browse, Appoint } mode = Browse;
    enum Page { Players, Servers, Emperors } page = Players;
    int64_t target = 0; // of an appointment: a player or a kingdom
};

// An office with who holds it, or an emperor of the past.
class EmperorHonourCell final : public IBaseUIComponent {
public:
    EmperorHonourCell() : IBaseUIComponent("ui/emperor_honour_0.csb") {}
    void show(const EmperorHonourUIData& data, int row);

private:
    void showPlayerOffice(const EmperorHonourUIData& data, int row);
    void showServerOffice(const EmperorHonourUIData& data, int row);
    void showEmperor(int row);
    void showOffice(const std::string& name, const std::vector<int>& effects);
    void showAppointment(const EmperorHonourUIData& data, unsigned office, bool isHeld, int64_t vacantUntil);
};

// The offices that the emperor's war brings, to players and to whole kingdoms, and the emperors of the past. The emperor
// opens it for somebody whom he wants to appoint.
class EmperorHonourUI final : public UniqueDialog<EmperorHonourUI, EmperorHonourUIData> {
public:
    EmperorHonourUI() : UniqueDialog({.layout = "ui/emperor_honour.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const EmperorHonourUIData& data) override;

private:
    void setPageIndex(int page);
    void ask();
    void refreshData();
    List m_rows{ui, "m_pListView"};
    Tabs m_tabs{
        ui,
        {{"m_pTabBtnJob", "m_pTabButtonText01", "m_pTabBtnJobImg", ""},
         {"m_pTabBtnCountry", "m_pTabButtonText02", "m_pTabBtnCountryImg", ""},
         {"m_pTabBtnEmperor", "m_pTabButtonText03", "m_pTabBtnEmperorImg", ""}},
        [this](int page) { setPageIndex(page); }};
};
