/*
 * Holds the player's children as the server last described them and tells the screens by signals
 * what has changed. Most requests only note that something was asked and send it; the child itself
 * changes when the answer reaches its handler, which writes into m_state and then raises the
 * signals. onChildren brings the server's list, overrules those notes and makes up for study and
 * training answers that never came. The tables supply levels, prices and talents, and a missing
 * row gives a neutral value instead of an error. init has to run before answers can be heard.
 */
#include "Logic/Child/ChildDataManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Wife/WifeDataManager.h"
#include "Net/Taps.h"

#include <tuple>

// One child

const Posterity_avatarXml::Cell* ClientChildInfo::looks() const
{
    return Posterity_avatarXml::singleton().getCellByKey(headId);
}

const Posterity_jazzXml::Cell* ClientChildInfo::title() const
{
    return Posterity_jazzXml::singleton().getCellByKey(officeLevel, gender());
}

// The rows under an office are its levels, so 20 rows mean a top level of 20. An office that the
// table lacks gives 0, which learn must not take for a level already reached.
int ClientChildInfo::maxLevel() const
{
    const auto* office = Posterity_lvXml::singleton().getHeadByKey(officeLevel);
    return office ? int(office->getDataArr().size()) : 0;
}

int ClientChildInfo::expOfLevel() const
{
    // Exp is what the step from this level to the next one takes; compare adds it up in the same
    // sense.
    const auto* row = Posterity_lvXml::singleton().getCellByKey(officeLevel, level);
    return row ? row->Exp : 0;
}

std::string ClientChildInfo::picture() const
{
    if (!looks()) return {};
    // A baby is growing too, so isBaby has to be asked first. Up to level 1 it is a baby, then a
    // youth until its status leaves kGrowing.
    return isBaby() ? looks()->BabyImage : isGrowing() ? looks()->YoungImage : looks()->AdultImage;
}

std::string ClientChildInfo::icon() const
{
    if (!looks()) return {};
    // Babies have no icon of their own here and use the same image as in picture.
    return isBaby() ? looks()->BabyImage : isGrowing() ? looks()->YoungIcon : looks()->AdultIcon;
}

std::string ClientChildInfo::calledName() const
{
    return childCalled(name);
}

std::string childCalled(const std::string& name)
{
    return name.empty() ? tr("posterity_unnamed") : name;
}

// All of them

void ChildDataManager::init()
{
    using Self = ChildDataManager;
    receive(
        &Self::onChildren, &Self::onBorn, &Self::onFreeStudy, &Self::onPaidStudy, &Self::onName,
        &Self::onTrained, &Self::onReplaced, &Self::onTrainingDropped);
    initMarriage();
}

void ChildDataManager::OnGameReloaded()
{
    // The running timer and the unanswered questions go with the rest. areKnown falls back to
    // false, so the first list afterwards announces no births.
    m_state = {};
}

void ChildDataManager::onNewDay()
{
    for (auto& [id, child] : m_state.children)
        child.studiesToday = 0;
    // The waits for chat proposals and blessings end with the day as well, even if they were begun
    // a minute ago.
    m_state.proposalsSent = 0;
    m_state.chatProposalSec = m_state.blessingSec = 0;
    m_state.blessed.clear();
    m_state.proposed.clear();
    childChanged(0);
}

const Posterity_baseXml::Cell& ChildDataManager::rules()
{
    // Callers get a reference, so an empty table needs a cell that outlives the call.
    static const Posterity_baseXml::Cell none{};
    const auto rows = Posterity_baseXml::singleton().getDataArr();
    return rows.empty() ? none : *rows[0];
}

static ChildDataManager::Tab tabOf(const ChildInfo& child)
{
    // Whatever is neither growing nor single counts as a couple: engaged, married and parting.
    return child.identityStatus == ChildDataManager::kGrowing ? ChildDataManager::kBabies
        : child.identityStatus == ChildDataManager::kSingle   ? ChildDataManager::kYouths
                                                              : ChildDataManager::kCouples;
}

std::vector<uint64_t> ChildDataManager::getChildCatalogueTabData(Tab tab) const
{
    std::vector<const ClientChildInfo*> found;
    for (const auto& [id, child] : m_state.children)
        if (tabOf(child) == tab) found.push_back(&child);
    // Finished tasks come first, then the place in kOrder, where a higher place is more urgent.
    // With std::greater below this gives engaged (2), parting (1), married (0). An engaged child
    // whose task is done is (true, 2) and stands before a running one with (false, 2).
    const auto urgency = [this](const ClientChildInfo& child) { // of couples
        static constexpr int kOrder[] = {kMarried, kParting, kEngaged};
        return std::pair(
            getMarriageTaskStatus(child.childId) == Task::Done,
            std::ranges::find(kOrder, int(child.identityStatus)) - std::begin(kOrder));
    };
    // The largest tuple comes first: urgency, level, office, and then the lower mother id, which
    // is why that one is negated. Full equals keep the order of the map, by rising child id.
    // Outside the couples' tab the first part is the same for all, so the level decides.
    std::ranges::stable_sort(found, std::greater{}, [&](const auto* child) {
        return std::tuple(
            tab == kCouples ? urgency(*child) : std::pair(false, std::ptrdiff_t(0)), child->level,
            child->officeLevel, -int(child->motherId));
    });
    std::vector<uint64_t> ids;
    for (const auto* child : found)
        ids.push_back(child->childId);
    return ids;
}

