#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Store/PackCarousel.h"

// A page of the gift shop with all packs of its kind.
class CGiftPackUIPage final : public IBaseUIComponent {
public:
    explicit CGiftPackUIPage(int page) : IBaseUIComponent("ui/gift_shop_new.csb"), m_page(page) {}
    void bindController() override;
    void showPack(int packType);

private:
    void refeshUI(int first = 0);
    const int m_page;
    PackCarousel m_packs{ui, PackLook::Shop};
};

// Certain packs above whatever is open, those that are sold, too.
struct SGiftPackPopPageParam {
    std::vector<int> packIds;
    int first = 0;        // a pack
    bool showAll = false; // also those that can't be bought now
};
class CGiftPackPopPageViewUI final : public UniqueDialog<CGiftPackPopPageViewUI, SGiftPackPopPageParam> {
public:
    CGiftPackPopPageViewUI()
        : UniqueDialog({.layout = "ui/gift_shop_pop.csb", .level = 20, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const SGiftPackPopPageParam& packs) override;

private:
    void refeshUI(int first);
    PackCarousel m_packs{ui, PackLook::Window};
};

// The packs that something in the game offers for a while. It opens with one of them, and goes with the last.
class CGiftPackTriggerUI final : public UniqueDialog<CGiftPackTriggerUI, int> {
public:
    CGiftPackTriggerUI() : UniqueDialog({.layout = "ui/gift_shop_trigger_ui.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& packType) override { refeshUI(packType); }

private:
    void refeshUI(int first = 0);
    PackCarousel m_packs{ui, PackLook::Offer};
};

// Packs that are only gold, in a list.
class GiftPackPageWelfare final : public IBaseUIComponent {
public:
    GiftPackPageWelfare() : IBaseUIComponent("ui/gift_shop_welfare.csb") {}
    void bindController() override;

private:
    void refreshUI();
    List m_packs{ui, "m_pListViewWelfare"};
};
