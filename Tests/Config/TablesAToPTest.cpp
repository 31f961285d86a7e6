/*
 * Checks that the rows of many configuration tables refer to rows that really exist elsewhere, and
 * that numbers which must fit together do. A static initializer first hands a list of table types
 * to addSampleTables; the tests then read the tables through their singletons and change nothing,
 * so they can run in any order. The checks go through agree, effects, item, event, pack and
 * product from the SampleLinks fixture, which take the value to check with a label that tells
 * where it came from. ASSERT is kept mostly for pointers that the next lines dereference. A last
 * test compares reward bands by their bounds instead of by lookups.
 */
#include "Config/Building.h"
#include "Config/Client.h"
#include "Config/Dominion.h"
#include "Config/Hero.h"
#include "Config/League.h"
#include "Config/Model.h"
#include "Config/Monster.h"
#include "Config/Xml/Accumulation.h"
#include "Config/Xml/Achievement.h"
#include "Config/Xml/Anniversary.h"
#include "Config/Xml/Battle.h"
#include "Config/Xml/Boss.h"
#include "Config/Xml/Camel.h"
#include "Config/Xml/Castle.h"
#include "Config/Xml/Championship.h"
#include "Config/Xml/Chat.h"
#include "Config/Xml/CitySkin.h"
#include "Config/Xml/DailyRecharge.h"
#include "Config/Xml/Dessert.h"
#include "Config/Xml/Dominion.h"
#include "Config/Xml/Era.h"
#include "Config/Xml/EventHub.h"
#include "Config/Xml/Friends.h"
#include "Config/Xml/GridMap.h"
#include "Config/Xml/Hero.h"
#include "Config/Xml/Invasion.h"
#include "Config/Xml/Item.h"
#include "Config/Xml/KingRoad.h"
#include "Config/Xml/KingdomWar.h"
#include "Config/Xml/Knight.h"
#include "Config/Xml/League.h"
#include "Config/Xml/Lord.h"
#include "Config/Xml/LordWar.h"
#include "Config/Xml/Lucky.h"
#include "Config/Xml/Mobilization.h"
#include "Config/Xml/MonthCard.h"
#include "Config/Xml/Novice.h"
#include "Config/Xml/Npc.h"
#include "Config/Xml/Operation.h"
#include "Config/Xml/Posterity.h"
#include "Config/Xml/PrevImage.h"
#include "Config/Xml/Pve.h"
#include "Config/Xml/Quest.h"
#include "Config/Xml/Shop.h"
#include "Config/Xml/Soldier.h"
#include "Config/Xml/Tracking.h"
#include "Config/Xml/Village.h"
#include "Config/Xml/WarDamage.h"
#include "Config/Xml/WeekCycle.h"
#include "Config/Xml/Wife.h"
#include "Config/Xml/WorldBoss.h"
#include "Config/Xml/WorldMap.h"
#include "Tests/Config/SampleLinks.h"

// An explicit specialization must be declared before the first use that would instantiate the
// template for the same type, so it stays above the addSampleTables call. The names are parted by
// spaces and the text also begins and ends with one; keep that form when adding a name.
template <>
inline constexpr const char* kOthersIn<Lord_war_event_cityXml> = " CanAttack OpenTime ";

