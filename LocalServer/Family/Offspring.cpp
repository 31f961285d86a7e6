/*
 * Makes up the children of other people on demand instead of storing them. childOf takes the sex
 * opposite to the partner's and derives id, portrait and name from the parent's id, so the same
 * parent and partner lead to the same child while the tables stay as they are. parents supplies
 * the ids that can be passed on to it.
 */
#include "LocalServer/Family/Offspring.h"

#include "Config/Xml/Posterity.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"

namespace {
struct Names {
    const County::Resident& parent;
    const char *son, *daughter;
};
constexpr Names kKnown[] = {
    {County::kNettle, "Thistle", "Clover"}, {County::kButtons, "Patch", "Ruffle"},
    {County::kMarrow, "Barley", "Parsley"}, {County::kPike, "Perch", "Minnow"},
    {County::kTansy, "Left", "Right"},      {County::kDozewell, "Nap", "Drowsy"},
    {County::kFinch, "Robin", "Lark"},      {County::kGrumbold, "Grumbold Two", "Sniff"}};

std::string nameOfChild(uint64_t parent, bool son)
{
    for (const Names& names : kKnown)
        if (uint64_t(names.parent.id) == parent) return son ? names.son : names.daughter;
    // The remainder picks a fixed name: with 50 names, parent 123 gets index 23. A missing or
    // empty list gives an empty name, and testing count first avoids a division by zero.
    const auto* names = Posterity_nameXml::singleton().getHeadByKey(son ? 1 : 2);
    const size_t count = names ? names->getDataArr().size() : 0;
    return count ? names->getDataArr()[parent % count]->Name : "";
}
} // namespace

bool isSon(int head)
{
    const auto* looks = Posterity_avatarXml::singleton().getCellByKey(head);
    return looks && looks->Gender == 1;
}

MarryRequestInfo childOf(LocalServer& server, uint64_t parent, const ChildInfo& partner)
{
    // A head that isn't in the table is no son, so its partner is one. Parent 41 has either son
    // 411 with head 3 or daughter 410 with head 4.
    const bool son = !isSon(partner.headId);
    MarryRequestInfo child{
        .playerId = parent,
        .childId = parent * 10 + son,
        .headId = uint8_t((son ? 1 : 2) + parent % 2 * 2), // neighbours differ
        .childName = nameOfChild(parent, son),
        .officeLevel = partner.officeLevel};
    asResident(server, parent, [&](const County::Resident& who) {
        child.playerName = who.name;
        child.leagueName = who.league.shortName;
    });
    return child;
}

std::vector<uint64_t> parents(LocalServer& server, Among where)
{
    std::vector<uint64_t> found;
    if (where == Among::County)
        for (const Names& names : kKnown)
            found.push_back(uint64_t(names.parent.id));
    else
        for (const auto& [member, rank] : ownLeague(server).ranks)
            if (rank > kApplicant && int64_t(member) != server.playerId) found.push_back(member);
    return found;
}
