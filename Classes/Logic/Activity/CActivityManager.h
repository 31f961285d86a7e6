#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/Activity/RewardSteps.h"
#include "Logic/Manager.h"
#include "Protocol/CycleActionMsg.h"

// The list of the timed events, and what the player has reached in the one whose page is open. The general ones come
// with the login; each other manager puts its own in.
class CActivityManager final : public Manager<CActivityManager> {
public:
    using SActionInfo = CMSG_SYNC_CYCLE_ACTION_ID::SActionInfo;
    using Standing = CMSG_SYNC_CYCLE_ACTION;
    using Records = std::vector<ClientCycleActionRankRecord>;

    Signal<> listChanged; // an event came, went, began or ended, or its red dot did
    Signal<unsigned> detailCame, historyCame;

    void init();
    void OnGameReloaded() override;

    // Of managers that own an event. Their entries stay when the general list comes.
    struct Owner {
        std::function<int()> tips = {};                        // its red dot
        std::function<void()> askDetail = {}, askHistory = {}; // by messages of its own; none: as for all others
    };
    void insertAction(const SActionInfo& info, std::function<int()> tips = {})
    {
        insertAction(info, Owner{.tips = std::move(tips)});
    }
    void insertAction(const SActionInfo& info, Owner owner);
    void showStanding(const Standing& standing);
    void showHistory(
        unsigned id, const std::vector<CycleActionRankRecord>& records, const std::vector<uint32_t>& servers);
    void deleteAction(unsigned id);
    void refreshActivityTipNum(); // a red dot is another one

    std::vector<unsigned> getShown() const; // running ones first, then those that begin soonest
    const SActionInfo* getActionInfoByActionID(unsigned id) const { return lookUp(m_state.actions, id); }
    EventTimes::Round getRound(unsigned id) const;
    bool isLeagueActivity(unsigned id) const { return m_state.leagueEvents.count(id); }
    int getActiveNum() const; // those that run now
    int getTipNum(unsigned id) const;

    void requestActivityInfoByID(unsigned id); // `detailCame` follows
    void requestRankRecord(unsigned id) const;
    const Standing& getMyActivityInfo() const { return m_state.standing; }
    RewardSteps getMarkAwardInfo() const; // for points, the lowest first
    const Records& getRankRecord() const { return m_state.history; }

private:
    void onLoginRevActivityInfo(const CMSG_SYNC_CYCLE_ACTION_ID& m);
    void onRevRequestBack(const CMSG_SYNC_CYCLE_ACTION& m) { showStanding(m); }
    void onRevRequestRankBack(const CMSG_CYCLE_ACTION_RANK_RECORD_RETURN& m)
    {
        showHistory(m.activityId, m.records, m.serverIds);
    }
    struct State {
        std::map<unsigned, SActionInfo> actions;
        std::map<unsigned, Owner> owned; // by their managers
        std::set<unsigned> leagueEvents;
        Standing standing;
        Records history;
        DelayCallerPtr clock; // to the next beginning or end
    } m_state;
};
