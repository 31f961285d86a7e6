#include "Base/DateTime.h"
#include "Config/Xml/League.h"
#include "LocalServer/County.h"
#include "LocalServer/League/FortSiege.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/Raids.h"
#include "LocalServer/Social/Letters.h"

// Once a week the Sour Grapes rally against the fort of the player's league, which sees them gather. Its usual guests are
// too few for them: without the player's troops they sit in it for an hour, and it burns. A rally sends them home before.

static constexpr int64_t kStaySec = kHourSec, kGatherSec = 1800, kWaySec = 600;

static const LeagueFort* fortToTake(LocalServer& server) // null: none stands
{
    constexpr int kFortress = 1; // a type of building
    for (const LeagueFort& fort : server.data<LeagueForts>("LeagueForts").forts) {
        const auto* row = Alliance_territoryXml::singleton().getCellByKey(fort.territoryId);
        if (row && row->building_type == kFortress && fort.sinceSec &&
            holderOfFort(server, int64_t(fort.id)) == FortHolder::League)
            return &fort;
    }
    return nullptr;
}

static bool isDefended(LocalServer& server, const LeagueFort& fort)
{
    double ours = 0, theirs = 0;
    for (const auto& one : defendersOf(server, kMarchDefendFort, int64_t(fort.id)))
        for (const auto& army : one.armies)
            ours += one.arriveTime ? 0 : strengthOf(army);
    for (const auto& army : garrisonOf(County::kGrumbold.castle))
        theirs += strengthOf(army) * FortSiege::kLords;
    return ours >= theirs;
}

static void awaitEndOfSiege(LocalServer& server, int64_t fort, int64_t endSec)
{
    const double left = std::max(1., double(endSec - server.now())); // rallies of that time come first
    server.later(left, [&server, fort, endSec] {
        constexpr int kTheyLeft = 64; // a letter
        if (!fortOf(server, fort) || holderOfFort(server, fort) == FortHolder::League) return;
        passFort(server, fort, FortHolder::League, endSec);
        sendWord(server, kTheyLeft, County::kGrapes.name);
    });
}

FortSiege& siegeOfFort(LocalServer& server)
{
    return server.data<FortSiege>("ComingFortSiege");
}

const LeagueFort* besiegedFort(LocalServer& server)
{
    return fortOf(server, siegeOfFort(server).fort);
}

static void storm(LocalServer& server, int64_t& endSec)
{
    constexpr int kTaken = 63; // a letter
    const FortSiege siege = siegeOfFort(server);
    const LeagueFort* fort = besiegedFort(server);
    const bool isHeld = fort && isDefended(server, *fort);
    siegeOfFort(server) = {};
    tellWars(server);
    if (!fort) return; // the league has torn it down
    rememberWar(server, County::kGrapes.name, WarSide::Defence, isHeld, siege.arriveSec);
    if (isHeld) return;
    passFort(server, siege.fort, FortHolder::Grapes, siege.arriveSec);
    sendWord(server, kTaken, County::kGrapes.name);
    awaitEndOfSiege(server, siege.fort, endSec = siege.arriveSec + kStaySec);
}

static void awaitStorm(LocalServer& server, int64_t& endSec)
{
    const int64_t sec = siegeOfFort(server).arriveSec;
    if (!sec) return;
    server.later(double(std::max<int64_t>(0, sec - server.now())), [&, sec] {
        if (siegeOfFort(server).arriveSec == sec) storm(server, endSec);
    });
}

static void besiege(LocalServer& server, int64_t& endSec, int64_t gatherSec, int64_t waySec)
{
    const LeagueFort* fort =
        ownLeague(server).id == uint64_t(County::kGrapes.id) ? nullptr : fortToTake(server);
    if (!fort) return;
    const int64_t gatheredSec = server.now() + gatherSec;
    siegeOfFort(server) = {int64_t(fort->id), gatheredSec, gatheredSec + waySec};
    tellWars(server);
    awaitStorm(server, endSec);
}

static Responder fortSieges([](LocalServer& server) {
    auto& endSec = server.data<int64_t>("EndOfFortSiege");
    server.onNewWeek([&] { besiege(server, endSec, kGatherSec, kWaySec); });
    server.onEnter([&] {
        awaitStorm(server, endSec);
        for (const LeagueFort& fort : server.data<LeagueForts>("LeagueForts").forts)
            if (holderOfFort(server, int64_t(fort.id)) == FortHolder::Grapes)
                awaitEndOfSiege(server, int64_t(fort.id), endSec);
    });
    server.onCommand("siege", "the Sour Grapes come to the league's fort", [&](std::istream&) {
        besiege(server, endSec, 0, 0);
    });
});
