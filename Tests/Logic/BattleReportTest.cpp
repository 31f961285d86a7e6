#include "Engine/Core/Files.h"
#include "LocalServer/Social/Reports.h"
#include "Logic/Battle/CBattleReport.h"
#include "Logic/CGameLogic.h"
#include "Tests/Engine/TemporaryDirectory.h"
#include "Tests/World.h"

namespace {

class BattleReports : TemporaryDirectory, public World, public IBattleReportListener {
protected:
    void onFinish(bool success) override { heard += success ? '+' : '-'; }
    std::string heard;
    CBattleReport& reports = (Files::singleton().setWritableDirectory(path), CBattleReport::singleton());
    const Connection listening = reports.connect(this);
    const std::string text =
        R"({"id":"x","time":5,"summary":{"attackers":[{"name":"Merrit","armys":[{"hero_id":3,"kill":7}]}]}})";
};

} // namespace

TEST_F(BattleReports, AreReadFromWhatTheServerSends)
{
    EXPECT_EQ(CBattleReport::uncompressData(packReport(text)), text);
    server.on<CMSG_BATTLE_DETAIL_REPORT_REQUEST>([&](auto& m) {
        server.push(
            CMSG_BATTLE_DETAIL_REPORT{.reportKey = m.reportKey, .content = packReport(text), .state = 2});
    });
    reports.requestDownload("b1");
    reports.requestDownload("b1"); // it is on its way
    run();
    EXPECT_EQ(heard, "+");
    ASSERT_TRUE(reports.getReport());
    EXPECT_EQ(reports.getReport()->summary.attackers.at(0).armys.at(0).kill, 7u);
    reports.requestDownload("b1");
    EXPECT_EQ(heard, "++");
    for (const char* id : {"b2", "b3", "b4", "b5"}) {
        reports.requestDownload(id);
        run();
    }
    EXPECT_FALSE(reports.findReport("b1")); // the oldest of five
    EXPECT_EQ(heard, "++++++");
}

TEST_F(BattleReports, ALostAnswerIsAskedForAgain)
{
    server.once<CMSG_BATTLE_DETAIL_REPORT_REQUEST>([](auto&) {});
    server.on<CMSG_BATTLE_DETAIL_REPORT_REQUEST>([&](auto& m) {
        server.push(
            CMSG_BATTLE_DETAIL_REPORT{.reportKey = m.reportKey, .content = packReport(text), .state = 2});
    });
    reports.requestDownload("b1");
    run(9);
    EXPECT_EQ(heard, "");
    reports.requestDownload("b1");
    run();
    EXPECT_EQ(heard, "+");
    server.once<CMSG_BATTLE_DETAIL_REPORT_REQUEST>([](auto&) {});
    reports.requestDownload("b2");
    run();
    CGameLogic::singleton().userInfoComplete(); // the connection was lost
    run();
    EXPECT_EQ(heard, "++");
}

TEST_F(BattleReports, OneThatIsStillWrittenIsNotGone)
{
    uint8_t state = 1;
    server.on<CMSG_BATTLE_DETAIL_REPORT_REQUEST>(
        [&](auto& m) { server.push(CMSG_BATTLE_DETAIL_REPORT{.reportKey = m.reportKey, .state = state}); });
    for (const char* why : {"msg_mail_battledetail_create", "msg_mail_battledetail_delete"}) {
        heard.clear();
        reports.requestDownload("b1");
        run(9);
        EXPECT_EQ(heard, "-");
        EXPECT_STREQ(reports.whyNot(), why);
        state = 0;
    }
}

TEST_F(BattleReports, ALateAnswerForAnotherOneIsNoNews)
{
    server.on<CMSG_BATTLE_DETAIL_REPORT_REQUEST>([&](auto&) {});
    reports.requestDownload("b1");
    run();
    reports.requestDownload("b2");
    server.push(CMSG_BATTLE_DETAIL_REPORT{.reportKey = "b1", .state = 1}); // it is still being written
    run();
    EXPECT_EQ(heard, "");
    server.push(CMSG_BATTLE_DETAIL_REPORT{.reportKey = "b2", .content = packReport(text), .state = 2});
    run();
    EXPECT_EQ(heard, "+");
}

TEST_F(BattleReports, NonsenseEndsEveryRequestOnce)
{
    std::string huge = packReport(text);
    huge[3] = '\x7f'; // two gigabytes
    const struct {
        const char *name, *id;
        std::string file;
    } cases[] = {
        {"no name", "", packReport(text)},
        {"leads out of the folder", "../user_data.db", packReport(text)},
        {"too long", "a", huge},
        {"no text", "b", "0123456789abcdef"},
        {"no report", "c", packReport("[1,2")},
        {"an error", "d", packReport(text) + "errmsg"},
    };
    std::string file;
    server.on<CMSG_BATTLE_DETAIL_REPORT_REQUEST>([&](auto& m) {
        server.push(CMSG_BATTLE_DETAIL_REPORT{.reportKey = m.reportKey, .content = file, .state = 2});
    });
    for (const auto& c : cases) {
        file = c.file;
        heard.clear();
        reports.requestDownload(c.id);
        run();
        EXPECT_EQ(heard, "-") << c.name;
    }
}