// The bool only gives the call a place to run: it is initialized while the program starts, before
// main can launch the tests. The order of such initializers across source files is not fixed by
// the language, so this list must not count on another file's list being added already.
static const bool addedAToP = addSampleTables<
    Achievement_score_rewardXml, Achievement_titleXml, AchievementXml, Activity_knight_guild_rewardXml,
    Activity_knight_markXml, Activity_knight_monster_nameXml, Activity_knight_monsterXml,
    Activity_knight_number_rewardXml, Activity_knight_point_rewardXml, Activity_knight_rewardXml,
    Activity_knightXml, Activity_shopXml, Activity_switchXml, Alliance_buffXml, Alliance_iconXml,
    Alliance_territoryXml, Alliance_warehouseXml, Anniversary_donateXml, AnubisXml, Army_lossrewardXml,
    Army_lossXml, Battle_animationXml, Battle_testXml, Boss_baseXml, Boss_lvXml, Building_towerXml,
    Camel_shop_showXml, CamelXml, Castle_fundXml, Castle_gloryXml, Castle_up_rewardXml,
    Championship_bannerXml, Championship_baseXml, Championship_lvXml, Championship_packageXml,
    Championship_taskXml, Chat_boxXml, Chat_bubbleXml, Chat_faceXml, City_signatureXml, City_skin_sourceXml,
    City_skinXml, CityBigMapXml, ClientLoadResXml, Collect_energyXml, ComboXml, ConsumptionXml, Cycle_baseXml,
    Cycle_taskXml, Daily_guild_rewardXml, Daily_recharge_rewardXml, Daily_rechargeXml, Daily_shop_rewardXml,
    Daily_tasks_rewardXml, Daily_tasksXml, Dessert_make_dropXml, Dessert_make_refreshXml,
    Dessert_make_tasteXml, Dessert_makeXml, Dominion_baseXml, Dominion_rewardXml, DominiondefendbaseXml,
    DominiondefendrewardXml, DominiondefendXml, Drop_showXml, Ec_eventXml, EquipXml, EraXml, Fans_rewardXml,
    Fixed_accumulation_rankXml, Fixed_accumulation_rewardXml, FlagXml, Full_rechargeXml, GrouponXml,
    Hangup_rangeXml, Hangup_setXml, HangupXml, Hero_equipXml, Hero_source_typeXml, Imperial_baseXml,
    Imperial_shopXml, Imperial_taskXml, Invasion_timeXml, InvasionXml, Invite_rewardXml, Item_refiningXml,
    King_eventXml, King_pointXml, King_rank_stageXml, King_rewardXml, Kvk_eventXml, Kvk_pointXml, Kvk_rankXml,
    Kvk_rewardXml, League_chargeXml, League_event_rank_rewardXml, League_event_rewardXml,
    League_event_taskXml, League_eventXml, League_giftXml, League_recommendXml, Lord_Att_FilterXml,
    Lord_catchXml, Lord_DressupXml, Lord_effectXml, Lord_equipXml, Lord_gemXml, Lord_level_growXml,
    Lord_material_typeXml, Lord_materialXml, Lord_partsXml, Lord_skillXml, Lord_war_event_buffXml,
    Lord_war_event_cityXml, Lord_war_event_lord_rewardXml, Lord_war_event_mapXml, Lord_war_event_rewardXml,
    Lord_war_event_scoreXml, Lord_war_eventXml, Lord_war_targetXml, Lucky_giftXml, Lucky_lineXml,
    Lucky_shop_baseXml, Lucky_shop_newXml, Lucky_shopXml, Luxury_reward_newXml, Luxury_rewardXml,
    Map_blockXml, Map_hide_blockXml, Month_cardXml, Move_server_timeXml, Name_randomXml, NewMapEventImageXml,
    NewMapEventStoryXml, NewMapEventUnitXml, NewMapEventXml, NewMapModelXml, NewMapObjXml, NewMapPathXml,
    NewMapTroopIconXml, Novice_holy_monsterXml, Novice_map_buildingsXml, Novice_map_marchXml,
    Novice_map_monsterXml, Novice_map_sceneXml, Novice_rewardXml, Novice_world_trendXml, Npc_askXml,
    Npc_diaXml, OnlineXml, Operation_actionXml, Operation_markXml, Operation_pointXml, Operation_rankXml,
    Other_activityXml, Patrol_rewardXml, Place_itemXml, PlacementXml, Plot_quest_newXml, Point_baseXml,
    Point_shopXml, Posterity_avatarXml, Posterity_baseXml, Posterity_clientXml, Posterity_dialogueXml,
    Posterity_haremXml, Posterity_jazzXml, Posterity_libraryXml, Posterity_lvXml, Posterity_nameXml,
    Posterity_raiseXml, Posterity_stunt1Xml, Posterity_stunt2Xml, Posterity_taskXml, Power_tasksXml,
    PrevImageXml, PrivilegeXml, Pve_chapterXml, Pve_daily_rewardXml, Pve_power_upXml, Pve_shopXml>();

