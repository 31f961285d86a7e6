#pragma once
#include "Logic/CUserManager.h"
#include "UI/Building/TrapPages.h"
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/IUniqueDialog.h"

// Makes traps: the player chooses a kind and how many, and pays with resources and time, or at once with gold. While some
// are being made CreateTrapPageSpeedUI takes its place. It opens with a trap; 0: the one he made last.
class CreateTrapPageDetailUI final : public UniqueDialog<CreateTrapPageDetailUI, int>, IUserListener {
public:
    CreateTrapPageDetailUI() : UniqueDialog({.layout = "ui/trap_list_2.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& trap) override;

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int) override { updateCosts(); }
    void refreshUI();
    void setSliderMaxNum();
    void updateCosts();
    void onClickNormal();
    void onClickGold();
    std::vector<NumberValue> costs() const; // of so many
    int64_t getGold() const;

    TrapPages m_pages{ui, [this] { refreshUI(); }};
    AmountChooser m_count{
        ui, {"m_pBtnLess", "m_pBtnAdd", "m_pSlider", "m_pTextField"}, [this](int64_t) { updateCosts(); }};
};

// The traps that are being made, until they are done.
class CreateTrapPageSpeedUI final : public UniqueDialog<CreateTrapPageSpeedUI> {
public:
    CreateTrapPageSpeedUI() : UniqueDialog({.layout = "ui/trap_list_2.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const NoData&) override;

private:
    void refreshUI();
    void updateTimeUI();
    void onClickGold();
    TrapPages m_pages{ui, [this] { refreshUI(); }};
};
