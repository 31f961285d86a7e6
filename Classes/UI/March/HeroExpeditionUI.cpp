#include "UI/March/HeroExpeditionUI.h"

#include "App/AudioManager.h"
#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Map/Departure.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Protocol/Map/MarchKinds.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Layouts/Placeholder.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/March/CHeroMarchSkillUI.h"
#include "UI/March/HeroQueueShowUI.h"
#include "UI/March/MarchStart.h"

#include <algorithm>

static constexpr int kBattle = -2; // in place of a march

static constexpr int kTeams = HeroQueueDataManager::SC_MAX_QUEUE_COUNT;

static const std::vector<int32_t>* teamHeroes(int team) // null: there is none
{
    const auto* preset = queues().getPresetQueueInfoByIndex(kMarchQueue, team);
    return HeroQueueDataManager::isQueueInfoValid(preset) ? &preset->heroes : nullptr;
}

// All of them

HeroesByArmy::HeroesByArmy(Controls& ui)
    : m_ui(ui),
      m_lists{
          {ui, "m_pListViewTeam1"},
          {ui, "m_pListViewTeam2"},
          {ui, "m_pListViewTeam3"},
          {ui, "m_pListViewTeam4"}}
{
    ui.whenBound([&ui] {
        ui.localise("m_pTextTeamType1", "m_pTextTeamType2", "m_pTextTeamType3", "m_pTextTeamType4");
    });
}

bool HeroesByArmy::fill(Who who, const std::function<void(int)>& clicked)
{
    bool isAny = false;
    std::vector<int> all = heroes().getHeroIDSortByLevel(), shown;
    each([&](const HeroHeadIcon& head) { shown.push_back(head.getHeroID()); });
    // Who comes home while he chooses stands behind the others: above them he would be taken in another's place.
    std::ranges::stable_sort(all, {}, [&](int id) { return std::ranges::find(shown, id) - shown.begin(); });
    for (size_t i = 0; i < std::size(kTypes); ++i) {
        m_lists[i].clear();
        for (const int id : all) {
            const auto* hero = heroes().getHeroInfoByID(id);
            if (!hero || (who == AtHome && hero->state) || hero->getArmyType() != kTypes[i]) continue;
            isAny = true;
            auto* head = m_lists[i].add<HeroHeadIcon>(id);
            if (!head) continue;
            head->setClickedCallback(clicked);
            head->setDelayClickEnabled(!CTutorialManager::singleton().isInTutorial());
        }
    }
    return isAny;
}

void HeroesByArmy::each(const std::function<void(HeroHeadIcon&)>& call) const
{
    for (const List& list : m_lists)
        if (list.view())
            for (Widget* item : list.view()->getItems())
                if (auto* head = dynamic_cast<HeroHeadIcon*>(item)) call(*head);
}

void HeroesByArmy::select(const std::vector<int>& chosen)
{
    each([&](HeroHeadIcon& head) { head.setSelected(std::ranges::count(chosen, head.getHeroID())); });
}

void HeroesByArmy::showSoldiers()
{
    for (const int type : kTypes)
        if (const auto* newest = LogicNewSoldier::getSoldierConfigById(LogicNewSoldier::getSoldierId(type)))
            m_ui.image(numbered("m_pImgSoldierType_%d", type), newest->IconSmall);
}

Widget* HeroesByArmy::at(size_t index) const
{
    for (const List& list : m_lists) {
        if (index < list.size()) return list.view()->getItems()[index];
        index -= list.size();
    }
    return nullptr;
}

// The screen

void HeroExpeditionUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "m_pTextNonehero_info", "m_pTextGotxt", "m_pTextFilltxt", "m_pTextArmyTitle",
        "m_pTextPowerTitle", "Choice1", "Choice2");
    ui.click("m_pButtonGo", [this] { onExpeditionButtonClicked(); });
    ui.click("m_pButtonFill", [this] { onFillUpSoldier(); });
    ui.click("m_pHelpBtn", [] { showUniqueDialog<CHelpUI>("expedition_help"); });
    ui.click("Button_detail", [this] {
        if (!m_heroes.empty()) showUniqueDialog<CHeroMarchSkillUI>(m_heroes);
    });
    for (const int choice : {1, 2})
        ui.click(numbered("m_pPanelChoice%d", choice), [this, choice] {
            m_takesAll = choice == 1;
            refresh();
        });
    for (int i = 0; i < ExpeditionArmy::kMostHeroes; ++i) {
        const char* place = numbered("m_pImageHero_bg_%d", i + 1);
        ui.click(place, [this, i] {
            if (size_t(i) < m_heroes.size()) return onHeroClicked(m_heroes[size_t(i)]);
            if (i < ExpeditionArmy::getHeroLimit(data)) takeNext();
        });
        auto& slot = m_slots[size_t(i)];
        slot = makeCell<HeroHeadIcon>();
        Node* holder = ui.find(Name<>(place));
        if (!slot || !holder) continue;
        slot->setPosition({11, 13}); // in the middle of its place, which hears the taps
        holder->addChild(slot);
    }
    bindTeams();
    listen(heroes().heroesChanged, [this](const std::vector<int>&) {
        m_heroes = going(); // others may stand in the stamped places now
        m_staying.clear();
        fillLists();
        refresh();
    });
}

void HeroExpeditionUI::initData(const HeroExpeditionUIData&)
{
    m_heroes.clear();
    m_team = 0;
    m_takesAll = !ExpeditionArmy::isCollectType(data);
    for (const int choice : {1, 2})
        ui.show(numbered("m_pPanelChoice%d", choice), ExpeditionArmy::isCollectType(data));
    fillLists();
    follow(*this, [this] {
        updateTeams();
        refresh();
    });
}

// Scripts count the heads in the lists.
void HeroExpeditionUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    const bool isNumber = !name.empty() && name.find_first_not_of("0123456789") == std::string::npos;
    if (Widget* head = isNumber ? m_all.at(size_t(std::atoi(name.c_str()))) : nullptr) return found(head);
    IUniqueDialog::getWidgetAsync(name, found);
}

// Choosing

void HeroExpeditionUI::fillLists()
{
    const bool isAny = m_all.fill(HeroesByArmy::AtHome, [this](int hero) { onHeroClicked(hero); });
    ui.show("m_pTextNonehero_info", !isAny);
}

void HeroExpeditionUI::onHeroClicked(int id)
{
    const bool stays = std::ranges::count(m_staying, id);
    m_heroes = going(); // nobody waits for the stamps
    if (stays) return refresh();
    if (const auto chosen = std::ranges::find(m_heroes, id); chosen != m_heroes.end()) {
        m_heroes.erase(chosen);
        return refresh();
    }
    const int limit = ExpeditionArmy::getHeroLimit(data);
    if (int(m_heroes.size()) >= limit) {
        for (const auto& slot : m_slots)
            if (slot && slot->isVisible()) slot->activeTeamFullEffect({});
        if (limit < ExpeditionArmy::kMostHeroes) CSystemTip::showTid("guild_Joinmass_full", limit);
        return;
    }
    const auto typeOf = [](int hero) { return heroes().getHeroInfoByID(hero)->getArmyType(); };
    const auto others = std::ranges::count_if(m_heroes, [&](int hero) { return typeOf(hero) == typeOf(id); });
    if (LogicNewSoldier::singleton().getSoldierNumByType(typeOf(id)) <= others)
        return CSystemTip::showTid("expedition_nonesoldier_tip"); // each leads one soldier at least
    m_heroes.push_back(id);
    refresh();
    for (const auto& slot : m_slots)
        if (slot && slot->isVisible() && slot->getHeroID() == id) slot->activeTeamFullEffect({});
}

