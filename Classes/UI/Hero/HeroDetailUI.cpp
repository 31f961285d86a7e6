#include "UI/Hero/HeroDetailUI.h"

#include "App/AudioManager.h"
#include "Base/Format.h"
#include "Config/Image.h"
#include "Config/Item.h"
#include "Config/MarkupText.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CSpineModel.h"
#include "Logic/Hero/CSoulManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Net/Proven.h"
#include "Net/Taps.h"
#include "UI/Building/PageArrows.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/Tips/TextSysTips.h"
#include "UI/Hero/HeroIntroductionUI.h"
#include "UI/Hero/HeroSourceUI.h"
#include "UI/Hero/HeroUpgreadItemUI.h"
#include "UI/Hero/SoulScreens.h"
#include "UI/Lord/RoleFacts.h"

static constexpr int kSlots = 5;

static bool hasBooks()
{
    const auto* bag = ItemManager::singleton().getItemListByStorage(0);
    return bag && std::ranges::any_of(*bag, [](const auto& entry) {
               return entry.second.config->Type == kItemHeroExp && entry.second.count > 0;
           });
}

// Cells

void HeroDetailCell::show(const NumberValue& skill)
{
    const auto* row = HeroSkillConfig::singleton().getSkillInfo(skill.id);
    if (!row || row->levels.empty()) return;
    const bool isLearned = skill.value > 0;
    const auto* level = HeroSkillConfig::singleton().getSkillLvInfo(skill.id, std::max(1, skill.value));
    const auto& shown = level ? *level : row->levels.back();
    ui.image("m_pImgSkill", row->Icon);
    ui.gray("m_pImgSkill", !isLearned);
    ui.show("m_panelLock", !isLearned);
    ui.show("m_pPane_lv", isLearned);
    ui.text("m_pTextHero_lv", own, skill.value);
    ui.text(
        "m_pTextName", isLearned ? "hero_detail_skill_name" : "hero_detail_skill_name_lock", tr(shown.Info));
    ui.text("m_pTextTip", own);
    ui.show("m_pTextTip", row->InnerSkill);
    growWithText(*this, "m_pTextSkillDes", fillMarkup("hero_detail_skill_des", {shown.getInfoText()}));
}

void HeroInfoCell::show(int id)
{
    const auto* hero = heroes().getHeroInfoByID(id);
    if (!hero) return;
    m_hero = id;
    ui.image("m_pImageHero", hero->config.IconSmall);
    ui.image("m_pImgHero_photo", hero->quality().image);
    ui.text("m_pTextLevel", own, hero->level);
    ui.show("m_pImageTip", hero->isCanUpGrade());
}

// The screen

void HeroDetailUI::bindController()
{
    ui.localise(
        "m_pTextSoldierNumTitle", "m_pTextPowerTitle", "m_pTextLvUpBtn", "m_pTextToUp", "m_pTxtQualitySrc",
        "m_pTextTips", "m_pTextNextTitle");
    ui.click("btn_left", [this] { greet(heroes().getLastHeroID(m_hero)); });
    ui.click("btn_right", [this] { greet(heroes().getNextHeroID(m_hero)); });
    ui.click("m_pBtnUp", [this] { onClickBtnUp(); });
    ui.click("m_pBtnLvUp", [this] { onClickBtnLvUp(); });
    ui.click("btn_hero_des", [this] { HeroIntroductionUI::open(m_hero); });
    ui.click("m_pImgQualityIcon", [this] { HeroQualitySourceUI::open(m_hero); });
    ui.click("m_pPanelHeroClick", [this] { heroes().playHeroSound(m_hero); });
    ui.click("m_pImgSoldierType1", [this] {
        if (!hero()) return;
        const std::string name = hero()->getArmyTypeName();
        addWidgetTipDlg(this, "m_pImgSoldierType1", name, TipSide::Right, 10);
    });
    for (const char* way : {"node_click_left", "node_click_right"})
        adornPageArrow(ui.find(Name<>(way)));
    for (int slot = 0; slot < kSlots; ++slot)
        for (const char* state : {"m_pLayerEf_%d", "m_pLayerAdd_%d", "m_pLayerLock_%d"})
            ui.click(numbered(state, slot + 1), [this, slot] { onSoulSlot(slot); });
    listen(heroes().heroesChanged, [this](const std::vector<int>& changed) {
        if (std::ranges::count(changed, m_hero)) update();
        fillRow();
        updateRow();
    });
    listen(ItemManager::singleton().itemsChanged, [this](const auto&, const auto&) {
        if (hero()) updateHeroLvInfo(*hero()); // there may be books now, or no more
    });
}