namespace {

// A fixture of its own gives these tests their own suite name, so EventsAgree can exist here and
// under another fixture too. The unnamed namespace keeps the class local to this source file.
class AToP : public SampleLinks {};

} // namespace

// Starts with the maps and the objects on them, then checks the battles that place troops and
// traps at positions on those maps, and ends with the monsters met outside of chapters.
TEST_F(AToP, BattlesAgree)
{
    const auto& objects = NewMapObjXml::singleton();
    const auto& kinds = NewMapModelXml::singleton();
    for (const auto* map : objects.getDataArr()) {
        // The type of a map is also its key in the path table, so a new map needs a row there as
        // well as its objects.
        agree(NewMapPathXml::singleton().getCellByKey(map->mapType), "map", map->mapType);
        for (const auto* object : map->getDataArr()) {
            // Areas have to be skipped before the lookup: they are not expected to have a kind,
            // and the ASSERT below would end the whole test at the first one.
            if (object->objType == 5) continue; // an area
            const auto* kind = kinds.getCellByKey(object->objType);
            ASSERT_TRUE(kind) << object->objType;
            // A ModeId of 0 means the kind has no battle model to look up.
            if (kind->ModeId)
                agree(CModelConfig::singleton().getBattleInfo(kind->ModeId), "model", kind->type);
        }
    }
    // Checks the troops of one battle against its map. The label and id serve only to tell which
    // battle failed. An ASSERT in a lambda returns from the lambda alone, so a bad hero skips the
    // remaining troops of this battle, but the test goes on with the next one.
    const auto defenders = [&](int map, const std::vector<BattleTroop>& troops, const char* where, int id) {
        EXPECT_FALSE(troops.empty()) << where << id;
        for (const auto& troop : troops) {
            const auto* place = objects.getCellByKey(map, troop.position);
            // A troop must stand on an object of type 4, and its position must be above 5. The
            // place is tested for null first, since the position may be missing from the map.
            agree(place && place->objType == 4 && troop.position > 5, where, id, troop.position);
            const auto* hero = HeroConfig::singleton().getHeroCfgInfoByID(troop.heroId);
            ASSERT_TRUE(hero && !hero->arms.empty()) << where << id;
            // A soldier's id holds its kind in the thousands: 3004 / 1000 gives 3. The troop must
            // be of the first kind its hero lists, which is why an empty list of arms is ruled out
            // just before.
            EXPECT_EQ(hero->arms[0], troop.soldierId / 1000) << where << id;
            // The table is keyed by kind and then by the full id, so soldier 3004 is found under
            // the keys 3 and 3004.
            agree(SoldiersXml::singleton().getCellByKey(troop.soldierId / 1000, troop.soldierId), where, id);
        }
    };
    // Unlike defenders, traps may be absent, and a trap may stand on an object of any type as long
    // as the position exists on the map.
    const auto buildings = [&](int map, const std::vector<BattleTrap>& traps, const char* where, int id) {
        for (const auto& trap : traps) {
            agree(objects.getCellByKey(map, trap.position), where, id, trap.position);
            // These units are grouped by hundreds, not by thousands as soldiers are: unit 1203 is
            // looked up under 1203 / 100 = 12 and then 1203.
            agree(Soldiers_pveXml::singleton().getCellByKey(trap.soldierId / 100, trap.soldierId), where, id);
        }
    };
    for (const auto* chapter : Pve_chapterXml::singleton().getDataArr()) {
        // Seven sections is a fixed rule here; a chapter with more or fewer fails even when each
        // of its sections is valid.
        EXPECT_EQ(chapter->getDataArr().size(), 7u);
        for (const auto* section : chapter->getDataArr()) {
            // Joins both numbers into one for the messages: section 5 of chapter 3 is reported as
            // 305. No lookup uses this number.
            const int id = chapter->ChapterID * 100 + section->SectionID;
            defenders(section->BattleMap, section->Monster, "section", id);
            buildings(section->BattleMap, section->Trap, "section", id);
            // A script is a group of rows, so finding its head is enough; the steps inside it are
            // not examined here.
            for (int script : section->EventId_List)
                agree(NewMapEventXml::singleton().getHeadByKey(script), "event of section", id, script);
        }
    }
    for (const auto* village : VillageXml::singleton().getDataArr()) {
        defenders(village->BattleMap, village->Monster, "village", village->village_id);
        buildings(village->BattleMap, village->Trap, "village", village->village_id);
    }
    // Only the first monster of a stage is placed on the map. Calling at() makes an empty list
    // throw instead of being read past its end.
    for (const auto* stage : World_boss_setXml::singleton().getDataArr())
        agree(objects.getCellByKey(stage->BattleMap, stage->Monster.at(0).object), "world boss", stage->ID);
    // Only the first group of the shop table is walked. Its places name a section by chapter and
    // section number, the same pair of keys that the chapter table uses.
    for (const auto* place : Pve_shopXml::singleton().getHeadByIndex(0)->getDataArr())
        agree(
            Pve_chapterXml::singleton().getCellByKey(place->ChapterID, place->SectionID), "place of shop",
            place->ID);
    for (const auto& [id, hero] : HeroConfig::singleton().rows)
        for (int source : hero.Source_type)
            agree(Hero_source_typeXml::singleton().getCellByKey(source), "source of hero", id, source);
    for (const auto* force : Activity_knight_monsterXml::singleton().getDataArr())
        for (const auto& troop : Activity_knight_monsterXml::getTroops(*force))
            agree(
                troop.heroes.empty() || Activity_knight_monster_nameXml::singleton().getCellByKey(troop.kind),
                "knight", force->MonsterID);
    for (const auto* invader : InvasionXml::singleton().getDataArr())
        agree(CModelConfig::singleton().getAlienInfo(invader->model), "invader", invader->ID);
    // The bosses are rows of the invasion table too, so the loop above has already checked the
    // model of each boss found here.
    for (const auto* type : AnubisXml::singleton().getDataArr())
        for (const auto* boss : type->getDataArr())
            agree(InvasionXml::singleton().getCellByKey(boss->ID), "boss of a league", boss->ID);
    for (const auto* monster : DominiondefendXml::singleton().getDataArr())
        agree(CMonsterConfig::singleton().rows.count(monster->model), "holy monster", monster->ID);
}