int ChildDataManager::getChildNumByMontherId(int wife) const
{
    return int(std::ranges::count_if(
        m_state.children, [wife](const auto& entry) { return int(entry.second.motherId) == wife; }));
}

int ChildDataManager::getChildNumLimitedByMontherId(int wife) const
{
    const auto* row = Posterity_haremXml::singleton().getCellByKey(
        wife, WifeDataManager::singleton().getWifeImpressionID(wife));
    return row ? row->NumLimit : 0;
}

int ChildDataManager::getChildrenAllTipCount() const
{
    // Unread proposals add just 1, however many there are, because the server only says that
    // something new has come.
    return getFreeStudyNumAllChild() + hasMarryRequestUnRead() + getChildMarriageTaskBothCompleteNum();
}

bool ChildDataManager::hasFreeStudy(uint64_t id) const
{
    const auto* child = getChild(id);
    // studiesToday grows with free studies only. Paid ones leave the free one untouched, and
    // onNewDay gives it back.
    return child && child->isGrowing() && !child->studiesToday;
}

int ChildDataManager::getFreeStudyNumAllChild() const
{
    return int(std::ranges::count_if(
        m_state.children, [this](const auto& entry) { return hasFreeStudy(entry.first); }));
}

static int talentOf(int64_t code) // its first four digits
{
    // 100103 becomes 10010 and then 1001. A code of four digits or fewer comes back as it is.
    while (code > 9999)
        code /= 10;
    return int(code);
}

int ChildDataManager::getTalentPower(uint64_t id, int code) const
{
    const auto* child = getChild(id);
    const int talent = talentOf(code);
    // A code of 0 has to stop here, or the remainder below would divide by zero.
    if (!talent) return 0;
    // For 100103 the talent is 1001, and 100103 % 100100 leaves level 3. A married child is looked
    // up at level 0 whatever its code says.
    const int level =
        child && child->identityStatus == kMarried ? 0 : code % (talent * 100); // 0: that of the married
    const auto* row = Posterity_stunt1Xml::singleton().getCellByKey(talent, level);
    return row ? row->Power : 0;
}

int ChildDataManager::getSecondTalentPower(int buff)
{
    const auto* row = Posterity_stunt2Xml::singleton().getCellByKey(talentOf(buff), buff);
    return row ? row->Power : 0;
}

std::string ChildDataManager::getSpecialTrain2BuffIcon(int buff)
{
    for (const auto* talent : Posterity_stunt2Xml::singleton().getDataArr())
        for (const auto* row : talent->getDataArr())
            if (row->BuffTID == buff) return row->BuffIcon;
    return "";
}

std::vector<int> ChildDataManager::getChildTrainBuffPreview(uint64_t id) const
{
    const auto* child = getChild(id);
    if (!child) return {};
    // Without a firstTalentId the talent is taken from the leading digits of firstTalent.
    const uint32_t talent =
        child->firstTalentId ? child->firstTalentId : uint32_t(talentOf(child->firstTalent)); // newborn
    for (const auto* library : Posterity_libraryXml::singleton().getDataArr())
        for (const auto* row : library->getDataArr())
            if (row->Stunt1ID == int(talent)) return {row->Stunt2Rreview.begin(), row->Stunt2Rreview.end()};
    return {};
}

// Names

void ChildDataManager::requestChangeChildName(uint64_t id, const std::string& name)
{
    const auto* child = getChild(id);
    const auto giveUp = [this, id] { childChanged(id); };
    // Only a first name goes through Pending. If begin() declines, one is already on its way and
    // nothing is sent. An unknown child or one that was renamed before skips this and sends at
    // once.
    if (child && !child->renameCount && !m_state.firstNames.try_emplace(id, giveUp).first->second.begin())
        return;
    send(CMSG_WIFE_CHILD_NAME_REQUEST{.childId = id, .name = name});
}

