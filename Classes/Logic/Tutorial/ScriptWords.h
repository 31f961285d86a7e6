#pragma once
#include "Config/XmlFile.h"

#include <functional>

// One element of a script, as its words read it.
struct ScriptStep {
    const table::Element* element = nullptr;
    int64_t passedMs = 0; // since the step began
    int number(const char* name, int otherwise = 0) const { return table::number(element, name, otherwise); }
    float real(const char* name, float otherwise = 0) const { return table::real(element, name, otherwise); }
    std::string text(const char* name) const { return table::text(element, name); }
    bool has(const char* name) const { return element->Attribute(name); }
    bool lacks(const char* name) const; // the same, and the script's author can read of it
    bool mayBeAnswered() const;         // the server is still to begin what the player has just ordered
};

// What the scripts of tutorials and guides are written with. Each word is one static object, beside the feature that it
// is about. All of them are asked again and again, so none listens to anything or keeps a state.

// What must be true before a tutorial begins or a step runs:
//   {"HeroAtHome", [](auto& s) { return heroes().getHeroHomeNum() >= s.number("num", 1); }},
class ScriptCondition {
public:
    using Holds = std::function<bool(const ScriptStep& step)>;
    ScriptCondition(const std::string& name, Holds holds);
    static const Holds* find(const std::string& name);
    static bool holdAll(const std::string& names, const ScriptStep& step); // "AtMainCity,NoDialog"
    static bool holdAll(const std::vector<std::string>& names, const ScriptStep& step);
};

enum class StepState {
    Done,
    Waits,
    Lost // the player is somewhere else: what the step is about is not there
};

inline StepState waitForEnd(bool isOpen)
{
    return isOpen ? StepState::Waits : StepState::Done;
}

// What a step does. One that says nothing else is done at once:
//   {"BGM", [](auto& s) { AudioManager::singleton().PlayBackground(s.number("id")); }},
class ScriptAction {
public:
    using Begin = void (*)(const ScriptStep& step);
    using Look = StepState (*)(const ScriptStep& step); // each frame until it is done
    using IsHere = bool (*)(const ScriptStep& step);    // a player who has lost the way can go on with it
    ScriptAction(const char* name, Begin begin, Look look = nullptr, IsHere isHere = nullptr);
    Begin begin;
    Look look;
    IsHere isHere;
    static const ScriptAction* find(const std::string& name);
};

// A goal and the ways to it. It names the place where the player stands, and the step's children of that name lead on
// from there. Null: he has reached it.
class ScriptGoal {
public:
    using Where = const char* (*) (const ScriptStep& step);
    ScriptGoal(const char* name, Where where);
    Where where;
    static const ScriptGoal* find(const std::string& name);
};

// A custom event that is a condition of the same name. It holds from the event until a tutorial has begun with it.
struct ScriptEvent {
    explicit ScriptEvent(const char* name, const char* event = nullptr); // null: the event has the same name
};