// Follows what strengthens a lord: equipment and the pieces it is forged from, gems, the tree of
// skills, the levels of castle glory, and the skins of the city.
TEST_F(AToP, LordsAgree)
{
    const auto& pieces = Lord_equipXml::singleton();
    for (const auto* piece : pieces.getDataArr()) {
        effects(piece->effects, "in lord_equip");
        // A consume_equip of 0 marks a piece that is not forged from another; any other value must
        // be the id of a piece in this same table.
        agree(!piece->consume_equip || pieces.getCellByKey(piece->consume_equip), "forged from", piece->id);
        bool worn = false;
        // The slots are searched one by one for the part the piece names, and one match is enough.
        // The comparison binds tighter than the assignment, so worn stays true once a slot has
        // matched.
        for (const auto* slot : Lord_partsXml::singleton().getDataArr())
            worn |= slot->parts == piece->parts;
        agree(worn, "slot of", piece->id);
        const auto* before = pieces.getCellByKey(piece->consume_equip);
        // Skips pieces that are forged from nothing, as well as those whose source is missing,
        // which the check above has already reported. From here on before can be dereferenced.
        if (!before) continue;
        // Forging has to change the effects; a piece with the same effects as its source would
        // give the player nothing for the work.
        agree(piece->effects != before->effects, "what the work brings to", piece->id);
        const int surprise = piece->extraRandomEffect;
        // Looks for another piece forged from the same source with a different random effect. If
        // piece 11 is forged from 10 with effect 501, some piece such as 12 must also come from 10
        // and carry, say, 502 or no random effect at all.
        const bool canChange = std::ranges::any_of(pieces.getDataArr(), [&](const auto* other) {
            return other->consume_equip == before->id && other->extraRandomEffect != surprise;
        });
        // A random effect counts as a chance only if the outcome can differ and the source does
        // not have that effect already. Pieces with 0 here have no random effect and are not
        // checked.
        if (surprise) agree(canChange && !std::ranges::count(before->effects, surprise), "chance", piece->id);
    }
    for (const auto* gem : Lord_gemXml::singleton().getDataArr()) {
        effects(gem->effects, "in lord_gem");
        // Gems refer to their material by type, while the message names the item, so look for the
        // item id when a check fails.
        agree(Lord_material_typeXml::singleton().getCellByKey(gem->material_id), "gem", gem->item_id);
    }
    // Counts the entries that name no earlier skill, to prove after the loop that the skills form
    // a tree with a single start.
    int roots = 0;
    const auto& skills = Lord_skillXml::singleton();
    for (const auto* skill : skills.getDataArr()) {
        // Level 1 holds the conditions for learning a skill, and the lines below dereference it
        // without another test.
        ASSERT_TRUE(skill->getCellByKey(1)) << skill->ID;
        // Skills of the types below 5 must state what comes before them. The starting skill meets
        // this as well, because its entry with skill 0 still makes the list non-empty.
        if (skill->LordSkillType < 5) agree(!skill->getCellByKey(1)->Previous.empty(), "skill", skill->ID);
        // Either the named skill exists at the named level, or the entry with skillId 0 counts as
        // a root. Both arms of a conditional must be void if one of them is, hence the cast around
        // the increment.
        for (const auto& before : skill->getCellByKey(1)->Previous)
            before.skillId ? agree(skills.getCellByKey(before.skillId, before.level), "skill", skill->ID)
                           : void(++roots);
        for (const auto* level : skill->getDataArr())
            effect(level->EffectID, "in lord_skill");
    }
    // With no root no skill could be learned first, and a second one would mean a branch that
    // hangs loose from the tree.
    EXPECT_EQ(roots, 1);
    // Only the group with key 1 is checked. An unlock_skill of 0 means the level opens no skill.
    for (const auto* level : Castle_gloryXml::singleton().getHeadByKey(1)->getDataArr()) {
        effects(level->effects, "in castle_glory");
        agree(!level->unlock_skill || skills.getHeadByKey(level->unlock_skill), "glory", level->Level);
    }
    for (const auto* filter : Lord_Att_FilterXml::singleton().getDataArr())
        effect(filter->Type * 100 + 1, "in Lord_Att_Filter");
    for (const auto* skin : City_skinXml::singleton().getDataArr()) {
        for (int source : skin->Source)
            agree(City_skin_sourceXml::singleton().getCellByKey(source), "source of skin", skin->Type);
        for (const auto* level : skin->getDataArr()) {
            // Both conditions are needed for the skip. A level without an item whose ID differs
            // from the skin's type still goes on to the checks of its buff and item.
            if (level->ID == skin->Type && !level->ItemID) continue; // a post gives it
            agree(CBuffConfig::singleton().getBuff(level->BuffID), "buff of skin", level->ID);
            item(level->ItemID, "city skin");
        }
    }
}

