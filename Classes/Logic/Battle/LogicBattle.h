#pragma once
#include "Logic/Battle/StageBattle.h"
#include "Logic/BrokenOff.h"
#include "Logic/CGameLogic.h"
#include "Logic/PerPlayer.h"
#include "Protocol/Map/PveMsg.h"
#include "Protocol/Wars/WorldBossMsg.h"

#include <optional>

// What the result screens show.
struct SBattleResult {
    int type = eBT_None;
    bool victory = false;
    int stars = 0;
    std::vector<NumberValue> rewards = {};
    std::vector<SSBattleTaskMeta> tasks = {};
    std::vector<int> drops = {}; // effects of what the boss has dropped
    int64_t damage = 0;          // done to the boss
    int chapter = 0, section = 0;
};

// The player's own battles from the choice of troops to the reward. It asks the server, lets time pass, sends the
// result, and raises signals that openers follow; it knows no screen.
class LogicBattle final : public Manager<LogicBattle> {
public:
    enum class State { Idle, Asked, Fighting, Reporting, Result };
    using Heroes = std::vector<int>;
    using Soldiers = std::map<int, int64_t>; // by hero
    using Start = std::function<void(const Heroes&, const Soldiers&)>;
    Signal<const Start&> troopsAsked; // let the player choose, then call it
    Signal<> challenged;              // change the scene; it may come to nothing
    Signal<> bossClosed;              // nobody may fight him now
    Signal<> paused, resumed;         // also for what only moves on the screen
    Signal<const SBattleResult&> resultCame;
    Signal<const SBattleSetup&> left;        // show where the player came from
    Signal<int, int, bool> selectionChanged; // side, troop, chosen

    void init();
    void OnGameReloaded() override; // see `m_brokenOff` and `m_owed`

    // Each is ignored while another battle goes on.
    using OnStageWon = std::function<void(int chapter, int section, int stars)>;
    void preparePEVBattle(int chapter, int section, OnStageWon onWon = {});
    void prepareVillageBattle(int village, int event, std::function<void(int village)> onWon = {});
    void prepareMonsterBossBattle();

    State getState() const { return m_state.state; }
    bool isBattlePlaying() const
    {
        return m_state.state == State::Fighting || m_state.state == State::Reporting;
    }
    bool isReady() const { return m_state.state != State::Asked; } // the answer is there, or will not come
    StageBattle* getStage() const { return m_state.stage.get(); }  // null: no battle
    const SBattleSetup& getSetup() const { return m_state.setup; }
    int getShownSec() const; // what is left, or what has passed where there is no limit
    bool isCurrentGuideBattle() const;

    void letTimePass(float seconds); // of a frame; after a hitch the battle goes on where it was
    void pause();                    // as often as it is resumed
    void resume();
    void pauseForLesson(); // until the lesson resumes it, or is broken off
    void resumeAfterLesson();
    bool isPaused() const { return m_state.pauses > 0; }
    void requestQuitBattle(); // ends the fight and reports it
    void quitBattle();        // back to where the player came from

    // The player's hand
    void updateCheckedTroop(int troop); // the chosen one again: none
    int getCheckedTroop() const;        // 0: none, or he has fallen
    void orderTo(Vec2 place);           // the chosen troop
    void setAutomatic(bool on);         // in the battles to come, too
    bool attack(int target);            // false: none is chosen, or it is no enemy

    std::string describe() const; // one line, "": no battle

private:
    void start(const Heroes& heroes, const Soldiers& soldiers);
    void begin(int64_t bossHp, const std::vector<PVEHeroArmyInfo>& troops, const GlobalBonus& bonus);
    void fail();
    bool mayFightBoss();
    void watch();                 // an answer that does not come
    uint16_t getAnswerId() const; // of the server to the report
    void report();
    std::function<void()> makeReporter() const; // which needs the battle no more
    void showResult();
    SBattleResult makeResult() const;
    CMSG_PVE_BATTLE_RESULE_REQUEST makeReport() const;
    int32_t getDamage() const; // done to the boss
    void onChallengeReturn(const CMSG_PVE_CHALLENGE_RETURN& m);
    void onBossChallengeReturn(const CMSG_WORLD_BOSS_CHALLENGE_RETURN& m);
    void onResultReturn(const CMSG_PVE_BATTLE_RESULE_RETURN& m);
    void onBossResultReturn(const CMSG_WORLD_BOSS_BATTLE_RESULT_RETURN& m);
    void onQuickLoginSync(const CMSG_SYNC_PVE_QUICK_LOGIN& m);

    struct Battle {
        State state = State::Idle;
        SBattleSetup setup;
        std::unique_ptr<StageBattle> stage;
        OnStageWon onStageWon;
        std::function<void(int)> onVillageWon;
        std::vector<NumberValue> bossRewards;
        bool bossRefused = false;
        bool hasAskedAgain = false;                    // for the answer to the report, by a new login
        int starsBefore = 0;                           // of the stage
        int pauses = 0, lessonPauses = 0, checked = 0; // lessonPauses: those of all pauses
        float owedSec = 0, endSec = -1; // endSec: what passes until the report; below 0: it goes on
        DelayCallerPtr waiting;
        std::function<void()> tellsWin() const; // none: it isn't won
    } m_state;
    struct Owed {
        bool hasEnded = false;
        std::function<void()> report, won; // won: what follows it, once the server knows
    };
    PerPlayer<std::optional<Owed>> m_owed; // to the server: the result that it has not got before a reload
    BrokenOff m_brokenOff{"battle-goes-on-", "battle_broken_off"};
};
