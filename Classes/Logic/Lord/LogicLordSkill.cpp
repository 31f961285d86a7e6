/*
 * Keeps two maps of skill levels, what the server says is learnt and what results once the city's
 * buildings are added, and answers from the second. Messages about learning change the first map
 * and end in countLevels(), which rebuilds the second and tells listeners if it differs.
 * calculateState() turns those levels into effect ids. Uses by hand are stored apart with their
 * start time, so effects and cool-downs are reckoned from the server's clock when asked. Requests
 * only check and send; the state changes when the answer arrives.
 */
#include "Logic/Lord/LogicLordSkill.h"

#include "Config/Buff.h"
#include "Config/Global.h"
#include "Config/MarkupText.h"
#include "Config/Xml/Castle.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"

// A level of skill 99 counts as a spent point, one of skill 100 does not. onSync() and
// onUpgraded() must draw this line alike, or the points left would jump at the next sync.
static constexpr int kFirstFree = 100; // skills from here on cost no points

static int leaderSkill()
{
    return CGlobalConfig::singleton().Leader_parameter.SkillID;
}

void LogicLordSkill::init()
{
    using Self = LogicLordSkill;
    CLogicStateManager::singleton().addLogicState(this);
    receive(&Self::onSync, &Self::onUpgraded, &Self::onUsed);
    auto& city = CBuildingDataManager::singleton();
    listen(city.cityChanged, [this] { countLevels(); }); // it may be told after the skills
    listen(city.buildingChanged, [this](int) {
        // The level is read before and after the count, so the event is raised only when a change
        // of a building brings the skill, not when the whole city is loaded.
        const bool hadLeader = getSkillLevel(leaderSkill()) > 0;
        countLevels();
        if (!hadLeader && getSkillLevel(leaderSkill())) raise("LeaderSkillOpen");
    });
}

int LogicLordSkill::getSkillLevel(int skill) const
{
    // This reads the map with the city's share, so a skill can have a level here without being in
    // learnt.
    return lookUp(m_state.levels, skill, 0);
}

int LogicLordSkill::getMaxLevel(int skill)
{
    // The number of rows serves as the highest level, which holds as long as the levels in the
    // table run from 1 without a gap.
    const Head* row = rowOf(skill);
    return row ? int(row->getDataArr().size()) : 0;
}

int LogicLordSkill::getLeftSkillNum() const
{
    // The first row's points count for every lord level: at level 10, with 2 points a level and 15
    // spent, 10 * 2 - 15 = 5 are left. The result is not clamped, so it can be negative.
    const auto* first = Lord_level_growXml::singleton().getCellByIndex(0);
    return first ? int(GetMainPlayer()->getValue(kAttrLordLevel)) * first->Point - m_state.spent : 0;
}

int LogicLordSkill::getTipNum() const
{
    // Castle skills and outside ones are not bought with points, so they must not keep the tip
    // alive. Points that no skill can take give 0.
    const bool canLearn =
        std::ranges::any_of(Lord_skillXml::singleton().getDataArr(), [this](const Head* row) {
            return row->LordSkillType != kOfCastle && row->LordSkillType != kOutside &&
                getSkillLevel(row->ID) < getMaxLevel(row->ID) && isUnlocked(row->ID);
        });
    return canLearn ? std::max(0, getLeftSkillNum()) : 0;
}

LordSkillInfo LogicLordSkill::getSkillInfo(int skill) const
{
    // A skill without a record still gets one with its id filled in, so callers need no null test.
    const auto* info = lookUp(m_state.active, skill);
    LordSkillInfo result = info ? *info : LordSkillInfo();
    result.skillId = skill;
    return result;
}

const LogicLordSkill::Cell* LogicLordSkill::shownLevel(int skill) const
{
    // An unlearnt skill has level 0, which has no row of its own, so it is shown as level 1.
    const Head* row = rowOf(skill);
    return row ? row->getCellByKey(std::max(1, getSkillLevel(skill))) : nullptr;
}

int LogicLordSkill::getSkillUnlockLevel(int skill) const
{
    // For castle skills and the leader skill the number is a castle level, for the others the Lock
    // of their first level. A castle skill that no glory level opens falls through to the later
    // rules.
    const Head* row = rowOf(skill);
    if (row && row->LordSkillType == kOfCastle)
        if (const auto* castle = Castle_gloryXml::singleton().getHeadByKey(kCastle))
            for (const auto* level : castle->getDataArr())
                if (level->unlock_skill == skill) return level->Level;
    if (skill == leaderSkill()) return CGlobalConfig::singleton().Leader_parameter.Castle_lv;
    const Cell* first = row ? row->getCellByKey(1) : nullptr;
    return first ? first->Lock : 0;
}

