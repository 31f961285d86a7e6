#include "Logic/Battle/PVEManager.h"

#include "Base/DateTime.h"
#include "Config/Xml/Pve.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CMainCityBuilding.h"

static constexpr int kLastSection = 7;

void PVEManager::init()
{
    receive(&PVEManager::onChapterInfo, &PVEManager::onDailyReward);
}

void PVEManager::onNewMorning()
{
    m_state.claimedStage = 0;
    changed();
}

// Stars

int PVEManager::getStarNumByChapter(int chapter, int section) const
{
    for (const auto& known : m_state.chapters) {
        const auto stars = known.stars.find(uint32_t(section));
        if (known.chapterId == chapter && stars != known.stars.end()) return stars->second;
    }
    return 0;
}

int PVEManager::getStarTotal() const
{
    int total = 0;
    for (const auto& chapter : m_state.chapters)
        for (const auto& [section, stars] : chapter.stars)
            total += stars;
    return total;
}

void PVEManager::refreshChapterInfo(int chapter, int section, int stars)
{
    auto found = std::ranges::find(m_state.chapters, chapter, &PVE_CHAPTER::chapterId);
    if (found == m_state.chapters.end()) found = m_state.chapters.insert(found, {.chapterId = chapter});
    uint8_t& best = found->stars[uint32_t(section)];
    best = std::max(best, uint8_t(std::clamp(stars, 0, 255)));
    changed();
}

void PVEManager::onChapterInfo(const CMSG_SYNC_PVE_CHAPTER_INFO& m)
{
    m_state.claimedStage = m.rewardStage;
    m_state.chapters = m.chapters;
    changed();
}

// The day's reward

int PVEManager::getDailyRewardStage() const
{
    const int stars = getStarTotal();
    int stage = 0;
    for (const auto* row : Pve_daily_rewardXml::singleton().getDataArr())
        if (row->MinStar <= stars) stage = row->ID;
    return stage;
}

PVEManager::Reward PVEManager::getDailyRewardState() const
{
    const int stage = getDailyRewardStage();
    if (!m_state.claimedStage) return stage ? Reward::Ready : Reward::None;
    return m_state.claimedStage == stage ? Reward::Taken : Reward::TakenWithMoreStars;
}

int64_t PVEManager::getNextGetRewardTime() const
{
    constexpr int64_t kRefresh = 5 * 3600; // at five in the morning
    const int64_t left = kDaySec + kRefresh - SSTimer::getServerTime() % kDaySec;
    return left > kDaySec ? left - kDaySec : left;
}

void PVEManager::requestPveDialyReward(int stage) const
{
    send(CMSG_PVE_DAILY_REWARD_REQUEST{.stage = stage});
}

void PVEManager::onDailyReward(const CMSG_PVE_DAILY_REWARD_RETURN& m)
{
    m_state.claimedStage = m.stage;
    tellGains(m.items, m.commonRewards);
    raise("PVE_GRT_DAILY_REWARD");
    changed();
}

// What is open

static int castleLevel()
{
    return CBuildingDataManager::singleton().getHighestLvl(kCastle);
}

int PVEManager::getNextUnLockLv(int chapter, int section) const
{
    const auto* row = Pve_chapterXml::singleton().getCellByKey(chapter, section);
    return row ? row->UnlockLV : 0;
}

bool PVEManager::getIsUnLockLvBySectionID(int chapter, int section) const
{
    const auto* row = Pve_chapterXml::singleton().getCellByKey(chapter, section);
    return row && castleLevel() >= row->UnlockLV;
}

int PVEManager::getCurUnLockChapter() const
{
    int open = 0;
    for (const auto* chapter : Pve_chapterXml::singleton().getDataArr()) {
        const int id = chapter->ChapterID;
        if (id > 1 && !getStarNumByChapter(id - 1, kLastSection)) break;
        if (!getIsUnLockLvBySectionID(id, 1)) break;
        open = id;
    }
    return open;
}

bool PVEManager::isOpen(int chapter, int section) const
{
    if (section > 1) return getStarNumByChapter(chapter, section - 1) > 0;
    return chapter <= 1 || getStarNumByChapter(chapter - 1, kLastSection) > 0;
}

PVEManager::Section PVEManager::getCurUnLockSection() const
{
    Section open;
    for (const auto* chapter : Pve_chapterXml::singleton().getDataArr())
        for (const auto* section : chapter->getDataArr()) {
            const Section here{chapter->ChapterID, section->SectionID};
            if (!isOpen(here.chapter, here.section) || castleLevel() < section->UnlockLV) return open;
            open = here;
        }
    return open;
}

int64_t PVEManager::getMedalNum() const
{
    constexpr int kMedals = 38;
    return GetMainPlayer()->getValue(kMedals);
}

MADE_HERE(PVEManager);