void HeroDetailUI::initData(const int& given)
{
    const auto& strongest = heroes().getHeroIDSortByFightPower();
    m_heroes.clear();
    fillRow();
    if (m_tabs.current() < 0) m_tabs.choose(kLevel);
    greet(given || strongest.empty() ? given : strongest[0]);
}

const ClientHeroInfo* HeroDetailUI::hero() const
{
    return heroes().getHeroInfoByID(m_hero);
}

void HeroDetailUI::choose(int id)
{
    m_hero = id;
    if (const auto* chosen = hero()) m_shownLevel = chosen->level, m_shownStar = chosen->star;
    update();
    updateRow();
}

void HeroDetailUI::greet(int id)
{
    choose(id);
    heroes().playHeroSound(id);
}

void HeroDetailUI::update()
{
    const auto* shown = hero();
    if (!shown) return;
    if (shown->star > m_shownStar) ui.effect("m_pNodeUpEff", 1223);
    if (shown->level > m_shownLevel) ui.effect("m_pNodeLvUpeff2", 1225);
    m_shownLevel = shown->level, m_shownStar = shown->star;
    updateFigure(*shown);
    updateHeroLvInfo(*shown);
    updateStars(*shown);
    m_skills.clear();
    for (int position = 0; const auto& skill : shown->skills()) {
        if (auto* cell = m_skills.add<HeroDetailCell>(skill))
            cell->setClickFunction([skill, position](Widget&) {
                HeroSkillInfoUI::open({.position = position, .id = skill.id, .level = skill.value});
            });
        ++position;
    }
    updateSouls(*shown);
}

void HeroDetailUI::updateFigure(const ClientHeroInfo& shown)
{
    TextInfo name = *TextConfigManager::singleton().getConfig("hero_detail_name");
    name.text = tr(shown.config.Name);
    name.color = shown.quality().nameTextColor;
    name.hasColor = true;
    ui.text("m_pTextTitle", name);
    ui.text("m_pTextDesc", own, shown.getDescText());
    ui.image(
        "m_pImgHeroBg",
        fillText(CImagePathConfig::singleton().getPath("hero_detail_hero_quality_bg"), {shown.qualityLv()}));
    ui.image("m_pImgSoldierType1", shown.getArmyTypeIcon());
    for (int i = 1; i <= kStrengths; ++i)
        ui.show(numbered("img_hero_power_lv_%d", i), i <= shown.config.Strong);
    Node* holder = ui.find(Name<>("m_pNodeHero"));
    if (!holder || std::exchange(m_figure, m_hero) == m_hero) return;
    holder->removeAllChildren();
    // Above his half of the screen: name and resources, below: his feet.
    constexpr float kTallest = 384, kAround = 272;
    holder->setScale(std::min(1.f, (getContentSize().h / 2 - kAround) / kTallest));
    if (auto model = CSpineModel::createModel(shown.config.IconBody)) return holder->addChild(model);
    holder->addChild(makeFigure(shown.config.Iconhalf, 384));
}

