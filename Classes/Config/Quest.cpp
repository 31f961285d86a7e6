/*
 * Loads quests, daily tasks and the rewards for daily points, and words the quests' names and
 * descriptions. A quest's text is a template whose values come from the step's Progress and,
 * depending on the quest's types, from a research, a building or SubType. The name and the
 * description share one method, which differs between them in few cases. Research, buildings and
 * texts come from other configs, so these must be loaded before a text is asked for.
 */
#include "Config/Quest.h"

#include "Base/Format.h"
#include "Config/Building.h"
#include "Config/Research.h"
#include "Config/Text.h"
#include "Config/XmlFile.h"

using table::children;

// "a;b", or "a" for both
static void readWebKeys(const std::string& keys, std::string& first, std::string& second)
{
    // Parts after the second are ignored, and an empty text leaves both names empty.
    const auto parts = table::split(keys, ';');
    first = parts.empty() ? "" : parts[0];
    second = parts.size() < 2 ? first : parts[1];
}

void QuestConfig::loadData()
{
    const table::XmlFile xml(file, "loadConfig");
    for (auto* e : children(xml.root(), "QuestID")) {
        auto& quest = rows[table::number(e, "ID")];
        // Replaces just the part that comes straight from the row; the members of the derived
        // struct are filled by the lines after it.
        static_cast<QuestRow&>(quest) = table::readNew<QuestRow>(*e);
        quest.Recommend = table::number(e, "Recommend") > 0;
        readWebKeys(table::text(e, "SkipWeb"), quest.SkipWebA, quest.SkipWebB);
        for (auto* step : children(e, "List"))
            quest.levels.push_back(table::readNew<QuestLvInfo>(*step));
    }
}

const QuestLvInfo* QuestConfig::getQuestLvInfo(int id, int step) const
{
    const auto* quest = getQuestConfigInfo(id);
    // Steps count from 1: of three levels, step 3 is levels[2], while 0 and 4 give null. The lower
    // bound also keeps step - 1 from falling below the first entry.
    return quest && step >= 1 && size_t(step) <= quest->levels.size() ? &quest->levels[step - 1] : nullptr;
}

std::string QuestCofigInfo::getNameText(int step) const
{
    return describe(TidName, step, true);
}

std::string QuestCofigInfo::getInfoText(int step) const
{
    return describe(TidInfo, step, false);
}

std::string QuestCofigInfo::describe(const std::string& tid, int step, bool isName) const
{
    if (step < 1 || size_t(step) > levels.size()) return "";
    const int progress = levels[step - 1].Progress;
    if (SkipType == 2 || SkipType == 5) { // leads to a building, which the text names
        std::string target;
        // Type 18 finds its research through SubType; the others find a building through
        // SkipValue, by the name it has at level 1.
        if (Type == 18) {
            const auto* research = ScienceConfig::singleton().getScienceInfoByScienceId(SubType);
            if (research) target = research->Tid;
        } else if (const auto* building = CClientBuildingConfigManager::singleton().getInfo(SkipValue, 1)) {
            target = building->name_tid;
        }
        if (!target.empty()) return tr(tid, getFormatCount(progress), tr(target));
        // Without a target the name still gets the count, but the description gets no values.
        return isName ? tr(tid, getFormatCount(progress)) : tr(tid);
    }
    if (Type == 57) return tr(tid, getFormatCount(progress), SubType);
    if (Type == 39)
        return tr(tid, isName ? getFormatCount(progress / 3600) : std::to_string(progress / 3600), SubType);
    return tr(tid, getFormatCount(progress));
}

void CDailyTaskConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : children(xml.root())) {
        auto& task = rows[table::number(e, "ID")];
        table::read(*e, task, table::Absent::IsZero);
        // The row keeps the undivided SkipWeb next to the two names.
        readWebKeys(table::text(e, "SkipWeb"), task.SkipWebA, task.SkipWebB);
    }
}

void CDailyTaskRewardConfig::loadData()
{
    const table::XmlFile xml(file);
    table::readRows(children(xml.root()), rows, table::Again::Updates);
}