bool LogicLordSkill::isUnlocked(int skill) const
{
    const Head* row = rowOf(skill);
    // At the highest level min() holds the row at the last one: with 5 of 5 learnt, row 5 is
    // judged, since a row 6 would not be found and the skill would count as locked.
    const Cell* next =
        row ? row->getCellByKey(std::min(getMaxLevel(skill), getSkillLevel(skill) + 1)) : nullptr;
    if (!next || GetMainPlayer()->getValue(kAttrLordLevel) < getSkillUnlockLevel(skill)) return false;
    return std::ranges::all_of(next->Previous, [this](const auto& needed) {
        // A skillId of 0 is an empty slot and asks for nothing.
        return !needed.skillId || getSkillLevel(needed.skillId) >= needed.level;
    });
}

bool LogicLordSkill::isActive(int skill)
{
    const Head* row = rowOf(skill);
    const Cell* first = row ? row->getCellByKey(1) : nullptr;
    return first && first->CDTime > 0;
}

bool LogicLordSkill::isLeaderSkill(int skill)
{
    return skill && skill == leaderSkill();
}

std::vector<int> LogicLordSkill::getUsableSkills(int group) const
{
    constexpr int kOfWar = 2;
    std::vector<const Head*> own;
    for (const Head* row : Lord_skillXml::singleton().getDataArr())
        if (row->Attributes::Group == group && row->LordSkillType != kOfCastle &&
            row->LordSkillType != kOutside && row->getCellByKey(1))
            own.push_back(row);
    // False sorts before true, so learnt skills come first, and within each half the lower Lock.
    // The first cell is read without a test because the loop above has dropped rows that lack it.
    std::ranges::stable_sort(own, {}, [this](const Head* row) {
        return std::pair(getSkillLevel(row->ID) < 1, row->getCellByKey(1)->Lock);
    });
    std::vector<int> all;
    if (group == kOfWar && getSkillLevel(leaderSkill()) > 0 && rowOf(leaderSkill()))
        all.push_back(leaderSkill());
    for (const Head* row : own)
        all.push_back(row->ID);
    // At castle level 30 none of the castle skills is listed, at 31 all of this group are, learnt
    // or not.
    if (group == kOfWar && CBuildingDataManager::singleton().getHighestLvl(kCastle) > kCastleBeforeGlory)
        for (const Head* row : Lord_skillXml::singleton().getDataArr())
            if (row->Attributes::Group == group && row->LordSkillType == kOfCastle) all.push_back(row->ID);
    return all;
}

NumberValue LogicLordSkill::costOf(int skill) const
{
    const Head* row = rowOf(skill);
    // Only castle skills have a price; before the first level is gained it is that of level 1.
    const Cell* cell = row && row->LordSkillType == kOfCastle ? shownLevel(skill) : nullptr;
    return cell ? NumberValue{cell->Type, cell->medal} : NumberValue{};
}

LogicLordSkill::WhyNot LogicLordSkill::whyNotUse(int skill) const
{
    constexpr int kHealsAll = 31, kMendsTraps = 26;
    // The first reason that holds is returned, so a skill that rests and is too dear is reported
    // as resting.
    if (isLeaderSkill(skill)) return WhyNot::AlwaysWorks;
    if (getSkillLevel(skill) < 1) return WhyNot::NotLearnt;
    if (coolDownLeft(skill)) return WhyNot::Rests;
    if (skill == kHealsAll && !LogicNewSoldier::singleton().cureJob().secondsLeft()) return WhyNot::NoneHurt;
    if (skill == kMendsTraps && CBuildingDataManager::singleton().getHighestLvl(kTrapWorkshop) < 1)
        return WhyNot::NoTraps;
    const NumberValue cost = costOf(skill);
    return GetMainPlayer()->getValue(cost.id) < cost.value ? WhyNot::TooDear : WhyNot::Nothing;
}

// effects of one skill follow each other, one for each level
static int scienceBonus(const LogicLordSkill::Head& row)
{
    // The sum is an offset to an effect id: with id 500 and sciences that give 2 and 1, effect 503
    // is read. A science id of 0 is an empty slot.
    int bonus = 0;
    for (const int science : {row.ScienceID, row.ScienceID_2})
        if (science) bonus += CScienceManager::singleton().getScienceLvBySkillByID(science);
    return bonus;
}

enum class Share { Own, OfResearch };
static std::string valueText(int skill, const Buff_Effect_Data& effect, int value, Share share)
{
    const bool isHours = skill == 24 || skill == 33, isMinutes = skill == 29 || skill == 31;
    // Plain values of these skills are seconds: 7200 becomes 2 for skill 24, and 300 becomes 5 for
    // skill 29. The division drops any remainder.
    if (!effect.Vtype) value /= isHours ? 3600 : isMinutes ? 60 : 1;
    const bool isMore = share == Share::OfResearch;
    return TextConfigManager::singleton().getValueString(float(value), effect.Vtype, isMore, isMore);
}

