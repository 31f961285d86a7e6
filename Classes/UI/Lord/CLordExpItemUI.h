#pragma once
#include "Logic/CUserManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// The lord's experience and the items that add to it.
class CLordExpItemUI final : public UniqueDialog<CLordExpItemUI>, IUserListener {
public:
    CLordExpItemUI() : UniqueDialog({.layout = "ui/city_construction_exp.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override { updateExpLevelData(); }
    void updateExpLevelData(int64_t more = 0); // more: that he would have besides

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override;
    void createCellList();
    List m_items{ui, "m_pListView"};
};

// The lord has reached a new level. Another one meanwhile widens the range.
struct SLordLevels {
    int from = 0, to = 0;
};
class LordLevelUpUI final : public UniqueDialog<LordLevelUpUI, SLordLevels> {
public:
    LordLevelUpUI() : UniqueDialog({.layout = "ui/lord_level_up.csb", .level = 20, .fullScreen = false}) {}
    void bindController() override;
    void initData(const SLordLevels& levels) override;

private:
    int m_from = INT_MAX; // the first that he has not been told of
};
