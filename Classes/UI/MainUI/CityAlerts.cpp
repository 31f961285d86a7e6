// Buttons of the HUD that tell of the city's wall, of a war's end and of packs on sale.
#include "UI/MainUI/CityAlerts.h"

#include "Base/DateTime.h"
#include "Config/Shop.h"
#include "Config/Version.h"
#include "Logic/City/CCityDurableManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Store/CGiftPackPopUI.h"

static constexpr int kExtraWarEnd = 44;
enum { kCheapPage = 17, kTodayPage = 19 }; // of the shop

int64_t getWarSecondsLeft()
{
    const int64_t end = GetMainPlayer()->getExtraAttr(kExtraWarEnd);
    // An end that has passed gives 0, not a negative number, so callers need only ask for more
    // than 0.
    return end > 0 ? std::max<int64_t>(0, end - SSTimer::getServerTime()) : 0;
}

static const HudButton s_fire(
    "m_pImgFire", [] { return CCityDurableManager::singleton().getFireLeftTime() > 0; },
    [] { ScreenClasses::openOrTell("CCityDurableUI"); });

// The event page: a layout without room for it has the way from the list of events.
static const HudButton s_news(
    "m_pNews",
    [] { return !CUrlConfig::singleton().getActivityUrl().empty() && !KingdomMapView::singleton().isOpen(); },
    [] { ScreenClasses::openOrTell("CActiveWebUI"); });

// The tip counts the time anew at the tap, so it tells what is left then and not when the button
// appeared.
static const HudButton s_war(
    "m_pPanelWarTime", [] { return getWarSecondsLeft() > 0; },
    [] { CSystemTip::showTid("main_war_tip", FormatTimeString(getWarSecondsLeft(), 3)); });

HudLook::Look lookOfPack(int pack)
{
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(pack));
    // An unknown pack gets an empty look.
    if (!row) return {};
    constexpr int64_t kTurnSec = 4;
    const auto round = CGiftPackManager::singleton().getRound(pack);
    // A round that has not begun counts as no time left, so only the name shows.
    const int64_t left = round.begin ? round.secondsLeft() : 0;
    // Name and time change places every 4 s: seconds 0 to 3 of the count give 0 and the name, 4 to
    // 7 give 1 and the time, 8 to 11 the name again. In the last second the name stays.
    const bool showsTime = left > 1 && SSTimer::getTimeCountSEC() / kTurnSec % 2;
    return {row->Icon, "", showsTime ? tr("main_pack_time", FormatTimeString(left, 3)) : tr(row->Tid)};
}

static int firstPack(int page)
{
    const auto packs = CGiftPackManager::singleton().getPackagesOfPage(page);
    // 0 means that the page has no pack, which is what the buttons and offer() test for.
    return packs.empty() ? 0 : packs.front();
}

template <int Page, PackLook Look>
static void offer()
{
    // Looked up again at the tap, since the pack that made the button appear may be gone by then.
    // Page and look are template arguments, so each button gets a plain function with nothing to
    // capture.
    if (const int pack = firstPack(Page)) CGiftPackPopUI::open({pack, Look});
}

static const HudButton s_cheap(
    "m_pLayerBtn_CheapDay7", [] { return firstPack(kCheapPage) > 0; }, offer<kCheapPage, PackLook::Offer>);
static const HudLook s_cheapLook("m_pImageCheapDay7", "m_pText_cheap_day7_title", [] {
    return lookOfPack(firstPack(kCheapPage));
});
static const HudSign s_firstPack("m_pNodeMall_two_effict", [] { // as the table of packs praises it
    // The first of all packs, whatever its page; 0 stands for no effect.
    const auto packs = CGiftPackManager::singleton().getAllInfo();
    const auto* row = packs.empty() ? nullptr : CGiftPackConfig::singleton().getInfo(unsigned(packs.front()));
    return row ? row->EffectID : 0;
});
static const HudButton s_today(
    "m_pLayerBtn_GiftHour12", [] { return firstPack(kTodayPage) > 0; }, offer<kTodayPage, PackLook::Today>);
static const HudLook s_todayLook("m_pImageGiftHour12", "m_pText_gift_hour12_title", [] {
    return lookOfPack(firstPack(kTodayPage));
});
