#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Records.h"

#include <map>

// Timed bonuses for the whole city.
ROW(CityPlusRow, (int) PlusType, (string) NameTid, (string) TextTid, (string) Icon, (string) NoteTid,
    (int) Cover, (int) ShowValue, (Commas<Items<int>>) ItemId, (Commas<Items<int>>) ShopId);
struct CityPlus : CityPlusRow {
    std::vector<std::pair<int, int>> items; // that grant it: item and shop entry
};
struct CCityPlusConfig : BaseConfig<CCityPlusConfig> {
    static constexpr auto file = "resource/xml/city_plus.xml";
    std::vector<CityPlus> rows;
    void loadData();
    const std::vector<CityPlus>& getAllConfig() const { return rows; }
    const CityPlus* getCityPlusData(int plusType) const; // the last one of the kind
};

// How the wall burns and recovers. OutfireGold: the last number is the price of putting the fire out.
ROW(CityHpRow, (int) BurnTime, (int) DeductTime, (int) DeductWear, (int) ReplyWear, (int) ReplyTime,
    (Commas<Items<int>>) OutfireGold);
struct CityHpCfgInfo : CityHpRow {
    int getOutFireGold() const { return OutfireGold.empty() ? 0 : OutfireGold.back(); }
};
struct CCityHpConfig : BaseConfig<CCityHpConfig> {
    static constexpr auto file = "resource/xml/city_hp.xml";
    CityHpCfgInfo info;
    void loadData();
    const CityHpCfgInfo* getCityHpCfgInfo() const { return &info; }
};

ROW(WishingPoolBaseCfg, (int) lv, (int) free_times);
ROW(WishingPoolGoldCfg, (int) buy_num, (int) need_gold);
struct WishingPoolResCfg {
    int lv = 0;
    std::map<int, IntMap> wishes; // by wish number: how much of each resource
};
struct CWishingPoolConfig : BaseConfig<CWishingPoolConfig> {
    static constexpr auto file = "resource/xml/wishing_pool.xml";
    void loadData();
    const WishingPoolBaseCfg* getConfigWishingPoolBase(int level) const { return lookUp(m_base, level); }
    const WishingPoolResCfg* getConfigWishingPoolRes(int level) const { return lookUp(m_resources, level); }
    const WishingPoolGoldCfg* getConfigWishingPoolGold(int times) const; // beyond the last: the last
    int getMaxGoldBuyTimes() const { return int(m_gold.size()); }
    int getResourceByWishTimesAndType(int level, int wishCount, int kind) const;

private:
    std::map<int, WishingPoolBaseCfg> m_base;
    std::map<int, WishingPoolResCfg> m_resources;
    std::map<int, WishingPoolGoldCfg> m_gold;
};

// What compensates war losses, by level.
struct WarDamageRecoupConfigInfo {
    std::vector<NumberValue> rewards;
};
struct WarDamageRecoupConfig : BaseConfig<WarDamageRecoupConfig> {
    static constexpr auto file = "resource/xml/army_loss.xml";
    std::map<int, WarDamageRecoupConfigInfo> rows;
    void loadData();
    const WarDamageRecoupConfigInfo* getWarDamageRecoupByID(int level) const { return lookUp(rows, level); }
};

// What the castle's and the lord's next level brings.
ROW(CityUpRow, (int) CityLv, (NumberValues) Reward, (string) UnlockIcon, (string) UnlockText);
ROW(LordUpRow, (int) LordLv, (NumberValues) Reward);
struct CUpRewardConfig : BaseConfig<CUpRewardConfig> {
    static constexpr auto file = "resource/xml/up_reward.xml";
    std::string icon; // of the castle
    void loadData();
    const std::vector<NumberValue>* getCityReward(int level) const;
    const std::vector<NumberValue>* getLordReward(int level) const;
    std::string getCityUnlockIcon(int level) const;
    std::string getCityUnlockText(int level) const;

private:
    std::map<int, CityUpRow> m_city;
    std::map<int, LordUpRow> m_lord;
};

// The HUD's work queues: 1 and 2 are the builders. BuildType: the building that runs the queue.
ROW(Stu_QueueCfg, (int) ID, (string) Title, (string) BtnTid, (string) Icon, (int) BuildType);
ROW(Stu_BuildBuffCfg, (int) PlusType, (string) NameTid, (string) BtnTid, (string) Icon);
struct QueueConfig : BaseConfig<QueueConfig> {
    static constexpr auto file = "resource/xml/queue_config.xml";
    void loadData();
    const std::map<int, Stu_QueueCfg>& getQueueConfig() const { return m_queues; }
    const Stu_QueueCfg* getConfigByID(int id) const { return lookUp(m_queues, id); }
    static int getItemSpeedType(int queue);    // a key of item_speedup; 0: none
    static int getBuildingTypeByID(int queue); // 0: none
    const std::map<int, Stu_BuildBuffCfg>& getBuildBuffQueueConfig() const { return m_bonuses; }
    const Stu_BuildBuffCfg* getBuildBuffByID(int plusType) const { return lookUp(m_bonuses, plusType); }

private:
    std::map<int, Stu_QueueCfg> m_queues;
    std::map<int, Stu_BuildBuffCfg> m_bonuses;
};
