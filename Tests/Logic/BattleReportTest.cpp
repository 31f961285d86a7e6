#include "Engine/Core/Files.h"
#include "Logic/Battle/CBattleReport.h"
#include "Tests/Engine/TemporaryDirectory.h"
#include "Tests/World.h"

#include <zlib.h>

namespace {

std::string pack(const std::string& text)
{
    uLongf size = compressBound(text.size());
    std::string file(4 + size, '\0');
    for (size_t i = 0; i < 4; ++i)
        file[i] = char(text.size() >> (8 * i));
    compress(
        reinterpret_cast<Bytef*>(file.data() + 4), &size, reinterpret_cast<const Bytef*>(text.data()),
        text.size());
    file.resize(4 + size);
    return file;
}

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
    EXPECT_EQ(CBattleReport::uncompressData(pack(text)), text);
    server.on<CMSG_BATTLE_DETAIL_REPORT_REQUEST>([&](auto& m) {
        server.push(CMSG_BATTLE_DETAIL_REPORT{.reportKey = m.reportKey, .content = pack(text), .state = 2});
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

TEST_F(BattleReports, NonsenseEndsEveryRequestOnce)
{
    std::string huge = pack(text);
    huge[3] = '\x7f'; // two gigabytes
    const struct {
        const char *name, *id;
        std::string file;
    } cases[] = {
        {"no name", "", pack(text)},      {"leads out of the folder", "../user_data.db", pack(text)},
        {"too long", "a", huge},          {"no text", "b", "0123456789abcdef"},
        {"no report", "c", pack("[1,2")}, {"an error", "d", pack(text) + "errmsg"},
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
