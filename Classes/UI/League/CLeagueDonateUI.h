#pragma once
#include "Logic/League/CLeagueTechManager.h"
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/IUniqueDialog.h"

void showTech(Controls& ui, const TechInfo& tech); // its name, and its effect now and at the next level

struct SDonateParams {
    std::string title; // a text id; {1}: how many
    int64_t largestCount = 1;
    int unitPrice = 0;                // gold
    std::vector<NumberValue> rewards; // of one
    std::function<void(int count)> callback;
};

// How many donations at once, what they cost and bring.
class CLeagueDonateInBatches final : public UniqueDialog<CLeagueDonateInBatches, SDonateParams> {
public:
    CLeagueDonateInBatches();
    void bindController() override;
    void initData(const SDonateParams& params) override;

private:
    void show(int64_t count);
    AmountChooser m_count;
};

// What both donation screens share: how many free donations are left, and when the next one comes.
class DonateTimes {
public:
    explicit DonateTimes(Controls& ui, Name<TextHolder> coolDown) : m_ui(ui), m_coolDown(coolDown) {}
    void show();

private:
    Controls& m_ui;
    Name<TextHolder> m_coolDown;
};

// The technology that is studied: donations shorten it.
class CLeagueTechDonate final : public UniqueDialog<CLeagueTechDonate, int> {
public:
    CLeagueTechDonate() : UniqueDialog({.layout = "ui/alliance_donate.csb"}) {}
    void bindController() override;
    void initData(const int& techId) override;

private:
    void update();
    void onBtnNormal();
    void onBtnCrit();
    DonateTimes m_times{ui, "m_pTextCDTime"};
};

// Gifts to the league itself: two for resources, one for gold.
class CLeagueDonateUI final : public UniqueDialog<CLeagueDonateUI> {
public:
    CLeagueDonateUI() : UniqueDialog({.layout = "ui/ui5_immolation.csb", .directClose = true}) {}
    void bindController() override;

private:
    void update();
    void showBonus(int factor); // so many times as much
    void onBtnDonate(int type);
    DonateTimes m_times{ui, "m_pTextTime"};
};