static int64_t countLed(const ExpeditionArmy& army, int type)
{
    int64_t led = 0;
    for (const auto& [hero, count] : army.soldiers())
        if (heroes().getHeroInfoByID(hero)->getArmyType() == type) led += count;
    return led;
}

void HeroExpeditionUI::takeNext() // of the lists, whose kind of soldiers isn't led by others
{
    const ExpeditionArmy now = army();
    int next = 0;
    m_all.each([&](const HeroHeadIcon& head) {
        const int id = head.getHeroID(), type = heroes().getHeroInfoByID(id)->getArmyType();
        if (next || std::ranges::count(m_heroes, id)) return;
        if (countLed(now, type) < LogicNewSoldier::singleton().getSoldierNumByType(type)) next = id;
    });
    next ? onHeroClicked(next) : CSystemTip::showTid("expedition_nonesoldier_tip");
}

void HeroExpeditionUI::take(std::vector<int> chosen)
{
    const auto limit = size_t(ExpeditionArmy::getHeroLimit(data));
    if (chosen.size() > limit) {
        chosen.resize(limit);
        CSystemTip::showTid("guild_Joinmass_full", limit);
    }
    m_heroes = std::move(chosen);
    m_staying.clear();
    refresh();
}

void HeroExpeditionUI::bindTeams()
{
    ui.localise("m_pEditPresTeamBtn");
    for (int team = 1; team <= kTeams; ++team) {
        ui.localise(numbered("m_pTeamBtn_%d", team));
        ui.click(numbered("m_pTeamBtn_%d", team), [this, team] { useTeam(team); });
    }
    ui.click("m_pEditPresTeamBtn", [] { showUniqueDialog<HeroQueueShowUI>(); });
}

void HeroExpeditionUI::updateTeams()
{
    for (int team = 1; team <= kTeams; ++team) {
        ui.gray(numbered("m_pTeamBtn_%d", team), !teamHeroes(team));
        ui.show(numbered("m_pTeamTaken_%d", team), team == m_team && teamHeroes(team));
    }
}

void HeroExpeditionUI::useTeam(int team)
{
    const auto* preset = teamHeroes(team);
    if (!preset) {
        showUniqueDialog<HeroQueueShowUI>();
        return;
    }
    m_team = team;
    updateTeams();
    take(*preset);
    if (going().empty()) CSystemTip::showTid("expedition_team_out");
}

// What follows from the choice

std::vector<int> HeroExpeditionUI::going() const
{
    std::vector<int> going;
    std::ranges::copy_if(
        m_heroes, std::back_inserter(going), [this](int id) { return !std::ranges::count(m_staying, id); });
    return going;
}

void HeroExpeditionUI::findStaying()
{
    m_staying.clear();
    std::map<int, int64_t> leaders; // by type of army: each leads one soldier at least
    for (const int id : m_heroes) {
        const auto& hero = *heroes().getHeroInfoByID(id);
        const int type = hero.getArmyType();
        if (hero.state || ++leaders[type] > LogicNewSoldier::singleton().getSoldierNumByType(type))
            m_staying.push_back(id);
    }
}

void HeroExpeditionUI::stamp(HeroHeadIcon& slot, bool isFirst)
{
    std::function<void()> atEnd;
    if (isFirst)
        atEnd = [this] {
            m_heroes = going();
            refresh();
        };
    const bool isAway = heroes().getHeroInfoByID(slot.getHeroID())->state;
    isAway ? slot.activeExpeditionEffect(atEnd) : slot.activeNotEnoughEffect(atEnd);
}

