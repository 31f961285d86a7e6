/*
 * Runs the page of a building's honour levels: it shows what the chosen one grants and orders the
 * next. showHonor stores the choice in m_honor, draws the picture and hands refresh to follow;
 * refresh then fills the buttons, gains and needs. Honour counts from 1, while the tables are
 * asked by building level, which is m_honor + kHonourLevel. bindController has to come before the
 * first picture, as it notes where the badge belongs.
 */
#include "UI/Building/CHonorBuildingDetail.h"

#include "Config/Image.h"
#include "Config/MarkupText.h"
#include "Config/Xml/Castle.h"
#include "Config/Xml/Lord.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Lord/LogicLordSkill.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Map/MapMsg.h"
#include "UI/Building/BuildingFacts.h"
#include "UI/Building/BuildingOrder.h"
#include "UI/Building/CNewBuildingDetail.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Map/Models/MapCastleModel.h"

static const Castle_gloryXml::Cell* rowOf(int kind, int buildingLevel)
{
    return Castle_gloryXml::singleton().getCellByKey(kind, buildingLevel);
}

void CBuildingSkillCell::show(int skill, int level)
{
    const auto* row = Lord_skillXml::singleton().getCellByKey(skill, level);
    if (!row) return;
    // The first level of a skill is announced as unlocked, later ones as upgraded.
    ui.text("m_pTextInfo", level > 1 ? "build_honor_text_upgrade" : "build_honor_text_unlock", tr(row->Tid));
    ui.image("m_pImageSkill", row->icon);
    ui.click("m_pImageSkill", [skill, level] { showUniqueDialog<CHonorSkillInfoUI>({skill, level}); });
}

static constexpr Name<TextHolder> kInfo{"m_pTextInfo"};

void CHonorSkillInfoUI::initData(const HonorSkill& skill)
{
    const auto* row = Lord_skillXml::singleton().getCellByKey(skill.skill, skill.level);
    if (!row) return closeUI();
    ui.text("m_pTextName", own, tr(row->Tid));
    ui.image("m_pImageIcon", row->icon);
    const std::string does =
        LogicLordSkill::getSkillDesc(skill.skill, skill.level, "honor_skill_text_info_color");
    // Fills the text of the layout, not the one on display, so that the places for the values are
    // still there when another skill is shown.
    if (const auto* text = ui.find(kInfo))
        ui.text(kInfo, fillMarkup(text->getLayoutText(), {tr(row->Tid), does}));
}

void CHonorSkillInfoUI::bindController()
{
    ui.rich("m_pTextInfo"); // its values have a colour
}

void CHonorBuildingDetail::bindController()
{
    ui.localise("Text_Buff");
    // Kept because showPicture moves the badge by an offset for each look. Adding that to the
    // current position instead would make it drift with each choice.
    if (const Node* badge = ui.find(Name<>("m_pImageLv"))) m_badgeAt = badge->getPosition();
    ui.click("m_pButtonLeft", [this] { onClickHonor(m_honor - 1); });
    ui.click("m_pButtonRight", [this] { onClickHonor(m_honor + 1); });
    ui.click("m_pBtnBuildonce", [this] { order(false); });
    ui.click("m_pBtnBuildnow", [this] { order(true); });
}

void CHonorBuildingDetail::initData(const int&)
{
    const CMainCityBuilding* building = CBuildingDataManager::singleton().getBuilding(data);
    const auto* head =
        building ? Castle_gloryXml::singleton().getHeadByKey(building->getBuildTpye()) : nullptr;
    if (!building) return closeUI();
    m_count = head ? int(head->getDataArr().size()) : 0; // none: it can't grow any more
    // Opens at the honour level that comes next, or at the last one if all are reached. A building
    // 2 above kHonourLevel with 5 honour levels opens at 3, one that is 5 above it at 5. Without
    // any, the lower bound falls to 0 as well, since clamp needs bounds that are in order.
    showHonor(std::clamp(building->getLevel() - kHonourLevel + 1, std::min(1, m_count), m_count));
}

void CHonorBuildingDetail::onClickHonor(int level)
{
    if (level >= 1 && level <= m_count) showHonor(level);
}

