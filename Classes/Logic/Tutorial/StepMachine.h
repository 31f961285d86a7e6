#pragma once
#include "Logic/Tutorial/ScriptWords.h"

#include <map>
#include <memory>
#include <optional>
#include <set>

// Goes through the steps of a tutorial or guide. It looks at the present step once a frame, so nothing that a step waits
// for can be missed; steps that wait for nothing are done together. It leads a player who has lost the way back to it.
// Steps may stop or restart it.
class StepMachine {
public:
    // The first child of that name and all elements behind it; of a goal's place only those of the name.
    void start(const table::Element& parent, const char* place = nullptr);
    void stop() { *this = {}; }
    bool isRunning() const { return m_at < m_steps.size(); }
    void look(int64_t nowMs);
    // Since the player went where no step can be done.
    int64_t getLostMs() const { return m_inner ? m_inner->getLostMs() : m_lostMs; }

private:
    bool isDoneAtOnce(int64_t nowMs); // the present step; the next one follows
    StepState lookAt(const ScriptStep& step, int64_t nowMs);
    StepState lookAt(const ScriptGoal& goal, const ScriptStep& step, int64_t nowMs);
    std::optional<size_t> findWay() const; // a step that the player can do where he is now
    bool isHere(size_t step) const;
    void goTo(size_t step);

    std::vector<ScriptStep> m_steps;
    std::map<const table::Element*, std::set<std::string>> m_used; // the events that a step has taken
    size_t m_at = 0;
    bool m_hasBegun = false;
    int64_t m_begunMs = 0, m_lostSinceMs = 0, m_lostMs = 0;
    std::shared_ptr<StepMachine> m_inner; // of a goal
    std::string m_place;
};
