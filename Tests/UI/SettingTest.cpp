#include "App/AuthManager.h"
#include "Base/DateTime.h"
#include "Logic/CGlobalControl.h"
#include "Logic/NotifyMessage.h"
#include "Logic/Question.h"
#include "Logic/Wife/WifeDataManager.h"
#include "Tests/UI/Probe.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Setting/CAccountUI.h"
#include "UI/Setting/CSetingUI.h"
#include "UI/Setting/ExchangeUI.h"
#include "UI/Setting/GameSettingUI.h"
#include "UI/Setting/NotifySettingUI.h"
#include "UI/Setting/SwitchCell.h"

using Setting = ScreenTest;

TEST_F(Setting, HiddenEntriesLeaveNoGap)
{
    memoryFiles()["ui/system.csb"] = "panel - 0 0 768 1366\n"
                                     "  button m_pBtnSystem_info_1 0 0 10 10 tag=101\n"
                                     "  button m_pBtnSystem_info_15 100 0 10 10 tag=202\n"
                                     "  button m_pBtnSystem_info_2 200 0 10 10 tag=303\n";
    CGlobalControl::singleton().setCDKeySwitch(false);
    auto* hub = showUniqueDialog<CSetingUI>();
    EXPECT_FALSE(Probe(hub).visible("m_pBtnSystem_info_15"));
    EXPECT_EQ(hub->ui.reader.FindController("m_pBtnSystem_info_2")->getBoundingBox().x, 100);
}

TEST_F(Setting, TheAccountTellsHowSafeItIs)
{
    const struct {
        const char* name;
        std::map<int, std::string> bindings;
        const char *level, *tip;
        bool hasGift;
    } cases[] = {
        {"nothing known", {}, "setting_account_safe_level_0", "setting_account_bind_tip_1(0)", true},
        {"an empty name", {{4, ""}}, "setting_account_safe_level_0", "setting_account_bind_tip_1(0)", true},
        {"one", {{4, "Anna"}}, "setting_account_safe_level_1", "setting_account_bind_tip_2(0)", false},
        {"all",
         {{2, "a"}, {3, "b"}, {4, "c"}},
         "setting_account_safe_level_2",
         "setting_account_bind_tip_2(0)",
         false},
    };
    auto* screen = showUniqueDialog<CAccountUI>();
    Probe ui(screen);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        AuthManager::singleton().retAccountInfo(1, "1001", c.bindings);
        EXPECT_EQ(ui.text("m_pTextSafeLevel"), c.level);
        EXPECT_EQ(ui.text("m_pTextBindTip"), c.tip);
        EXPECT_EQ(ui.visible("m_pImageQOXGift"), c.hasGift);
    }
    EXPECT_FALSE(ui.visible("m_pBtnBindFaceBook"));
    EXPECT_EQ(ui.text("m_pTextFaceBook2"), "c");
}

TEST_F(Setting, GoingBackFromOtherAccountsLeadsToTheFirstPanel)
{
    auto* screen = showUniqueDialog<CAccountUI>();
    Probe ui(screen);
    ui.click("m_pBtnSwitchAccount");
    EXPECT_TRUE(ui.visible("m_pPanelSwitch"));
    ui.click("m_pBtnClose");
    EXPECT_TRUE(ui.visible("m_pPanelBind"));
    EXPECT_TRUE(screen->isOpen());
    ui.click("m_pBtnClose");
    EXPECT_FALSE(CAccountUI::_getDialog());
}

TEST_F(Setting, ATapBesideOtherAccountsLeadsToTheFirstPanel)
{
    memoryFiles()["ui/system_account.csb"] =
        "panel - 0 0 768 1366\n  panel touchclose 0 0 768 1366\n  panel m_pPanelBind 0 0 9 9\n"
        "  panel m_pPanelSwitch 0 0 9 9\n  button m_pBtnSwitchAccount 0 0 9 9\n";
    Probe ui(showUniqueDialog<CAccountUI>());
    ui.click("m_pBtnSwitchAccount");
    ui.click("touchclose");
    ASSERT_TRUE(CAccountUI::_getDialog());
    EXPECT_TRUE(ui.visible("m_pPanelBind"));
    ui.click("touchclose");
    EXPECT_FALSE(CAccountUI::_getDialog());
}

TEST_F(Setting, AGiftCodeHasLettersAndDigitsOnly)
{
    EXPECT_EQ(
        cleanGiftCode("ab-12 \xC3\xA9"
                      "cd٣۴\r\n"),
        "ab12cd34");
    auto* screen = showUniqueDialog<ExchangeUI>();
    screen->ui.plain("m_pTextFieldName", "- -");
    Probe(screen).click("m_pButtonConfirm");
    EXPECT_EQ(tips, std::vector<std::string>{"setting_exchange_msg_null"});
    EXPECT_TRUE(ExchangeUI::_getDialog());
    screen->ui.plain("m_pTextFieldName", "soop");
    Probe(screen).click("m_pButtonConfirm");
    EXPECT_FALSE(ExchangeUI::_getDialog());
    EXPECT_EQ(showUniqueDialog<ExchangeUI>()->ui.typed("m_pTextFieldName"), "soop") << "to correct it";
}

TEST_F(Setting, TheNewScheduleBeginsAtTheSecondNextEight)
{
    const struct {
        const char* name;
        int timeOfDay, hoursEast, wait;
    } cases[] = {
        {"just before eight", 7, 0, 25}, {"at eight", 8, 0, 48},     {"late", 23, 0, 33},
        {"in the east", 5, 3, 48},       {"in the west", 2, -4, 34},
    };
    for (const auto& c : cases)
        EXPECT_EQ(
            secondsUntilNewSchedule(86400 * 100 + c.timeOfDay * kHourSec, c.hoursEast), c.wait * kHourSec)
            << c.name;
}

TEST_F(Setting, TheFamilysClockIsSetOnce)
{
    ScreenOpeners::singleton();
    WifeDataManager::singleton().requestWifeOffsetTime(1); // the device's, as at the first login
    run(0.1);
    Probe ui(showUniqueDialog<GameSettingUI>());
    auto* row = ui.cells<GameSettingTimeCell>("m_pListViewAll").at(0);
    Probe(row).click("m_pSwitchBtn");
    Probe(CUIDialogManager::getUIByName("messagebox_ok")).click("m_pButtonConfirm");
    run(0.1);
    EXPECT_EQ(tips, std::vector<std::string>{"time_setting_success"});
    EXPECT_FALSE(row->ui.find(Name<Button>("m_pSwitchBtn"))->isEnabled());
}

TEST_F(Setting, NotificationsNeedTheAppsPermission)
{
    memoryFiles()["resource/xml/push.xml"] = "<push><SetPush><List Type='1' IdSet='1' Txt='one'/><List "
                                             "Type='2' IdSet='2' Txt='two'/></SetPush></push>";
    Probe ui(showUniqueDialog<NotifySettingUI>());
    const auto rows = ui.cells<SwitchCell>("m_pListViewAll");
    ASSERT_EQ(rows.size(), 2u);
    Probe(rows[1]).click("m_pSwitchBtn");
    EXPECT_FALSE(NotifyMessage::singleton().isOn(2));
    EXPECT_EQ(server.sent(), "CMSG_CHANGE_PUSH_REQUEST 2 1");
    raise("MSG_POST_NOTIFICATIONS_PERMISSION", 0);
    EXPECT_FALSE(rows[0]->ui.find(Name<Button>("m_pSwitchBtn"))->isEnabled());
    raise("MSG_POST_NOTIFICATIONS_PERMISSION", 1);
    Probe(rows[0]).click("m_pSwitchBtn");
}
