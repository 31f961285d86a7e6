#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Records.h"
#include "Protocol/Store/GiftPackMsg.h"
#include "Protocol/Store/ItemShopMsg.h"

#include <map>

// The item shop.
struct CItemShopConfig : BaseConfig<CItemShopConfig> {
    static constexpr auto file = "resource/xml/item_shop.xml";
    int version = 0;
    std::vector<ItemShopInfo> rows;
    void loadData();
    const ItemShopInfo* getItemShopCfgInfoByID(int id) const;
    const std::vector<ItemShopInfo>& getVecItemshopCfgInfo() const { return rows; }
    int getCurItemShopVersion() const { return version; }
};

// How the store shows each gift pack.
ROW(GiftPackRow, (int) Type, (int) EffectID, (int) Gold, (string) Img, (string) ImgText, (string) Icon,
    (string) NewImg, (string) Tid, (string) CellTid, (string) BuyDetailTid, (string) BuySuccessTid,
    (int) Castle_lv, (int) Discount, (int) ShopCastle_lv, (int) MainuiRecommend, (int) Package_lv,
    (int) OffPercent, (int) Vip_lv, (int) ShowType, (Commas<Items<int>>) Page, (string) QuickTid,
    (string) QuickImg, (IntMap) QuickNum);
struct GiftPackConfigInfo : GiftPackRow {
    bool Month = false;   // a month card
    bool Android = false; // offered on this platform; when absent: it is
    bool Shop = false;    // in the shop; when absent: as Android
};
struct CGiftPackConfig : BaseConfig<CGiftPackConfig> {
    static constexpr auto file = "resource/xml/package_show.xml";
    std::map<int, GiftPackConfigInfo> rows;
    void loadData();
    const GiftPackConfigInfo* getInfo(unsigned id) const { return lookUp(rows, int(id)); }
    bool getPackagesIDByPageID(int page, std::vector<unsigned>& ids) const; // false: none
    bool isInPackagePage(unsigned id, int page) const;
    static int getOriginPrice(float price, int discount);
    static float getPrice(std::string text); // 1,299.00 -> 1299
    static std::string getPriceString(const std::string& currency, const std::string& amount);
};

// The packs on sale as the client knows them, in the form in which the server tells them, too.
class CPackageShopConfig final : public BaseConfig<CPackageShopConfig> {
public:
    static constexpr auto file = "resource/xml/package_shop.xml";
    using Rewards = std::vector<GiftPackRewardItem>;
    struct ShowItemInfo {
        unsigned type = 0;
        std::map<int, int> items; // by small gift
    };
    void loadData();
    const std::vector<GiftPackCategoryConfig>& getAllConfig() const { return m_packs; }
    const GiftPackCategoryConfig* getInfo(int type) const;
    const GiftPackConfig* getSmallGiftConfig(unsigned type, unsigned gift) const;
    const GiftPackConfig* getSmallGiftConfigBySmallId(unsigned gift) const; // of the last pack that has it
    unsigned getPackageTypeIDBySmallID(unsigned gift) const;                // 0: none
    const ShowItemInfo* getShowItemInfo(unsigned type) const { return lookUp(m_shownItems, int(type)); }
    const Rewards* getClientItems(unsigned type, unsigned gift) const; // gift 0: the lowest
    const Rewards* getClientItemsBySmallID(unsigned gift) const;
    int64_t getActiveRemainTime(unsigned type) const; // seconds on sale; negative between two periods

private:
    std::vector<GiftPackCategoryConfig> m_packs;
    std::map<int, ShowItemInfo> m_shownItems;
    std::map<int, std::map<int, Rewards>> m_clientRewards; // by pack and small gift
};

ROW(Vip_Cfg_Info, (int) Lv, (int) VipPoint, (int) GetPoint, (string) status, (string) ClientStatus,
    (string) icon, (int) effect_id, (string) reward);
struct CVipCfg : BaseConfig<CVipCfg> {
    static constexpr auto file = "resource/xml/vip_lv.xml";
    std::map<int, Vip_Cfg_Info> rows;
    void loadData();
    const Vip_Cfg_Info* getVipCfgInfo(int level) const { return lookUp(rows, level); }
    int getCfgSize() const { return int(rows.size()); }
    const IntMap& getQuickVipLvUpPointCost() const { return m_pointItems; } // shop entry: points

private:
    IntMap m_pointItems;
};

ROW(LeagueShop, (int) ID, (Exact<NumberValue>) Item, (Exact<NumberValue>) Price,
    (Exact<NumberValue>) Science);
struct CLeagueShopConfig : BaseConfig<CLeagueShopConfig> {
    static constexpr auto file = "resource/xml/league_shop.xml";
    std::map<int, LeagueShop> rows;
    void loadData();
    const LeagueShop* getShop(int id) const { return lookUp(rows, id); }
    const std::map<int, LeagueShop>& getAll() const { return rows; }
};

// The market building: what a trade may carry, and its tax (cess).
ROW(Trade_Config_Info, (int) lv, (int) weight, (int) cess, (int64_t) limit);
struct CTradeConfig : BaseConfig<CTradeConfig> {
    static constexpr auto file = "resource/xml/market.xml";
    std::map<int, Trade_Config_Info> rows;
    void loadData();
    const Trade_Config_Info* getTradeConfigInfo(int level) const { return lookUp(rows, level); }
    int getResourceWeight(int kind) const { return m_weights.get(kind); }

private:
    IntMap m_weights;
};

struct CSpecialStoreConfig : BaseConfig<CSpecialStoreConfig> {
    static constexpr auto file = "resource/xml/special_store.xml";
    std::vector<int> refreshCosts;
    void loadData();
    int getRefreshCost(int times) const;
};

struct CSoulChangePayConfig : BaseConfig<CSoulChangePayConfig> {
    static constexpr auto file = "xml/soul_cost.xml";
    IntMap costs;
    void loadData();
    int getSoulChangePayByLv(int level) const { return costs.get(level); }
};
