#pragma once
#include "Logic/BrokenOff.h"
#include "Logic/CGameLogic.h"
#include "Logic/Manager.h"
#include "Logic/PerPlayer.h"
#include "Logic/ReportEnd.h"
#include "Protocol/Family/WifeMsg.h"

struct SGameReward { // of a small game or of an afternoon in the garden
    int wife = 0, favour = 0;
    std::vector<NumberValue> items;
};
struct SHuntResult : SGameReward {
    int score = 0; // to be shown with it
};
struct SWifeAchievement { // one stage
    enum State { Open, Claimable, Received } state = Open;
    int64_t progress = 0, target = 0;
};

// The player's family: who is there, how much each likes him, where she is at this hour, and what they do together.
// The hours are those of the player's own day, by the time zone that the server keeps. Dates and achievements are in
// WifeDataManager_Dates, the games in _Games, the hunt in _Hunt.
class WifeDataManager final : public Manager<WifeDataManager> {
public:
    enum TimeOfDay { kMorning = 1, kNoon, kAfternoon, kEvening };
    enum Place { kParlour = 1, kDiningRoom, kGarden, kWashHouse, kLibrary }; // also the game played there
    enum Touch { kHead = 1, kLeftHand, kRightHand, kChest, kLeftShoe, kRightShoe }; // the chest beside her

    Signal<> offsetTimeSet;        // the server has taken the device's time zone over
    Signal<int> wifeChanged;       // 0: all of them
    Signal<int, int> favourGained; // wife, points
    Signal<const std::vector<NumberValue>&> itemsGot;
    Signal<int> gameStarted; // with this wife
    Signal<const SGameReward&> gameRewarded;
    Signal<const CMSG_WIFE_CHOOSE_CARD_RETURN&> cardChosen;
    Signal<const CMSG_WIFE_DATE_ANSWER_RETURN&, bool&> dateAnswered; // set: somebody shows it
    Signal<> reconnected;                                            // what was asked before may be lost
    BrokenOff brokenOffDate{"date-goes-on-", "wife_date_broken_off"};

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override;

    // Null: not met yet.
    const WifeInfo* getWifeInfoByID(int wife) const { return lookUp(m_state.wives, wife); }
    const std::map<int32_t, WifeInfo>& getWives() const { return m_state.wives; }
    int getWifeImpressionID(int wife) const; // her level of favour
    int getExpOfLevel(int wife) const;       // what it takes; 0: it is the highest
    bool canEarnByTouch(int wife) const;
    int getDailyDialogID(int wife) const; // the question that she asks now; 0: none
    int getDailyDialogNum() const;        // wives who ask one
    void requestTouch(int wife, Touch place) const;
    void requestAnswer(int wife, int question, int answer) const;
    void requestSendGift(int wife, int item, int count) const;
    void requestRandomDialogue() const; // tomorrow's questions, when they are missing

    // What favour brings each day
    enum class Award { TooEarly, Ready, Taken };
    Award getDailyFavorState(int wife, int award) const;
    bool hasDailyAward(int wife) const; // one can be claimed
    void requestGetDailyAward(int wife, int award) const;
    int64_t getUsefulFavour(int wife) const;        // points to her highest level or to the day's last award
    std::vector<int> getWifeImpressionBuff() const; // buffs that all their favour gives
    std::vector<int> getWifeDateEndBuff() const;    // and all perfect endings

    // Dresses
    int getSuitIDByWifeID(int wife) const;          // the one she wears
    bool getLockBySuitID(int wife, int suit) const; // true: she has it
    void requestChangeAppearance(int wife, int suit) const;

    // Their day
    TimeOfDay getTimeOfDay() const;
    int getSceneTypeByTime(int timeOfDay, int wife) const;
    int getNextSceneTypeByTime(int timeOfDay, int wife) const; // tomorrow
    int getPlaceNow(int wife) const { return getSceneTypeByTime(getTimeOfDay(), wife); }
    int64_t getNextRefreshSceneTime() const; // seconds until they go to their next places
    int64_t getScheduleEnd() const { return m_state.nextSchedule; } // server time
    int64_t getNextRefreshTime() const;                             // and until tomorrow's plan begins
    static int8_t deviceHoursEast();                                // now, with summer time where it is kept
    void requestModifySchedule(int wife, TimeOfDay time, Place place) const;
    void requestWifeOffsetTime(int8_t hoursEast) const;

