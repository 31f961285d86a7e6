#include "LocalServer/County.h"
#include "LocalServer/League/DominionNews.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/League/LeagueLatestMsg.h"

namespace {
struct SomeNews {
    int64_t sec = 0;
    uint8_t kind = 0;
    std::string words;
};
struct News {
    std::vector<SomeNews> latest; // the newest first
};
} // namespace

using Words = std::map<std::string, Json::Value>;

static void keep(LocalServer& server, uint8_t kind, const Words& words, int64_t sec)
{
    constexpr size_t kMost = 20;
    Json::Value all;
    for (const auto& [name, value] : words)
        all[name] = value;
    auto& latest = server.data<News>("LeagueNews").latest;
    latest.insert(latest.begin(), {sec, kind, writeJson(all)});
    if (latest.size() > kMost) latest.pop_back();
}

void addNews(LocalServer& server, LeagueNews kind, const Words& words)
{
    keep(server, uint8_t(kind), words, server.now());
}

void addNews(
    LocalServer& server, DominionNews kind, int dominion, const std::string& name, Words more, int64_t sec)
{
    more["name"] = name, more["dominion_id"] = dominion;
    keep(server, uint8_t(kind), more, sec ? sec : server.now());
}

static Responder leagueNews([](LocalServer& server) {
    onNewLeague(server, [&] {
        server.data<News>("LeagueNews") = {};
        if (ownLeague(server).id) addNews(server, LeagueNews::Joined, {{"name", playerName(server)}});
    });
    server.on<CMSG_LEAGUE_LATEST_REQUEST>([&](auto& request) {
        CMSG_LEAGUE_LATEST_RETURN latest;
        for (const SomeNews& one : server.data<News>("LeagueNews").latest)
            latest.news.push_back({uint64_t(one.sec), one.kind, one.words});
        if (!isSpoon(server)) return server.push(request.newsKey == 1 ? CMSG_LEAGUE_LATEST_RETURN{} : latest);
        const auto ago = [&](int minutes) { return uint64_t(firstVisit(server) - minutes * 60); };
        if (request.newsKey == 1) // older ones
            return server.push(CMSG_LEAGUE_LATEST_RETURN{
                .news = {
                    {ago(1500), 13, R"({"dominion_count":2,"wealth_count":800})"},
                    {ago(2900), 1, R"({"name":"Tall Tilda"})"}}});
        latest.news.push_back({ago(12), 1, R"({"name":"Finch the New"})"});
        latest.news.push_back({ago(95), 10, R"({"name":"Count Buttons","dominion_id":3})"});
        latest.news.push_back({ago(600), 14, R"({"name":"Old Pike","science_id":1,"level":1})"});
        server.push(latest);
    });
});