void CHonorBuildingDetail::showHonor(int level)
{
    const CMainCityBuilding* building = CBuildingDataManager::singleton().getBuilding(data);
    if (!building) return;
    m_honor = level;
    // Drawn once for each choice and not in refresh, which only deals with the state of the
    // building and the needs.
    showPicture(building->getBuildTpye(), m_honor + kHonourLevel);
    follow(*this, [this] { refresh(); });
}

int CHonorBuildingDetail::getSkillLevel(int kind, int buildingLevel)
{
    const auto* row = rowOf(kind, buildingLevel);
    const int skill = row ? row->unlock_skill : 0;
    int level = 0;
    // Walks down the levels for as long as they unlock the same skill. If levels 31, 32 and 33 all
    // name it and 30 doesn't, level 33 gives 3. A level without a skill gives 0.
    for (; skill && row && row->unlock_skill == skill; row = rowOf(kind, --buildingLevel))
        ++level;
    return level;
}

void CHonorBuildingLevelButton::show(int honor, bool isLocked, bool isChosen)
{
    ui.image("m_pImageHonor", fillText(CImagePathConfig::singleton().getPath("honor_button_icon"), {honor}));
    ui.gray("m_pImageHonor", isLocked);
    ui.show("m_pImageLock", isLocked);
    ui.show("m_pImageSelect", isChosen);
    constexpr int kGlow = 5033;
    Node* glow = ui.find(Name<>("m_pNodeHonor"));
    if (!glow) return;
    glow->setVisible(!isLocked);
    // Added only while the node is empty, so that showing the button again doesn't lay a second
    // glow over the first.
    if (glow->getChildren().empty()) IEffect::adorn(kGlow, glow);
}

void CHonorBuildingDetail::refresh()
{
    const CMainCityBuilding* building = CBuildingDataManager::singleton().getBuilding(data);
    if (!building) return closeUI();
    // The chosen level is compared with the building's next one throughout: below it is reached,
    // equal to it can be ordered, above it is locked.
    const int kind = building->getBuildTpye(), level = m_honor + kHonourLevel,
              next = building->getLevel() + 1;
    Refill levels(m_levels);
    // With a building 2 above kHonourLevel, honour 1 to 3 are open and 4 is the first that is
    // locked.
    for (int honor = 1; honor <= m_count; ++honor)
        if (auto* button =
                levels.add<CHonorBuildingLevelButton>(honor, honor + kHonourLevel > next, honor == m_honor))
            button->setClickFunction([this, honor](Widget&) { onClickHonor(honor); });
    ui.text("m_pTextLevel", "build_honor_level", m_honor);
    const auto isLevel = [this](int honor) { return honor >= 1 && honor <= m_count; };
    ui.show("m_pButtonLeft", isLevel(m_honor - 1));
    ui.show("m_pButtonRight", isLevel(m_honor + 1));
    ui.show("m_pPanelOld", level < next);
    ui.show("m_pPanelLock", level > next);
    // Without honour levels m_honor is 0, so the chosen level lies below the next one and this
    // panel tells that there are none.
    ui.text("m_pTextOld", m_count ? "build_honor_text_requirement_2" : "build_honor_none", m_honor);
    ui.text("m_pTextRequirement", "build_honor_text_requirement_1", m_honor, m_honor - 1);
    Refill rows(m_list);
    showGains(rows, kind, level);
    // Needs are listed for the next level only. For the others this stays null, which hides the
    // upgrade panel and ends the list after the gains.
    const LevelUpInfo* order = level == next ? building->getLevelUpInfo() : nullptr;
    ui.show("m_pPanelUpgrade", order);
    if (!order) return;
    const std::vector<SNeed> needs = showOrder(ui, kind, *order);
    if (!needs.empty()) rows.add<CHonorBuildingCondCell>();
    for (const SNeed& need : needs)
        rows.add<BuildingCellWiget>(need);
}

void CHonorBuildingDetail::order(bool forGold)
{
    const CMainCityBuilding* building = CBuildingDataManager::singleton().getBuilding(data);
    // Takes the level that follows the building's present one, read at the tap, whichever honour
    // level is on display.
    const LevelUpInfo* next = building ? building->getLevelUpInfo() : nullptr;
    if (!next) return;
    (forGold ? orderForGold : orderLevel)({data, building->getBuildTpye()}, *next, [] {
        if (auto* screen = _getDialog()) screen->closeUI();
    });
}

