#include "App/AuthManager.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Friends/CRedEnvelopesManager.h"
#include "Logic/PlayerUser.h"
#include "Tests/UI/Probe.h"
#include "UI/Chat/ChatFunctionText.h"
#include "UI/Friends/FriendUI.h"
#include "UI/Friends/RedEnvelopesInfoUI.h"
#include "UI/Lord/CRoleUI.h"

using FriendScreens = ScreenTest;

TEST_F(FriendScreens, InTheChatHeTakesAShareOfHisOwnEnvelopeWithATapOnIt)
{
    enterSample();
    GetMainPlayer()->setLoginID(server.playerId, false);
    ASSERT_TRUE(envelopes().requestSendLuckyGift({.channel = eCC_World, .count = 4, .gold = 40}));
    run(1);
    const auto& lines = ChatManager::singleton().getHistoryByChannel(eCC_World);
    ASSERT_FALSE(lines.empty());
    const ChatHistory line = lines.back();
    createFunctionFromJson(line).action();
    run(1);
    auto* screen = RedEnvelopesInfoUI::_getDialog();
    ASSERT_TRUE(screen);
    Probe ui(screen);
    EXPECT_FALSE(ui.visible("m_pPanelDetail"));
    const int64_t before = GetMainPlayer()->getValue(kAttrGold);
    ui.click("m_pPanelGold");
    run(1);
    EXPECT_TRUE(ui.visible("m_pPanelGot"));
    EXPECT_EQ(GetMainPlayer()->getValue(kAttrGold), before + 10);

    showUniqueDialog<RedEnvelopesInfoUI>({.giftId = line.un64Id, .isOwn = true});
    run(1);
    EXPECT_TRUE(ui.visible("m_pPanelDetail"));
}

TEST_F(FriendScreens, NoNumberIsShownBeforeItIsTold)
{
    enterSample();
    server.delayMs = 3000;
    const auto isShownWhenTold = [this](Probe screen, const char* number) {
        run(1);
        EXPECT_FALSE(screen.visible(number)) << number;
        run(3);
        EXPECT_TRUE(screen.visible(number)) << number;
    };
    isShownWhenTold(showUniqueDialog<FriendUI>(), "m_pScore");
    isShownWhenTold(showUniqueDialog<CRoleUI>(), "m_pTextKill");
}

TEST_F(FriendScreens, TheTabLeadsBackFromTheFriendsToInvite)
{
    enterSample();
    Probe ui(showUniqueDialog<FriendUI>());
    ui.click("m_pBtnFBInvited");
    AuthManager::singleton().onFetchToken("sample");
    EXPECT_TRUE(ui.visible("Panel_11"));
    ui.click("m_pLayer_One");
    EXPECT_FALSE(ui.visible("Panel_11"));
    EXPECT_TRUE(ui.visible("m_pPanelWays"));
}
