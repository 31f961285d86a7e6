/*
 * Shows the war with a buff through the shared page and adds two things: which buff it is, and
 * whether the player is ready to enter. The page gets both as one callback, so they are redrawn at
 * its pace. A condition that is not met offers a button to the place where it can be mended, the
 * castle or the hospital.
 */
#include "UI/Competition/LeagueWar/ActivityOverlordBuffFightApplyUI.h"

#include "Config/Xml/LordWar.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Activity/EventScreens.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Competition/LeagueWar/ActivityOverlordBuffInfoUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Map/MapWays.h"
#include "UI/Soldier/CFariyReliveUI.h"

static void goToHospital()
{
    // Speeding up needs both a cure under way and an item for it; if either is missing the other
    // screen opens.
    if (soldiers().getRemainCureTime() > 0 && hasSpeedUpItem(SpeedUpTarget::Healing)) {
        const int hospital = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kHospital);
        return ScreenClasses::openOrTell("CItemSpeedUpUI", SpeedUpTarget{hospital, SpeedUpTarget::Healing});
    }
    showUniqueDialog<CFariyReliveUI>(); // there it takes gold, or the wounded are sent to bed
}

void ActivityOverlordBuffFightApplyUI::bindController()
{
    ui.localise(
        "m_pApplyCond21Txt", "m_pApplyCond22Txt", "m_pTxtSignUpTips", "m_pTextTips", "m_pBtnJump21",
        "m_pBtnJump22");
    // Nothing else calls these two, so the buff and the conditions change only when the page calls
    // back.
    m_page.bind([this] {
        showBuff();
        showReadiness();
    });
    ui.click("m_pLayoutBuff", [] { showUniqueDialog<ActivityOverlordBuffInfoUI>(); });
    ui.click("m_pBtnJump21", [] { goToCastle(); });
    ui.click("m_pBtnJump22", goToHospital);
}

void ActivityOverlordBuffFightApplyUI::initControls()
{
    askServer(*this, [this] { m_page.open(); });
    follow(*this, [this] { m_page.refresh(); });
}

void ActivityOverlordBuffFightApplyUI::showBuff()
{
    constexpr float kLongEnough = 5;
    const int type = weatherWar().getBuffWarType();
    const auto* buff = Lord_war_event_buffXml::singleton().getCellByKey(type);
    // Draws each buff once. With m_buff at 0 and type 2 it stores 2 and goes on; the next call
    // finds 2 and returns, so the effects do not start again. A type without a config row is not
    // stored, and can still be drawn later.
    if (!buff || std::exchange(m_buff, type) == type) return;
    ui.image("m_pImageActivity", buff->Activity_Image);
    ui.image("m_pImgIcon", buff->Image);
    ui.text("m_pTxtName", buff->Buff_Name);
    ui.effect("m_pLayoutActivityBg", buff->Background_Effect);
    ui.effect("m_pEffectNode", buff->Activity_Effect);
    // Lies behind the return above, so the guide is considered only when a buff is newly drawn.
    if (!weatherWar().isShowGuide()) return;
    Node* holder = ui.find(Name<>("m_pLayoutBuff"));
    if (IEffect* finger = IEffect::createFromID(kEffectFinger, holder)) {
        // The middle of the holder: 200 by 80 gives 100 and 40.
        finger->setPosition({holder->getContentSize().w / 2, holder->getContentSize().h / 2});
        finger->runAction(act::sequence(act::delay(kLongEnough), act::removeSelf()));
    }
    // Done even if no effect could be made, so the guide is over either way.
    weatherWar().finishGuide();
}

// Nobody goes to this war while heroes are out or soldiers in bed.
void ActivityOverlordBuffFightApplyUI::showReadiness()
{
    const bool areHome = HeroQueueDataManager::singleton().isAllHeroAtHome(),
               areWell = soldiers().getAllInjureNum() <= 0;
    const bool isThere = weatherWar().IsInBattleScene();
    // Neither on the battle map nor in the battling stage: the controls below stay as they are.
    if (!isThere && !weatherWar().IsNowJoinBattlingStage()) return;
    // From here exactly one of the panel and the tip is seen.
    ui.show("m_pPanelReady", !isThere);
    ui.show("m_pTextTips", isThere);
    // The number is part of the controls' names: 21 gives m_pApplyCond21True, m_pApplyCond21False
    // and m_pBtnJump21. The jump is shown only while its condition fails.
    for (const auto& [number, isDone] : {std::pair{21, areHome}, std::pair{22, areWell}}) {
        ui.show(numbered("m_pApplyCond%dTrue", number), isDone);
        ui.show(numbered("m_pApplyCond%dFalse", number), !isDone);
        ui.show(numbered("m_pBtnJump%d", number), !isDone);
    }
    ui.text("m_pTxtRemainCount", own, weatherWar().getJoinsLeft());
    // Needs all three: with one join left and the heroes home, a single wounded soldier still bars
    // the way.
    ui.allow("m_pEnterBtn", weatherWar().getJoinsLeft() > 0 && areHome && areWell);
}

static const EventScreen s_buffWar(
    [](unsigned event) { return event && event == weatherWar().GetOvlerlordActivityId(); },
    [](unsigned) {
        if (const auto* screen = showUniqueDialog<ActivityOverlordBuffFightApplyUI>())
            screen->jumpToSpecPage(firstEventPage());
    });
