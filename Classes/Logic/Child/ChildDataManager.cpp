#include "Logic/Child/ChildDataManager.h"

#include "Logic/Bag/ItemManager.h"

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

int ClientChildInfo::maxLevel() const
{
    const auto* office = Posterity_lvXml::singleton().getHeadByKey(officeLevel);
    return office ? int(office->getDataArr().size()) : 0;
}

int ClientChildInfo::expOfLevel() const
{
    const auto* row = Posterity_lvXml::singleton().getCellByKey(officeLevel, level);
    return row ? row->Exp : 0;
}

std::string ClientChildInfo::picture() const
{
    if (!looks()) return {};
    return isBaby() ? looks()->BabyImage : isGrowing() ? looks()->YoungImage : looks()->AdultImage;
}

std::string ClientChildInfo::icon() const
{
    if (!looks()) return {};
    return isGrowing() ? looks()->YoungIcon : looks()->AdultIcon;
}

// All of them

void ChildDataManager::init()
{
    using Self = ChildDataManager;
    receive(&Self::onChildren, &Self::onBorn, &Self::onFreeStudy, &Self::onPaidStudy);
}

static ChildDataManager::Tab tabOf(const ChildInfo& child)
{
    return child.identityStatus == ChildDataManager::kGrowing ? ChildDataManager::kBabies
        : child.identityStatus == ChildDataManager::kSingle   ? ChildDataManager::kYouths
                                                              : ChildDataManager::kCouples;
}

std::vector<uint64_t> ChildDataManager::getChildCatalogueTabData(Tab tab) const
{
    std::vector<const ClientChildInfo*> found;
    for (const auto& [id, child] : m_state.children)
        if (tabOf(child) == tab) found.push_back(&child);
    std::ranges::stable_sort(found, std::greater{}, [](const auto* child) {
        return std::tuple(child->level, child->officeLevel, -int(child->motherId));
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

bool ChildDataManager::hasFreeStudy(uint64_t id) const
{
    const auto* child = getChild(id);
    return child && child->isGrowing() && !child->studiesToday;
}

int ChildDataManager::getFreeStudyNumAllChild() const
{
    return int(std::ranges::count_if(
        m_state.children, [this](const auto& entry) { return hasFreeStudy(entry.first); }));
}

int ChildDataManager::getTalentPower(int code) const
{
    const auto* row = Posterity_stunt1Xml::singleton().getCellByKey(code / 100, code % 100);
    return row ? row->Power : 0;
}

// Study

ChildDataManager::Price ChildDataManager::studyPrice(int times) const
{
    const auto rules = Posterity_baseXml::singleton().getDataArr();
    if (rules.empty()) return {};
    const auto& price = times == 1 ? rules[0]->RiseItem : rules[0]->RiseItem10;
    return {price.id, price.count};
}

bool ChildDataManager::canPayStudy(int times) const
{
    const Price price = studyPrice(times);
    return ItemManager::singleton().getItemCount(price.item) >= price.count;
}

void ChildDataManager::requestStudy(uint64_t id, int times) const
{
    if (times == 1 && hasFreeStudy(id))
        send(CMSG_WIFE_CHILD_STUDY_FREE_REQUEST{.childId = id});
    else
        send(CMSG_WIFE_CHILD_STUDY_GOLD_REQUEST{.childId = id, .count = uint32_t(times)});
}

void ChildDataManager::onFreeStudy(const CMSG_WIFE_CHILD_STUDY_FREE_RETURN& m)
{
    if (auto* child = lookUp(m_state.children, m.childId)) ++child->studiesToday;
    learn(m, {m.studyResult});
}

void ChildDataManager::onPaidStudy(const CMSG_WIFE_CHILD_STUDY_GOLD_RETURN& m)
{
    learn(m, m.studyResults);
}

void ChildDataManager::learn(const auto& m, const std::vector<uint32_t>& subjects)
{
    auto* child = lookUp(m_state.children, m.childId);
    if (!child) return;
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
    if (child->isGrowing() && child->maxLevel() && child->level >= child->maxLevel())
        child->identityStatus = kSingle;
    studied(result); // first: the wheel turns before anything else shows
    childChanged(m.childId);
}

void ChildDataManager::onChildren(const CMSG_WIFE_SYNC_CHILD_INFO& m)
{
    for (const auto& [id, child] : m.children)
        m_state.children[id] = {child};
    childChanged(0);
}

void ChildDataManager::onBorn(const CMSG_WIFE_CHILD_GET_NEW_RETURN& m)
{
    m_state.children[m.child.childId] = {m.child};
    childBorn(m.child.childId);
    childChanged(0);
}
