#pragma once
#include "Logic/Manager.h"
#include "Protocol/WifeMsg.h"

struct SGameReward { // of a small game or of an afternoon in the garden
    int wife = 0, favour = 0;
    std::vector<NumberValue> items;
};

// The player's family: who is there, how much each likes him, where she is at this hour, and what they do together.
// The hours are those of the player's own day, by the time zone that the server keeps.
class WifeDataManager final : public Manager<WifeDataManager> {
public:
    enum TimeOfDay { kMorning = 1, kNoon, kAfternoon, kEvening };
    enum Place { kParlour = 1, kDiningRoom, kGarden, kWashHouse, kLibrary }; // also the game played there
    enum Touch { kHead = 1, kLeftHand, kRightHand, kChest, kLeftShoe, kRightShoe }; // the chest beside her

    Signal<> offsetTimeSet;        // the server has taken the device's time zone over
    Signal<int> wifeChanged;       // 0: all of them
    Signal<int, int> favourGained; // wife, points
    Signal<int> gameStarted;       // with this wife
    Signal<const SGameReward&> gameRewarded;
    Signal<const CMSG_WIFE_DATE_ANSWER_RETURN&> dateAnswered;

    void init();
    void OnGameReloaded() override { m_state = {}; }

    // Null: not met yet.
    const WifeInfo* getWifeInfoByID(int wife) const { return lookUp(m_state.wives, wife); }
    int getWifeImpressionID(int wife) const; // her level of favour
    int getExpOfLevel(int wife) const;       // what it takes; 0: it is the highest
    bool canEarnByTouch(int wife) const;
    int getDailyDialogID(int wife) const; // the question that she asks now; 0: none
    int getDateCountLeft(int wife) const;
    bool isGetDateEndByID(int wife, int ending) const;

    TimeOfDay getTimeOfDay() const;
    int getSceneTypeByTime(int timeOfDay, int wife) const;
    int getPlaceNow(int wife) const { return getSceneTypeByTime(getTimeOfDay(), wife); }
    bool getPlayGameLock() const { return m_state.isLocked; } // until the next day begins for them
    int getPlayGameGoldNum(int wife) const;                   // for her next game; the first of a day is free
    int64_t getSeedID() const { return m_state.seed; }

    void requestWifeOffsetTime(int8_t hoursEast) const;
    void requestTouch(int wife, Touch place) const;
    void requestDateAnswer(int wife, int line, int choice, bool again);
    void requestPlay(int wife) const; // free or for gold, as the price says
    void requestPickBubble(int wife, int score) const;
    void cutDateCount(int wife, int dates);

private:
    void onWifeInfo(const CMSG_SYNC_WIFE_INFO& m);
    void onOffsetTime(const CMSG_WIFE_CLIENT_OFFSET_TIME_RETURN& m);
    void onSchedule(const CMSG_WIFE_REFRESH_SCHEDULE_RETURN& m);
    void onTouched(const CMSG_WIFE_TOUCH_RETURN& m);
    void onDateAnswer(const CMSG_WIFE_DATE_ANSWER_RETURN& m);
    void onGameStarted(const CMSG_WIFE_START_GAME_RETURN& m) { countGame(m.wifeId); }
    void onGamePaid(const CMSG_WIFE_GOLD_ADD_COUNT_NEW_RETURN& m) { countGame(m.wifeId); }
    void onBubbles(const CMSG_WIFE_PRICK_BUBBLE_NUM_RETURN& m);
    void countGame(int wife);
    void setImpressionData(const auto& m);
    int hoursEast() const;

    struct State {
        std::map<int32_t, WifeInfo> wives;
        int timeZone = 127; // 127: the server does not know it
        int64_t seed = 0;
        bool isLocked = false;
    } m_state;
    int m_lastDate = 0; // survives a reload: numbers never repeat
};
