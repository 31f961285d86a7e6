#pragma once
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

struct SLeagueBuildSynInfoBase;

// How much of one resource goes there.
class DominionResStoreCell final : public IBaseUIComponent {
public:
    DominionResStoreCell() : IBaseUIComponent("ui/dominion_building_res_store_cell.csb") {}
    void show(int resource);
    void showAmounts(int64_t from, int64_t to); // where it comes from, and where it goes
    AmountChooser amount{ui, {"m_pBtnLess", "m_pBtnAdd", "m_pSlider", "m_pTextField"}, [this](int64_t) {
                             if (changed) changed();
                         }};
    std::function<void()> changed;
};

// Carries resources between the player's city and the league's storehouse.
class DominionResStoreUI final
    : public UniqueDialog<DominionResStoreUI, std::pair<int, int>> { // the storehouse's territory, a Mode
public:
    enum Mode { TakeOut, Store };
    DominionResStoreUI()
        : UniqueDialog(
              {.layout = "ui/dominion_building_res_store.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const std::pair<int, int>& place) override;

private:
    static constexpr int kFirst = 3, kKinds = 4; // resources
    bool stores() const { return data.second == Store; }
    const SLeagueBuildSynInfoBase* findStorehouse() const;
    struct Limits {
        int64_t today = 0, total = 0;
    };
    static Limits getLimits(); // of the storehouse, by the player's castle
    int64_t room() const;      // for all kinds together
    int64_t has(int resource, bool atHome) const;
    int64_t chosen() const;
    void updateData();
    void onChosen();
    void onClickTrade();
    List m_list{ui, "m_pListView"};
    std::vector<DominionResStoreCell*> m_cells; // of the list, by kind
    bool m_isLimiting = false;
    bool m_isTold = false; // what is there; until then nothing can be chosen
};
