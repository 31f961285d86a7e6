#pragma once
#include "Logic/Manager.h"
#include "Protocol/ItemShopMsg.h"

enum ITEM_SHOP_TYPE { kShopOthers = 0, kShopResources, kShopWar, kShopBuffs, kShopLeague = 14, kShopLordExp = 24, kShopGemRemoval = 26 };

// What is sold for gold and honour: by the table, until the server tells another list.
class CItemShopManager final : public Manager<CItemShopManager> {
public:
    using Goods = std::vector<ItemShopInfo>;
    Signal<> goodsChanged;
    Signal<int, int> bought; // good, how many

    void init();
    void OnGameReloaded() override;
    const Goods& getItemShopInfo() const { return m_state.goods; }
    const ItemShopInfo* getItemShopInfoByShopId(int id) const; // null: it is not sold any more
    Goods getItemShopInfoByType(int type) const;
    Goods getItemShopInfoShowItem(int type) const; // those that the castle's level opens
    Goods getItemShopInfoToUse(int type) const; // and those whose items he has
    Goods getItemShopInfoByHotItem() const;
    bool reqBuyShopItem(int id, int count) const;

private:
    void onRevServerItemShopInfo(const CMSG_SYN_ITEM_SHOP_INFO& m);
    void onRevServerBuyItemSuccess(const CMSG_ITEM_SHOP_BUY_RETURN& m);
    struct State {
        Goods goods;
    } m_state;
};
