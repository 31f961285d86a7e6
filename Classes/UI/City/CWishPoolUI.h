#pragma once
#include "Logic/CUserManager.h"
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/IUniqueDialog.h"

// The wishing pool: the player chooses a resource and wishes for it, for nothing, with items or for gold.
class CWishPoolUI final : public UniqueDialog<CWishPoolUI>, IUserListener {
public:
    enum Res_Type { Wood, Food, Iron, Silver, Steel, kResources };
    enum class Pay { Nothing, Items, Gold };
    CWishPoolUI() : UniqueDialog({.layout = "ui/city_wishingpool.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const NoData&) override;
    void showWish(int attribute, int64_t amount, int times); // it came true

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override;
    void upDateInfo();
    void showTile(int resource);
    void updateBtnState();
    void showLocks();
    void onClickWishRes(int resource);
    void onBtnWishClick();
    int m_chosen = Food;
};

// How many wishes at once: free ones, or one for each item.
struct WishOrder {
    int attribute = 3;
    bool withItems = false;
};
class FreeWishCountUI final : public UniqueDialog<FreeWishCountUI, WishOrder> {
public:
    FreeWishCountUI() : UniqueDialog({.layout = "ui/city_wishingfree2.csb", .level = 20, .directClose = true})
    {
    }
    void bindController() override;
    void initData(const WishOrder& order) override;

private:
    void update(int64_t count);
    void updateMost();
    AmountChooser m_count{
        ui, {"m_pBtnLessen", "m_pBtnAdd", "m_pSlider", "m_pTextItemCount"}, [this](int64_t count) {
            update(count);
        }};
};
