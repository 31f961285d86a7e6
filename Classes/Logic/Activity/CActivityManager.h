#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/Activity/RewardSteps.h"
#include "Logic/Manager.h"
#include "Logic/NotifyMessage.h"
#include "Protocol/Events/CycleActionMsg.h"
#include "Protocol/Events/SpecialEventMsg.h"

#include <optional>
#include <set>

// The list of the timed events, and what the player has reached in the one whose page is open. The general ones come
// with the login; each other manager puts its own in.
class CActivityManager final : public Manager<CActivityManager>, public INotifyMsgListioner {
public:
    using SActionInfo = CMSG_SYNC_CYCLE_ACTION_ID::SActionInfo;
    using Standing = CMSG_SYNC_CYCLE_ACTION;
    using Records = std::vector<ClientCycleActionRankRecord>;

    Signal<> listChanged; // an event came, went, began or ended, or its red dot did
    Signal<unsigned> detailCame, historyCame;
    Signal<unsigned, unsigned> replaced; // the server goes on with an event under another number

    CActivityManager();
    void init();
    void OnGameReloaded() override;
    void onNewDay() override;

    struct Clock {
        std::string text; // none: the usual one
        int64_t end = 0;  // 0: with the round's phase
    };
    // Of managers that own an event. Their entries stay when the general list comes.
    struct Owner {
        std::function<int()> tips = {}; // its red dot
        // By messages of its own; none: asked as for all others.
        std::function<void()> askDetail = {}, askHistory = {};
        std::function<EventTimes::Round()> round = {}; // of one with stages of its own; none: by its dates
        std::function<bool()> isOpen = {};             // something can be done; none: while it runs
        std::function<Clock()> clock = {};             // that of its stage; none: the round's
        // of one that is another one each time: that of then
        std::function<std::string(int64_t time)> nameValue = {}, image = {};
        // its beginning also runs through the bar at the top, and is told while the game is closed
        bool isGreat = false;
        // see getTargetMarkDetail; none: the general ones
        std::function<std::vector<int64_t>(unsigned task)> marks = {};
    };
    void insertAction(const SActionInfo& info, std::function<int()> tips = {})
    {
        insertAction(info, Owner{.tips = std::move(tips)});
    }
    void insertAction(const SActionInfo& info, Owner owner);
    void showStanding(const Standing& standing);
    void awaitStanding(unsigned id); // one of the same event's, for another stage
    void showHistory(
        unsigned id, const std::vector<CycleActionRankRecord>& records, const std::vector<uint32_t>& servers);
    void deleteAction(unsigned id);
    void refreshActivityTipNum(); // a red dot is another one

    struct Listed {
        unsigned id = 0;        // of the event, or of a group of special ones
        bool isSpecial = false; // a bonus for all, without a page of its own
        EventTimes::Round round;
        bool isSoon() const; // it runs or begins in the next days
        bool isOpen() const; // something can be done now
    };
    std::vector<Listed> getListed() const; // as the player sees them
    const SActionInfo* getActionInfoByActionID(unsigned id) const { return lookUp(m_state.actions, id); }
    EventTimes::Round getRound(unsigned id) const;
    Clock getClock(unsigned id) const;
    std::string getName(unsigned id, int64_t time = SSTimer::getServerTime()) const;
    // what differs in it from time to time
    std::string getNameValue(unsigned id, int64_t time = SSTimer::getServerTime()) const;
    std::string getImage(unsigned id, int64_t time = SSTimer::getServerTime()) const;
    bool isLeagueActivity(unsigned id) const { return m_state.leagueEvents.count(id); }
    static bool isEmpireActivity(unsigned id);
    int getActiveNum() const; // those that run now
    int getTipNum(unsigned id) const;
    static int64_t getServerOpenTime(); // seconds since the player's server began; 0: unknown

    // The event whose page is open
    void requestActivityInfoByID(unsigned id); // `detailCame` follows
    void requestRankRecord(unsigned id) const; // `historyCame`
    const Standing& getMyActivityInfo() const { return m_state.standing; }
    enum class MarkedBy { Score, Boxes }; // the server may count the points that open boxes apart
    RewardSteps getMarkAwardInfo(MarkedBy points = MarkedBy::Score) const; // the lowest first
    std::vector<int64_t> getTargetMarkDetail(unsigned task) const; // what it earns, and what it has earned
    const Records& getRankRecord() const { return m_state.history; }

    // Special events: what they multiply and give
    using SpecialEventInfo = CMSG_QUERY_SPECIAL_EVENT_RETURN::SpecialEventInfo;
    std::vector<unsigned> getSpecialEvents(int type) const; // those that run
    bool isSpecialEventValid(int type) const { return !getSpecialEvents(type).empty(); }
    void setSpecialCondition(int type, std::function<bool()> isValid); // another manager decides, too
    struct Gains {
        std::vector<NumberValue> items, natures;
    };
    Gains getDailyBoxGains(int box) const;  // beside what the box of the day's tasks holds
    float getLeagueSpecialMultiple() const; // of what help and gifts bring
    static int GetCurrentActiveAlienType(); // of the invaders on the map; -1: there are none

    // The calendar of the week
    struct Week {
        int64_t begin = 0, end = 0; // of the event's time that touches this week
        bool isNew = false;         // it begins today, and the player has not looked
    };
    Signal<> weekChanged;
    std::optional<Week> isWeeklyActivityActive(int row) const; // none: not in this week
    bool isWeeklyCalendarActive() const;                       // something is new
    void addWeeklyActivityCheck(int row);                      // the player has looked

    Notifications getNotifications() const override; // of the great events

private:
    void onLoginRevActivityInfo(const CMSG_SYNC_CYCLE_ACTION_ID& m);
    void onRevRequestBack(const CMSG_SYNC_CYCLE_ACTION& m);
    void onRevRequestRankBack(const CMSG_CYCLE_ACTION_RANK_RECORD_RETURN& m)
    {
        showHistory(m.activityId, m.records, m.serverIds);
    }
    void onRecvSpecialActivity(const CMSG_QUERY_SPECIAL_EVENT_RETURN& m);
    void getSpecialEventReward(int type, int box, unsigned except, Gains& gains) const;
    void addSpecialGroups(std::vector<Listed>& list) const;
    struct Notice { // of a beginning or an end that is near
        unsigned event = 0, minutes = 0;
        bool isBeginning = false;
    };
    using Notices = std::map<int64_t, std::vector<Notice>>; // by the time when they are due
    Notices getNotices() const;
    void awaitNotice();
    void tell(const std::vector<Notice>& notices) const;

    struct State {
        std::map<unsigned, SActionInfo> actions;
        std::map<unsigned, Owner> owned; // by their managers
        std::set<unsigned> leagueEvents;
        std::map<unsigned, SpecialEventInfo> specials;
        Standing standing;
        unsigned asked = 0; // the event whose standing is on its way
        Records history;
        Notices notices;
        DelayCallerPtr clock, noticeClock; // to the next beginning or end; to the next notice of one
    } m_state;
    std::map<int, std::function<bool()>> m_specialConditions; // of managers, which outlive a reload
};

inline CActivityManager& events()
{
    return CActivityManager::singleton();
}