void ChildDataManager::onName(const CMSG_WIFE_CHILD_NAME_RETURN& m)
{
    auto* child = lookUp(m_state.children, m.childId);
    // Forgotten before the signals go out, so that listeners who ask isNameFree get the new state.
    m_state.firstNames.erase(m.childId);
    // A result of 0 is success. The count ends the free name, and renamed is raised below for
    // refusals too.
    if (child && !m.result) child->name = m.name, ++child->renameCount;
    renamed(m);
    if (child && !m.result) childChanged(m.childId);
}

bool ChildDataManager::isNameFree(uint64_t id) const
{
    const auto* child = getChild(id);
    // Three cases: nothing asked yet is free, and one still awaited counts as free too. One that
    // has stopped running without an answer may have reached the server, so the next could cost;
    // its entry stays until onName or onChildren removes it.
    return child && !child->renameCount && (!m_state.firstNames.contains(id) || isFirstNameAwaited(id));
}

bool ChildDataManager::isFirstNameAwaited(uint64_t id) const
{
    const auto* asked = lookUp(m_state.firstNames, id);
    return asked && asked->isRunning();
}

// Study

ChildDataManager::Price ChildDataManager::studyPrice(int times) const
{
    // Everything but 1 is priced as a set of ten.
    return priceOf(times == 1 ? rules().RiseItem : rules().RiseItem10);
}

bool ChildDataManager::canPay(Price price)
{
    return ItemManager::singleton().getItemCount(price.item) >= price.count;
}

void ChildDataManager::requestStudy(uint64_t id, int times)
{
    // Noted so that onChildren can still show the result if the answer gets lost.
    m_state.studies.insert(id);
    // Ten at once are always paid for, even while the day's free one is left; that one stays
    // available.
    if (times == 1 && hasFreeStudy(id))
        send(CMSG_WIFE_CHILD_STUDY_FREE_REQUEST{.childId = id});
    else
        send(CMSG_WIFE_CHILD_STUDY_GOLD_REQUEST{.childId = id, .count = uint32_t(times)});
}

void ChildDataManager::onFreeStudy(const CMSG_WIFE_CHILD_STUDY_FREE_RETURN& m)
{
    // Counted before learn raises its signals, or listeners would still find a free study.
    if (auto* child = lookUp(m_state.children, m.childId)) ++child->studiesToday;
    learn(m, {m.studyResult});
}

void ChildDataManager::onPaidStudy(const CMSG_WIFE_CHILD_STUDY_GOLD_RETURN& m)
{
    learn(m, m.studyResults);
}

void ChildDataManager::learn(const auto& m, const std::vector<uint32_t>& subjects)
{
    m_state.studies.erase(m.childId);
    auto* child = lookUp(m_state.children, m.childId);
    if (!child) return;
    // Taken before the child is overwritten below, since it needs the old level and talent. Of
    // several subjects the first is the one shown, while the experience of all is added up.
    ChildStudyResult result{
        .child = m.childId,
        .subject = subjects.empty() ? 0 : int(subjects[0]),
        .oldLevel = child->level,
        .newLevel = m.level,
        .oldTalent = int(child->firstTalent),
        .newTalent = int(m.firstTalent)};
    for (const uint32_t subject : subjects)
        if (const auto* row = Posterity_raiseXml::singleton().getCellByKey(int(subject)))
            result.experience += row->EXP;
    child->experience = m.experience;
    child->firstTalent = m.firstTalent;
    child->secondTalent = m.secondTalent;
    child->level = m.level;
    // Reaching the top level makes a growing child single and so ready to marry. Without the test
    // for a maxLevel of 0, a child of an unknown office would grow up at once.
    if (child->isGrowing() && child->maxLevel() && child->level >= child->maxLevel())
        child->identityStatus = kSingle;
    studied(result); // first: the wheel turns before anything else shows
    childChanged(m.childId);
}

// Training

void ChildDataManager::requestExercise(uint64_t id, int times)
{
    // Kept until onTrained; onChildren uses it to find candidates whose answer was missed.
    m_state.trainings.insert(id);
    send(CMSG_WIFE_CHILD_EXERCISE_REQUEST{.childId = id, .count = uint32_t(times)});
}

void ChildDataManager::requestReplaceAttribute(uint64_t id, int buff) const
{
    send(CMSG_WIFE_CHILD_REPLACE_REQUEST{.childId = id, .secondTalent = uint32_t(buff)});
}

void ChildDataManager::requestExerciseResultCancel(uint64_t id) const
{
    send(CMSG_WIFE_CHILD_EXERCISE_CANCEL_REQUEST{.childId = id});
}

void ChildDataManager::onTrained(const CMSG_WIFE_CHILD_EXERCISE_RETURN& m)
{
    if (m.childId)
        m_state.trainings.erase(m.childId);
    else
        m_state.trainings.clear(); // a refusal names none
    if (auto* child = lookUp(m_state.children, m.childId)) child->trainingCandidates = m.trainingCandidates;
    trained(m.childId);
}