void HeroExpeditionUI::refresh()
{
    std::erase_if(m_heroes, [](int id) {
        const auto* hero = heroes().getHeroInfoByID(id);
        return !hero || !hero->recruited;
    });
    m_heroes = heroes().SortHeros(m_heroes);
    const auto stamped = m_staying;
    findStaying();
    const ExpeditionArmy now = army();
    showSlots(now);
    bool isFirst = stamped.empty();
    for (const auto& slot : m_slots)
        if (slot && slot->isVisible() && std::ranges::count(m_staying, slot->getHeroID()) &&
            !std::ranges::count(stamped, slot->getHeroID()))
            stamp(*slot, std::exchange(isFirst, false));
    const bool mayGo = m_staying.empty() && !Taps::singleton().isAwaited(m_recruits) && !isDepartureAwaited();
    ui.enable("m_pButtonGo", mayGo);
    ui.gray("m_pButtonGo", !mayGo || m_heroes.empty()); // a tap tells that nobody is chosen
    showTypes(now);
    showLoad(now);
    ui.text("m_pTextPower", own, getFormatCount(now.power()));
    ui.text(
        "m_pTextArmy", now.total() < now.totalCapacity() ? "expedition_value_red" : "expedition_value",
        getFormatCount(now.total()), getFormatCount(now.totalCapacity()));
    ui.text("m_pTextTime", own, FormatTimeString(now.seconds(), 3));
    for (const char* clock : {"m_pImgTime", "m_pTextTime"})
        ui.show(clock, now.seconds() > 0); // a stage's battle begins at once
    const int64_t cost = now.getBuyArmyGoldCost();
    showGold(ui, "m_pTextGold", cost);
    ui.allow("m_pButtonFill", cost > 0);
    ui.allow("Button_detail", !m_heroes.empty());
    for (const int choice : {1, 2})
        ui.show(numbered("m_pImgSelected%d", choice), m_takesAll == (choice == 1));
}

void HeroExpeditionUI::showSlots(const ExpeditionArmy& army)
{
    for (size_t i = 0; i < m_slots.size(); ++i) {
        Node* place = ui.find(Name<>(numbered("m_pImageHero_bg_%d", int(i) + 1)));
        if (!place || !m_slots[i]) continue;
        const bool isOpen = int(i) < ExpeditionArmy::getHeroLimit(data);
        if (Node* lock = place->findByName("m_pImagelock")) lock->setVisible(!isOpen);
        if (Node* add = place->findByName("m_pImageAdd")) add->setVisible(isOpen);
        m_slots[i]->setVisible(i < m_heroes.size());
        if (i >= m_heroes.size()) continue;
        const int hero = m_heroes[i];
        m_slots[i]->show(hero);
        m_slots[i]->showArmyBar(true);
        const bool goes = army.soldiers().contains(hero);
        const int64_t led = goes ? army.soldiers().at(hero) : 0, most = goes ? army.capacity().at(hero) : 0;
        m_slots[i]->setSoldierNum(int(led));
        m_slots[i]->setArmyPercent(100.f * float(led) / float(std::max<int64_t>(1, most)));
    }
    m_all.select(m_heroes);
}

void HeroExpeditionUI::showTypes(const ExpeditionArmy& army)
{
    for (const int type : HeroesByArmy::kTypes) {
        const int64_t owned = LogicNewSoldier::singleton().getSoldierNumByType(type);
        ui.text(
            numbered("m_pTextFairy_%d", type), owned ? "expedition_type" : "expedition_type_red",
            getFormatCount(countLed(army, type)), getFormatCount(owned));
    }
    m_all.showSoldiers();
}

bool HeroExpeditionUI::costsVigour() const
{
    return isOneOf(data.marchType, {kMarchMonster, kMarchBoss, kMarchHolyMonster});
}

int HeroExpeditionUI::vigourCost() const // 0: some fights are free
{
    return costsVigour() ? data.vigourTimes * CGlobalConfig::singleton().getVigourCost(data.marchType) : 0;
}