// Goes from offices to their levels and titles, then from the wives to the libraries of children,
// and from each child to its training.
TEST_F(AToP, ChildrenAgree)
{
    for (const auto* office : Posterity_jazzXml::singleton().getDataArr()) {
        agree(Posterity_lvXml::singleton().getHeadByKey(office->ID), "levels of office", office->ID);
        agree(office->getCellByKey(1) && office->getCellByKey(2), "titles of office", office->ID);
    }
    for (const auto* wife : WifeXml::singleton().getDataArr())
        for (const auto* level : wife->getDataArr()) {
            // Each level a wife can reach needs a row of its own here, found by wife and level.
            // Adding a level to a wife therefore means adding a row to this table too.
            const auto* row = Posterity_haremXml::singleton().getCellByKey(wife->ID, level->Level);
            ASSERT_TRUE(row) << wife->ID;
            agree(Posterity_libraryXml::singleton().getHeadByKey(row->LibraryID), "library", row->LibraryID);
        }
    // Walks the whole table of libraries, so those that no wife refers to are checked as well.
    for (const auto* library : Posterity_libraryXml::singleton().getDataArr())
        for (const auto* child : library->getDataArr()) {
            agree(
                Posterity_stunt1Xml::singleton().getHeadByKey(child->Stunt1ID), "training", child->Stunt1ID);
            // The buff id carries its group in the hundreds: 2103 is looked up under 2103 / 100 =
            // 21 and then 2103.
            for (int buff : child->Stunt2Rreview)
                agree(Posterity_stunt2Xml::singleton().getCellByKey(buff / 100, buff), "training", buff);
        }
}

