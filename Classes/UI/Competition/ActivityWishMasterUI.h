#pragma once
#include "Logic/Activity/Games/WishMasterManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Rewards/HeldRewards.h"

// The lamp: three rubs, then its offers, then the wait for the one that was chosen.
class ActivityWishMasterUI final : public UniqueDialog<ActivityWishMasterUI> {
public:
    ActivityWishMasterUI() : UniqueDialog({.layout = "ui/WishMasterUI.csb", .directClose = true}) {}
    void bindController() override;

private:
    void refresh();
    void updateWishBtn();
    void refreshTextCount();
    void rub(Widget& lamp, TouchKind touch);
    void showOffers();
    void onClickOpenChooseWish();
    WishMasterManager::Stage m_stage = {}; // that is shown
    int m_wish = 0;                        // the item, if there is one
    int m_rubsLeft = 3;
    Ref<Node> m_sparks; // below the finger
    HeldRewards m_thanks;
};

// Three of the offers side by side.
struct SWishRow {
    Rewards gifts;
    int first = 0, chosen = -1; // their numbers in all
    std::function<void(int gift)> choose;
};
class WishMasterChooseCell final : public IBaseUIComponent {
public:
    WishMasterChooseCell() : IBaseUIComponent("ui/wish_master_choose_reward_cell.csb") {}
    void show(const SWishRow& row);
};

class WishMasterChooseUI final : public UniqueDialog<WishMasterChooseUI> {
public:
    WishMasterChooseUI()
        : UniqueDialog(
              {.layout = "ui/wish_master_choose_reward_ui.csb", .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const NoData&) override { setSelect(0); }

private:
    void setSelect(int gift);
    List m_rows{ui, "m_pListView"};
    int m_chosen = 0;
};
