#include "LocalServer/Map/Raids.h"

#include "Config/Xml/Soldier.h"
#include "LocalServer/City/Barracks.h"

std::vector<SMarchArmyInfo> garrisonOf(const County::Resident& who)
{
    const uint32_t castle = who.castle, soldiers = 40 * castle, rank = castle < 4 ? 1 : 2;
    const auto lead = [&](uint32_t hero, uint32_t armyType) {
        return SMarchArmyInfo{
            .heroId = hero,
            .heroQuality = 2,
            .heroLevel = castle,
            .soldierCount = soldiers,
            .soldierId = armyType * 1000 + rank,
            .soldierFull = soldiers};
    };
    return {lead(6, 1), lead(4, 4)};
}

double strengthOf(const SMarchArmyInfo& army)
{
    constexpr double kByALevel = 0.02; // that its hero makes it stronger
    const auto* row = SoldiersXml::singleton().getCellByKey(int(army.soldierId) / 1000, int(army.soldierId));
    return row ? double(row->Power) * army.soldierCount * (1 + kByALevel * army.heroLevel) : 0;
}

static Raid::Side sideOf(const std::vector<SMarchArmyInfo>& armies)
{
    Raid::Side side;
    for (const auto& army : armies)
        side.soldiers += army.soldierCount, side.strength += strengthOf(army);
    return side;
}

static double fallenShare(const Raid::Side& side, const Raid::Side& enemy)
{
    constexpr double kByAnEqual = 0.4, kMost = 0.9;
    return std::min(kMost, kByAnEqual * enemy.strength / std::max(1., side.strength));
}

Raid raidOf(LocalServer& server, const March& march, const County::Resident& who)
{
    Raid raid{sideOf(armiesOf(server, march.troops)), sideOf(garrisonOf(who)), march.troops};
    for (auto& [hero, soldiers] : raid.survivors)
        soldiers -= uint32_t(soldiers * fallenShare(raid.ours, raid.theirs));
    raid.theirs.wounded = int64_t(double(raid.theirs.soldiers) * fallenShare(raid.theirs, raid.ours));
    return raid;
}
