#pragma once
#include "Engine/Widgets/PageView.h"
#include "Logic/CUserManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// The VIP level in its wreath, and the points on the way to the next one: for all layouts with these controls.
void showVipLevel(Controls& ui, int64_t more = 0); // more: points that he would have besides

// What a VIP level grants, a line each. Against the player's own level it may be more, or new.
class CVipBuff final : public IBaseUIComponent {
public:
    CVipBuff() : IBaseUIComponent("ui/vip_1.csb") {}
    void show(int buff, int row);
};

// The level's own box, once a day.
class CVipCellBox final : public IBaseUIComponent {
public:
    CVipCellBox() : IBaseUIComponent("ui/vip_box.csb") {}
    void bindController() override;

private:
    void refresh();
    void onClickBox() const;
};

// The gift pack of a VIP level.
class CVipCellPackage final : public IBaseUIComponent {
public:
    CVipCellPackage() : IBaseUIComponent("ui/vip_package.csb") {}
    void bindController() override;
    void refresh(int level);

private:
    int m_level = 0;
};

// The player's VIP level, and what each level brings.
class CVipUI final : public UniqueDialog<CVipUI>, public IUserListener {
public:
    CVipUI() : UniqueDialog({.layout = "ui/vip.csb", .directClose = true, .bottomMargin = 0}) {}
    void bindController() override;
    void initControls() override;

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override;
    PageView* pages() { return ui.find(Name<PageView>("m_pPageView")); }
    void showDays(); // in a row
    enum class Level { Known, New };
    void playLevelEffect(Level level);
    void onPageChanged();
    void turn(int by);
    int shownLevel();
    Ref<CVipCellPackage> m_pack;
    int m_level = -1; // with which the pages compare
};

// A new VIP level.
struct SVipLevels {
    int from = 0, to = 0; // 0: the present one
};
class VipLevelUpUI final : public UniqueDialog<VipLevelUpUI, SVipLevels> {
public:
    VipLevelUpUI() : UniqueDialog({.layout = "ui/vip_3.csb", .level = 20, .fullScreen = false}) {}
    void bindController() override;
    void initData(const SVipLevels& levels) override;
    void onClose() override;
};

// The VIP points of the day's first login.
class VipLoginUI final : public UniqueDialog<VipLoginUI> {
public:
    VipLoginUI() : UniqueDialog({.layout = "ui/vip_2.csb", .level = 20, .fullScreen = false}) {}
    void bindController() override;
    void onClose() override;
};
