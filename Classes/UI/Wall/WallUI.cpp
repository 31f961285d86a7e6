#include "UI/Wall/WallUI.h"

#include "Config/Buff.h"
#include "Config/Building.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Hero/HeroHeadIcon.h"

static constexpr int kTeams = HeroQueueDataManager::SC_MAX_QUEUE_COUNT, kMostHeroes = 10, kMoreDefenders = 20;

static HeroQueueDataManager& queues()
{
    return HeroQueueDataManager::singleton();
}

static const CandidateQueue* findQueue(int queue)
{
    return queue ? queues().getPresetQueueInfoByIndex(kDefenceQueue, queue) : &queues().getDefendQueue();
}

// WallQueueEditPage

void WallQueueEditPage::bindController()
{
    ui.localise("m_pTextGotxt", "m_pTextNonehero_info");
    ui.click("m_pButtonGo", [this] { onButtonSave(); });
    listen(queues().queuesChanged, [this] { refresh(); });
}

int WallQueueEditPage::getHeroLimit()
{
    const int level = CBuildingDataManager::singleton().getHighestLvl(kWall);
    const auto* wall = CBuildingFunctionConfig::singleton().getWallFunction(kWall, level);
    int limit = wall ? wall->scale : 5;
    const auto* bonus = CCityPlusManager::singleton().getDataByCityPlusType(kMoreDefenders);
    const auto* effect =
        bonus && bonus->secondsLeft() ? CBuffEffect::singleton().getBuffEffectData(bonus->buffId) : nullptr;
    if (effect) limit += effect->ValueShow;
    return std::min(limit, kMostHeroes);
}

void WallQueueEditPage::edit(int queue)
{
    m_queue = queue;
    const bool hasHeroes = m_all.fill(HeroesByArmy::All, [this](int hero) { onHeroClicked(hero); });
    ui.show("m_pTextNonehero_info", !hasHeroes);
    if (auto defenders = queues().getDefendQueue().heroes; !queue && int(defenders.size()) > getHeroLimit()) {
        defenders.resize(size_t(getHeroLimit())); // the wall has room for fewer now
        queues().requestSetDefendQueue({defenders}, false);
    }
    onUsePresetTeamClicked(queue);
}

void WallQueueEditPage::onUsePresetTeamClicked(int queue)
{
    const CandidateQueue* stored = findQueue(queue);
    m_heroes = stored ? stored->heroes : std::vector<int32_t>();
    if (int(m_heroes.size()) > getHeroLimit()) m_heroes.resize(size_t(getHeroLimit()));
    refresh();
}

static void tellFull() // and which wall has more room
{
    const int limit = WallQueueEditPage::getHeroLimit();
    const auto& functions = CBuildingFunctionConfig::singleton();
    for (int level = 1; const auto* wall = functions.getWallFunction(kWall, level); ++level)
        if (wall->scale > limit) return CSystemTip::showTid("garrison_more", level, wall->scale, limit);
    CSystemTip::showTid("garrison_full", limit);
}

void WallQueueEditPage::onHeroClicked(int hero)
{
    if (const auto chosen = std::ranges::find(m_heroes, hero); chosen != m_heroes.end())
        m_heroes.erase(chosen);
    else if (int(m_heroes.size()) < getHeroLimit())
        m_heroes.push_back(hero);
    else
        return tellFull();
    refresh();
}

void WallQueueEditPage::refresh()
{
    m_slots.clear();
    for (const int hero : m_heroes)
        if (auto* head = m_slots.add<HeroHeadIcon>(hero))
            head->setClickedCallback([this](int id) { onHeroClicked(id); });
    m_all.select(m_heroes);
    ui.text("m_pTextArmy", own, m_heroes.size(), getHeroLimit());
    const CandidateQueue* stored = findQueue(m_queue);
    ui.allow("m_pButtonGo", stored ? stored->heroes != m_heroes : !m_heroes.empty());
}

void WallQueueEditPage::onButtonSave()
{
    if (m_queue)
        queues().onHeroPresetQueueInfoChanged(kDefenceQueue, m_queue, {m_heroes});
    else
        queues().requestSetDefendQueue({m_heroes}, true);
    ui.allow("m_pButtonGo", false);
}

static Ref<WallQueueEditPage> addPage(Controls& ui)
{
    Node* panel = ui.find(Name<>{"m_pPanelContent"});
    auto page = panel ? makeCell<WallQueueEditPage>() : Ref<WallQueueEditPage>();
    if (!page) return page;
    page->setAnchorPoint({});
    page->setContentSize(panel->getContentSize()); // less on a tablet
    panel->addChild(Ref<Node>(page));
    return page;
}

// WallUI

void WallUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pEditPresTeamBtn");
    ui.click("m_pEditPresTeamBtn", [this] { showUniqueDialog<WallQueueUI>(std::max(1, m_team)); });
    for (int team = 1; team <= kTeams; ++team) {
        ui.text(numbered("m_pTeamBtn_%d", team), "garrison_team", team);
        ui.click(numbered("m_pTeamBtn_%d", team), [this, team] { onUsePresetTeamClicked(team); });
    }
    listen(queues().queuesChanged, [this] { onPresetQueueInfoChanged(); });
}

void WallUI::initControls()
{
    m_page = addPage(ui);
    if (m_page) m_page->edit(0);
    onPresetQueueInfoChanged();
}

void WallUI::onPresetQueueInfoChanged()
{
    for (int team = 1; team <= kTeams; ++team)
        ui.gray(numbered("m_pTeamBtn_%d", team), !HeroQueueDataManager::isQueueInfoValid(findQueue(team)));
}

void WallUI::onUsePresetTeamClicked(int team)
{
    if (!HeroQueueDataManager::isQueueInfoValid(findQueue(team))) {
        showUniqueDialog<WallQueueUI>(team);
        return;
    }
    m_team = team;
    if (m_page) m_page->onUsePresetTeamClicked(team);
}

// WallQueueUI

void WallQueueUI::bindController()
{
    ui.localise("m_pTextTitle");
    for (int team = 1; team <= kTeams; ++team) {
        ui.text(numbered("m_pTeamBtn_%d", team), "garrison_team", team);
        ui.click(numbered("m_pTeamBtn_%d", team), [this, team] { initData(team); });
    }
}

void WallQueueUI::initControls()
{
    m_page = addPage(ui);
}

void WallQueueUI::initData(const int& team)
{
    data = team >= 1 && team <= kTeams ? team : 1;
    for (int i = 1; i <= kTeams; ++i)
        ui.show(numbered("m_pImgBtnFlag_%d", i), i == data);
    if (m_page) m_page->edit(data);
}
