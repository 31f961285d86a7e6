#include "Config/Xml/Dominion.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Wars/HolyPlaceMsg.h"

#include <bit>

static Responder holyPlace([](LocalServer& server) {
    auto& taken = server.data<std::map<int32_t, int32_t>>("HolyPlace"); // bits by kind of score
    const auto tell = [&] {
        server.push(CMSG_SYNC_HOLY_PLACE_ACTION_INFO{
            .personalBoxMask = taken[1],
            .leagueBoxMask = taken[2],
            .kingdomBoxMask = taken[3],
            .kingdomScore = 2'600,
            .personalScores = {{1, 26}, {2, 8}},
            .leagueScores = {{1, 61}}});
    };
    server.onEnter(tell);
    server.on<CMSG_QUERY_HOLY_PLACE_ACTION_INFO>([tell](auto&) { tell(); });
    server.on<CMSG_HOLY_PLACE_ACTION_REWARD_REQUEST>([&](auto& request) {
        const int box = std::bit_width(uint32_t(request.boxFlag));
        const auto* row = DominiondefendrewardXml::singleton().getCellByKey(request.scoreType, box);
        if (row && !(taken[request.scoreType] & request.boxFlag)) addAll(server, row->MarkReward);
        taken[request.scoreType] |= request.boxFlag;
        server.push(CMSG_HOLY_PLACE_ACTION_REWARD_RETURN{
            .scoreType = request.scoreType, .boxFlag = request.boxFlag, .result = uint8_t(row ? 0 : 1)});
    });
});
