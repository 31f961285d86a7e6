#include "UI/Mail/BattleTroopsPage.h"

#include "Config/Building.h"
#include "Config/Xml/GridMap.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Hero/HeroHeadIcon.h"
#include "UI/Mail/BattleBriefPage.h"
#include "UI/Mail/CMailPlayerSoulTip.h"

namespace {

class CBattleDetailTitle final : public IBaseUIComponent { // a side, and what its columns mean
public:
    CBattleDetailTitle() : IBaseUIComponent("ui/mail_battlefield_info_title.csb") {}
    void show(const char* side)
    {
        ui.localise("m_pTextAlive", "m_pTextKill", "m_pTextInjure", "m_pTextLost");
        ui.text("m_pTextAtk_name", side);
    }
};

class CBattleDetailHero final : public IBaseUIComponent {
public:
    CBattleDetailHero() : IBaseUIComponent("ui/mail_battlefield_info.csb") {}
    void show(const RoundItemInfo& item, int row)
    {
        ui.show("m_pBgImg", row % 2 == 0);
        ui.show("m_pMvpImg", item.isBest);
        if (auto* head = showTroop(ui, item))
            head->setClickedCallback([head, souls = item.souls](int) {
                const Vec2 middle = head->toWorldSpace({0, head->getContentSize().h / 2});
                showUniqueDialog<CMailPlayerSoulTip>({middle.x, middle.y, souls});
            });
        const int64_t numbers[] = {item.survival, item.kill, item.loss + item.injured, item.injured};
        for (int i = 0; i < int(std::size(numbers)); ++i)
            ui.text(numbered("m_pTextBattlefield%d", i + 1), own, getFormatCount(numbers[i]));
    }
};

class CBattleDetailUser final : public IBaseUIComponent {
public:
    CBattleDetailUser() : IBaseUIComponent("ui/mail_battlefield_info_0.csb") {}
    void show(const RoundPlayer& player)
    {
        ui.text("m_pTextPname", own, player.name);
        ui.showLong("m_pTextPname");
        m_items.fill<CBattleDetailHero>(player.items);
        growWith(*this, m_items);
    }

private:
    List m_items{ui, "m_pListViewBattlefield"};
};

} // namespace

static std::string pictureOf(const RoundItemInfo& item)
{
    constexpr int kTower = 3;
    switch (item.kind) {
    case RoundItemInfo::Army: {
        const auto* soldier = LogicNewSoldier::getSoldierConfigById(item.id);
        return soldier ? soldier->IconSmall : LogicNewSoldier::getSoldierTypeIconPath(item.id / 1000);
    }
    case RoundItemInfo::Trap: {
        const auto* trap = CTrapConfigManager::singleton().getTrap(item.id);
        return trap ? trap->pitfall_icon : "icons/bomb.png";
    }
    case RoundItemInfo::Tower: {
        const auto* tower = CClientBuildingConfigManager::singleton().getInfo(kTower, 1);
        return tower ? tower->small_icon : "icons/tower.png";
    }
    default: return "icons/soldier.png";
    }
}

HeroHeadIcon* showTroop(Controls& ui, const RoundItemInfo& item)
{
    const bool isArmy = item.kind == RoundItemInfo::Army, hasHero = isArmy && item.hero > 0;
    ui.show("m_pHeroHeadNode", hasHero);
    ui.show("m_pIcon", !hasHero);
    ui.show("m_pImgSoldierType", isArmy);
    if (isArmy) ui.image("m_pImgSoldierType", LogicNewSoldier::getSoldierTypeIconPath(item.id / 1000));
    if (!hasHero) return ui.image("m_pIcon", pictureOf(item)), nullptr;
    auto* head = HeroHeadIcon::create(
        ui.find(Name<>("m_pHeroHeadNode")), item.hero, getHeroQualityLv(item.skillLevel), item.level,
        item.skillLevel);
    const auto* face = NewMapTroopIconXml::singleton().getCellByKey(item.face);
    if (head && face) head->setIcon(face->TroopIcon);
    return head;
}

static void addSide(List& page, const std::vector<RoundPlayer>& side, const char* name)
{
    if (side.empty()) return;
    page.add<CBattleDetailTitle>(name);
    for (const RoundPlayer& player : side)
        if (!player.hasUnknownTroops()) page.add<CBattleDetailUser>(player);
}

void fillTroopsPage(List& page, const BattleDetailReport& report, const Rounds& round)
{
    const SBattleSides sides = getBattleSides(getBattleFoe(report), report.attack_side, report.defend_side);
    page.add<CMailBattlePlayerCellUI>(report.attack_side, report.defend_side, sides, true);
    addSide(page, round.attackers, "mail_battledetail_attackers");
    addSide(page, round.defenders, "mail_battledetail_defenders");
}