    // Games
    bool getPlayGameLock() const { return m_state.isLocked; } // until the next day begins for them
    int getPlayGameGoldNum(int wife) const;                   // for her next game; the first of a day is free
    static int getLoveLevel(int wife);          // the favour from which she plays in the parlour; 0: any
    bool isGameOpen(int wife) const;            // the one of the place where she is
    bool isGameFree(int wife) const;            // he may play it now, for nothing
    int getCanFreePlayGameCheckAllWife() const; // wives with whom he may
    int64_t getSeedID() const { return m_state.seed; }
    void requestPlay(int wife); // free or for gold, as the price says
    // What the server has counted waits until it is played, over a new start of the game, too: it costs nothing more.
    static constexpr int kHunt = 0; // in place of a wife
    bool isPaid(int wife) const;
    void endPlay(int wife); // it was played, or left
    // For their rewards; after a broken connection they are asked for again.
    void requestPickBubble(int wife, int score);
    void requestWatering(int wife);
    void requestDining(int wife, int plates);
    void requestBedroom(int wife, int hits);
    enum Turn : uint8_t { kPlayers, kHers };
    void requestChooseCard(int wife, int card, Turn turn);
    void requestCardTimeout(int wife);

    // Dates
    int getDateCountLeft(int wife) const;
    bool isGetDateEndByID(int wife, int ending) const { return isGetDateEndTimeByID(wife, ending); }
    int64_t isGetDateEndTimeByID(int wife, int ending) const; // when it was reached; 0: it was not
    void dateBegins(int wife);
    bool isNewEnding(int wife, int ending) const; // of the date that began last, however late he hears of it
    int getCompleteDateNumByAppoint(int wife, int date) const; // endings that were reached
    static int getEndCountByAppointID(int date);               // endings that it has
    static int dateOfEnding(int ending);
    bool isDateOpen(int wife, int date) const; // her favour is high enough
    bool isShowDateTip(int wife) const;        // one can be had now
    void requestDateAnswer(int wife, int line, int choice, bool again);
    void requestDateTime(int wife, int item, int count) const; // more dates for invitations
    void requestDateTimeByGold(int wife, int shopItem, int count) const;
    void requestQuickFinishDate(int wife, int date, int count); // all at once, as they ended before
    void cutDateCount(int wife, int dates);

    // Achievements
    SWifeAchievement getDateAchievementState(int achievement, int stage) const;
    bool getWifeAchieveState() const; // one can be claimed
    void requestGetAchieveAward(int achievement, int stage) const;

    // The hunt
    struct Hunt {
        int freeUsed = 0, extra = 0, total = 0, scoreSum = 0, best = 0, rewardsToday = 0;
    };
    // The score of one hunt.
    struct HuntScore {
        int wife = 0, score = 0, plainHits = 0, favour = 0, arrows = 0; // arrows: rewards that were picked up
    };
    Signal<int> huntStarted; // with this wife
    Signal<const SHuntResult&> huntRewarded;
    const Hunt& getHunt() const { return m_state.hunt; }
    int getHuntLeftCount() const;
    int64_t getHuntLeftTime() const; // seconds until the ranking begins anew
    int64_t getHuntRankScore() const;
    float getHuntBonus(int wife) const; // by which her company multiplies the score
    void requestHunting(int wife);
    bool requestHuntResult(const HuntScore& score); // false: nobody can have hunted that much

