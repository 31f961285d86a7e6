#include "UI/Wall/WallUI.h"

#include "Config/Building.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Hero/HeroHeadIcon.h"

static constexpr int kTeams = HeroQueueDataManager::SC_MAX_QUEUE_COUNT;

static int getHeroLimit()
{
    return HeroQueueDataManager::getDefenderLimit();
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
    for (size_t i = 0; i < m_slots.size(); ++i) {
        const char* place = numbered("m_pImageHero_bg_%d", int(i) + 1);
        ui.click(place, [this, i] { onSlotClicked(i); });
        Node* slot = ui.find(Name<>(place));
        m_slots[i] = HeroHeadIcon::create(slot ? slot->findByName("m_pHeroIcon") : nullptr, 0, 0, 0, 0);
    }
    follow(*this, [this] { refresh(); });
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
    if (int(m_heroes.size()) > getHeroLimit()) {
        m_heroes.resize(size_t(getHeroLimit()));
        if (queue) CSystemTip::showTid("build_ui_wall_def_full", getHeroLimit());
    }
    refresh();
}

void WallQueueEditPage::onSlotClicked(size_t slot)
{
    if (slot < m_heroes.size()) return onHeroClicked(m_heroes[slot]);
    if (int(slot) >= getHeroLimit()) onLockPanelClicked();
}

void WallQueueEditPage::onLockPanelClicked() const
{
    const int limit = getHeroLimit();
    const auto& rows = CBuildingFunctionConfig::singleton();
    for (int level = 1; const auto* wall = rows.getWallFunction(kWall, level); ++level)
        if (wall->scale > limit) return CSystemTip::showTid("msg_wall_info1", level, wall->scale);
    CSystemTip::showTid("msg_wall_info2");
}

void WallQueueEditPage::onHeroClicked(int hero)
{
    if (const auto chosen = std::ranges::find(m_heroes, hero); chosen != m_heroes.end()) {
        m_heroes.erase(chosen);
        return refresh();
    }
    const bool isFull = int(m_heroes.size()) >= getHeroLimit();
    if (!isFull) m_heroes.push_back(hero);
    if (isFull && getHeroLimit() < HeroQueueDataManager::kMostDefenders)
        CSystemTip::showTid("build_ui_wall_def_full", getHeroLimit());
    refresh();
    for (size_t i = 0; i < m_heroes.size(); ++i)
        if (m_slots[i] && (isFull || m_heroes[i] == hero)) m_slots[i]->activeTeamFullEffect();
}

// The city's soldiers, shared out evenly among those who lead their kind.
static std::map<int, int64_t> distributeSoldier(const std::vector<int32_t>& heroes)
{
    std::map<int, std::vector<int>> leaders;
    for (const int hero : heroes)
        leaders[HeroDataManager::getArmyType(hero)].push_back(hero);
    std::map<int, int64_t> soldiers;
    for (const auto& [type, group] : leaders) {
        const int64_t all = LogicNewSoldier::singleton().getSoldierNumByType(type),
                      count = int64_t(group.size());
        for (int64_t i = 0; i < count; ++i)
            soldiers[group[size_t(i)]] = all / count + (i < all % count);
    }
    return soldiers;
}

void WallQueueEditPage::showSlots()
{
    const auto soldiers = distributeSoldier(m_heroes);
    for (size_t i = 0; i < m_slots.size(); ++i) {
        Node* slot = ui.find(Name<>(numbered("m_pImageHero_bg_%d", int(i) + 1)));
        if (!slot || !m_slots[i]) continue;
        const bool isTaken = i < m_heroes.size(), isOpen = int(i) < getHeroLimit();
        if (Node* lock = slot->findByName("m_pPanelLock")) lock->setVisible(!isOpen);
        if (Node* add = slot->findByName("m_pImageAdd")) add->setVisible(isOpen && !isTaken);
        m_slots[i]->setVisible(isTaken);
        if (!isTaken) continue;
        const int id = m_heroes[i];
        const auto* hero = HeroDataManager::singleton().getHeroInfoByID(id);
        m_slots[i]->show(id);
        m_slots[i]->setSoldierNum(int(soldiers.at(id)));
        m_slots[i]->setOutVisible(hero && hero->state == 1);
    }
}

void WallQueueEditPage::refresh()
{
    m_heroes = HeroDataManager::singleton().SortHeros(m_heroes);
    showSlots();
    m_all.select(m_heroes);
    for (const int type : HeroesByArmy::kTypes) {
        const auto& soldiers = LogicNewSoldier::singleton();
        ui.text(numbered("m_pTextFairy_%d", type), own, FormateNumber(soldiers.getSoldierNumByType(type)));
    }
    m_all.showSoldiers();
    // Afterwards the wall has room for fewer.
    if (const auto* bonus = HeroQueueDataManager::getMoreDefenders()) {
        m_bonusEnds = DelayCaller::create([this] {
            auto chosen = m_heroes; // and not saved yet
            edit(m_queue);
            chosen.resize(std::min(chosen.size(), size_t(getHeroLimit())));
            m_heroes = std::move(chosen);
            refresh();
        });
        m_bonusEnds->start(bonus->secondsLeft() * 1000);
    }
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
}

void WallUI::initControls()
{
    m_page = addPage(ui);
    if (m_page) m_page->edit(0);
    follow(*this, [this] { onPresetQueueInfoChanged(); });
}

void WallUI::onPresetQueueInfoChanged()
{
    for (int team = 1; team <= kTeams; ++team) {
        const bool isReady = HeroQueueDataManager::isQueueInfoValid(findQueue(team));
        ui.gray(numbered("m_pTeamBtn_%d", team), !isReady);
        ui.show(numbered("m_pImgBtnFlag_%d", team), isReady && team == m_team);
    }
}

void WallUI::onUsePresetTeamClicked(int team)
{
    if (!HeroQueueDataManager::isQueueInfoValid(findQueue(team))) {
        showUniqueDialog<WallQueueUI>(team);
        return;
    }
    m_team = team;
    if (m_page) m_page->onUsePresetTeamClicked(team);
    onPresetQueueInfoChanged();
}

// WallQueueUI

void WallQueueUI::bindController()
{
    ui.localise("m_pTextTitle");
    for (int team = 1; team <= kTeams; ++team) {
        ui.text(numbered("m_pTeamBtn_%d", team), "garrison_team", team);
        ui.click(numbered("m_pTeamBtn_%d", team), [this, team] {
            if (team != data) open(team);
        });
    }
}

void WallQueueUI::initControls()
{
    m_page = addPage(ui);
}

void WallQueueUI::initData(const int&)
{
    if (data < 1 || data > kTeams) data = 1;
    for (int i = 1; i <= kTeams; ++i)
        ui.show(numbered("m_pImgBtnFlag_%d", i), i == data);
    if (m_page) m_page->edit(data);
}
