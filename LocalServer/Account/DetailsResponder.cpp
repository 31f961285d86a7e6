#include "Config/City.h"
#include "Config/Global.h"
#include "Config/Research.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Family/Offspring.h"
#include "LocalServer/Lord/Pieces.h"
#include "LocalServer/Lord/Prison.h"
#include "LocalServer/Lord/WarRecord.h"
#include "Protocol/Account/ExtraAttributeMsg.h"

// The sheet of the player's lord: what his city and all that helps him come to.

namespace {
struct Line {
    size_t value; // its number in the record
    int effect;
};
constexpr Line kLines[] = {{19, 100}, {20, 101}, {23, 107}, {24, 118}, {30, 104}, {32, 105}, {39, 5},
                           {42, 109}, {43, 114}, {46, 1},   {51, 54},  {57, 12},  {58, 11},  {59, 115}};
constexpr int kFirstField = 47, kAllProduction = 150; // the other fields are between
} // namespace

static int64_t powerOfBuildings(LocalServer& server)
{
    int64_t sum = 0;
    for (const auto& [position, b] : cityOf(server).buildings)
        if (const auto* row = CBuildingLevelUpConfig::singleton().getBuildInfo(b.kind, b.level);
            row && b.state != 1)
            sum += row->power;
    return sum;
}

static int64_t grownInAnHour(LocalServer& server, int resource)
{
    double usual = 0;
    for (const auto& [position, b] : cityOf(server).buildings)
        if (const auto* row = CBuildingFunctionConfig::singleton().getResourctFunction(b.kind, b.level);
            row && row->harvest_type == resource && b.state != 1)
            usual += row->harvest_num * 3600;
    return produced(server, resource, usual);
}

static int64_t recruitsAtOnce(LocalServer& server) // in the best barracks
{
    constexpr int kFirstBarracks = 28, kMoreTrained = 106;
    int64_t most = 0;
    for (int kind = kFirstBarracks; kind < kFirstBarracks + 4; ++kind)
        if (const auto* row =
                CBuildingFunctionConfig::singleton().getSoldierFunction(kind, levelOf(cityOf(server), kind)))
            most = std::max<int64_t>(most, row->fair_info);
    return most * (10'000 + effectOf(server, kMoreTrained)) / 10'000;
}

int heroesInOwnRally(LocalServer& server)
{
    constexpr int kWarHall = 27;
    const auto* hall =
        CBuildingFunctionConfig::singleton().getWallHallFunction(kWarHall, levelOf(cityOf(server), kWarHall));
    return hall ? hall->attack_count : 0;
}

static Responder ownSheet([](LocalServer& server) {
    server.on<CMSG_GET_MYSELF_EXTRA_ATTRIBUTE>([&](auto&) {
        constexpr int kMoreMarches = 111, kMoreGuests = 304, kEmbassy = 25;
        const auto& rules = CGlobalConfig::singleton();
        const auto& functions = CBuildingFunctionConfig::singleton();
        CMSG_SYN_MYSELF_EXTRA_ATTRIBUTE sheet{
            .detailValue3 = server.has(kAttrPower),
            .detailValue4 = uint32_t(server.has(kAttrVigour)),
            .detailValue5 = server.has(kAttrKills)};
        const auto write = [&sheet](size_t number, int64_t value) {
            constexpr size_t kFirst = 6; // the number of the first value
            sheet.detailValues.at(number - kFirst) = uint32_t(value);
        };
        const auto* embassy = functions.getEmbassyFunction(kEmbassy, levelOf(cityOf(server), kEmbassy));
        auto effects = allEffects(server);
        write(6, rules.getQueueCount() + effects[kMoreMarches]);
        write(11, largestArmy(server));
        write(12, heroesInOwnRally(server));
        write(13, rules.attack_army.DefendNum + effects[kMoreGuests] + (embassy ? embassy->defend_count : 0));
        write(22, recruitsAtOnce(server));
        write(29, bedsOf(server));
        write(34, bonusOfGuests(server));
        write(
            62,
            powerOfBuildings(server) + powerOfSciences(server) + powerOfPieces(server) +
                powerOfChildren(server));
        for (const Line& line : kLines)
            write(line.value, effects[line.effect]);
        for (int resource = kAttrFood; resource <= kAttrSilver; ++resource) {
            const int place = resource - kAttrFood;
            write(size_t(14 + place), grownInAnHour(server, resource));
            write(size_t(kFirstField + place), effects[kAllProduction] + effects[kAllProduction + place + 1]);
        }
        server.push(sheet);
    });
});