void ChildDataManager::onReplaced(const CMSG_WIFE_CHILD_REPLACE_RETURN& m)
{
    auto* child = lookUp(m_state.children, m.childId);
    // Without a new talent both the old one and the candidates stay, so the player can still
    // choose.
    if (!child || !m.secondTalent) return;
    child->secondTalent = m.secondTalent;
    child->trainingCandidates.clear();
    childChanged(m.childId);
}

void ChildDataManager::onTrainingDropped(const CMSG_WIFE_CHILD_EXERCISE_CANCE_RETURN& m)
{
    if (auto* child = lookUp(m_state.children, m.childId)) child->trainingCandidates.clear();
    childChanged(m.childId);
}

// What the server tells

static ChildStudyResult compare(const ClientChildInfo& before, const ChildInfo& now)
{
    // The experience gained is the difference within the levels plus what each finished level
    // took. From level 3 with 40 to level 5 with 10, at 100 and 120 a level, it is 10 - 40 + 100 +
    // 120 = 190. The casts to int let the first difference be negative. The subject stays 0, as
    // the list doesn't tell it.
    ChildStudyResult result{
        .child = now.childId,
        .experience = int(now.experience) - int(before.experience),
        .oldLevel = before.level,
        .newLevel = now.level,
        .oldTalent = int(before.firstTalent),
        .newTalent = int(now.firstTalent)};
    for (int level = before.level; level < now.level; ++level)
        if (const auto* row = Posterity_lvXml::singleton().getCellByKey(before.officeLevel, level))
            result.experience += row->Exp;
    return result;
}

void ChildDataManager::onChildren(const CMSG_WIFE_SYNC_CHILD_INFO& m)
{
    std::vector<ChildStudyResult> results; // of studies whose answer was lost
    std::vector<uint64_t> born;
    for (const auto& [id, child] : m.children) {
        // Has to be compared before the assignment below, because before points into the very
        // entry that is overwritten.
        const auto* before = getChild(id);
        if (before && m_state.studies.contains(id)) results.push_back(compare(*before, child));
        // In the first list every child is new to this client, and none of them is a birth.
        if (!before && m_state.areKnown) born.push_back(id);
        m_state.children[id] = {child};
    }
    m_state.areKnown = true;
    m_state.blessed = m.blessedChildren;
    m_state.isRead = m.proposalsRead;
    // While a new proposal is still being asked, the server's numbers may not include it, so those
    // noted by requestNewMarry are kept.
    if (!Taps::singleton().isAsked(
            CMSG_WIFE_CHILD_MARRY_NEW_REQUEST{}.id)) // else without a line: it goes out now
        m_state.proposed = m.proposedChildren, m_state.proposalsSent = int(m.proposalsSent);
    // Only answers that led to a partner are kept; the other chat proposals can be answered again.
    std::erase_if(m_state.answeredInChat, [this](uint64_t partner) { // the line may have swallowed it
        return std::ranges::none_of(
            m_state.children, [=](const auto& entry) { return entry.second.partnerChildId == partner; });
    });
    m_state.overdue.clear(); // ask at once
    m_state.studies.clear(); // what was asked for is in it, or was never heard
    m_state.firstNames.clear();
    // Taken out before any signal, so that a listener who asks for training now is noted afresh.
    const auto trainings = std::exchange(m_state.trainings, {});
    // Told only if something was gained; otherwise the study was never heard by the server. All
    // signals wait until the state is complete.
    for (const ChildStudyResult& result : results)
        if (result.experience > 0 || result.newLevel > result.oldLevel) studied(result);
    std::ranges::for_each(born, [this](uint64_t id) { tellBirth(id); });
    childChanged(0);
    // Candidates in the list show that the training did take place.
    for (const uint64_t id : trainings)
        if (const auto* child = getChild(id); child && !child->trainingCandidates.empty()) trained(id);
    proposalsChanged();
}

void ChildDataManager::raiseForFirst(const char* event, Status reached) const
{
    // A later status counts as reached too: kEngaged also covers married and parting. With a
    // second such child the event is no longer raised.
    const auto count = std::ranges::count_if(
        m_state.children, [=](const auto& child) { return int(child.second.identityStatus) >= reached; });
    if (count == 1) raise(event);
}

void ChildDataManager::onBorn(const CMSG_WIFE_CHILD_GET_NEW_RETURN& m)
{
    m_state.children[m.child.childId] = {m.child};
    tellBirth(m.child.childId);
    childChanged(0);
}

void ChildDataManager::tellBirth(uint64_t id)
{
    // insert says whether the id is new, so a birth that comes both by onBorn and in a list is
    // told once.
    if (m_state.born.insert(id).second) childBorn(id);
}

MADE_HERE(ChildDataManager);
