#include "Base/SSString.h"
#include "Base/WordFilters.h"
#include "Config/League.h"
#include "LocalServer/City/City.h"
#include "LocalServer/League/Membership.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/League/LeagueMsg.h"

// Looking for a league, and the ways into one.

static std::vector<SLeagueInfo> findLeagues(LocalServer& server, const std::string& text, uint32_t language)
{
    using SSString::getLower;
    std::vector<SLeagueInfo> found;
    const uint64_t own = ownLeague(server).id;
    for (size_t i = 0; i < countKnownLeagues(); ++i)
        found.push_back(own == kFirstLeague + i ? describeOwnLeague(server) : describeKnown(server, i));
    if (own >= kFirstLeague + countKnownLeagues()) found.push_back(describeOwnLeague(server)); // his work
    std::erase_if(found, [wanted = getLower(text)](const SLeagueInfo& league) {
        return getLower(league.leagueName + ' ' + league.shortName).find(wanted) == wanted.npos;
    });
    const auto rank = [language](const SLeagueInfo& league) {
        return std::pair(league.language == language, league.power);
    };
    std::ranges::stable_sort(found, std::greater(), rank); // as the game lists them, page by page
    return found;
}

static Responder leagueSearch([](LocalServer& server) {
    const auto found = std::make_shared<std::vector<SLeagueInfo>>();
    const auto tellPage = [&server, found](size_t page) {
        constexpr size_t kPage = 10;
        CMSG_RESP_LEAGUE_INFO_LIST reply;
        for (size_t i = page * kPage; i < std::min(found->size(), (page + 1) * kPage); ++i)
            reply.leagues.push_back((*found)[i]);
        reply.lastPage = (page + 1) * kPage >= found->size();
        server.push(reply);
    };
    server.on<CMSG_QUERY_LEAGUE>([&server, found, tellPage](auto& request) {
        *found = findLeagues(server, request.searchText, request.language);
        tellPage(0);
    });
    server.on<CMSG_QUERY_LEAGUE_PAGE>([tellPage](auto& request) { tellPage(request.pageIndex); });
    server.on<CMSG_QUERY_RECOMMEND_LEAGUE_REQUEST>([&server](auto&) {
        const SLeagueInfo league = describeKnown(server, 2);
        server.push(CMSG_QUERY_RECOMMEND_LEAGUE_RETURN{
            .leagueId = league.leagueId,
            .bannerId = league.bannerId,
            .leagueName = league.leagueName,
            .shortName = league.shortName});
    });
    server.on<CMSG_QUERY_OTHER_LEAGUE_INFO>([&server](auto& request) {
        const bool isOwn = request.leagueId == ownLeague(server).id;
        const SLeagueInfo league = isOwn ? describeOwnLeague(server)
                                         : describeKnown(server, size_t(request.leagueId - kFirstLeague));
        server.push(CMSG_SYNC_OTHER_LEAGUE_INFO{.otherViewFlag = !league.leagueId, .league = league});
    });
    server.on<CMSG_QUERY_OTHER_LEAGUE_MEMBER>([&server](auto& request) {
        CMSG_SYNC_OTHER_LEAGUE_MEMBER reply;
        for (uint8_t rank = 0; rank < 6; ++rank)
            reply.levels.push_back({.levelIndex = rank});
        const size_t index = size_t(request.leagueId - kFirstLeague);
        const auto members =
            request.leagueId == ownLeague(server).id ? ownLeague(server).ranks : membersOf(index);
        for (const auto& [id, rank] : members)
            if (rank > kApplicant) reply.members.push_back(describeMember(server, id, rank));
        server.push(reply);
    });
});

static uint8_t answerTo(LocalServer& server, const SLeagueInfo& league) // to whoever asks for a chair
{
    enum { kOnItsWay = 1, kNoChair = 3, kTooWeak = 5, kCastleTooLow }; // as the game knows them
    if (!league.leagueId || isFull(league)) return kNoChair;
    if (uint64_t(server.has(kAttrPower)) < league.joinPowerLimit) return kTooWeak;
    return castleOf(server) < league.joinLevelLimit ? kCastleTooLow : kOnItsWay;
}

static Responder joining([](LocalServer& server) {
    server.on<CMSG_APPLY_ENTER_LEAGUE>([&server](auto& request) {
        const uint64_t id = request.leagueId;
        const SLeagueInfo league = describeKnown(server, size_t(id - kFirstLeague));
        if (league.autoJoin && joinLeague(server, id)) return;
        const uint8_t answer = answerTo(server, league);
        server.push(CMSG_NOTIFY_APPLY_ENTER_LEAGUE_RESULT{.leagueId = id, .result = answer});
        if (answer != 1) return;
        server.later(3, [&server, id] {
            if (!ownLeague(server).id) joinLeague(server, id); // unless he has found or founded another one
        });
    });
    server.on<CMSG_APPLY_ENTER_LEAGUE_FAST>([&server](auto&) {
        // The league whose people have been about him since he came.
        const uint64_t id = kFirstLeague + (server.isNewPlayer ? 0 : 2);
        const bool isTaken = isFull(describeKnown(server, size_t(id - kFirstLeague)));
        server.push(CMSG_APPLY_ENTER_LEAGUE_FAST_RETURN{.leagueId = id, .result = isTaken});
        joinLeague(server, id);
    });
    server.on<CMSG_HANDLE_INVITE_ENTER_LEAGUE>([&server](auto& request) {
        if (request.accept)
            joinLeague(server, request.leagueId);
        else
            refusedLeagues(server).insert(request.leagueId);
    });
    server.on<CMSG_READ_LEAGUE_INVITE>([](auto&) {});
    server.on<CMSG_CREATE_LEAGUE>([&server](auto& request) {
        enum { kFounded = 1, kNoGold = 51, kNameTaken = 53, kNotAllowed, kCastleTooLow };
        if (ownLeague(server).id) return; // he has tapped twice
        const auto& rules = LeagueConfigManager::singleton();
        const int error = castleOf(server) < rules.level                ? kCastleTooLow
            : isNameTaken(request.leagueName)                           ? kNameTaken
            : !CNameFilterWords::singleton().allows(request.leagueName) ? kNotAllowed
            : !spend(server, rules.resource)                            ? kNoGold
                                                                        : 0;
        if (error) return server.push(CMSG_LEAGUE_ERROR{.errorCode = uint32_t(error)});
        welcomeToFirstLeague(server);
        const auto player = uint64_t(server.playerId);
        ownLeague(server) = {
            .id = 601,
            .leader = player,
            .name = request.leagueName,
            .shortName = "NEW",
            .declaration = request.declaration,
            .notice = {},
            .language = uint32_t(server.language),
            .flag = 0x11,
            .joinLevel = 1,
            .joinPower = 0,
            .money = 0,
            .ranks = {{player, kLeader}},
            .advisers = {},
            .posts = {},
            .energy = 0};
        tellLeague(server);
        server.push(CMSG_LEAGUE_ERROR{.errorCode = kFounded});
    });
});
