#include "UI/March/HeroQueueShowUI.h"

#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Follow.h"
#include "UI/March/CHeroMarchSkillUI.h"

#include <algorithm>

static constexpr int kMostTeams = HeroQueueDataManager::SC_MAX_QUEUE_COUNT;
static constexpr size_t kHeroes = HeroQueueDataManager::SC_MAX_HERO_COUNT;

static int64_t powerOf(const std::vector<int32_t>& heroes)
{
    int64_t power = 0;
    for (const int id : heroes)
        if (const auto* hero = HeroDataManager::singleton().getHeroInfoByID(id)) power += hero->power;
    return power;
}

static std::vector<int32_t> heroesOf(const CandidateQueue& team) // whom the tables know
{
    auto heroes = team.heroes;
    std::erase_if(heroes, [](int id) { return !HeroDataManager::singleton().getHeroInfoByID(id); });
    return heroes;
}

void HeroQueueEditCell::show(int team)
{
    const auto* preset = queues().getPresetQueueInfoByIndex(kMarchQueue, team);
    if (!preset) return;
    ui.localise("m_pTextEdit", "m_pTextDel");
    ui.text("m_pTextId", own, team);
    ui.text("m_pTextPower", own, getFormatCount(powerOf(preset->heroes)));
    Refill heads(m_heroes);
    for (const int hero : heroesOf(*preset))
        if (auto* head = heads.add<HeroHeadIcon>(hero)) head->setDelayClickEnabled(true);
    ui.click("m_pButtonEdit", [team] { showUniqueDialog<HeroQueueEditUI>(team); });
    ui.click("m_pButtonDel", [team] { queues().removePresetQueueInfoByIndex(kMarchQueue, team); });
    ui.click("Button_detail", [team] {
        if (const auto* now = queues().getPresetQueueInfoByIndex(kMarchQueue, team))
            showUniqueDialog<CHeroMarchSkillUI>(now->heroes);
    });
}

void HeroQueueTextCell::show(int teams)
{
    ui.localise("m_pButtonAdd");
    ui.text("Text_33", own, teams, kMostTeams);
    ui.click("m_pButtonAdd", [teams] { showUniqueDialog<HeroQueueEditUI>(teams + 1); });
}

void HeroQueueShowUI::bindController()
{
    ui.localise("m_pTextTitle");
    follow(*this, [this] { showTeams(); });
}

void HeroQueueShowUI::showTeams()
{
    Refill rows(m_teams);
    int teams = 0;
    for (int team = 1; team <= kMostTeams; ++team)
        if (HeroQueueDataManager::isQueueInfoValid(queues().getPresetQueueInfoByIndex(kMarchQueue, team))) {
            rows.add<HeroQueueEditCell>(team);
            ++teams;
        }
    if (teams < kMostTeams) rows.add<HeroQueueTextCell>(teams);
}

// One team

void HeroQueueEditUI::bindController()
{
    ui.localise("m_pTextEdit_ok", "m_pTextHelpinfo");
    ui.click("m_pButtonSure", [this] { onSureButtonClicked(); });
}

void HeroQueueEditUI::initData(const int& team)
{
    if (team < 1 || team > kMostTeams) return closeDirectly();
    const auto* preset = queues().getPresetQueueInfoByIndex(kMarchQueue, team);
    m_heroes = preset ? heroesOf(*preset) : std::vector<int32_t>();
    ui.text("m_pTextTitle", own, team);
    m_all.fill(HeroesByArmy::All, [this](int hero) { onHeroClicked(hero); });
    m_all.each([team](HeroHeadIcon& head) {
        head.setIsInOtherQueue(queues().isHeroInOtherQueue(kMarchQueue, team, head.getHeroID()));
    });
    refresh();
}

void HeroQueueEditUI::onHeroClicked(int id)
{
    if (const auto chosen = std::ranges::find(m_heroes, id); chosen != m_heroes.end())
        m_heroes.erase(chosen);
    else if (m_heroes.size() < kHeroes)
        m_heroes.push_back(id);
    refresh();
    const bool isFull = !std::ranges::count(m_heroes, id) && m_heroes.size() == kHeroes;
    for (Widget* item : m_slots.view() ? m_slots.view()->getItems() : std::vector<Widget*>())
        if (auto* head = dynamic_cast<HeroHeadIcon*>(item); head && (isFull || head->getHeroID() == id))
            head->activeTeamFullEffect();
}

void HeroQueueEditUI::refresh()
{
    m_slots.clear();
    for (const int id : m_heroes)
        if (auto* head = m_slots.add<HeroHeadIcon>(id)) {
            head->setClickedCallback([this](int hero) { onHeroClicked(hero); });
            head->setDelayClickEnabled(true);
        }
    ui.text("m_pTextArmyPower", own, getFormatCount(powerOf(m_heroes)));
    m_all.select(m_heroes);
}

void HeroQueueEditUI::onSureButtonClicked()
{
    if (!m_heroes.empty()) queues().onHeroPresetQueueInfoChanged(kMarchQueue, data, {m_heroes});
    closeUI();
}