void HeroDetailUI::updateHeroLvInfo(const ClientHeroInfo& shown)
{
    ui.text("m_pTextHeroLv", own, shown.level);
    ui.text("m_pTextFiht", own, getFormatCount(shown.power));
    ui.text("m_pTextSoldierNum", own, getFormatCount(shown.getSoldierNumEx()));
    ui.percent("m_pLoadingBar_exp", shown.isMaxLevel() ? 100 : shown.getExpPercent());
    if (shown.isMaxLevel())
        ui.text("m_pTextHeroExp", "hero_detail_exp_num_max");
    else if (shown.exp >= shown.levelExp() && !shown.canUpgreadLevel())
        ui.text("m_pTextHeroExp", "hero_detail_exp_waits");
    else
        ui.text("m_pTextHeroExp", own, getFormatCount(shown.exp), getFormatCount(shown.levelExp()));
    std::vector<EffectSum::Line> next;
    if (!shown.isMaxLevel()) {
        const auto powerAt = [&](int level) {
            return HeroConfig::singleton().getLvGrowPower(level, shown.config.Strong, shown.config.growType);
        };
        next.push_back({tr("hero_troops"), signedCount(shown.moreTroopsAt(shown.level + 1))});
        next.push_back({tr("hero_power_num"), signedCount(powerAt(shown.level + 1) - powerAt(shown.level))});
    }
    m_next.fill<EffectLineCell>(next);
    const bool canLearn = !shown.isMaxLevel() && shown.canUpgreadLevel();
    ui.show("m_pTextNextTitle", !next.empty());
    ui.text("m_pTextNextTitle", canLearn ? "hero_next_level" : "heroui_lvbag_case_fullcue");
    ui.gray("m_pBtnLvUp", !canLearn);
    Node* glow = ui.find(Name<>("m_pNodeLvUpEff")); // books for him are in the bag
    const bool glows = canLearn && hasBooks();
    if (glow && !glows) glow->removeAllChildren();
    if (glow && glows && glow->getChildren().empty()) ui.effect("m_pNodeLvUpEff", 8106);
}

void HeroDetailUI::updateStars(const ClientHeroInfo& shown)
{
    ui.text("m_pTextLevel", own, shown.star);
    ui.percent("m_pLoadingBar_chip", shown.isMaxGrade() ? 100 : shown.getChipPercent());
    if (shown.isMaxGrade())
        ui.text("m_pTextProgress_pice", "hero_detail_chip_num_max");
    else
        ui.text("m_pTextProgress_pice", own, shown.chipNum(), shown.starChipNeed());
    const bool lacks = !shown.isMaxGrade() && !shown.isCanUpGrade();
    ui.gray("m_pBtnUp", shown.isMaxGrade());
    ui.show("m_pTextToUp", !lacks);
    ui.show("m_pTxtQualitySrc", lacks);
    ui.show("m_pImageTip_2", shown.isCanUpGrade());
    if (const auto* piece = ItemConfig::singleton().getItemInofByID(shown.config.PieceID))
        ui.image("m_pImgQualityIcon", piece->IconFile);
}

void HeroDetailUI::updateSouls(const ClientHeroInfo& shown)
{
    EffectSum sum;
    for (int slot = 0; slot < kSlots; ++slot) {
        const auto* soul = CSoulManager::singleton().getHeroSoulInfo(shown.souls[slot]);
        const bool isOpen = slot < shown.soulSlots();
        ui.show(numbered("m_pLayerEf_%d", slot + 1), isOpen && soul);
        ui.show(numbered("m_pLayerAdd_%d", slot + 1), isOpen && !soul);
        ui.show(numbered("m_pLayerLock_%d", slot + 1), !isOpen);
        const auto opensAtLevel = [&](int level) {
            return HeroConfig::singleton().getLvGrowSoulNum(level, shown.config.growType) > slot;
        };
        int opensAt = shown.level; // the level that opens it
        while (opensAt < shown.config.maxLevel && !opensAtLevel(opensAt))
            ++opensAt;
        ui.text(
            numbered("m_pTextLock_%d", slot + 1),
            opensAtLevel(opensAt) ? "hero_soul_opens" : "hero_soul_later", opensAt);
        const auto* item = soul ? ItemConfig::singleton().getItemInofByID(soul->soulId) : nullptr;
        if (!item) continue;
        ui.image(numbered("m_pImgEf_%d", slot + 1), item->IconFile);
        ui.image(
            numbered("m_pImgEf_pz%d", slot + 1), ItemConfig::singleton().getSoulQuality(soul->soulId, true));
        ui.text(numbered("m_pTextBadgeLv%d", slot + 1), own, soul->level);
        if (const auto* cell = soul->cell()) sum.addAll(cell->BuffId);
    }
    const auto lines = sum.lines();
    m_effects.fill<EffectLineCell>(lines);
    ui.show("m_pTextEmpty", lines.empty());
}