    // What a tutorial shows of the family; 5: cards without a server
    void setWifeDemoScene(int scene) { m_state.demoScene = scene, wifeChanged(0); }
    int getWifeDemoScene() const { return m_state.demoScene; }

private:
    void onWifeInfo(const CMSG_SYNC_WIFE_INFO& m);
    void onMsgNewWifeInfo(const CMSG_SYNC_NEW_WIFE_INFO& m);
    void onOffsetTime(const CMSG_WIFE_CLIENT_OFFSET_TIME_RETURN& m);
    void onSchedule(const CMSG_WIFE_REFRESH_SCHEDULE_RETURN& m);
    void onModified(const CMSG_WIFE_MODIFY_SCHEDULE_RETURN& m);
    void onTouched(const CMSG_WIFE_TOUCH_RETURN& m);
    void onAnswered(const CMSG_WIFE_ANSWER_RETURN& m);
    void onGift(const CMSG_WIFE_SEND_GIFT_RETURN& m) { setImpressionData(m); }
    void onDailyAward(const CMSG_WIFE_GET_DAILY_AWARD_RETURN& m);
    void onQuestions(const CMSG_WIFE_GET_RANDOM_DIALOGUE_RETURN& m);
    void onDressed(const CMSG_WIFE_CHANGE_APPEARANCE_RETURN& m);
    void onDressUnlocked(const CMSG_WIFE_UNLOCK_APPEARANCE_RETURN& m);
    void setImpressionData(const auto& m) // every answer that pleases her
    {
        setImpressionData(m.wifeId, m.impressionLevel, m.impressionValue, m.impressionGain);
    }
    void setImpressionData(int wife, int level, int points, int gained);
    void setPaidAppearanceID(WifeInfo& wife) const; // dresses that castle and favour have opened
    void scheduleQuestion(WifeInfo& wife) const;    // the next one, after a while
    void awaitQuestion();                           // home and city show when somebody asks or goes elsewhere
    void waitForSchedule(int64_t nextSec);
    int hoursEast() const;
    int64_t secondOfDay() const; // of the player's own

    void initDates();
    void onDateAnswer(const CMSG_WIFE_DATE_ANSWER_RETURN& m);
    void onDateTime(const CMSG_WIFE_ADD_DATE_TIME_RETURN& m);
    void onQuickFinish(const CMSG_WIFE_QUICK_FINISH_DATE_RETURN& m);
    void onAchievement(const CMSG_WIFE_GET_ACHIEVEMENT_AWARD_RETURN& m);
    int64_t getProgress(int type, const std::vector<int>& values, int64_t& target) const;

    void initGames();
    void onGameStarted(const CMSG_WIFE_START_GAME_RETURN& m) { countGame(m.wifeId); }
    void onGamePaid(const CMSG_WIFE_GOLD_ADD_COUNT_NEW_RETURN& m) { countGame(m.wifeId); }
    void onBubbles(const CMSG_WIFE_PRICK_BUBBLE_NUM_RETURN& m);
    void onWatered(const CMSG_WIFE_WATERING_RETURN& m);
    void onDined(const CMSG_WIFE_DINING_ROOM_NUM_RETURN& m);
    void onPillows(const CMSG_WIFE_BEDROOM_NUM_RETURN& m);
    void onCard(const CMSG_WIFE_CHOOSE_CARD_RETURN& m);
    void onWifeCardFinishReturn(const CMSG_WIFE_CARD_FINISH_RETURN& m);
    void countGame(int wife);
    void reward(const auto& m);
    void beginPlay(int wife);
    void tellPlay(int wife);
    int countPlays(int wife) const; // that the server knows of
    static std::string paidKey(int wife);
    void askForReward(int wife, std::function<void()> ask);
    void settle(int wife); // the first that was asked for has come
    void askAgain();       // the connection is a new one

    void initHunt();
    void onHunting(const CMSG_WIFE_HUNTING_RETURN& m);
    void onHuntResult(const CMSG_WIFE_HUNTING_RESULT_RETURN& m);
    void onMoreHunts(const CMSG_SYNC_WIFE_ADD_HUNT_COUNT& m);

    struct State {
        std::map<int32_t, WifeInfo> wives;
        int timeZone = 127; // 127: the server does not know it
        int64_t seed = 0, nextSchedule = 0;
        bool isLocked = false;
        std::map<int, std::set<int>> achievements; // stages that were rewarded
        std::map<int, int> quickDates;             // by wife: how many were asked for at once
        Hunt hunt;
        int demoScene = 0;
        ReportedEnd schedule;
        DelayCallerPtr question;
    } m_state;
    int m_lastDate = 0;                      // survives a reload: numbers never repeat
    std::set<std::pair<int, int>> m_reached; // endings by wife, before the last date
    struct Owed {                            // what the player has asked for and not got; he has paid for it
        struct Count {                       // more with each result that the server has rewarded
            int favour = 0, hunted = 0;
        };
        struct Result {
            int wife = 0;
            Count before;
            std::function<void()> ask;
            bool isAsked = false; // else there was no line
        };
        std::set<int> plays = {}; // with these wives
        std::vector<Result> results = {};
    };
    PerPlayer<Owed> m_owed;
    Owed::Count countResults(int wife) const;
    int m_huntWith = 0;
};

inline WifeDataManager& wives()
{
    return WifeDataManager::singleton();
}
