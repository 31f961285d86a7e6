// A question may stay open until its answer would bring the player nothing: then it costs nothing, and he hears why.
#include "LocalServer/County.h"
#include "LocalServer/Lord/Bag.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Empire/KingdomChanges.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/Lord/LogicSkin.h"
#include "Logic/Map/LogicAnubis.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Wars/DominionActionMsg.h"
#include "Tests/Logic/AtHome.h"

// Each case buys the same thing twice: first while it is of use, which must cost something, then
// after the world has changed, which must cost nothing and give exactly one tip.
TEST_F(AtHome, WhatWouldBringNothingCostsNothing)
{
    constexpr int kGuardian = 10703; // the item that calls one
    auto& prison = LogicLordPrison::singleton();
    const uint64_t self = GetMainPlayer()->getQoxID();
    const int64_t captive = County::kGrumbold.id;
    // The king's id and his name travel in two messages, and both must tell of the same man. For
    // the player's own name the id is his too, for another name it is 1.
    const auto crown = [&](const std::string& king) {
        const bool isHe = king == GetMainPlayer()->getName();
        server.push(CMSG_SYNC_KING_INFO{.kingPlayerId = isHe ? int64_t(self) : 1});
        server.push(CMSG_SYNC_SERVER_INFO_LIST{.servers = {{.serverId = 1, .kingName = king}}});
    };
    const auto crownHim = [&] { crown(GetMainPlayer()->getName()); };
    const auto nothing = [] {};
    const struct {
        const char* name;
        std::function<void()> before, buy, meanwhile;
        const char* why;
    } cases[] = {
        {"words that stand there already", nothing, [&] { skins().requestChangeSignature(self, "Soup!"); },
         nothing, "city_signature_same"},
        {"words for a captive who has left", nothing,
         [&] { skins().requestChangeSignature(uint64_t(captive), "Soup!"); },
         [&] { prison.requestRelease(captive); }, "city_signature_5"},
        {"a banner that was hoisted a moment ago", crownHim, [&] { requestKingdomBanner(3); }, crownHim,
         "serverlist_cname_money_3"},
        {"a name for another king's land", crownHim, [&] { requestKingdomName("Mill"); },
         [&] { crown("Pike"); }, "serverlist_not_king"},
        {"a guardian whom nobody can attack", [&] { addItems(server, kGuardian, 2); },
         [&] { LogicAnubis::singleton().requestUseAnubisItem(kGuardian, 640, 640); },
         [] { LeagueDataManager::singleton().doExit(); }, "war_tips_text1"},
    };
    // The guardian is paid for with an item, the other things with gold, so both go into one
    // number. Only differences of it are compared, so the mixed units do no harm.
    const auto wealth = [] {
        return GetMainPlayer()->getValue(kAttrGold) + ItemManager::singleton().getItemCount(kGuardian);
    };
    for (const auto& c : cases) {
        // Returns what the purchase took: 900 before and 400 after give 500. The first run lets
        // the change reach the player before his wealth is measured, or items that it adds would
        // hide the price.
        const auto pay = [&](const std::function<void()>& first) {
            first();
            run(1);
            const int64_t before = wealth();
            tips.clear();
            c.buy();
            run(1);
            return before - wealth();
        };
        // The order matters: the first purchase leaves "Soup!" standing, and that is what makes
        // the same words useless the second time.
        EXPECT_GT(pay(c.before), 0) << c.name;
        EXPECT_EQ(pay(c.meanwhile), 0) << c.name;
        EXPECT_EQ(tips, std::vector<std::string>{c.why}) << c.name;
    }
}

// The piece keeps its equipId while its configId changes with each forging, so every round asks
// for the present configId and builds the recipe from that.
TEST_F(AtHome, APieceThatAwakesAgainIsAnother)
{
    constexpr int kLordLevel = 60;
    const auto& equipment = LogicLordEquipment::singleton();
    const auto all = equipment.GetAllEquipments();
    const auto found = std::ranges::find_if(
        all, [&](const auto& piece) { return equipment.isEquipEnableWakeUp(piece.equipId); });
    ASSERT_NE(found, all.end());
    for (int time = 0; time < 4; ++time) {
        const int before = equipment.FindEquipment(found->equipId)->configId;
        const auto recipe =
            equipment.getRecipe(LogicLordEquipment::GetHonourForgeEquipID(before), found->equipId);
        // Materials and steel are handed over as this round's recipe counts them, and the run
        // brings them to the player before he asks for the forging.
        for (const auto& material : recipe.materials)
            addItems(server, int(material.id), int(material.count));
        server.earn(kAttrSteel, recipe.steel);
        run(1);
        GetMainPlayer()->setValue(kAttrLordLevel, kLordLevel);
        ASSERT_TRUE(equipment.requestGoldForge(recipe));
        run(1);
        EXPECT_NE(equipment.FindEquipment(found->equipId)->configId, before) << time;
    }
}
