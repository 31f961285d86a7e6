#pragma once
#include "Config/Xml/Lucky.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/CUserManager.h"
#include "Protocol/Events/LuckyBoxMsg.h"

// Boxes whose goods are drawn for lucky coins: one for everybody, one for new servers. Some draws only make the next one
// count more often.
class LogicLuckyBox final : public Manager<LogicLuckyBox>, IUserListener {
public:
    enum ELuckyBoxType { Usual, NewServer };
    using Reward = LuckyTurnTableReward;
    static constexpr int kTimes = 7; // the kind of reward that multiplies the next ones
    Signal<int> changed;             // a box or its coins
    // A box, where its arrow stops, what he got; set: somebody shows it.
    Signal<int, int, const std::vector<Reward>&, bool&> turned;

    void init();
    void OnGameReloaded() override { m_state = {}; }

    static int getPage(int box) { return box == NewServer ? 14 : 11; } // of the event hub
    static const Other_activityXml::Cell* getRow(int box);             // null: there is none
    EventTimes::Round getRound(int box) const;
    std::vector<Reward> getPrizes(int box) const;          // as they lie in it
    int getRewardIdx(int box, const Reward& reward) const; // its place; 0 when it is not there
    int getNextTimes(int box) const { return std::max(1, m_state.boxes[box].nextTimes); }
    int getLuckyValue(int box) const { return m_state.boxes[box].luck; }
    int64_t getCoins(int box) const;
    void requestLuckyTurn(int box, int turns) const;

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override;
    void onInfo(const CMSG_SYNC_LUCKY_TURNTABLE_INFO& m);
    void onTurn(const CMSG_LUCKY_TURNTABLE_TURN_RETURN& m);
    void onNewServerTurn(const CMSG_LUCKY_TURNTABLE_TURN_NEW_SERVER_RETURN& m);
    void take(int box, int turns, const std::vector<Reward>& rewards, int luck);
    void change(int box);
    struct Box {
        int nextTimes = 0, luck = 0;
    };
    struct State {
        Box boxes[2];
        int64_t begin = 0, end = 0; // of the usual one, as the server says; 0: the table does
    } m_state;
};
