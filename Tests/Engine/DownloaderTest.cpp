/*
 * Downloads from a small server in the test and checks what ends up on disk, what the server was
 * asked for, and what the signals tell. A transfer is collected in a ".part" file beside its goal
 * and takes the final name only after its check. fetch() does this at once and returns an error
 * text, empty if all went well; a Downloader object works in the background and reports through
 * signals.
 */
#include "Engine/Net/Downloader.h"

#include "Tests/Engine/Downloads.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/Engine/TemporaryDirectory.h"

class DownloaderTest : public EngineTest {
protected:
    DownloaderTest()
    {
        Files::singleton().setWritableDirectory(directory);
        server.put("pack", content);
    }
    Download pack() const
    {
        return {
            .id = "pack",
            .address = server.address("pack"),
            .file = "packs/pack",
            .check = [this](const std::string& path) {
                // An empty text means the file is good; any other is the error that fetch()
                // returns.
                return Files::singleton().readText(path) == content ? "" : "wrong";
            }};
    }
    std::string stored(const std::string& file = "packs/pack") const
    {
        // No separator is added, so the directory's path has to end with one.
        return Files::singleton().readText(directory + file);
    }
    const TemporaryDirectory temporary;
    // Refers into temporary, so it has to be declared after it.
    const std::string& directory = temporary.path;
    const std::string content = std::string(300'000, 'a') + "end";
    FileServer server;
};

TEST_F(DownloaderTest, ACutTransferGoesOnWhereItEnded)
{
    server.cutOnce("pack", 1000);
    EXPECT_NE(Downloader::fetch(pack()), "");
    EXPECT_EQ(stored(), "");
    EXPECT_EQ(Downloader::fetch(pack()), "");
    EXPECT_EQ(stored(), content);
    // "pack@1000" is a request from byte 1000 on, so the first 1000 bytes did not come twice.
    EXPECT_EQ(server.asked(), "pack pack@1000 ");
}

TEST_F(DownloaderTest, PartsThatDoNotFitAreFetchedAnew)
{
    const struct {
        const char *name, *part, *asked;
        bool resumes;
    } cases[] = {
        {"of another file", "bbb", "pack@3 pack ", true},
        {"longer than the file", nullptr, "pack@300004 pack ", true},
        {"the server can't resume", "aaa", "pack@3 pack ", false},
    };
    for (const auto& c : cases) {
        Files::singleton().write("packs/pack.part", c.part ? c.part : content + "b");
        server.resumes = c.resumes;
        EXPECT_EQ(Downloader::fetch(pack()), "") << c.name;
        EXPECT_EQ(stored(), content) << c.name;
        EXPECT_EQ(server.asked(), c.asked) << c.name;
        // Otherwise the next case could pass with the file this one left.
        Files::singleton().remove("packs/pack");
    }
    Files::singleton().write("packs/pack.part", content); // it ended between the last byte and the renaming
    EXPECT_EQ(Downloader::fetch(pack()), "");
    // The part was already whole, so one request is enough and nothing is fetched anew.
    EXPECT_EQ(server.asked(), "pack@300003 ");
}

TEST_F(DownloaderTest, WhatIsWrongLeavesNothing)
{
    server.put("pack", content + "more");
    EXPECT_EQ(Downloader::fetch(pack()), "wrong");
    // Neither the file nor its part may stay. is_empty() throws if the folder itself is gone.
    EXPECT_TRUE(std::filesystem::is_empty(directory + "packs"));
    auto outside = pack();
    outside.file = "../pack";
    EXPECT_NE(Downloader::fetch(outside), "");
    auto large = pack();
    large.mostBytes = 1000;
    EXPECT_NE(Downloader::fetch(large), "");
    EXPECT_TRUE(std::filesystem::is_empty(directory + "packs"));
    auto local = pack();
    local.address = "file:///etc/hostname";
    EXPECT_NE(Downloader::fetch(local), "");
    EXPECT_EQ(stored(), "");
}

TEST_F(DownloaderTest, TellsOnTheMainThread)
{
    std::string told;
    int64_t most = 0;
    Downloader downloader;
    const Connection connections[] = {
        downloader.progressed.connect([&](const Download&, int64_t bytes, int64_t total) {
            EXPECT_LE(bytes, total);
            // The handlers write plain variables without a lock, which is right only because they
            // run on this thread, within runUntil().
            most = std::max(most, bytes);
        }),
        downloader.succeeded.connect([&](const Download& d) { told += d.id + ' '; }),
        downloader.failed.connect([&](const Download& d, const std::string&) { told += "no " + d.id + ' '; }),
        downloader.idle.connect([&] { told += "idle"; }),
    };
    downloader.start(pack());
    EXPECT_TRUE(runUntil([&] { return downloader.isIdle(); }));
    EXPECT_EQ(std::exchange(told, {}), "pack idle");
    EXPECT_EQ(most, int64_t(content.size()));
    downloader.start({.id = "missing", .address = server.address("missing"), .file = "missing"});
    EXPECT_TRUE(runUntil([&] { return downloader.isIdle(); }));
    EXPECT_EQ(told, "no missing idle");
}

TEST_F(DownloaderTest, EndingDoesNotWaitForALongCheck)
{
    std::atomic<bool> checks{false};
    auto slow = pack();
    slow.check = [&](const std::string&) -> std::string {
        checks = true;
        // Spins until the Downloader is being destroyed. If its destructor did not withdraw the
        // wish first, the test would hang here.
        while (Downloader::isWanted())
            std::this_thread::yield();
        return "half unpacked";
    };
    {
        Downloader downloader;
        downloader.start(slow);
        EXPECT_TRUE(runUntil([&] { return checks.load(); }));
    }
    // A check that was broken off says nothing about the file, so the part stays, unlike after a
    // check that failed.
    EXPECT_EQ(stored("packs/pack.part"), content) << "it need not come again";
    EXPECT_TRUE(Downloader::isWanted());
}

TEST_F(DownloaderTest, EndingGivesUpWhatIsUnderWay)
{
    Downloader downloader;
    // Nothing is expected in so many words: the destructor has to end with downloads waiting and
    // under way.
    for (int i = 0; i < 20; ++i)
        downloader.start({.id = "pack", .address = server.address("pack"), .file = std::to_string(i)});
}
