#include "UI/Hero/HeroHeadIcon.h"

#include "Base/Format.h"
#include "Config/Client.h"
#include "Config/Image.h"
#include "Logic/Hero/HeroDataManager.h"
#include "UI/Foundation/Inputs/HeldClicks.h"
#include "UI/Hero/HeroDetailUI.h"

static const ClientHeroInfo* heroOf(int id)
{
    return HeroDataManager::singleton().getHeroInfoByID(id);
}

Ref<HeroHeadIcon> HeroHeadIcon::create(int hero, int quality, int level, int grade)
{
    auto icon = makeCell<HeroHeadIcon>();
    if (icon) icon->initData(hero, quality, level, grade);
    return icon;
}

HeroHeadIcon* HeroHeadIcon::create(Node* parent, int hero, int quality, int level, int grade)
{
    auto icon = parent ? create(hero, quality, level, grade) : Ref<HeroHeadIcon>();
    if (!icon) return nullptr;
    const float width = icon->getContentSize().w;
    icon->setScale(width > 0 ? parent->getContentSize().w / width : 1);
    parent->addChild(icon);
    return icon.get();
}

void HeroHeadIcon::bindController()
{
    ui.hide("m_pPanelShadow", "m_pImageSuperHero", "m_PanelBar", "m_pPanelOut");
    ui.plain("m_pTextSoldierNum", "");
    listen(HeroDataManager::singleton().heroesChanged, [this](const std::vector<int>& changed) {
        if (m_follows && std::ranges::count(changed, m_hero)) show(m_hero);
    });
}

void HeroHeadIcon::initData(int hero, int quality, int level, int grade)
{
    if (std::exchange(m_hero, hero) != hero)
        for (const Name<> holder : {"m_pNodeEffect", "m_pNodeLack"}) // what played for the one before
            if (Node* node = ui.find(holder)) node->stopAllActions(), node->removeAllChildren();
    const auto* row = HeroConfig::singleton().getHeroCfgInfoByID(hero);
    if (!row) return setGradeLv(0);
    setIcon(row->IconSmall);
    ui.image("m_pImgHeroBg", CClientGlobalConfig::singleton().getQualityInfo(quality)->image);
    setGradeLv(grade);
    setHeroLv(level);
    const std::string& army = CImagePathConfig::singleton().getPath("hero_army_type");
    if (!army.empty()) ui.image("m_pArmyTypeIcon", fillText(army, {HeroDataManager::getArmyType(hero)}));
}

void HeroHeadIcon::show(int hero)
{
    m_follows = true;
    if (const auto* info = heroOf(hero)) initData(hero, info->qualityLv(), info->level, info->star);
}

void HeroHeadIcon::setHeroLv(int level)
{
    ui.show("m_pPane_lv", level >= 1);
    if (level >= 1) ui.text("m_pTextHero_lv", own, level);
}

void HeroHeadIcon::setGradeLv(int grade)
{
    ui.show("m_pPanelSkillLv", grade >= 0);
    if (grade >= 0) ui.text("m_pTextGradeLevel", own, grade);
}

void HeroHeadIcon::setSoldierNum(int count)
{
    const auto* hero = heroOf(m_hero);
    if (!hero) return;
    const int most = hero->getSoldierNumEx();
    ui.text("m_pTextSoldierNum", count && most ? own : Tid("hero_list_soldier_red"), getFormatCount(count));
    setArmyPercent(count && most ? 100.f * float(count) / float(most) : 0);
}

void HeroHeadIcon::setArmyPercent(float percent)
{
    ui.percent("m_pLoadingBar", percent);
    showArmyBar(true);
}

void HeroHeadIcon::setIsInOtherQueue(bool isIn)
{
    Node* holder = ui.find(Name<>("m_pNodeOutFlag"));
    if (holder) holder->removeAllChildren();
    if (isIn) ui.effect("m_pNodeOutFlag", 7267);
}

void HeroHeadIcon::activeExpeditionEffect(std::function<void()> onEnd)
{
    ui.effect("m_pNodeEffect", 1061, std::move(onEnd));
    showArmyBar(false);
}

void HeroHeadIcon::setClickedCallback(std::function<void(int hero)> clicked)
{
    setTouchEnabled(true);
    setClickFunction([this, clicked = std::move(clicked)](Widget&) { clicked(m_hero); });
}

void HeroHeadIcon::setDelayClickEnabled(bool on)
{
    m_opensPage = on;
    if (!on || std::exchange(m_isHeld, true)) return;
    AddDelayClickEventTo(this, [this](float) {
        if (m_opensPage) HeroDetailUI::open(m_hero);
    });
}
