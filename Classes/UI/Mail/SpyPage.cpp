#include "UI/Mail/SpyPage.h"

#include "Base/DateTime.h"
#include "Config/Building.h"
#include "Config/Client.h"
#include "Config/Hero.h"
#include "Config/Xml/Invasion.h"
#include "Config/Xml/Lord.h"
#include "Logic/Mail/MailTitles.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Soldier/SoldierShares.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Hero/HeroHeadIcon.h"
#include "UI/Mail/CMailUI.h"
#include "UI/Soldier/SoldierCells.h"

namespace {

class CMailSpyTitleCell final : public IBaseUIComponent {
public:
    CMailSpyTitleCell() : IBaseUIComponent("ui/mail_spy_6.csb") {}
    void show(const SpyReport& report, int64_t time, const std::string& sharer)
    {
        const SBattleSide target = getSpyTarget(report);
        if (!target.picture.empty()) ui.image("m_pImageIcon", target.picture);
        ui.text("m_pTextSpyname", "mail_spy_name", getSpyTitle(report, sharer));
        ui.showLong("m_pTextSpyname");
        ui.text("m_pTextPlayername", "mail_spy_player", target.getFullName());
        ui.show("m_pTxtLv", report.target.lv > 0);
        ui.text("m_pTxtLv", own, report.target.lv);
        ui.text("m_pTextTime", "mail_spy_time", FormateDateMin(time));
        CMailUI::SetPositionLabel(ui, "m_pTextMap", "mail_spy_map", target.server, target.x, target.y);
    }
};

// Rows of the sections: all have a picture, a name and a number.
struct SSpyRow {
    std::string icon, name, number;
    int grade = 0; // of a trap or skill, on its picture
};
class CMailSpyOthersCell final : public IBaseUIComponent {
public:
    CMailSpyOthersCell() : IBaseUIComponent("ui/mail_spy_others_cell.csb") {}
    void show(const SSpyRow& row, int number)
    {
        ui.show("m_pPanelDark", number % 2 == 0);
        ui.show("m_pImageIcon", !row.icon.empty());
        ui.image("m_pImageIcon", row.icon);
        ui.show("m_pImgLvBg", row.grade > 0);
        setSoldierLevelImage(ui.find(Name<Sprite>("m_pSpriteLv")), row.grade);
        ui.plain("m_pTextName", row.name);
        ui.plain("m_pTextNum", row.number);
    }
};

struct SSpyHero { // or a troop of invaders
    SpyReport::Hero hero;
    int copies = 1;
};
class CMailSpyHeroCell final : public IBaseUIComponent {
public:
    CMailSpyHeroCell() : IBaseUIComponent("ui/mail_spy_hero.csb") {}
    void show(const SSpyHero& row)
    {
        const auto& [hero, copies] = row;
        const auto* known = HeroConfig::singleton().getHeroCfgInfoByID(hero.id);
        const auto* soldier = LogicNewSoldier::getSoldierConfigById(hero.armyid);
        if (Node* head = known ? ui.find(Name<>("m_pImageHero")) : nullptr)
            HeroHeadIcon::create(head, hero.id, getHeroQualityLv(hero.slv), hero.lv, hero.slv);
        const std::string name = known ? tr(known->Name) : soldier ? tr(soldier->Name) : "";
        ui.plain("m_pTextName", copies > 1 ? tr("mail_spy_copies", name, copies) : name);
        ui.show("m_pPanelPower", hero.battle_value > 0); // soldiers without a hero have none
        ui.text("m_pTextPower", own, getFormatCount(hero.battle_value));
        ui.text(
            "m_pTextSoldierNum", own, getFormatCount(hero.army_amount),
            getFormatCount(std::max(hero.army_amount, hero.max_army_amount)));
        if (!known) CSoldierImageCell::createCell(hero.armyid, ui.find(Name<>("m_pImageHero")));
        ui.show("m_pImgSoldierType1", soldier);
        if (soldier) ui.image("m_pImgSoldierType1", soldier->IconSmall);
    }
};

// Of which kinds the troops are, in percent.
class CMailSpyProportionCell final : public IBaseUIComponent {
public:
    CMailSpyProportionCell() : IBaseUIComponent("ui/mail_spy_hero_proportion.csb") {}
    void show(const SpyReport::Troops& troops)
    {
        std::map<int, int64_t> counts;
        for (const auto& hero : troops.heros) {
            const auto* known = HeroConfig::singleton().getHeroCfgInfoByID(hero.id);
            const int type =
                known && !known->arms.empty() ? known->arms[0] : LogicNewSoldier::getSoldierType(hero.armyid);
            counts[type] += std::max(hero.army_amount, 0);
        }
        const auto shares = sharesOf(std::move(counts));
        int number = 0;
        for (const int type : {1, 2, 4, 8})
            ui.text(numbered("m_pText_%d", ++number), own, shares.at(type));
    }
};

// A section with a title, a total and rows.
class CMailSpyList final : public IBaseUIComponent {
public:
    CMailSpyList() : IBaseUIComponent("ui/mail_spy_9.csb") {}
    void show(const std::string& title, const std::string& total)
    {
        ui.plain("m_pTextAid", title);
        ui.plain("m_pTextAidassess", total);
    }
    void fit() { growWith(*this, m_rows); }
    List m_rows{ui, "m_pListViewAid"};
};

// A friend's heroes. There may be many friends: they are closed at first.
class CMailSpySupporter final : public IBaseUIComponent {
public:
    CMailSpySupporter() : IBaseUIComponent("ui/mail_spy_supporter.csb") {}
    void show(const std::string& name, const std::vector<SSpyHero>& heroes)
    {
        int64_t soldiers = 0;
        for (const auto& [hero, copies] : heroes)
            soldiers += int64_t(std::max(hero.army_amount, 0)) * copies;
        ui.plain("m_pTextAid", name);
        ui.plain("m_pTextAidassess", getFormatCount(soldiers));
        const auto open = [this, heroes](bool isOpen) {
            ui.show("m_pButton_Off", !isOpen);
            ui.show("m_pButton_On", isOpen);
            m_rows.fill<CMailSpyHeroCell>(isOpen ? heroes : std::vector<SSpyHero>());
            growWith(*this, m_rows);
        };
        ui.click("m_pButton_Off", [open] { open(true); });
        ui.click("m_pButton_On", [open] { open(false); });
        open(false);
    }

private:
    List m_rows{ui, "m_pListViewAid"};
};

std::string totalOf(const SpyReport::Troops& troops)
{
    const char* id = troops.isExact ? "mail_spy_def_hero_title_value" : "mail_spy_def_hero_title_value2";
    return tr(id, getFormatCount(troops.amount));
}

// The sections

class Page {
public:
    explicit Page(List& list) : m_list(list) {}
    bool isEmpty() const { return m_isEmpty; }