static Vec2 offset(const IntPair& pair)
{
    return {float(pair.first), float(pair.second)};
}

void CHonorBuildingDetail::showPicture(int kind, int level)
{
    const auto* look = CClientBuildingConfigManager::singleton().getInfo(kind, level);
    // Levels without a look of their own borrow that of level 1.
    if (!look) look = CClientBuildingConfigManager::singleton().getInfo(kind, 1);
    if (!look) return;
    ui.text("m_pTextTitle", "build_up_ui_title_build_name", tr(look->name_tid));
    m_picture.show(*look, look->honor_offset);
    if (Node* badge = ui.find(Name<>("m_pImageLv"))) badge->setPosition(m_badgeAt + offset(look->lvOffset));
    Node* model = nullptr;
    // Only the castle tries for a model. The record is made up here with the player's id and the
    // level on display, so the model can show a castle that hasn't been reached yet.
    if (Node* place = kind == kCastle ? ui.find(Name<>("m_pNodeMainCity")) : nullptr) { // as the map shows it
        SCastleSynInfoBase castle;
        castle.objectId = int64_t(GetMainPlayer()->getQoxID());
        castle.castleLevel = uint8_t(level);
        // Handed over for reuse, so that turning to another honour level changes the model in
        // place instead of piling up new ones.
        Node* former = place->getChildren().empty() ? nullptr : place->getChildren().front().get();
        model = createSelfCityModel(castle, place, former);
    }
    if (model)
        model->setPosition(offset(look->honor_offset)), model->setScale(look->scale > 0 ? look->scale : 1);
    // The flat picture stands in for other kinds, and for a castle that has no model.
    ui.show("m_pimgBuilding", !model);
    ui.show("m_pImageLv", !model && m_count); // the map's castle wears its own
}

void CHonorBuildingDetail::showGains(Refill& rows, int kind, int level)
{
    const auto* row = rowOf(kind, level);
    if (!row) return;
    if (row->unlock_skill) rows.add<CBuildingSkillCell>(row->unlock_skill, getSkillLevel(kind, level));
    // Effects without a name have nothing to show and are left out.
    for (const int effect : row->effects)
        if (const SBuffText text = getBuffEffectAttribPair(effect); !text.name.empty())
            rows.add<CBuildingBuffCell>(text.name, text.value);
    // Adds a row only for a value that exists and differs from the level below. From 5 to 7 both
    // are shown; if there was none before, the new one stands alone.
    const auto compare = [&rows](const std::string& name, const std::string& before, const std::string& now) {
        if (now.empty() || now == before) return;
        rows.add<CBuildingBuffCell>(
            name, before.empty() ? now : tr("building_buff_value_compare", before, now));
    };
    for (const BuildingFact& fact : factsOf(kind))
        compare(fact.getName(), fact.value(kind, level - 1), fact.value(kind, level));
    const auto& levels = CBuildingLevelUpConfig::singleton();
    const LevelUpInfo *before = levels.getBuildInfo(kind, level - 1), *now = levels.getBuildInfo(kind, level);
    constexpr int kMarket = 26;
    // The row shows the gain, not the total: 1200 at the level below and 1500 at this one give
    // 300. Both levels must have an entry for it.
    if (before && now && kind != kMarket)
        rows.add<CBuildingBuffCell>(tr("building_buff_power_up"), getFormatPrice(now->power - before->power));
}

Node* CHonorBuildingDetail::createSelfCityModel(
    const SCastleSynInfoBase& castle, Node* parent, Node* existing)
{
    const int skin = std::atoi(castle.decorationList.c_str());
    // Without an icon for this level and skin nothing is built. The caller gets back what it
    // passed in, which is null if there was no model yet.
    if (MapCastleModel::getCityIcon(castle.castleLevel, skin).empty()) return existing;
    // The cast gives null both for no node and for one of another type; in either case a new model
    // is made and put under the parent.
    Ref<MapCastleModel> model(dynamic_cast<MapCastleModel*>(existing));
    if (!model) {
        model = makeCell<MapCastleModel>();
        if (!model) return existing;
        if (parent) parent->addChild(Ref<Node>(model));
    }
    MapObject object;
    object.record = castle;
    model->show(object);
    return model.get();
}
