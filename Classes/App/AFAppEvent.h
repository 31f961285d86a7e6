#pragma once
#include "Engine/Core/Single.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

struct CMSG_AF_INFO;
struct CMSG_BUILDING_OPERAT_RETURN;
struct CMSG_SYN_ATTRIBUTE_CHANGE;
struct CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE;
struct CMSG_SYN_UPGRADE_REWARD;

// Reports milestones of play to the platform's event tracking. The server keeps what was reported for the account, so most
// milestones are told once; until it has said so after a login, nothing is reported.
class AFAppEvent final : public Single<AFAppEvent> {
public:
    using AFEvent = int;
    using Values = std::vector<std::string>;

    ~AFAppEvent();
    void init();
    void OnGameReloaded() { m_state = {}; }

    // Called when it happens
    void TutorialCompletion(int step, const std::string& name);
    void InitiateCheckout(int64_t productId);
    void PurchaseFinish(int64_t productId);
    void SpentCredit(int64_t amount);
    void JoinGuild(int64_t leagueId);
    void HitMonsterlv(int level);
    void reach_castlelv(int level);
    void WifeImpressionLv(int kind, int level);
    void PVEChapter(int chapter);
    void Quest_1();
    void UnlockNewarea(int area);
    void OnlinegiftMins(int step);
    void AttackOtherturf();
    void TaskReward1(int number);
    void TaskReward2(int number);

private:
    void onCMSG_AF_INFO(const CMSG_AF_INFO& m);
    void onPlayerExtraAttrChg(const CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE& m);
    void onMsgBuildingUpReward(const CMSG_SYN_UPGRADE_REWARD& m);
    void onMsgSynSingleBuilding(const CMSG_BUILDING_OPERAT_RETURN& m);
    void onMainPlayerAttrChange(const CMSG_SYN_ATTRIBUTE_CHANGE& m);

    // Each answers whether the platform was told. `channels` says which of its trackers.
    bool onCompleEvent(AFEvent event, int value, const Values& values, int channels);
    bool onOnceCompleEvent(AFEvent event, const Values& values, int channels);
    // when the level is higher than before
    bool onOnceLevelCompleEvent(AFEvent event, int level, int channels);
    int reported(AFEvent event) const;
    struct State {
        std::map<AFEvent, int> reported; // with their values, as the server keeps them
        bool isKnown = false;
    } m_state;
};
