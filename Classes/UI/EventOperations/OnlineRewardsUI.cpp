#include "UI/EventOperations/OnlineRewardsUI.h"

#include "Logic/Activity/Gifts/CDailySignManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/Store/COnlineRewardsVipManager.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "UI/City/BuildingLook.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/EventOperations/OnlineRewardsPageOnline.h"
#include "UI/EventOperations/OnlineRewardsPageVipBox.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/MainUI/HudButtons.h"

void OnlineRewardsUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pTabButtonText01", "m_pTabButtonText02");
}

void OnlineRewardsUI::initControls()
{
    askServer(*this, [this] {
        vip().requestVipBoxInfo();
        ui.await<CMSG_VIP_BOX_INFO_RETURN>("m_pPanelContent"); // until then each box looks as if it waited
    });
    m_tabs.choose(data);
    follow(*this, [this] {
        showDot(ui, "m_pTextNum_1", signs().isOnlineRewardDue());
        showDot(ui, "m_pTextNum_2", vip().getTipNum());
    });
}

void OnlineRewardsUI::showPage(int tab)
{
    Node* content = ui.find(Name<>("m_pPanelContent"));
    if (!content) return;
    auto& page = m_pages[tab];
    if (!page) {
        page = tab ? Ref<IBaseUIComponent>(makeCell<OnlineRewardsPageVipBox>())
                   : Ref<IBaseUIComponent>(makeCell<OnlineRewardsPageOnline>());
        if (page) content->addChild(Ref<Node>(page));
    }
    for (const auto& other : m_pages)
        if (other) other->setVisible(other == page);
}

static const HudButton s_button(
    "m_pBtnGuest", [] { return true; }, [] { OnlineRewardsUI::open({}); });
static const HudBadge s_badge("m_pTextCircle_1", [] {
    return int(signs().isOnlineRewardDue() || vip().getTipNum());
});

// The event centre shows when a box can be opened, and leads here.
static constexpr int kEventCentre = 8;
static const KindLook s_centre(
    kEventCentre,
    [](auto&, BuildingLook& look) {
        constexpr int kSignBox = 99075;
        if (!signs().isOnlineRewardDue() && !vip().getTipNum()) return;
        if (!signs().isOnlineRewardDue() || CGameLogic::singleton().isInTutorial())
            look.idle(kSignBox); // the ring leads there
        else
            look.collect(kSignBox, [] { signs().sendOnlineRewardRequestWithNotice(); });
    },
    [](LookChanges& changes) {
        changes.follow(kEventCentre, signs().onlineChanged);
        changes.follow(kEventCentre, vip().changed);
        changes.follow(kEventCentre, CTutorialManager::singleton().began);
        changes.follow(kEventCentre, CTutorialManager::singleton().ended);
    });

// Buttons of its ring: the time until the next box opens, and the box
static const BuildingAction s_actions[] = {
    {58, [](auto&) { OnlineRewardsUI::open({}); },
     [](auto&, tModelPopMenuInfo& button) {
         button.finish = [](Controls& cell) {
             cell.countdown("m_pTextTime", "build_operate_text_gold", signs().getOnlineRewardTime(), [] {
                 signs().sendOnlineRewardRequestWithNotice();
             });
         };
     }},
    {59, [](auto&) { signs().sendOnlineRewardRequestWithNotice(); },
     [](auto&, tModelPopMenuInfo& button) {
         button.finish = [](Controls& cell) {
             constexpr int kInFront = 1096, kBehind = 1097;
             IEffect::adorn(kInFront, cell.find(Name<>("m_pEffForeground")));
             IEffect::adorn(kBehind, cell.find(Name<>("m_pEffBackground")));
         };
     }},
};
