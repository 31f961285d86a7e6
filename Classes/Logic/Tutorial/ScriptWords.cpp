#include "Logic/Tutorial/ScriptWords.h"

#include "Engine/Core/Log.h"
#include "Net/Taps.h"

#include <map>

template <class Word>
static std::map<std::string, Word>& words() // made by the first one, before the game begins
{
    static std::map<std::string, Word> all;
    return all;
}

template <class Word>
static Word* findWord(const std::string& name)
{
    const auto found = words<Word>().find(name);
    return found == words<Word>().end() ? nullptr : &found->second;
}

ScriptCondition::ScriptCondition(const std::string& name, Holds holds)
{
    words<Holds>()[name] = std::move(holds);
}

const ScriptCondition::Holds* ScriptCondition::find(const std::string& name)
{
    return findWord<Holds>(name);
}

bool ScriptStep::lacks(const char* name) const
{
    if (!has(name)) logLine("Tutorial %s: lost attribute '%s'", text("func").c_str(), name);
    return !has(name);
}

bool ScriptStep::mayBeAnswered() const
{
    constexpr int64_t kLeastMs = 3000; // it also tells some things later than it answers
    return passedMs <= kLeastMs || Taps::singleton().isAnyAwaited();
}

bool ScriptCondition::holdAll(const std::string& names, const ScriptStep& step)
{
    return holdAll(table::split(names, ','), step);
}

bool ScriptCondition::holdAll(const std::vector<std::string>& all, const ScriptStep& step)
{
    for (const auto& name : all) {
        const bool wanted = !name.starts_with('!'); // "!BuildNum": it does not hold
        const Holds* holds = find(wanted ? name : name.substr(1));
        if (!holds) logLine("Tutorial: no such condition '%s'", name.c_str());
        if (holds ? (*holds)(step) != wanted : all.size() == 1) return false;
    }
    return true;
}

ScriptAction::ScriptAction(const char* name, Begin begins, Look looks, IsHere here)
    : begin(begins),
      look(looks),
      isHere(here)
{
    words<ScriptAction*>()[name] = this;
}

const ScriptAction* ScriptAction::find(const std::string& name)
{
    const auto* word = findWord<ScriptAction*>(name);
    return word ? *word : nullptr;
}

ScriptGoal::ScriptGoal(const char* name, Where place) : where(place)
{
    words<ScriptGoal*>()[name] = this;
}

const ScriptGoal* ScriptGoal::find(const std::string& name)
{
    const auto* word = findWord<ScriptGoal*>(name);
    return word ? *word : nullptr;
}
