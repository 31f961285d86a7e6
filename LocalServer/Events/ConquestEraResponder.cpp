#include "Config/Xml/Era.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Events/ConquestEraMsg.h"

static Responder conquestEra([](LocalServer& server) {
    auto& taken = server.data<std::map<uint16_t, std::set<uint16_t>>>("ConquestEra"); // steps by era
    server.onEnter([&] { server.push(CMSG_CONQUEST_ERA_INFO{.claimedRewards = taken}); });
    server.on<CMSG_CONQUEST_ERA_REWARD_REQUEST>([&](auto& request) {
        const auto* step = EraXml::singleton().getCellByKey(request.eraId, request.rewardId);
        if (!step || castleOf(server) < step->CityLv) return;
        if (taken[request.eraId].insert(request.rewardId).second) addAll(server, step->Reward);
        server.push(CMSG_CONQUEST_ERA_REWARD_RETURN{.eraId = request.eraId, .rewardId = request.rewardId});
    });
});
