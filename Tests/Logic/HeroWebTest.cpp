/*
 * Lets the hero exchange talk to a small web server inside the test. Heroes are uploaded and their
 * bodies looked at, or a prepared file is fetched and has to become a hero or be turned down. The
 * traffic uses a real socket, so the tests wait in short steps and run frames meanwhile, which
 * brings the answers to the main thread.
 */
#include "Engine/Net/HttpClient.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Hero/HeroWebExchange.h"
#include "Tests/HttpServer.h"
#include "Tests/Logic/AtHome.h"

#include <atomic>

namespace {

// The web store: it takes files, and gives one that the test puts there.
class HeroWebTest : public AtHome {
protected:
    HeroWebTest()
    {
        HttpClient::singleton().route = [this](const std::string& address) {
            return store.address(address.substr(address.find('/', 8) + 1));
        };
    }
    template <class Condition>
    void wait(Condition condition)
    {
        // Gives up after 5000 rounds, at least five seconds, so a missing answer fails the next
        // check instead of hanging the test.
        for (int i = 0; i < 5000 && !condition(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1)); // for the real socket
            run();
        }
    }
    std::string file;
    std::vector<std::string> sent;
    std::atomic<size_t> requests{0}, uploads{0};
    // Stands after the members that its handler uses, so it is destroyed before them.
    HttpServer store{[this](const HttpServer::Request& request) {
        // The body is stored before the count goes up, so whoever sees the count of 3 finds all
        // three bodies.
        if (request.path == "push.php") sent.push_back(request.body), ++uploads;
        requests += request.path.starts_with("report/a"); // what another test has asked for may come late
        return HttpServer::ok(request.path == "push.php" ? "ok" : file);
    }};
    HeroWebExchange& web = HeroWebExchange::singleton();
};

} // namespace

TEST_F(HeroWebTest, HeroesGoOutOneAfterTheOther)
{
    for (const int hero : {1, 2, 0, 3}) // nobody has the number 0
        web.sendHeroToWeb(hero);
    wait([&] { return uploads == 3; });
    ASSERT_EQ(sent.size(), 3u);
    for (int i = 0; i < 3; ++i) {
        const auto* hero = heroes().getHeroInfoByID(i + 1);
        // The closing quote belongs to the pattern, so the file name has to end there.
        const std::string name = "_" + std::to_string(i + 1) + ".gz\"";
        EXPECT_NE(sent[size_t(i)].find(name), std::string::npos) << sent[size_t(i)];
        EXPECT_NE(sent[size_t(i)].find("\"level\":" + std::to_string(hero->level)), std::string::npos);
    }
    server.answerWeb("POST /push.php HTTP/1.1\r\n\r\n" + sent[2]); // the store at home
    const std::string name = "hero_info_" + std::to_string(GetMainPlayer()->getQoxID()) + "_3.gz";
    const std::string page = server.answerWeb("GET /report/" + name + "?part=0 HTTP/1.1\r\n\r\n");
    EXPECT_NE(page.find("\"id\":3,"), std::string::npos) << page;
}

TEST_F(HeroWebTest, AFetchedHeroIsKeptForAWhile)
{
    file = R"({"id":3,"power":1234.7,"level":9,"CurExp":5,"skillLevel":4,"soldier_soul1ID":77})";
    int came = 0;
    // Adds the level, 9, at each call, so the sum tells how often it was called: 9 is once, 18
    // twice.
    const auto count = [&](const ClientHeroInfo& hero) { came += hero.level; };
    EXPECT_FALSE(web.getNetworkHeroInfoAndCall("a", count));
    EXPECT_FALSE(web.getNetworkHeroInfoAndCall("a", count)); // he is on his way
    wait([&] { return came > 0; });
    EXPECT_EQ(came, 9);
    const auto* hero = web.getNetworkHeroInfo("a");
    ASSERT_TRUE(hero);
    // The fraction is cut off, not rounded.
    EXPECT_EQ(hero->power, 1234);
    EXPECT_EQ(hero->star, 4);
    EXPECT_EQ(hero->souls[1], 77);
    // A kept hero is returned at once and the callback runs during the call, without a second
    // request.
    EXPECT_EQ(web.getNetworkHeroInfoAndCall("a", count), hero);
    EXPECT_EQ(came, 18);
    EXPECT_EQ(requests, 1u);
    run(601);
    EXPECT_FALSE(web.getNetworkHeroInfo("a"));
}

TEST_F(HeroWebTest, NonsenseIsNobody)
{
    for (const char* text : {"<html>", "[1]", R"({"id":3,"error":1})", R"({"id":-1})", R"({"id":"x"})"}) {
        file = text;
        const auto fail = [&](auto&) { ADD_FAILURE() << text; };
        // Remembered before asking, so an answer that comes quickly is not missed.
        const size_t asked = requests;
        EXPECT_FALSE(web.getNetworkHeroInfoAndCall("a", fail));
        wait([&] { return requests > asked; });
        EXPECT_GT(requests, asked) << "it can be asked for anew";
        // Without these 21 rounds the check below could pass merely because the answer had not
        // arrived yet.
        wait([&, i = 0]() mutable { return ++i > 20; }); // the answer is on its way to the main thread
        EXPECT_FALSE(web.getNetworkHeroInfo("a"));
    }
}