// Checks that the events named by the tables exist, then the tasks, ranks, boxes, buffs and offers
// that hang on them.
TEST_F(AToP, EventsAgree)
{
    // Takes the first row at the top level of a table, for tables whose settings sit there. It
    // reads element 0 without a test, so the table must not be empty.
    const auto first = [](auto& table) { return table.getDataArr()[0]; };
    event(first(Activity_knightXml::singleton())->ActivityId, "knights");
    event(first(Dessert_makeXml::singleton())->ActivityID, "desserts");
    event(first(DominiondefendbaseXml::singleton())->ActivityID, "holy places");
    event(first(GrouponXml::singleton())->ActivityID, "group purchase");
    event(first(Imperial_baseXml::singleton())->ID, "king's road");
    event(first(Kvk_eventXml::singleton())->ActivityId, "expedition");
    event(first(League_eventXml::singleton())->ActivityId, "mobilization");
    event(first(Lord_war_eventXml::singleton())->ActivityId, "league war");
    // One row names two events, one for the war and one for the war with a buff, and both must
    // exist.
    event(first(Lord_war_eventXml::singleton())->ActivityIdNew, "league war with a buff");
    event(first(Lucky_lineXml::singleton())->ActivityID, "lucky line");
    event(first(Luxury_reward_newXml::singleton())->ActivityID, "seven days");
    event(first(Point_baseXml::singleton())->ActivityID, "point mall");
    const auto weeks = Cycle_baseXml::singleton().getDataArr();
    for (const auto* week : weeks) {
        event(week->ActivityID, "in cycle_base");
        // The two times of a week must add up to one full round of all the weeks, in seconds. With
        // 4 weeks that is 4 * 7 * 86400 = 2419200. Adding or removing a week therefore changes the
        // sum required of the other rows too.
        EXPECT_EQ(week->event_time + week->Cycle_Time, int(weeks.size()) * 7 * 86400) << week->ID;
    }
    for (const auto* chapter : EraXml::singleton().getDataArr())
        for (const auto* step : chapter->getDataArr())
            event(step->ID, "in era");
    for (const auto* shop : Imperial_shopXml::singleton().getDataArr())
        event(shop->ID, "in imperial_shop");

    for (const auto* war : King_eventXml::singleton().getDataArr()) {
        event(war->TypeId, "war of kings");
        // Counts the groups that belong to this war. A group's TypeId is the war's with one more
        // digit, so groups 341, 342 and 343 belong to war 34.
        const auto groups = [&](const auto& table) {
            return std::ranges::count_if(
                table.getDataArr(), [&](auto* group) { return group->TypeId / 10 == war->TypeId; });
        };
        EXPECT_EQ(groups(King_rank_stageXml::singleton()), 4); // one for the notice
        EXPECT_EQ(groups(King_rewardXml::singleton()), 3);
        // The list holds pointers to the three fields, so the stages are walked in one loop
        // without copying their tasks.
        for (const auto* tasks : {&war->stage1_action, &war->stage2_action, &war->stage3_action})
            for (int task : *tasks)
                agree(King_pointXml::singleton().getHeadByKey(task), "task of kings", task);
    }
    for (const auto* action : Operation_actionXml::singleton().getDataArr()) {
        // The event is found by ActivityID, but the boxes and ranks below are found by the
        // action's own ID; the two must not be mixed up.
        event(action->ActivityID, "in operation_action");
        agree(Operation_markXml::singleton().getHeadByKey(action->ID), "boxes of", action->ID);
        agree(Operation_rankXml::singleton().getHeadByKey(action->ID), "ranks of", action->ID);
        for (int points : action->PointType)
            agree(Operation_pointXml::singleton().getHeadByKey(points), "points of", action->ID, points);
    }
    // Only the first war lists its buffs here. Each warType must be found in two further tables,
    // one for the buff and one for the cities, so a new type needs rows in both.
    for (const auto& buff : first(Lord_war_eventXml::singleton())->BuffID) {
        agree(CBuffConfig::singleton().getBuff(buff.buffId), "buff of league war", buff.warType);
        agree(Lord_war_event_buffXml::singleton().getCellByKey(buff.warType), "league war", buff.warType);
        agree(Lord_war_event_cityXml::singleton().getHeadByKey(buff.warType), "cities of war", buff.warType);
    }
    for (const auto* war : Lord_war_event_cityXml::singleton().getDataArr())
        for (const auto* city : war->getDataArr()) {
            effect(city->EffectId.first, "of city");
            // The scores are looked up under the fixed first key 26 and then by the level of the
            // city, so cities of the same level share a score.
            agree(Lord_war_event_scoreXml::singleton().getCellByKey(26, city->Lv), "score of city", city->ID);
        }

    for (const auto* notices : // minutes
         {&first(Lord_war_eventXml::singleton())->NoticeTimeStart,
          &first(League_eventXml::singleton())->NoticeTimeStart})
        EXPECT_LE(std::ranges::max(*notices), 60);
    for (const auto* reward : Dominion_rewardXml::singleton().getDataArr())
        agree(CDominionConfig::singleton().getConfig(reward->ID), "dominion", reward->ID);

    // The first season is used for its shop and for its rounds, and each round must have a group
    // of levels.
    const auto* season = first(Championship_baseXml::singleton());
    agree(Imperial_shopXml::singleton().getHeadByKey(season->ShopID), "shop of championship", season->ShopID);
    for (const auto* round : season->getDataArr())
        agree(Championship_lvXml::singleton().getHeadByKey(round->Round), "levels of round", round->Round);
    for (const auto* offer : Championship_packageXml::singleton().getDataArr()) {
        agree(
            CPackageShopConfig::singleton().getPackageTypeIDBySmallID(unsigned(offer->ID)),
            "pack of championship", offer->ID);
        for (int frame : offer->ChatBox)
            agree(Chat_boxXml::singleton().getCellByKey(frame), "frame of pack", offer->ID);
    }
    for (const auto* offer : Daily_rechargeXml::singleton().getDataArr())
        agree(Daily_recharge_rewardXml::singleton().getHeadByKey(offer->Reward), "recharge", offer->Id);
    for (const auto* card : Month_cardXml::singleton().getDataArr()) {
        // The ID of the card is also the id of its pack, so the two have to be changed together.
        pack(card->ID, "month card");
        agree(CBuffConfig::singleton().getBuff(card->BuffID), "buff of card", card->ID);
        for (int id : card->Value)
            product(id, "in month_card");
    }
    for (const auto* box : Other_activityXml::singleton().getDataArr())
        agree(CClientDropConfig::singleton().getDropBoxInfo(box->Drop), "lucky box", box->Id);
    for (const auto* goods : Point_shopXml::singleton().getDataArr())
        agree(
            CItemShopConfig::singleton().getItemShopCfgInfoByID(goods->ExchangeBack), "goods",
            goods->Exchange);
    for (const auto* building : Alliance_territoryXml::singleton().getDataArr()) {
        // Icons are shared by a hundred ids: building 203 takes its icon from group 203 / 100 = 2.
        // The model is named by the building itself.
        agree(Alliance_iconXml::singleton().getHeadByKey(building->ID / 100), "building", building->ID);
        agree(CModelConfig::singleton().getAllianceBuildingInfo(building->Model), "model", building->ID);
    }
}

