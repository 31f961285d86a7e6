#include "Base/DateTime.h"
#include "Config/Xml/EmperorWar.h"
#include "LocalServer/Account/Renumber.h"
#include "LocalServer/Effects.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"

// The emperor's court. Who wears the crown may appoint whom he likes, until somebody else wins it.

namespace {
struct Court {
    std::map<uint32_t, uint32_t> kingdoms{{1, 2}}; // by office
    std::map<uint32_t, uint64_t> people{{2, 1002}};
    std::map<uint32_t, uint64_t> vacant;              // until when
    std::vector<std::pair<int64_t, int64_t>> crowned; // by the wars that were fought, and when

    static Court ofNewPlayer() { return {.kingdoms = {}, .people = {}}; }
};
} // namespace

static int64_t firstEmperor(const LocalServer& server)
{
    return server.isNewPlayer ? County::kMarrow.id : server.playerId;
}

uint32_t courtOfficeOf(LocalServer& server, int64_t player)
{
    const auto& court = server.data<Court>("EmperorWar");
    if ((court.crowned.empty() ? firstEmperor(server) : court.crowned.back().first) == player) return 1;
    const auto held =
        std::ranges::find(court.people, uint64_t(player), [](const auto& office) { return office.second; });
    return held == court.people.end() ? 0 : held->first;
}

bool isEmperor(LocalServer& server)
{
    return courtOfficeOf(server, server.playerId) == 1;
}

static const EffectSource s_courtEffects( // of the player's office, and of his kingdom's
    [](LocalServer& server) {
        constexpr int kEmperor = 1; // an office
        std::vector<int> effects;
        const auto add = [&effects](const auto* office) {
            if (office) effects.insert(effects.end(), office->EffectID.begin(), office->EffectID.end());
        };
        const auto& own = server.data<Court>("EmperorWar");
        const auto& offices = World_champion_p_titleXml::singleton();
        if (isEmperor(server)) add(offices.getCellByKey(kEmperor));
        for (const auto& [office, player] : own.people)
            if (player == uint64_t(server.playerId)) add(offices.getCellByKey(int(office)));
        for (const auto& [office, kingdom] : own.kingdoms)
            if (kingdom == homeServer(server))
                add(World_champion_s_titleXml::singleton().getCellByKey(int(office)));
        return effects;
    },
    false);

// The emperor has always been one of this kingdom, which shares his luck.
static const ValueSource s_luck([](LocalServer&) {
    std::vector<NumberValue> values;
    for (const auto* row : World_champion_event_leaderXml::singleton().getDataArr())
        values.push_back({row->Type, row->Value});
    return values;
});

void crownEmperor(LocalServer& server, int64_t player)
{
    constexpr size_t kMost = 20;
    constexpr int kAppointed = 44; // a notice
    auto& own = server.data<Court>("EmperorWar");
    auto crowned = std::move(own.crowned);
    if (crowned.size() == kMost) crowned.erase(crowned.begin());
    crowned.emplace_back(player, server.now());
    own = {.kingdoms = {}, .people = {}, .crowned = std::move(crowned)}; // he has friends of his own
    // The news comes after what a login tells.
    server.later(0, [&server, player] {
        asResident(server, uint64_t(player), [&](const County::Resident& who) {
            server.push(CMSG_SYSTEM_MESSAGE{
                .messageId = kAppointed,
                .params = std::string(",1,1,") + who.name + ',' + std::to_string(player)});
        });
    });
}

static Responder emperorsCourt([](LocalServer& server) {
    auto& own = server.data<Court>("EmperorWar");
    onMigration(server, [&](auto renumber) {
        for (auto& [office, kingdom] : own.kingdoms)
            renumber(kingdom);
    });
    server.onEnterFirst([&] { // before anybody asks who reigns
        for (auto& [player, sec] : own.crowned)
            renumber(server, player);
    });
    const auto tellHonour = [&server] { // that his lines in the chat bear
        constexpr uint32_t kHonours = 5;
        const uint32_t office = courtOfficeOf(server, server.playerId);
        server.push(
            CMSG_CHAT_UPDATE_WORLD_BATTLE_FLAG{.worldBattleReward = uint8_t(std::min(office, kHonours))});
    };
    server.onEnter(tellHonour);
    server.on<CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_REQUEST>([&](auto&) {
        CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_RETURN reply;
        const auto add = [&](uint32_t office, uint64_t player) {
            asResident(server, player, [&](const County::Resident& who) {
                reply.playerOfficials.push_back(
                    {.officialId = office,
                     .serverId = homeServer(server),
                     .playerId = player,
                     .headId = uint8_t(who.head),
                     .playerName = who.name});
            });
        };
        add(1, uint64_t(own.crowned.empty() ? firstEmperor(server) : own.crowned.back().first));
        for (const auto& [office, player] : own.people)
            add(office, player);
        for (const auto& [office, until] : own.vacant)
            reply.playerOfficials.push_back({.officialId = office, .cooldownEnd = until});
        server.push(reply);
    });
    server.on<CMSG_WORLD_BATTLE_SERVER_OFFICIAL_REQUEST>([&](auto&) {
        CMSG_WORLD_BATTLE_SERVER_OFFICIAL_RETURN reply;
        for (const auto& [office, kingdom] : own.kingdoms)
            reply.serverOfficials.push_back({.officialId = office, .serverId = kingdom});
        server.push(reply);
    });
    server.on<CMSG_WORLD_BATTLE_OVERLORD_RECORD_REQUEST>([&](auto&) {
        const int64_t begin = (own.crowned.empty() ? server.now() : own.crowned.front().second) - kWeekSec;
        const auto& duke = County::kDumpling;
        CMSG_WORLD_BATTLE_OVERLORD_RECORD_RETURN reply{
            .records = {
                {1, uint32_t(duke.head), serverNextDoor(server), uint64_t(begin - 2 * kWeekSec), duke.name,
                 duke.league.name}}};
        const auto add = [&](int64_t player, int64_t sec) {
            asResident(server, uint64_t(player), [&](const County::Resident& who) {
                reply.records.push_back(
                    {uint32_t(reply.records.size() + 1), uint32_t(who.head), homeServer(server),
                     uint64_t(sec), who.name, who.league.name});
            });
        };
        add(firstEmperor(server), begin);
        for (const auto& [player, sec] : own.crowned)
            add(player, sec);
        server.push(reply);
    });
    server.on<CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_REQUEST>([&, tellHonour](auto& request) {
        std::erase_if(own.people, [&](auto& held) {
            return held.first == request.officialId || held.second == request.playerId;
        });
        own.vacant.erase(request.officialId);
        if (request.appoint)
            own.people[request.officialId] = request.playerId;
        else
            own.vacant[request.officialId] = uint64_t(server.now() + 300);
        server.push(CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_RETURN{
            .result = 0, .officialId = request.officialId, .playerId = request.playerId});
        tellHonour();
        tellOtherKingdom(server, serverNextDoor(server)); // where the new one may live
        tellCastles(server);
    });
    server.on<CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_REQUEST>([&](auto& request) {
        std::erase_if(own.kingdoms, [&](auto& held) {
            return held.first == request.officialId || held.second == request.serverId;
        });
        if (request.appoint) own.kingdoms[request.officialId] = request.serverId;
        server.push(CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_RETURN{
            .result = 0, .officialId = request.officialId, .serverId = request.serverId});
    });
});
