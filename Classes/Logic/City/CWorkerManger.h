#pragma once
#include "Logic/Manager.h"
#include "Logic/NotifyMessage.h"

struct CMSG_WORKER_INFO;

struct ClientWorkerInfo {
    static constexpr int kForGood = 0x7FFFFFFF; // hired without an end
    int number = 0;                             // 0: the one whom everybody has, 1: the hired one
    int position = 0;                           // of his building; 0 or less: he is free
    int hireSec = 0;                            // as the server told it
    int64_t endSec = 0;                         // of his hire, by SSTimer::getTimeCountSEC
    bool isIdle() const { return position <= 0; }
    int64_t getTime() const { return std::max<int64_t>(0, endSec - SSTimer::getTimeCountSEC()); }
};

struct BuyWorkerTimeParam { // what the second builder's hire lacks for a work; all 0: nothing in particular
    int64_t hiredSec = 0, missingSec = 0, neededSec = 0;
    std::string nameTid = {}; // of the building
};

// The city's builders, as the server tells them: one for ever, a second one for as long as he is hired.
class CWorkerManger final : public Manager<CWorkerManger>, public INotifyMsgListioner {
public:
    Signal<> workersChanged; // their work, or the time of the hire
    // no builder could do it, unless the second one is hired for longer
    Signal<const BuyWorkerTimeParam&> hireWanted;

    CWorkerManger();
    void init();
    void OnGameReloaded() override { m_state = {}; }
    void requestEmploy(int periods) const; // the second builder, for gold

    const std::vector<ClientWorkerInfo>& getWorkers() const { return m_state.workers; }
    const ClientWorkerInfo* getWorkerInfo(int index) const;
    void updateWorkerTime(int index, int64_t seconds);
    bool isIdle(const ClientWorkerInfo& worker) const; // nor ordered to a work of which he hasn't heard yet
    bool isWorkerFree() const;                         // the first one
    bool isHaveWorkerFree() const;
    // For work of `needSec`. False and missingSec above 0: the hired one could, were he hired for longer.
    bool isHaveWorkerFree(int64_t needSec, int64_t& remainSec, int64_t& missingSec) const;
    // False: the player hears why not. For new levels he may hire the second one, for a removal only keep him longer.
    bool askForWorker(int64_t needSec, const std::string& nameTid);
    bool askForRemover(int64_t needSec, const std::string& nameTid);
    // What time of the second builder's hire lacks for such a work; false: he works.
    bool isGoldWorkerFree(int64_t needSec, int64_t& remainSec, int64_t& missingSec) const;
    const ClientWorkerInfo* getShortestTimeWorker() const; // whose work ends first
    bool isBuyWorkerPackage() const;                       // the second one is hired for good
    Notifications getNotifications() const override;

private:
    void onMsgUpdateInfo(const CMSG_WORKER_INFO& m);
    int64_t getWorkSec(const ClientWorkerInfo* worker) const;
    struct State {
        std::vector<ClientWorkerInfo> workers;
        DelayCallerPtr hireEnd;
    } m_state;
};