void HeroDetailUI::fillRow() // in the order of the first look, until one comes or goes
{
    const auto& strongest = heroes().getHeroIDSortByFightPower();
    if (m_heroes.size() == strongest.size()) return;
    m_heroes.clear();
    for (const int id : strongest)
        if (auto* cell = m_heroes.add<HeroInfoCell>(id))
            cell->setClickFunction([this, id](Widget&) {
                if (id != m_hero) choose(id);
            });
}

void HeroDetailUI::updateRow()
{
    auto* row = m_heroes.view();
    if (!row) return;
    row->forceLayout();
    for (Widget* item : row->getItems()) {
        auto* cell = dynamic_cast<HeroInfoCell*>(item);
        if (!cell) continue;
        cell->show(cell->getHeroID());
        cell->setSelected(cell->getHeroID() == m_hero);
        if (cell->getHeroID() != m_hero) continue;
        const float left =
            row->getOffset().x + cell->getPosition().x - cell->getAnchorPoint().x * cell->getContentSize().w;
        const float right = left + cell->getContentSize().w - row->getContentSize().w;
        const float way = left < 0 ? -left : right > 0 ? -right : 0;
        if (way != 0) row->setOffset(row->getOffset() + Vec2{way, 0});
    }
}

// Taps

void HeroDetailUI::onClickBtnUp()
{
    const auto* shown = hero();
    if (!shown || shown->isMaxGrade()) return;
    if (!shown->isCanUpGrade()) return HeroQualitySourceUI::open(m_hero);
    if (!Taps::singleton().during([this] { heroes().reqStarUp(m_hero); })) return;
    tellGrowth(m_hero, risen([id = m_hero] { return heroes().getHeroInfoByID(id)->star; }), "hero_star_won");
    constexpr int kStar = 88;
    AudioManager::singleton().PlayEffect(kStar);
}

void HeroDetailUI::tellGrowth(int id, std::function<bool()> hasGrown, const char* textId)
{
    whenProven(std::move(hasGrown), [id, textId] {
        const auto* page = _getDialog();
        const auto* books = HeroUpgreadItemUI::_getDialog();
        const bool isSeen = (page && page->isVisible() && page->m_hero == id) || (books && books->isFor(id));
        if (!isSeen) TextSysTips::singleton().show({textId, heroes().getHeroInfoByID(id)->getNameText()});
    });
}

void HeroDetailUI::onClickBtnLvUp()
{
    const auto* shown = hero();
    if (!shown) return;
    if (shown->isMaxLevel()) return CSystemTip::showTid("hero_max");
    if (!shown->canUpgreadLevel()) return CSystemTip::showTid("heroui_lvbag_case_fullcue");
    HeroUpgreadItemUI::open(m_hero);
}

void HeroDetailUI::onSoulSlot(int slot)
{
    const auto* shown = hero();
    if (!shown) return;
    if (slot >= shown->soulSlots()) return CSystemTip::showTid("hero_detail_soul_lock_tip");
    const int worn = shown->souls[size_t(slot)];
    if (worn) return SoulChange::open({.hero = m_hero, .slot = slot, .worn = worn});
    SoulUse::open({.hero = m_hero, .slot = slot});
}