    template <class Cell, class Items>
    void addRows(const std::string& title, const std::string& total, const Items& items)
    {
        if (items.empty()) return addFact(title, total);
        if (auto* section = m_list.add<CMailSpyList>(title, total)) {
            section->m_rows.template fill<Cell>(items);
            section->fit();
        }
        m_isEmpty = false;
    }
    void addFact(const std::string& title, const std::string& value)
    {
        m_list.add<CMailTxtTitleCell>(title, value);
        m_isEmpty = false;
    }
    void addSupporter(const std::string& name, const std::vector<SSpyHero>& heroes)
    {
        m_list.add<CMailSpySupporter>(name, heroes);
        m_isEmpty = false;
    }
    void addDefence(const SpyReport::Troops& troops);
    void addResources(const std::vector<SpyReport::Resource>& resources);

private:
    List& m_list;
    bool m_isEmpty = true;
};

std::vector<SSpyHero> toRows(const std::vector<SpyReport::Hero>& heroes)
{
    std::vector<SSpyHero> rows;
    for (const auto& hero : heroes)
        if (hero.id >= 0) rows.push_back({hero});
    // then those without
    std::ranges::stable_partition(rows, [](const SSpyHero& row) { return row.hero.id > 0; });
    return rows;
}

void Page::addDefence(const SpyReport::Troops& troops)
{
    const auto heroes = toRows(troops.heros);
    if (heroes.empty()) return addFact(tr("mail_spy_soldier_title"), totalOf(troops));
    m_isEmpty = false;
    auto* section = m_list.add<CMailSpyList>(tr("mail_spy_def_hero_title", heroes.size()), totalOf(troops));
    if (!section) return;
    section->m_rows.add<CMailSpyProportionCell>(troops);
    for (const SSpyHero& hero : heroes)
        section->m_rows.add<CMailSpyHeroCell>(hero);
    section->fit();
}

void Page::addResources(const std::vector<SpyReport::Resource>& resources)
{
    std::vector<SSpyRow> rows;
    for (const auto& [type, collected, uncollected] : resources) {
        const SRewardLook look = lookOf({RewardInfo::Attribute, type});
        rows.push_back({look.icon, look.name, getFormatCount(collected + uncollected)});
    }
    addRows<CMailSpyOthersCell>(tr("mail_spy_resource_1"), "", rows);
}

using Counts = std::vector<SpyReport::Count>;

std::vector<SSpyRow> soldierRows(const Counts& counts)
{
    std::vector<SSpyRow> rows;
    for (const auto& [id, count] : counts)
        if (const auto* row = LogicNewSoldier::getSoldierConfigById(id))
            rows.push_back({row->IconHalfBody, tr(row->Name), getFormatCount(count), row->LV});
    return rows;
}

std::vector<SSpyRow> trapRows(const Counts& counts)
{
    std::vector<SSpyRow> rows;
    for (const auto& [id, count] : counts)
        if (const auto* row = CTrapConfigManager::singleton().getTrap(id))
            rows.push_back({row->pitfall_icon, tr(row->pitfall_name), getFormatCount(count), row->level});
    return rows;
}

std::vector<SSpyRow> towerRows(const Counts& levels)
{
    std::vector<SSpyRow> rows;
    for (const auto& [kind, level] : levels)
        if (const auto* row = CClientBuildingConfigManager::singleton().getInfo(kind, 1))
            rows.push_back({row->small_icon, tr(row->name_tid), tr("mail_spy_arrow_tower_lv", level)});
    return rows;
}

std::vector<SSpyRow> skillRows(const Counts& levels)
{
    std::vector<SSpyRow> rows;
    for (const auto& [id, level] : levels)
        if (const auto* row = Lord_skillXml::singleton().getCellByKey(id, int(level)))
            rows.push_back(
                {row->icon, tr(row->Tid), tr("mail_spy_arrow_tower_lv", level),
                 Lord_skillXml::singleton().getHeadByKey(id)->LordSkillType});
    return rows;
}

std::vector<SSpyRow> bonusRows(const Counts& values)
{
    std::vector<SSpyRow> rows;
    for (const auto& [id, value] : values)
        rows.push_back(
            {"", getArmyAttributeName(id),
             tr(value < 0 ? "leader_mail_text_less" : "mail_spy_buf_value_per", float(value) / 100)});
    return rows;
}

std::vector<SSpyHero> invaderRows(const SpyReport& report, int& troops)
{
    std::vector<SSpyHero> rows;
    const auto* camp = InvasionXml::singleton().getCellByKey(report.alien_type_id);
    if (!camp) return rows;
    if (!report.invaders) return rows;
    for (const auto& seen : *report.invaders)
        for (const auto& monster : camp->Monster) {
            if (monster.heroId != seen.id) continue;
            const int copies = std::max(seen.troop_amount, 1);
            troops += copies;
            rows.push_back(
                {{seen.id, seen.skill_level.value_or(monster.heroGrade), monster.heroLevel, monster.soldierId,
                  seen.army_amount, copies * monster.soldierCount, monster.power},
                 copies});
            break;
        }
    return rows;
}

const char* reasonOf(const SpyReport& r) // why nothing is told
{
    constexpr int kSeenComing = 2, kGone = 3;
    if (r.type != SpyReport::Failed) return "mail_spy_lost_2";
    if (r.reason == kSeenComing) return "mail_spy_lost_1";
    if (r.reason != kGone) return "mail_spy_lost_3";
    return r.detect_type == SpyReport::Dominion ? "mail_spy_lost_5" : "mail_spy_lost_4";
}

} // namespace