// Each band begins where the one before ended: with the rank after its last.
TEST_F(AToP, BandsOfRanksHaveNoGaps)
{
    // The second bound is the first rank after the band. The bands (1, 2), (2, 4) and (4, 11)
    // cover the ranks 1, 2 to 3 and 4 to 10, while next moves from 1 to 2, 4 and 11. If the last
    // began at 5, rank 4 would have no reward and the comparison with next would fail. The rows
    // must therefore stand in the order of their ranks.
    const auto follow = [](const char* where, const auto& bands, auto boundsOf) {
        int next = 1;
        for (const auto* band : bands) {
            const auto [first, end] = boundsOf(*band);
            EXPECT_EQ(first, next) << where;
            // Rejects a band without a single rank, which could otherwise follow the one before
            // without leaving a gap.
            EXPECT_GT(end, first) << where;
            next = end;
        }
        // If there were no bands, next would still be 1, so this catches an empty table that the
        // loop would pass over in silence.
        EXPECT_GT(next, 1) << where;
    };
    // Shared by the tables that call their bounds TopAward; a generic lambda fits their different
    // row types.
    const auto topAward = [](const auto& band) { return band.TopAward; };
    follow(
        "knights: leagues", Activity_knight_guild_rewardXml::singleton().getDataArr(),
        [](const auto& band) { return band.Guild_Rank; });
    follow(
        "knights: players", Activity_knight_point_rewardXml::singleton().getDataArr(),
        [](const auto& band) { return band.Point_Rank; });
    follow(
        "knights: waves", Activity_knight_number_rewardXml::singleton().getDataArr(),
        [](const auto& band) { return band.Rank; });
    follow("hunt", Wife_shootXml::singleton().getDataArr(), topAward);
    // Each type has its own ranking, so follow is called for each group and the ranks start at 1
    // again.
    for (const auto* type : Fixed_accumulation_rankXml::singleton().getDataArr())
        follow("accumulation", type->getDataArr(), [](const auto& band) {
            // The bounds are two separate fields here, joined into a pair for follow. End is thus
            // read like the others, as the rank after the last.
            return std::pair(band.Begin, band.End);
        });
    for (const auto* war : Lord_war_event_lord_rewardXml::singleton().getDataArr())
        follow("league war", war->getDataArr(), [](const auto& band) { return band.Level; });
    for (const auto* stage : King_rank_stageXml::singleton().getDataArr())
        follow("war of kings", stage->getDataArr(), topAward);
    for (const auto* stage : Kvk_rankXml::singleton().getDataArr())
        follow("expedition", stage->getDataArr(), topAward);
    for (const auto* type : Operation_rankXml::singleton().getDataArr())
        follow("operation", type->getDataArr(), topAward);
}