void HeroExpeditionUI::showLoad(const ExpeditionArmy& army)
{
    const int64_t weight = ExpeditionArmy::getResourceWeight(data.resourceType);
    const int64_t load = army.load() / weight, full = army.fullLoad() / weight;
    if (costsVigour()) {
        const int cost = vigourCost();
        ui.text("m_pTextStaminaTitle", "ui_hero_gust_tip3");
        const bool isEnough = GetMainPlayer()->getValue(kAttrVigour) >= cost;
        ui.text(
            "m_pTextStamina", isEnough ? "expedition_value" : "expedition_value_red", cost,
            GetMainPlayer()->getValue(kAttrVigour));
        return;
    }
    if (data.marchType == kMarchDriveCamel) {
        const int64_t tiles = ExpeditionArmy::getMoveGrid(army.total()),
                      most = ExpeditionArmy::getMoveGrid(army.totalCapacity());
        ui.text("m_pTextStaminaTitle", "retrieve_removing");
        ui.text(
            "m_pTextStamina", tiles < most ? "retrieve_removing_num_plus" : "retrieve_removing_num", tiles,
            most - tiles);
        return;
    }
    ui.text("m_pTextStaminaTitle", "ui_hero_gust_tip4");
    if (ExpeditionArmy::isCollectType(data))
        return ui.text(
            "m_pTextStamina",
            load < data.resourceAmount ? "attackui_info_collect_1" : "attackui_info_collect_2",
            getFormatCount(load), getFormatCount(data.resourceAmount), getFormatCount(full - load));
    ui.text(
        "m_pTextStamina", load < full ? "expedition_value_red" : "expedition_value", getFormatCount(load),
        getFormatCount(full));
}

// Filling up

void HeroExpeditionUI::onFillUpSoldier()
{
    const int64_t cost = army().getBuyArmyGoldCost();
    if (cost < 1) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "attackui_army_cue_info",
         .stands = whileNoDearer(
             whileOpen<HeroExpeditionUI>(), [] { return _getDialog()->army().getBuyArmyGoldCost(); }),
         .buttonText = "attackui_army_cue_button_immedtxt",
         .resources = army().getBuyArmyResources(),
         .cost = cost,
         .checkGold = true},
        [] { _getDialog()->recruit(true); });
}

void HeroExpeditionUI::recruit(bool withGold)
{
    CMSG_HERO_SOLDIER_RECRUIT_REQUEST request{.useGold = withGold};
    const ExpeditionArmy now = army();
    for (const auto& [hero, capacity] : now.capacity())
        if (now.soldiers().at(hero) < capacity) request.heroIds.insert(hero);
    const auto ask = [&] { MessageSubject::singleton().send(request); };
    if (request.heroIds.empty() || !Taps::singleton().during(ask)) return;
    m_recruits = Taps::singleton().last();
    refresh();
}

// Marching

static int soundOf(int marchKind) // of a horn, by what it calls to
{
    if (isOneOf(marchKind, {2, 3, 6, 7, 9, 10, 17, 18, 42, 43})) return 84;
    return isOneOf(marchKind, {13, 14, 16}) ? 90 : 6;
}

void HeroExpeditionUI::onExpeditionButtonClicked()
{
    const bool isStory = map().getNoviceMapSceneID(); // it sees to that itself
    const bool isMarch = data.marchType >= 0;
    if (isMarch && !isStory && !queues().canExpedition()) return;
    if (!isStory && data.marchType != kMarchBoss && GetMainPlayer()->getValue(kAttrVigour) < vigourCost()) {
        CMessageBoxMgr::singleton().showConfirm(
            {.text = "attackui_shortspirit_info",
             .stands = Stands::Leads,
             .buttonText = "attackui_shortspirit_button_go"},
            [] { openItemShop(kVigourShop); });
        return;
    }
    const ExpeditionArmy now = army();
    if (!now.total()) return CSystemTip::showTid("expedition_goto_error_nosoldier");
    const auto send = data.sendCallback;
    const int kind = data.marchType;
    if (send) send(going(), now.soldiers(), -1);
    if (kind == kBattle) return; // which closes it, with sounds of its own
    AudioManager::singleton().PlayEffect(soundOf(kind));
    if (_getDialog() == this) closeUI(); // it may have led elsewhere
}
