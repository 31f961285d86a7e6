// Buttons of the HUD that tell of the city's wall, of a war's end and of packs on sale.
#include "UI/MainUI/CityAlerts.h"

#include "Base/DateTime.h"
#include "Config/Shop.h"
#include "Logic/City/CCityDurableManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Store/CGiftPackPopUI.h"

static constexpr int kExtraWarEnd = 44;
enum { kCheapPage = 17, kTodayPage = 19 }; // of the shop

int64_t getWarSecondsLeft()
{
    const int64_t end = GetMainPlayer()->getExtraAttr(kExtraWarEnd);
    return end > 0 ? std::max<int64_t>(0, end - SSTimer::getServerTime()) : 0;
}

static const HudButton s_fire(
    "m_pImgFire", [] { return CCityDurableManager::singleton().getFireLeftTime() > 0; },
    [] { ScreenClasses::openOrTell("CCityDurableUI"); });

static const HudButton s_war(
    "m_pPanelWarTime", [] { return getWarSecondsLeft() > 0; },
    [] { CSystemTip::showTid("main_war_tip", FormatTimeString(getWarSecondsLeft(), 3)); });

static int firstPack(int page)
{
    const auto packs = CGiftPackManager::singleton().getPackagesOfPage(page);
    return packs.empty() ? 0 : packs.front();
}

template <int Page, PackLook Look>
static void offer()
{
    if (const int pack = firstPack(Page)) CGiftPackPopUI::open({pack, Look});
}

static const HudButton s_cheap(
    "m_pLayerBtn_CheapDay7", [] { return firstPack(kCheapPage) > 0; }, offer<kCheapPage, PackLook::Offer>);
static const HudSign s_firstPack("m_pNodeMall_two_effict", [] { // as the table of packs praises it
    const auto packs = CGiftPackManager::singleton().getAllInfo();
    const auto* row = packs.empty() ? nullptr : CGiftPackConfig::singleton().getInfo(unsigned(packs.front()));
    return row ? row->EffectID : 0;
});
static const HudButton s_today(
    "m_pLayerBtn_GiftHour12", [] { return firstPack(kTodayPage) > 0; }, offer<kTodayPage, PackLook::Today>);
