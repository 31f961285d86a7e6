/*
 * Lets the player put together a team of heroes. The working choice lives in data.heroes: taps on
 * list rows and on filled slots both go through choose(), which changes it and calls refresh() to
 * rebuild rows and slots from it. Changes to marches or heroes elsewhere also lead to refresh().
 * Nothing reaches the caller until the OK button hands the choice to onOk.
 */
#include "UI/March/ExpeditionChoiceHeroUI.h"

#include "Logic/Hero/HeroDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Layouts/Placeholder.h"

#include <algorithm>

// Hands back the head even if the holder is missing; it is then simply not shown.
static Ref<HeroHeadIcon> putHead(Node* holder)
{
    auto head = makeCell<HeroHeadIcon>();
    if (holder && head) holder->addChild(head);
    return head;
}

static const HeroSkillLvInfo* firstSkill(const ClientHeroInfo& hero) // null: he has none
{
    const auto skills = hero.skills();
    if (skills.empty()) return nullptr;
    // The level is raised to at least 1, so a skill stored with 0 is looked up as level 1.
    return HeroSkillConfig::singleton().getSkillLvInfo(int(skills[0].id), std::max(1, int(skills[0].value)));
}

void ExpeditionChoiceHeroItem::show(const Row& row)
{
    const auto* hero = heroes().getHeroInfoByID(row.hero);
    if (!hero) return;
    // Made once and kept, since show() can run again on the same cell for another hero.
    if (!m_head) m_head = putHead(ui.find(Name<>("m_pIconNode")));
    if (m_head) m_head->show(row.hero);
    ui.plain("m_pTextName", hero->getNameText());
    ui.image("m_pTypeIcon1", hero->getArmyTypeIcon());
    ui.text("m_pCapacityText", own, getFormatCount(hero->soldierNum()));
    const auto* skill = firstSkill(*hero);
    ui.show("m_pCapacityBuffIcon", skill);
    ui.show("m_pCapacityBuffEffText", skill);
    if (skill) {
        const auto* config = HeroSkillConfig::singleton().getSkillInfo(int(hero->skills()[0].id));
        ui.image("m_pCapacityBuffIcon", config->Icon);
        ui.plain("m_pCapacityBuffEffText", skill->getInfoText());
    }
    ui.show("m_pPanelFlag", row.queue > 0);
    const auto teams = HeroQueueDataManager::singleton().getHeroInQueues(row.type, row.hero);
    // A flag for each preset team from 1 to 3; a hero in teams 1 and 3 shows two of them.
    for (const int team : {1, 2, 3})
        ui.show(numbered("m_pPresetFlag_%d", team), std::ranges::count(teams, team));
    ui.show("m_pChekcedPanel", row.isChosen);
    ui.show("m_pChoiceBg", row.isChosen);
    ui.click("m_pLayerHide", [id = row.hero] {
        if (auto* screen = ExpeditionChoiceHeroUI::_getDialog()) screen->choose(id);
    });
}

// Must follow SetHeroInfo, which shows the plus sign on a free place; locking then hides it again.
void HeroIconInfo::SetLock(bool locked)
{
    ui.show("m_pImagelock", locked);
    if (locked) ui.hide("m_pImageAdd", "m_pHeroIcon");
}

void HeroIconInfo::SetHeroInfo(const ClientHeroInfo* hero)
{
    ui.show("m_pImageAdd", !hero);
    for (const char* name : {"m_pHeroIcon", "m_pSoldierTypeText", "m_pSoldierBuffText"})
        ui.show(name, hero);
    if (!hero) return;
    if (!m_head) m_head = putHead(ui.find(Name<>("m_pHeroIcon")));
    if (m_head) m_head->show(hero->heroId);
    ui.plain("m_pSoldierTypeText", hero->getArmyTypeName());
    const auto* skill = firstSkill(*hero);
    // Cleared when the hero has no skill, or the text of the previous hero would remain.
    ui.plain("m_pSoldierBuffText", skill ? skill->getMinInfoText() : "");
    ui.showLong("m_pSoldierBuffText");
}

void ExpeditionChoiceHeroUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextTip", "m_pTextNonehero_info", "m_pButtonOk");
    ui.click("m_pButtonOk", [this] {
        // Called through a copy, so the function survives even if data is changed during the call.
        const auto onOk = data.onOk;
        if (onOk) onOk(data.heroes);
        closeUI();
    });
    for (size_t slot = 0; slot < m_slots.size(); ++slot) {
        m_slots[slot] = makeCell<HeroIconInfo>();
        Node* holder = ui.find(Name<>(numbered("m_pSelHeroPanel_%d", int(slot) + 1)));
        if (!holder || !m_slots[slot]) continue;
        holder->addChild(m_slots[slot]);
        m_slots[slot]->ui.click("m_pImageHero_bg", [this, slot] {
            // The hero in a filled slot is already chosen, so choose() takes him out. Free slots
            // ignore the tap.
            if (slot < data.heroes.size()) choose(data.heroes[slot]);
        });
    }
    listen(HeroQueueDataManager::singleton().marchesChanged, [this] { refresh(); });
    listen(HeroDataManager::singleton().heroesChanged, [this](const std::vector<int>&) { refresh(); });
}

void ExpeditionChoiceHeroUI::initData(const ExpeditionChoice& choice)
{
    // The maximum may not exceed the number of slots, and a negative one becomes 0, which locks
    // them all.
    data.maximum = std::clamp(data.maximum, 0, int(m_slots.size()));
    data.heroes = heroes().SortHeros(choice.heroes);
    // Cut after sorting, so the heroes that drop out are the last in sort order, not the last that
    // the caller named.
    if (data.heroes.size() > size_t(data.maximum)) data.heroes.resize(size_t(data.maximum));
    refresh();
}

void ExpeditionChoiceHeroUI::choose(int hero)
{
    // A chosen hero is removed even when the team is full; only adding is subject to the maximum.
    if (std::erase(data.heroes, hero)) return refresh();
    if (int(data.heroes.size()) >= data.maximum) return;
    data.heroes.push_back(hero);
    // Sorted after each addition, so a hero's slot follows the sort order and not the order of the
    // taps.
    data.heroes = heroes().SortHeros(data.heroes);
    refresh();
}

void ExpeditionChoiceHeroUI::refresh()
{
    std::vector<ExpeditionChoiceHeroItem::Row> rows;
    for (const int id : heroes().getActiveHeroID()) {
        const auto* hero = heroes().getHeroInfoByID(id);
        // For a team that doesn't exist yet, heroes away from home are left out of the list.
        if (!hero || (data.queue == -1 && !hero->isInHomeTown())) continue;
        rows.push_back(
            {.hero = id,
             .queue = data.queue,
             .type = data.type,
             .isChosen = std::ranges::count(data.heroes, id) > 0});
    }
    // Read before the rows are moved into the list, after which their content can't be relied on.
    ui.show("m_pTextNonehero_info", rows.empty());
    m_list.fill(std::move(rows));
    for (size_t slot = 0; slot < m_slots.size(); ++slot) {
        if (!m_slots[slot]) continue;
        const bool isTaken = slot < data.heroes.size();
        m_slots[slot]->SetHeroInfo(isTaken ? heroes().getHeroInfoByID(data.heroes[slot]) : nullptr);
        // With a maximum of 2, slots 0 and 1 can be filled and those from index 2 on are locked.
        m_slots[slot]->SetLock(int(slot) >= data.maximum);
    }
}
