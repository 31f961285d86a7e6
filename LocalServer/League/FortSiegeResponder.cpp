#include "Base/DateTime.h"
#include "Config/Xml/League.h"
#include "LocalServer/County.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/Raids.h"
#include "LocalServer/Social/Letters.h"

// Once a week the Sour Grapes come to the fort of the player's league. Its usual guests are too few for them: without the
// player's troops they sit in it for an hour, and it burns. A rally sends them home before.

static constexpr int64_t kStaySec = kHourSec;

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
    constexpr double kFriends = 4; // of the baron, each as strong as he
    double ours = 0, theirs = 0;
    for (const auto& one : defendersOf(server, kMarchDefendFort, int64_t(fort.id)))
        for (const auto& army : one.armies)
            ours += one.arriveTime ? 0 : strengthOf(army);
    for (const auto& army : garrisonOf(County::kGrumbold.castle))
        theirs += strengthOf(army) * kFriends;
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

static void besiege(LocalServer& server, int64_t& endSec)
{
    constexpr int kTaken = 63; // a letter
    const LeagueFort* fort =
        ownLeague(server).id == uint64_t(County::kGrapes.id) ? nullptr : fortToTake(server);
    if (!fort) return;
    const int64_t id = int64_t(fort->id);
    const bool isHeld = isDefended(server, *fort);
    rememberWar(server, County::kGrapes.name, WarSide::Defence, isHeld, server.now());
    if (isHeld) return;
    passFort(server, id, FortHolder::Grapes, server.now());
    sendWord(server, kTaken, County::kGrapes.name);
    awaitEndOfSiege(server, id, endSec = server.now() + kStaySec);
}

static Responder fortSieges([](LocalServer& server) {
    auto& endSec = server.data<int64_t>("EndOfFortSiege");
    server.onNewWeek([&] { besiege(server, endSec); });
    server.onEnter([&] {
        for (const LeagueFort& fort : server.data<LeagueForts>("LeagueForts").forts)
            if (holderOfFort(server, int64_t(fort.id)) == FortHolder::Grapes)
                awaitEndOfSiege(server, int64_t(fort.id), endSec);
    });
    server.onCommand("siege", "the Sour Grapes come to the league's fort", [&](std::istream&) {
        besiege(server, endSec);
    });
});
