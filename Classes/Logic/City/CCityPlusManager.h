#pragma once
#include "Logic/CLogicStateManager.h"
#include "Logic/Manager.h"

struct CMSG_STATUS_INFO;
struct CMSG_STATUS_TIP;
struct CMSG_STATUS_EXTRA_INFO;
struct CMSG_CITY_BUFF_GET_USE_RETURN;
struct CMSG_LEAGUE_STATUS_RETURN;
struct CMSG_LEAGUE_UPDATE_STATUS_RETURN;
struct LeagueStatusInfo;

struct CityPlusStatus {
    int buffId = 0, value = 0; // the whole time of the buff in seconds; 0: it is off
    int64_t endSec = 0;        // by SSTimer::getTimeCountSEC
    int64_t secondsLeft() const { return std::max<int64_t>(0, endSec - SSTimer::getTimeCountSEC()); }
};

// The city's bonuses for a time: which run, which of their items must wait, and what the league adds. The kinds are rows
// of the bonus table, switched on by its items.
class CCityPlusManager final : public Manager<CCityPlusManager>, public ILogicState {
public:
    enum { kShield = 2, kProduction = 6, kFirstLeague = 21, kLastLeague = 23 }; // rows of the bonus table
    Signal<int> bonusesChanged;                                                 // this buff; 0: any of them

    void init();
    void OnGameReloaded() override;
    int getType() const override { return 1; }
    void calculateState() override;

    void requestLeagueBuff() const;                              // for members
    void sendNormalUse(int plusId, int itemId, int count) const; // items of the bag
    void sendGoldUse(int plusId, int itemId) const;              // buys the item and uses it
    bool tellCoolDown(int plusId) const; // the bonus must rest, and the player is told how long

    const CityPlusStatus* getData(int buffId) const;         // what runs of the same class; null: nothing
    const CityPlusStatus* getDataByBuffId(int buffId) const; // this very one, also when it has ended
    const CityPlusStatus* getDataByItemId(int itemId) const;
    const CityPlusStatus* getDataByCityPlusType(int plusId) const; // the one that runs longest
    const CityPlusStatus* getCDDataByCityPlusID(int plusId) const; // of its first item that had to wait
    std::map<int, CityPlusStatus> getDataByLeagueBuffType(int kind) const; // that still run
    static bool isLeagueBuff(int plusId) { return plusId >= kFirstLeague && plusId <= kLastLeague; }
    int getLeagueType(int buffId) const; // 0: the league does not give it

private:
    void onMsgUpdateInfo(const CMSG_STATUS_INFO& m);
    void onMessTip(const CMSG_STATUS_TIP& m);
    void onCmsgStatusExtraInfo(const CMSG_STATUS_EXTRA_INFO& m);
    void onCmsgCityBuffGetUseReturn(const CMSG_CITY_BUFF_GET_USE_RETURN& m);
    void onCmsgLeagueStatusReturn(const CMSG_LEAGUE_STATUS_RETURN& m);
    void onCmsgUpdateLeagueStatusReturn(const CMSG_LEAGUE_UPDATE_STATUS_RETURN& m);
    void updateLeagueStatus(const LeagueStatusInfo& info);
    void change(int buffId);
    struct State {
        std::map<int, CityPlusStatus> statuses, coolDowns;   // by buff
        std::map<int, std::map<int, CityPlusStatus>> league; // by kind and buff
    } m_state;
};

inline CCityPlusManager& bonuses()
{
    return CCityPlusManager::singleton();
}