std::string LogicLordSkill::getUseInfo(const CMSG_LORD_SKILL_USE_ACTIVE_RETURN& used)
{
    constexpr int kTellsNumbers = 6;
    const Head* row = rowOf(used.skillId);
    const Cell* cell = singleton().shownLevel(used.skillId);
    if (!cell || cell->UseInfo.empty()) return {};
    // This skill's numbers come from the server's answer; with fewer than four of them the text is
    // filled from the config like the others.
    if (used.skillId == kTellsNumbers && used.results.size() >= 4)
        return formatText(cell->UseInfo, std::vector<TextValue>(used.results.begin(), used.results.end()));
    // A cell is found only through its row, so the row exists here.
    const auto* effect = CBuffEffect::singleton().getBuffEffectData(cell->EffectID + scienceBonus(*row));
    const bool isMinutes = used.skillId == 60 || used.skillId == 64;
    // Shares are stored in hundredths of a percent: 250 is shown as 2.5.
    const bool isShare = effect && (effect->Vtype || used.skillId == 66); // the text says "%"
    const TextValue value = !effect ? TextValue("")
        : isMinutes                 ? TextValue(effect->ValueShow / 60)
        : isShare                   ? TextValue(float(effect->ValueShow) / 100)
                                    : TextValue(effect->ValueShow);
    return formatText(cell->UseInfo, {value, cell->ContinueTime / 60});
}

int64_t LogicLordSkill::effectLeft(int skill) const
{
    const LordSkillInfo info = getSkillInfo(skill);
    // Used at 1000 for 600 seconds, the effect has 400 left at 1200, and 0 from 1600 on.
    return std::max<int64_t>(0, info.lastUseTime + info.effectSeconds - SSTimer::getServerTime());
}

int64_t LogicLordSkill::coolDownLeft(int skill) const
{
    const LordSkillInfo info = getSkillInfo(skill);
    // The rest is counted from the moment of use, not from the end of the effect.
    return std::max<int64_t>(0, info.lastUseTime + info.coolDownSeconds - SSTimer::getServerTime());
}

// The texts of some skills name other facts than the value, minutes of effect and hours of rest.
enum class Fact { Value, Least, Most, Minutes, Hours };
static std::vector<Fact> factsOf(int skill)
{
    using enum Fact;
    // The order within a list is the order in which the facts go into the text, so it has to match
    // the text's places.
    switch (skill) {
    case 24:
    case 26:
    case 27:
    case 28:
    case 29:
    case 30:
    case 31:
    case 32: return {Value, Hours};
    case 110: return {Least, Most, Hours};
    case 130: return {Minutes, Hours};
    }
    return {Value, Minutes, Hours};
}

std::string LogicLordSkill::getSkillDesc(int skill, int level, const char* valueId)
{
    const Head* row = rowOf(skill);
    // A level below 1 asks for the present one, or for the first if nothing is learnt.
    if (level < 1) level = std::max(1, singleton().getSkillLevel(skill));
    const Cell* cell = row ? row->getCellByKey(level) : nullptr;
    if (!cell) return {};
    const std::string text = isLeaderSkill(skill) ? "leader_skill_text2" : cell->Info;
    const auto* base = CBuffEffect::singleton().getBuffEffectData(cell->EffectID);
    const auto* raised = CBuffEffect::singleton().getBuffEffectData(cell->EffectID + scienceBonus(*row));
    if (!base || !raised) return tr(text);
    // Research is shown apart from the skill's own value: a base of 500 raised to 650 gives 500
    // and 150 more.
    const int more = raised->ValueShow - base->ValueShow;
    const std::string own = valueText(skill, *base, base->ValueShow, Share::Own);
    int least = 0, most = 0;
    CGlobalConfig::singleton().getJudgmentRange(raised->ValueShow, least, most);
    std::vector<TextValue> facts;
    for (const Fact fact : factsOf(skill))
        switch (fact) {
        case Fact::Value:
            facts.emplace_back(
                more ? tr("lord_skill_learn_messagebox_12", own,
                          valueText(skill, *base, more, Share::OfResearch))
                     : own);
            break;
        case Fact::Least: facts.emplace_back(least); break;
        case Fact::Most: facts.emplace_back(most); break;
        case Fact::Minutes: facts.emplace_back(cell->ContinueTime / 60); break;
        case Fact::Hours: facts.emplace_back(cell->CDTime / 3600); break;
        }
    // Each fact is wrapped before the whole text is filled, so the wrapping text must have one
    // place for a value.
    if (valueId)
        for (TextValue& fact : facts)
            fact = formatText(valueId, {fact});
    return fillMarkup(text, facts).text; // they may have a colour
}

