#pragma once
#include "Logic/CGameLoad.h"
#include "Logic/Tutorial/StepMachine.h"

#include <set>

struct CMSG_SYN_ALL_COMPLETE_GUIDE;

inline constexpr int kExtraClientVersion = 15; // an extra attribute
// voices are numbers in the texts: each language has its own
int getAudioIDByTextID(const std::string& textId);

// Runs the tutorials of "xml/tutorial.xml": the first one that is not done and whose conditions hold, one at a time. The
// server remembers which are done. One that is cut short, by a reload or the end of the app, begins anew when its
// conditions hold again.
class CTutorialManager final : public Manager<CTutorialManager>, IGameLoadListener, ISSTimerListener {
public:
    Signal<> began, ended;
    Signal<> rested;      // broken off where the player can't go on: what its steps hold up must move again
    Signal<bool> skipped; // whatever the tutorial has opened goes away; true: the player goes home, too

    void init();
    void OnGameReloaded() override;
    void onComplete() override; // the game is loaded

    bool isInTutorial() const { return m_state.running.element; }
    bool isTutorialDone(int id) const { return m_state.done.contains(id); }
    bool isFirstTutorialDoing() const;
    bool skipsGroup() const { return isInTutorial() && m_state.running.number("skip") == 1; }
    int getSkipTimeMs() const;  // without progress, until the player is offered to skip
    int getUpgradeHero() const; // whom the lessons raise

    void RunStep(int id);             // this tutorial, whatever its conditions say
    void RunManualStep(int id);       // one that never begins by itself, and is never done
    void SkipStep();                  // the running one
    void SkipAllStep();               // all of its group
    void SkipTutorialForOldVersion(); // those for newcomers whose beginning the player has long passed
    enum class Completion { Played, Skipped };
    void requestCompleteTutorial(int id, Completion how = Completion::Played, const std::string& name = {});
    void SetCurrentStepDone(); // the running one counts as done from now on, even if it is cut short
    void markPlotTaskDone(const std::vector<int>& ids); // tasks share the numbers of tutorials

    bool hasHappened(const std::string& event) const { return m_state.happened.contains(event); }
    std::set<std::string> forget(
        const std::string& condition); // its events that have happened: each counts once
    void remember(const std::set<std::string>& events)
    {
        m_state.happened.insert(events.begin(), events.end());
    }
    void await(const std::string& event); // a step waits for it, from now on
    bool hasCome() const { return !m_state.awaited; }

    bool isStartDone() const; // one of those that begin at the very start

    // What the player has decided in a story.
    bool hasChosen(const std::string& what) const { return m_state.chosen.contains(what); }
    void choose(const std::string& what, bool yes);

private:
    friend struct ScriptEvent;
    int onTimeUp(uint64_t lateMs) override;
    void onAllDone(const CMSG_SYN_ALL_COMPLETE_GUIDE& m);
    void CheckAndLaunch();
    bool canBegin(const ScriptStep& tutorial) const;
    void begin(const ScriptStep& tutorial);
    void end();
    void rest(int64_t nowMs); // the player is busy elsewhere: it begins anew later
    void complete(const ScriptStep& tutorial, Completion how);
    void preloadAudio() const;
    void checkAndRecordTime(); // how long newcomers have stayed counts as a task of the story
    std::vector<ScriptStep> tutorials(const char* kind = "Tutorial") const;

    struct State {
        std::set<int> done;
        std::set<std::string> happened, chosen;
        std::optional<Connection> awaited; // until the event comes
        ScriptStep running;
        StepMachine steps;
        DelayCallerPtr nextTime; // to record
        int64_t nextLookMs = 0;
        bool isLoaded = false;
    } m_state;
    std::unique_ptr<table::XmlFile> m_script; // the same for every player
};
