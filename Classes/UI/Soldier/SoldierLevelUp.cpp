#include "UI/Soldier/SoldierLevelUp.h"

#include "Base/Format.h"
#include "Config/Building.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Hero/HeroHeadIcon.h"

static const SoldierFunction* barracksRow(int building, int level)
{
    return CBuildingFunctionConfig::singleton().getSoldierFunction(building, level);
}

// A level of a barracks

void CSoldierLvUpTip::bindController()
{
    ui.localise("m_pTextinfo", "m_pTextTitle", "m_pBtnMore");
    ui.hide("m_pPanel_2");
    ui.click("m_pBtnMore", [this] {
        const int type = LogicNewSoldier::getSoldierTypeByBuildingType(data.building);
        const int best = LogicNewSoldier::getSoldierId(type);
        showUniqueDialog<SoldierLevelUpInfoUI>({best - 1, best});
    });
}

void CSoldierLvUpTip::initData(const SBarracksLevel&)
{
    const auto *before = barracksRow(data.building, data.level - 1),
               *now = barracksRow(data.building, data.level);
    if (!before || !now) return;
    ui.text("Text_soldier_name", own, tr(before->soldier_name), tr(now->soldier_name));
    ui.image("Image_soldier_1", before->soldier_icon);
    ui.image("Image_soldier_2", now->soldier_icon);
    if (const auto* look = CClientBuildingConfigManager::singleton().getInfo(data.building, data.level))
        ui.image("m_pImgBuildingPic", look->small_icon);
    ui.text("m_pTextOldLv", own, data.level - 1);
    ui.text("m_pTextCurLv", own, data.level);
    static constexpr const char* kRaised[] = {
        "build_soldier_walk_info_up_att", "build_soldier_horse_info_up_att", "build_soldier_sky_info_up_att",
        "build_soldier_car_info_up_att"};
    if (const int kind = data.building - kBarracks; kind >= 0 && kind < int(std::size(kRaised)))
        ui.text(
            "m_pTextSoldierStrength", "soldier_lv_up_name_per", tr(kRaised[kind]), before->soldier_attribute,
            now->soldier_attribute);
    const auto& levels = CBuildingLevelUpConfig::singleton();
    const auto *old = levels.getBuildInfo(data.building, data.level - 1),
               *current = levels.getBuildInfo(data.building, data.level);
    if (old && current) ui.text("m_pTextBuildingPower", own, current->power - old->power);
}

// Two soldiers

void SoldierLevelUpInfoList::show(const Heroes& heroes)
{
    for (int i = 0; i < kColumns; ++i) {
        Node* slot = ui.find(Name<>(numbered("m_pLayerHero_%d", i + 1)));
        if (!slot) continue;
        slot->removeAllChildren();
        const int id = heroes[size_t(i)];
        const auto* hero = HeroDataManager::singleton().getHeroInfoByID(id);
        if (!hero) continue;
        if (auto* icon =
                HeroHeadIcon::create(slot, id, hero->qualityLv(), hero->recruited ? hero->level : 0, -1))
            icon->showArmyBar(false), SetNodeGray(icon, !hero->recruited);
    }
}

void SoldierLevelUpInfoUI::bindController()
{
    ui.localise("Text_Attack", "Text_Defend", "Text_Health", "Text_Load", "Text_Power", "Text_Consumption");
    ui.hide("m_pPanel_1");
}

void SoldierLevelUpInfoUI::initData(const SSoldierPair& soldiers)
{
    const auto *now = LogicNewSoldier::getSoldierConfigById(soldiers.current),
               *next = LogicNewSoldier::getSoldierConfigById(soldiers.next);
    if (!now || !next) return;
    ui.text("m_pTextTitle", "soldier_lv_up_names", tr(now->Name), tr(next->Name));
    if (Node* holder = ui.find(Name<>("m_pNodeSpine"))) {
        holder->removeAllChildren();
        holder->addChild(makeFigure(next->IconSmall, 200));
    }
    const auto value = [this](const char* name, const char* more, auto before, auto after) {
        ui.text(name, "soldier_lv_up_value", before);
        ui.text(more, "soldier_lv_up_addition", after);
    };
    const auto whole = [&](const char* name, const char* more, int64_t before, int64_t after) {
        value(name, more, getFormatCount(before), getFormatCount(after - before));
    };
    whole("m_pTextAttack", "m_pTextAttackAdd", now->ATK, next->ATK);
    whole("m_pTextDefend", "m_pTextDefendAdd", now->DEF, next->DEF);
    whole("m_pTextHealth", "m_pTextHealthAdd", now->HP, next->HP);
    value(
        "m_pTextLoad", "m_pTextLoadAdd", getFormatCount(int64_t(now->Load)),
        getFormatCount(int64_t(next->Load - now->Load)));
    value("m_pTextPower", "m_pTextPowerAdd", now->Power, next->Power - now->Power);
    value(
        "m_pTextConsumption", "m_pTextConsumptionAdd", now->OneConsumeC,
        next->OneConsumeC - now->OneConsumeC);
    showHeroList(LogicNewSoldier::getSoldierType(soldiers.next));
}

void SoldierLevelUpInfoUI::showHeroList(int type)
{
    const auto& heroes = HeroDataManager::singleton();
    const auto add = [&](const char* title, std::initializer_list<const HeroDataManager::Ids*> lists) {
        std::vector<int> leaders;
        for (const auto* list : lists)
            for (const int id : *list)
                if (HeroDataManager::getArmyType(id) == type) leaders.push_back(id);
        if (leaders.empty()) return;
        m_heroes.add<SoldierLevelUpInfoListTitle>(title);
        for (size_t i = 0; i < leaders.size(); i += SoldierLevelUpInfoList::kColumns) {
            SoldierLevelUpInfoList::Heroes row{};
            std::copy_n(
                leaders.begin() + ptrdiff_t(i), std::min(row.size(), leaders.size() - i), row.begin());
            m_heroes.add<SoldierLevelUpInfoList>(row);
        }
    };
    m_heroes.clear();
    add("soldier_lv_up_hero_have", {&heroes.getActiveHeroID()});
    add("soldier_lv_up_hero_no", {&heroes.getReadinessHeroID(), &heroes.getPreparationHeroID()});
}

// A barracks that trains another soldier now tells it.
static const Opener s_barracks([](ScreenOpeners& openers) {
    auto& city = CBuildingDataManager::singleton();
    openers.listen(city.workFinished, [&city](int position) {
        const auto* building = city.getBuilding(position);
        if (!building) return;
        const int kind = building->getBuildTpye(), level = building->getLevel();
        const auto *before = barracksRow(kind, level - 1), *now = barracksRow(kind, level);
        if (!before || !now || before->soldier_name == now->soldier_name) return;
        tellNews(News::Barracks, [=] { return showUniqueDialog<CSoldierLvUpTip>({kind, level}); });
    });
});
