/*
 * Prepares and sends a scout. The call...SpyUI functions gather picture, name, style and food
 * cost, and open() adds target, place and travel time before it shows the dialog. The dialog then
 * compares the cost with the player's food, again after each change of his attributes, and spy()
 * sends the march.
 */
#include "UI/March/CSpyUI.h"

#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Config/Lord.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Map/Departure.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Layouts/CentreRow.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/March/MarchStart.h"

CSpyUI::CSpyUI() : UniqueDialog({.layout = "ui/spyui.csb", .directClose = true})
{
    // Joining brings onMainPlayerAttrChange, which redraws the cost, so food bought while the
    // screen is open counts at once.
    join(CUserManager::singleton(), static_cast<IUserListener*>(this));
}

void CSpyUI::bindController()
{
    ui.localise("Text_103", "Text_103_0", "Text_69", "Button_3", "Button_AddFood");
    ui.click("Button_3", [this] { spy(); });
    ui.click("Button_AddFood", [this] {
        // Offers just the shortfall: a cost of 1000 with 400 in store asks for 600. The button
        // shows only while food is short, so the difference is above zero.
        CMessageBoxMgr::singleton().buyResource(kAttrFood, data.cost - GetMainPlayer()->getFoodNum());
    });
}

void CSpyUI::setInfo(const SpyUIInfo& info)
{
    const bool isPerson = info.style == SpyUIInfo::Castle;
    ui.show("m_pIconStyle1Panel", isPerson);
    ui.show("m_pIconStyle2Panel", !isPerson);
    // Without a picture the one from the layout stays.
    if (!info.image.empty()) ui.image(isPerson ? "Image_3" : "Image_5", info.image);
    ui.text("m_pTextSpyname", own, info.name);
    ui.text("Text_39", own, info.x, info.y);
    ui.text("m_pTextSpytime", own, FormateDateTime(unsigned(info.seconds)));
    showCost();
}

bool CSpyUI::hasFood() const
{
    return GetMainPlayer()->getFoodNum() >= data.cost;
}

void CSpyUI::showCost()
{
    constexpr float kBetween = 12;
    ui.text("m_pTextSpymoney", hasFood() ? "spy_cost" : "spy_cost_red", getFormatCount(data.cost));
    ui.show("Button_AddFood", !hasFood());
    centreRow(ui, {"Button_AddFood", "Button_3"}, kBetween);
}

void CSpyUI::spy()
{
    // The scout button stays visible when food is short, so the check is repeated here.
    if (!hasFood()) return CSystemTip::showTid("mesbox_buy_resource2");
    const int kind = data.style == SpyUIInfo::Alien ? kMarchScoutInvader : kMarchScout;
    KingdomMap::singleton().doMarch(kind, {float(data.x), float(data.y)}, data.target, {});
    closeUI();
}

// Fills in what depends on the map object. Nothing opens while a scout is already setting off to
// it or when no further march is possible.
static void open(const MapObject& object, SpyUIInfo info)
{
    if (isSettingOff(scoutsTo(object.id)) || !HeroQueueDataManager::singleton().canExpedition()) return;
    const float way = KingdomMap::singleton().distanceFromMyCastle(object.tiles.centre());
    const int speed = CGlobalConfig::singleton().getSpyInfoCfg()->speed; // tiles in 1000 seconds
    // A dominion's place is its middle.
    const int middle = object.kind == MapKind::Dominion ? object.tiles.side / 2 : 0;
    info.target = object.id, info.x = object.tiles.x + middle, info.y = object.tiles.y + middle;
    // A way of 30 tiles at speed 500 takes 60 seconds. A speed of 0 shows 0 seconds instead of
    // dividing by it.
    info.seconds = speed > 0 ? int64_t(way * 1000 / float(speed)) : 0;
    const auto show = [info] { showUniqueDialog<CSpyUI>(info); };
    // Scouting an alien target skips the question about the player's own protection; castles and
    // places go through it.
    info.style == SpyUIInfo::Alien ? show() : checkProtect(show);
}

void callSpyUI(const MapObject& object, int64_t cost, const std::string& image, const std::string& name)
{
    // The style is left at its default, Place, and the cost comes from the caller, not from the
    // table of levels.
    open(object, {.image = image, .name = name, .cost = cost});
}

static void openForLevel(const MapObject& object, int level, SpyUIInfo info)
{
    const auto& costs = CGlobalConfig::singleton().getSpyInfoCfg()->costs;
    const auto cost = costs.find(level);
    // A level that the table doesn't list has no price, so no screen opens.
    if (cost == costs.end()) return;
    info.cost = cost->second;
    open(object, std::move(info));
}

void callCastleSpyUI(const MapObject& object, int castleLevel, int head, const std::string& name)
{
    const auto* portrait = CLordHeadConfig::singleton().getHeadInfo(head);
    openForLevel(
        object, castleLevel,
        {.image = portrait ? portrait->SmallIcon : "", .name = name, .style = SpyUIInfo::Castle});
}

void callAlienCastleSpyUI(
    const MapObject& object, int level, const std::string& image, const std::string& name)
{
    openForLevel(object, level, {.image = image, .name = name, .style = SpyUIInfo::Alien});
}
