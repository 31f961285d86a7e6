#include "Config/Xml/Era.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Events/ConquestEraMsg.h"

namespace {
struct Eras {
    std::map<uint16_t, std::set<uint16_t>> steps = {{1, {601, 602}}}; // by era

    static Eras ofNewPlayer() { return {.steps = {}}; }
};
} // namespace

static Responder conquestEra([](LocalServer& server) {
    auto& taken = server.data<Eras>("ConquestEra").steps;
    server.onEnter([&] { server.push(CMSG_CONQUEST_ERA_INFO{.claimedRewards = taken}); });
    server.on<CMSG_CONQUEST_ERA_REWARD_REQUEST>([&](auto& request) {
        const auto* step = EraXml::singleton().getCellByKey(request.eraId, request.rewardId);
        if (!step || castleOf(server) < step->CityLv) return;
        if (taken[request.eraId].insert(request.rewardId).second) addAll(server, step->Reward);
        server.push(CMSG_CONQUEST_ERA_REWARD_RETURN{.eraId = request.eraId, .rewardId = request.rewardId});
    });
});
