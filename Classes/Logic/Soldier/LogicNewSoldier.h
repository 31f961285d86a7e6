#pragma once
#include "Config/Xml/Soldier.h"
#include "Logic/Manager.h"
#include "Logic/NotifyMessage.h"
#include "Logic/RunningJob.h"
#include "Protocol/City/SoldierMsg.h"
#include "Protocol/Map/MarchElements.h"

#include <deque>
#include <optional>

struct CMSG_HERO_SOLDIER_RECRUIT_RETURN;

struct SoldierInfo {
    int soldierId = 0;
    int64_t num = 0;
};
struct SoldierTraining {
    int soldierId = 0, num = 0;
    int64_t endTime = 0; // by the server's clock; 0: none
};

// The player's soldiers: how many of each kind, who is being trained, who lies injured, who is being healed. A type is
// 1, 2, 4 or 8; a soldier id is type x 1000 + level. All soldiers of one type have one level at a time.
class LogicNewSoldier final : public Manager<LogicNewSoldier>, public INotifyMsgListioner {
public:
    using Cell = SoldiersXml::Cell;
    using Soldiers = std::map<int, SoldierInfo>;    // by soldier id; the injured and the healing by type
    using Trained = std::map<int, SoldierTraining>; // by type
    using Counts = std::map<int, int64_t>;

    Signal<> soldiersChanged; // how many there are; "NEWSOLDIER_SOLDIER_CHANGE" says the same
    Signal<int> canClaim;     // a training began, ended or was collected: its type; "NEWSOLDIER_CAN_CLAIM"
    Signal<> healingChanged;  // the injured, the healing, or the end of it
    Signal<> levelUpDue;      // a type has a new level: `takeLevelUp` tells which

    LogicNewSoldier();
    void init();
    void OnGameReloaded() override;
    Notifications getNotifications() const override; // of the healing

    // Ids and what the table says (LogicNewSoldier_Table.cpp)
    static int getSoldierId(int type, int level) { return int(int64_t(type) * 1000 + level); }
    static int getSoldierLevelById(int id) { return id % 1000; }
    static int getSoldierType(int id) { return id / 1000; }
    static int getSoldierLevel(int type); // the highest that can be trained
    static int getSoldierId(int type) { return getSoldierId(type, getSoldierLevel(type)); }
    static int getHeighestSoldierId(int type, int& level)
    {
        return getSoldierId(type, level = getSoldierLevel(type));
    }
    static int getMaxLevel(int type);
    static const Cell* getSoldierConfigById(int id); // null: unknown
    static bool isSoldierValid(int id);              // its building is high enough
    static bool isSoldierValid(int type, int level);
    static int getSoldierTypeByBuildingType(int building); // 0: it trains nobody
    static int getBuildingTypeBySoldierType(int type);
    static int getSoldierIdByBuildingType(int building);
    static int getSoldierTypeByArmyType(int armyType);
    static bool isAttackSoldierBySubtype(int subtype) { return subtype % 2 == 1; }
    static bool isAttackSoldierBySoldierId(int id);
    static std::string getSoldierTypeIconPath(int type);
    static std::string getSoldierTypeName(int type);
    static void getSoldierVectorByType(int type, std::vector<int>& out);
    static void getSoldierVectorByLv(std::vector<int>& out, int level);
    static void getValidHeighestLvSoldiers(std::vector<int>& out); // the best of each army type
    static void getValidSoldierVector(std::vector<int>& out);
    static int getRecruitTimeSpeed(int id, int64_t seconds); // with the player's effects
    static float getProduceBuff(int id);                     // by which its costs are lower
    static int getRecruitMaxNum(int id);                     // at once
    static int64_t buySolider(int id, int64_t count);        // gold
    static int64_t buySolider(int type, int level, int64_t count);
    static NumberValues costToProduce(int id, int64_t count);
    static NumberValues costToCure(const Counts& soldiers);   // by soldier id
    static int64_t baseSecondsToCure(const Counts& soldiers); // without effects
    static int64_t secondsToCure(const Counts& soldiers);
    static int beds();                                   // in all hospitals
    static int64_t goldToProduce(int id, int64_t count); // at once, with all that is missing
    static int64_t goldToCure(const Counts& soldiers);
    static int64_t goldForTime(int64_t seconds) // of a training or a healing that runs: no part of it is free
    {
        constexpr int kTime = 100; // a kind of cost
        return GetMainPlayer()->getSingleTimeCost(kTime, seconds);
    }

    // How many there are
    const Soldiers& getAllSoldierData() const { return m_state.soldiers; }
    int64_t getSoldierNumById(int id) const;
    int64_t getSoldierNumByType(int type) const;
    int64_t getAllSoldierNum() const;
    void getSoldierNum(Counts& out) const;
    static bool SortSoldier(std::vector<SoldierInfo>& out, const Soldiers* soldiers, bool positiveOnly);
    static void getQueueHero(
        std::vector<QueueHeroInfo>& out, const std::vector<int>& heroes, const Counts& soldiersByHero);

    // Training
    const Trained& getAllProduceInfo() const { return m_state.training; }
    const SoldierTraining* getProduceInfo(int type) const { return lookUp(m_state.training, type); }
    bool isCanClaim(int type) const; // its training has ended
    int getSpecTrainRemainTime(int type) const;
    int getSpecTrainAllTime(int type) const;
    bool isSpecBuildingInTrain(int building, int& secondsLeft) const;
    int getCurrentSoldierIdByBuildingType(int building) const;
    RunningJob trainingJob(int type) const;

