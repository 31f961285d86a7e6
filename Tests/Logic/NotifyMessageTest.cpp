#include "Logic/NotifyMessage.h"

#include "Config/Mail.h"
#include "Protocol/Account/PushMsg.h"
#include "Tests/Logic/Road.h"

#include <ctime>

class Notify : public AppTest {
protected:
    struct Source : INotifyMsgListioner {
        using INotifyMsgListioner::INotifyMsgListioner;
        Notifications entries;
        Notifications getNotifications() const override { return entries; }
        void set(Notifications next)
        {
            entries = std::move(next);
            onNotifyMessageChanged();
        }
    };
    Notify()
    {
        memoryFiles()[NotifyConfig::file] =
            "<root Disabletime='86400,0' Offspacetime='9' Newsspacetime='60'><SetPush>"
            "<List Type='4' IdSet='1,2'/></SetPush></root>";
    }
    std::string times() // until each notification
    {
        MainThread::run();
        std::string text;
        for (const auto& message : notify.getLocalNotifyData())
            text += std::to_string(message.kind) + ':' + std::to_string(message.time - server.now()) + ' ';
        return text;
    }
    NotifyMessage& notify = NotifyMessage::singleton();
};

TEST_F(Notify, KeepsThemApart)
{
    Source building(1), research(2);
    building.set(
        {{.afterSec = 500}, {.afterSec = 100}, {.afterSec = 110}, {.afterSec = 170}, {.afterSec = 0}});
    // The last one counts.
    research.set({{.afterSec = 300}, {.afterSec = 400, .values = {"Fatter Wheat", "2"}}});
    EXPECT_EQ(times(), "1:100 1:170 2:400 1:500 ");
    const std::string file = readStored(NotifyMessage::file);
    EXPECT_EQ(file.substr(0, 7), "9& & \r\n");
    EXPECT_NE(file.find("&push_txt_02(Fatter Wheat, 2)&2\r\n"), std::string::npos);
    research.set({});
    EXPECT_EQ(times(), "1:100 1:170 1:500 ");
}

TEST_F(Notify, NightsAreQuiet)
{
    memoryFiles()[NotifyConfig::file] = "<root Disabletime='79200,28800'/>"; // not from 22:00 to 8:00
    const time_t now = server.now();
    tm local{};
    localtime_r(&now, &local);
    const int second = local.tm_hour * 3600 + local.tm_min * 60 + local.tm_sec;
    const auto at = [&](int hour) { return INotifyMsgListioner::Notification{hour * 3600 - second + 86400}; };
    Source building(1);
    building.set({at(7), at(9), at(21), at(23)});
    EXPECT_EQ(notify.getLocalNotifyData().size(), 2u);
}

TEST_F(Notify, ThePlayerSwitchesThem)
{
    Source building(1), vigour(10);
    building.set({{.afterSec = 100}});
    vigour.set({{.afterSec = 200}});
    server.push(CMSG_SYN_CLOSE_PUSH{.closedTypes = {4, 77}});
    run();
    EXPECT_FALSE(notify.isOn(4));
    notify.onFlagChanged(4, false); // it is off
    EXPECT_EQ(server.sent(), "");
    notify.onFlagChanged(4, true);
    EXPECT_EQ(times(), "1:100 10:200 ");
    notify.onFlagChanged(4, false);
    EXPECT_EQ(times(), "10:200 ");
    EXPECT_EQ(server.sent(), "CMSG_CHANGE_PUSH_REQUEST 4 0\nCMSG_CHANGE_PUSH_REQUEST 4 1");
    GameReloadManager::singleton().doReloaded();
    EXPECT_TRUE(notify.isOn(4));
    building.onNotifyMessageChanged(); // the same player is back
    EXPECT_EQ(times(), "1:100 10:200 ");
    GetMainPlayer()->changePlayer(1002);
    EXPECT_EQ(times(), "") << "the phone doesn't ring for the former one";
}
