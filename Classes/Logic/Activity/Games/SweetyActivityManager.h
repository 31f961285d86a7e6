#pragma once
#include "Config/Xml/Dessert.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Protocol/Events/SweetyActivityMsg.h"

// Pudding hour: the player chooses what goes onto four plates, has it cooked, and eats one dish after the other. Each
// bite costs a little more and brings what the dish holds. Then the kitchen rests. Who doesn't like his choice begins
// anew, some times for nothing, then for gold.
class SweetyActivityManager final : public Manager<SweetyActivityManager> {
public:
    static constexpr int kPage = 21; // of the event hub
    static constexpr int kPlates = 4;
    static constexpr int getRoom(int plate) { return kPlates + 1 - plate; } // dishes on a plate, from 1
    enum class Stage { Choose, Eat, Rest };
    using Dish = DessertRewardInfo;
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override;

    EventTimes::Round getRound() const;
    Stage getStage() const;
    std::vector<int> getMenu(int plate) const;               // dishes, as the table has them
    static NumberValue getItemIDAndNum(int plate, int dish); // that it holds
    std::vector<int> getDishes(int plate) const;             // that lie on it
    bool isReadyToCooking() const;                           // no plate is empty
    const std::vector<Dish>& getDesserts() const { return m_state.desserts; }
    NumberValue getUseItemAndNum() const; // of the next bite
    bool canBeginAnew() const { return getRound().isRunning() && getStage() == Stage::Eat; }
    int getReflashGoldNum() const; // of a new beginning
    int64_t getRestEnd() const { return m_state.restEnd; }
    bool isHaveRedTip() const;

    void requestInfo() const { send(CMSG_DESSERT_ACTION_REWARD_INFO_REQUEST{}); }
    void requestSetReward(int plate, const std::vector<int>& dishes);
    void requestResetReward(int plate);
    void requestCooking() const;
    bool requestEat() const; // false: he lacks what it costs
    void requestResetAll() const;

private:
    void onQuest(const CMSG_SYNC_DESSERT_ACTION_QUEST_INFO& m);
    void onInfo(const CMSG_DESSERT_ACTION_REWARD_INFO_RETURN& m);
    void onSet(const CMSG_DESSERT_ACTION_SET_REWARD_RETURN& m);
    void onReset(const CMSG_DESSERT_ACTION_RESET_REWARD_RETURN& m);
    void onCooked(const CMSG_DESSERT_ACTION_COOKING_RETURN& m);
    void onEaten(const CMSG_DESSERT_ACTION_GET_REWARD_RETURN& m);
    void onResetAll(const CMSG_DESSERT_ACTION_RESET_ALL_REWARD_RETURN& m);
    void clearPlate(int plate);
    void change();
    struct State {
        int64_t begin = 0, end = 0, restEnd = 0;
        int biteCost = 0; // what the red dot counts with until the plates are known
        int refreshes = 0;
        std::vector<Dish> plates, desserts; // chosen; cooked
        std::vector<Dish> asked;            // for one plate, until the server has it
        int plateToClear = 0;               // as it was asked
        DelayCallerPtr clock;
    } m_state;
};