    // What resources don't suffice for is covered by `boxes`, and the rest by gold.
    using Boxes = std::optional<std::vector<NumberValue>>;
    bool requestSoldierNormalProduce(int id, int count, Boxes boxes = {});
    bool requestSoldierGoldProduce(int id, int count);
    bool requestSoldierGoldSpeedProduce(int type) const;
    bool requestSoldierItemSpeedProduce(int id, int item, int count) const;
    bool requestSoldierProduceOver(const std::vector<int>& types) const;
    void collectSoldierProduce() const; // all that are ready
    bool requestSoldierDismiss(int id, int count) const;

    // What he chose last; -1: as many as he can
    int64_t getRecordRecruitNum(int id);
    void setRecordRecruitNum(int id, int64_t count);
    int getLastRecruitSoldier(int type);
    void setShowCostTip(bool shows) { m_state.showsCostTip = shows; }
    bool isShowCostTip() const { return m_state.showsCostTip; }
    void setNeedRecruitNum(int count) { m_state.needRecruitNum = count; } // a task asks for so many
    int getNeedRecruitNum() const { return m_state.needRecruitNum; }

    // Healing (LogicNewSoldier_Healing.cpp)
    const Soldiers& getAllInjuredData() const { return m_state.injured; }
    int getInjuredNum(int type) const;
    int getAllInjureNum() const;
    const Soldiers& getAllCureInfo() const { return m_state.healing; }
    const SoldierInfo* getCureInfo(int type) const { return lookUp(m_state.healing, type); }
    int64_t getCureEndTime() const { return m_state.cureEndTime; }
    int64_t getRemainCureTime() const;
    int64_t getAllCureTime() const;
    RunningJob cureJob() const;
    bool requestSoldierNormalCure(const Counts& soldiers, Boxes boxes = {}) const;
    bool requestSoldierGoldCure(const Counts& soldiers) const;
    bool requestSoldierGoldSpeedCure() const { return send(CMSG_SOLDIER_GOLD_SPEED_CURE_REQUEST{}); }
    bool requestSoldierItemSpeedCure(int item, int count) const
    {
        return send(CMSG_SOLDIER_ITEM_SPEED_CURE_REQUEST{.itemId = item, .itemCount = count});
    }
    bool requestSoldierCureOver() const { return send(CMSG_SOLDIER_CURE_OVER_REQUEST{}); }

    std::optional<CMSG_SOLDIER_CHANGE_LEVEL> takeLevelUp(); // the next to show; it is told once

private:
    void onSYS_SOLDIER_INFO(const CMSG_SYS_SOLDIER_INFO& m);
    void onSOLDIER_NORMAL_PRODUCE_RETURN(const CMSG_SOLDIER_NORMAL_PRODUCE_RETURN& m);
    void onSOLDIER_ITEM_SPEED_PRODUCE_RETURN(const CMSG_SOLDIER_ITEM_SPEED_PRODUCE_RETURN& m);
    void onSOLDIER_PRODUCE_OVER_RETURN(const CMSG_SOLDIER_PRODUCE_OVER_RETURN& m);
    void onSOLDIER_NORMAL_CURE_RETURN(const CMSG_SOLDIER_NORMAL_CURE_RETURN& m);
    void onSOLDIER_ITEM_SPEED_CURE_RETURN(const CMSG_SOLDIER_ITEM_SPEED_CURE_RETURN& m);
    void onSOLDIER_CURE_OVER_RETURN(const CMSG_SOLDIER_CURE_OVER_RETURN& m);
    void onSOLDIER_CHANGE_LEVEL(const CMSG_SOLDIER_CHANGE_LEVEL& m);
    void onSOLDIER_DISMISS_RETURN(const CMSG_SOLDIER_DISMISS_RETURN& m);
    void onHeroSoldierRecruitReturn(const CMSG_HERO_SOLDIER_RECRUIT_RETURN& m);
    void onUpdateSoldier(int type, int64_t count);
    void setSoldierNum(int id, int64_t count);
    void tellSoldiers();
    void NotiCanClaim(int type, int64_t endTime);
    void SendCanClaimEvent(int type);
    void setCureEndTime(int64_t endTime);
    template <class Injured>
    void setInjured(const Injured& injured);
    void readRecord();
    void saveRecord() const;

    struct State {
        Soldiers soldiers, injured, healing;
        Trained training;
        std::map<int, DelayCallerPtr> ends; // of the training of a type
        int64_t cureEndTime = 0;            // by the server's clock; 0: nobody is being healed
        DelayCallerPtr cureEnd;
        std::deque<CMSG_SOLDIER_CHANGE_LEVEL> levelUps;
        std::map<int, int64_t> recruitNum; // by soldier id
        std::map<int, int> lastRecruited;  // by type
        bool hasRecord = false;            // the two are read
        bool showsCostTip = true;
        int needRecruitNum = 0;
    } m_state;
};

// Tells the device when trainings end.
class NotifyProducSoldier final : public Single<NotifyProducSoldier>, public INotifyMsgListioner {
public:
    NotifyProducSoldier() : INotifyMsgListioner(3) {}
    Notifications getNotifications() const override;
};

inline LogicNewSoldier& soldiers()
{
    return LogicNewSoldier::singleton();
}