bool LogicLordSkill::requestSetupSkill(int skill) const
{
    const Head* row = rowOf(skill);
    // No point is taken off here; onUpgraded() counts it once the server agrees.
    if (!row || getLeftSkillNum() < 1 || getSkillLevel(skill) >= getMaxLevel(skill) || !isUnlocked(skill))
        return false;
    return send(CMSG_LORD_SKILL_UPGRADE_REQUEST{.skillId = skill, .skillType = uint8_t(row->LordSkillType)});
}

bool LogicLordSkill::requestUseSkill(int skill) const
{
    const Head* row = rowOf(skill);
    // Price, wounded and traps are judged by whyNotUse(), not here.
    if (!row || row->LordSkillType == kChangesTroops || !getSkillLevel(skill) || coolDownLeft(skill))
        return false;
    return send(CMSG_LORD_SKILL_USE_ACTIVE_REQUEST{.skillId = skill});
}

void LogicLordSkill::onSync(const CMSG_LORD_SKILL_SYN& m)
{
    // The old levels are moved into the new state before it replaces the old one. Without them
    // countLevels() would have nothing to compare with, and a sync that leaves no skill would pass
    // as no change.
    m_state = {.levels = std::move(m_state.levels)}; // the effects of those that are lost must end
    for (const auto& [skill, level] : m.levels) {
        m_state.learnt[skill] = level;
        if (skill < kFirstFree) m_state.spent += level;
    }
    for (const auto& info : m.activeSkills) {
        m_state.active[info.skillId] = info;
        const Head* row = rowOf(info.skillId);
        if (row && row->LordSkillType == kOfCastle) continue; // no points have gone into it
        // A skill that was used but is missing from the levels counts as learnt at level 1 for one
        // point. The lookup keeps listed skills from being counted twice.
        if (info.skillId < kFirstFree && !lookUp(m_state.learnt, info.skillId, 0))
            m_state.learnt[info.skillId] = 1, ++m_state.spent;
    }
    countLevels();
    // Cool-downs may be new even where the levels are equal, so this is told in any case,
    // sometimes for the second time.
    skillsChanged();
}

void LogicLordSkill::countLevels() // what is learnt, and what the city brings
{
    // Each count starts again from what is learnt; otherwise the increments below would pile up
    // with every call.
    const auto before = std::exchange(m_state.levels, m_state.learnt);
    for (const auto& [position, building] : CBuildingDataManager::singleton().getAllBuildings())
        if (const auto* glory = Castle_gloryXml::singleton().getHeadByKey(building.getBuildTpye()))
            for (const auto* level : glory->getDataArr())
                if (level->unlock_skill && level->Level <= building.getLevel())
                    ++m_state.levels[level->unlock_skill];
    const int castle = CBuildingDataManager::singleton().getHighestLvl(kCastle);
    if (leaderSkill() && castle >= CGlobalConfig::singleton().Leader_parameter.Castle_lv)
        m_state.levels[leaderSkill()] = 1;
    // Most changes of a building affect no skill, and listeners are spared then.
    if (m_state.levels == before) return;
    onChange();
    skillsChanged();
}

void LogicLordSkill::onUpgraded(const CMSG_LORD_SKILL_UPGRADE_RETURN& m)
{
    // Below 100 the server's level is taken over and one point is booked; from 100 on each answer
    // adds one level, and the level in the message is not read.
    if (m.skillId < kFirstFree)
        ++m_state.spent, m_state.learnt[m.skillId] = m.level;
    else
        ++m_state.learnt[m.skillId];
    countLevels();
}

void LogicLordSkill::onUsed(const CMSG_LORD_SKILL_USE_ACTIVE_RETURN& m)
{
    // The record is stored before either signal, so listeners already see the new cool-down. No
    // level changes, hence no countLevels().
    m_state.active[m.skillId] = {m.skillId, m.useTime, int32_t(m.effectSeconds), int32_t(m.coolDownSeconds)};
    skillUsed(m);
    skillsChanged();
}

void LogicLordSkill::calculateState()
{
    auto& effects = getClearVec();
    for (const auto& [skill, level] : m_state.levels) {
        const Head* row = level > 0 ? rowOf(skill) : nullptr;
        // Only the row of the present level counts, not those below it, so each row must hold the
        // whole effect of its level.
        if (const Cell* cell = row ? row->getCellByKey(level) : nullptr) effects.push_back(cell->EffectID);
    }
}

MADE_HERE(LogicLordSkill);