void fillSpyPage(List& list, const SpyReport& r, const CMail& mail, const std::string& sharer)
{
    list.add<CMailSpyTitleCell>(r, mail.info.time, sharer);
    const std::string name = getSpyTarget(r).getFullName();
    if (r.type != SpyReport::Seen) {
        list.add<CMailTxtContentCell>(tr(reasonOf(r), name));
        return;
    }
    Page page(list);
    if (!r.resource.empty()) page.addResources(r.resource);
    if (r.defence) page.addDefence(*r.defence);
    if (r.injured)
        page.addRows<CMailSpyOthersCell>(
            tr("mail_spy_injured_soldier_title"), totalOf(*r.injured), soldierRows(r.injured->counts));
    if (r.support) page.addFact(tr("mail_spy_support_soldier_title"), totalOf(*r.support));
    for (const auto& supporter : r.supporter)
        if (!supporter.heros.empty())
            page.addSupporter(
                tr("mail_spy_support_title", supporter.name, supporter.level), toRows(supporter.heros));
    if (r.detect_type == SpyReport::Invaders) {
        int troops = 0;
        const auto rows = invaderRows(r, troops);
        const bool isUnknown = rows.empty() && r.invaders && !r.invaders->empty(); // by the table
        if (!isUnknown)
            page.addRows<CMailSpyHeroCell>(
                tr("mail_spy_npc", troops), tr("mail_spy_aid_assess", getFormatCount(r.npc_amount)), rows);
    }
    if (r.traps)
        page.addRows<CMailSpyOthersCell>(
            tr("mail_spy_trap_title"), totalOf(*r.traps), trapRows(r.traps->counts));
    if (!r.towers.empty())
        page.addRows<CMailSpyOthersCell>(tr("mail_spy_arrow_tower_title"), "", towerRows(r.towers));
    if (!r.skill_list.empty())
        page.addRows<CMailSpyOthersCell>(tr("mail_spy_skill_title"), "", skillRows(r.skill_list));
    if (!r.buff_list.empty())
        page.addRows<CMailSpyOthersCell>(tr("mail_spy_buf_title"), "", bonusRows(r.buff_list));
    if (!page.isEmpty()) return;
    const bool isBare = r.detect_type == SpyReport::Dominion ||
        (r.detect_type == SpyReport::Territory && r.low_tower_lv_flag == 0);
    list.add<CMailTxtContentCell>(tr(isBare ? "mail_spy_text_2" : "mail_spy_text"));
}
