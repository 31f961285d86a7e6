/*
 * Checks that the rows of a second set of configuration tables refer to rows that exist, after a
 * static initializer has handed their types to addSampleTables. The tests walk soldiers and the
 * battles they fight in, wives with their dates and endings, and events with their packs and
 * rewards, passing each reference to the helpers of the SampleLinks fixture. Some ids are built
 * from parts, and the tests check that make-up as well, since lookups elsewhere divide the ids to
 * find a group. The last test differs: it reads the XML files directly and searches them for
 * references to guides.
 */
#include "Config/Battle.h"
#include "Config/Building.h"
#include "Config/City.h"
#include "Config/Client.h"
#include "Config/Dominion.h"
#include "Config/Hero.h"
#include "Config/Model.h"
#include "Config/Xml/CitySkin.h"
#include "Config/Xml/EmperorWar.h"
#include "Config/Xml/FlipCard.h"
#include "Config/Xml/GiftPack.h"
#include "Config/Xml/LuckyWheel.h"
#include "Config/Xml/Quiz.h"
#include "Config/Xml/Recharge.h"
#include "Config/Xml/Retrieve.h"
#include "Config/Xml/Rush.h"
#include "Config/Xml/ScienceGrow.h"
#include "Config/Xml/SecretBoss.h"
#include "Config/Xml/Server.h"
#include "Config/Xml/Soldier.h"
#include "Config/Xml/Solomon.h"
#include "Config/Xml/Soul.h"
#include "Config/Xml/SpecialEvent.h"
#include "Config/Xml/Strategy.h"
#include "Config/Xml/Trade.h"
#include "Config/Xml/Unlock.h"
#include "Config/Xml/Village.h"
#include "Config/Xml/WeeklyCalendar.h"
#include "Config/Xml/WeeklyPass.h"
#include "Config/Xml/Wife.h"
#include "Config/Xml/WishMaster.h"
#include "Config/Xml/WorldBoss.h"
#include "Tests/Config/SampleLinks.h"

// Like the one below, this specialization must come before the first use that would instantiate
// the template for its type, so both stay above the call that lists the tables.
template <>
inline constexpr const char* kOthersIn<SoulXml> = " Icon2 Power ";
template <>
inline constexpr const char* kOthersIn<World_champion_event_cityXml> = " CanAttack OpenTime ";

// Runs during static initialization, so the tables are added before main can start a test. The
// bool is there only to hold the result of the call.
static const bool addedQToW = addSampleTables<
    Question_baseXml, Question_rewardXml, Question_taskXml, Recharge_accumulation_rewardXml, Recharge_giftXml,
    Recharge_pointXml, Recharge_rewardXml, Retrieve_baseXml, Rush_eventXml, Rush_event_rewardXml,
    Rush_event_scoreXml, Secret_bossXml, Server_merge_resXml, Server_merge_rewardXml, Server_merge_timeXml,
    Server_whitelistXml, Shop_giftXml, SoldierActXml, SoldiersXml, Soldiers_pveXml, Soldiers_recruitXml,
    Soldiers_skillXml, SolomonXml, Solomon_positionXml, Solomon_randomXml, SoulXml, Soul_costXml,
    Special_eventXml, Special_globalXml, StrategyXml, Tech_grow_lvXml, Tech_grow_typeXml, TradepricesXml,
    Treasure_cardXml, Treasure_card_ShuffleXml, Treasure_card_dropXml, Treasure_card_probabilityXml,
    Treasure_card_refreshXml, Treasure_card_skinXml, Trigger_giftXml, Unlock_lvXml, UserDefinedCityXml,
    VillageXml, Village_event_1Xml, Village_event_2Xml, Village_rewardXml, Vip_rewardXml, Weekly_calendarXml,
    Weekly_passXml, Weekly_pass_getXml, Weekly_pass_lvXml, Weekly_pass_rewardXml, Wheel_of_giftXml,
    Wheel_of_gift_cycleXml, WifeXml, Wife_achievementXml, Wife_appointmentXml, Wife_appointment_baseXml,
    Wife_dailyXml, Wife_dialogueXml, Wife_gameXml, Wife_game_refreshXml, Wife_photoXml, Wife_resultXml,
    Wife_scheduleXml, Wife_shootXml, Wife_touchXml, Wife_touch_dialogueXml, Wife_wardrobeXml, WishXml,
    World_bossXml, World_boss_rewardXml, World_boss_setXml, World_champion_eventXml,
    World_champion_event_cityXml, World_champion_event_forceXml, World_champion_event_l_rewardXml,
    World_champion_event_leaderXml, World_champion_event_ruleXml, World_champion_event_s_rewardXml,
    World_champion_event_scoreXml, World_champion_event_t_rewardXml, World_champion_p_titleXml,
    World_champion_powerXml, World_champion_s_titleXml, World_champion_titleXml>();

namespace {

// Separates these tests by suite name from others that share the helpers and even a test name,
// such as EventsAgree.
class QToW : public SampleLinks {};

bool hasItem(int pack, int item) // in each of its small gifts
{
    constexpr int kItem = 2;
    const auto* sold = CPackageShopConfig::singleton().getInfo(pack);
    // An unknown pack gives false. A pack that lists no small gifts gives true, because all_of
    // holds for an empty range. Otherwise one small gift without the item is enough to fail the
    // whole pack.
    return sold && std::ranges::all_of(sold->smallGifts, [=](const GiftPackConfig& gift) {
               return std::ranges::any_of(gift.rewards, [=](const GiftPackRewardItem& reward) {
                   return reward.rewardType == kItem && reward.rewardId == item;
               });
           });
}

} // namespace

// Proves first how soldier ids are made up, then follows heroes, strategies, bosses, villages and
// souls to the soldiers, units and effects they name.
TEST_F(QToW, SoldiersAndTheirBattlesAgree)
{
    const auto& soldiers = SoldiersXml::singleton();
    const auto& units = Soldiers_pveXml::singleton();
    for (const auto* kind : soldiers.getDataArr()) {
        agree(CBuildingAreaConfig::singleton().getBuildVec(kind->BuildID), "barracks", kind->BuildID);
        // Levels must start at 1 and rise by one in the order of the rows, so a gap, a repeat or a
        // swapped pair fails at the next comparison.
        int level = 0;
        for (const auto* soldier : kind->getDataArr()) {
            EXPECT_EQ(soldier->LV, ++level);
            // Level 3 of kind 2 must have the id 2 * 1000 + 3 = 2003. Code that divides a
            // soldier's id by 1000 to get its kind relies on this.
            EXPECT_EQ(soldier->ArmID, kind->ID * 1000 + level);
            agree(CModelConfig::singleton().getSoldierInfo(soldier->MapModelID), "model", soldier->ArmID);
            // Actions are found by model and by name, so a soldier with a new model needs rows for
            // these four names.
            for (const char* action : {"idle", "run", "attack", "die"})
                agree(
                    SoldierActXml::singleton().getCellByKey(soldier->MapModelID, action), action,
                    soldier->ArmID);
            for (int skill : soldier->Skill)
                agree(Soldiers_skillXml::singleton().getCellByKey(skill), "skill", soldier->ArmID);
        }
    }
    // Each kind a hero lists must exist, not just the first one, which is the one compared with
    // the troops of villages below.
    for (const auto& [id, hero] : HeroConfig::singleton().rows)
        for (int arms : hero.arms)
            agree(soldiers.getHeadByKey(arms), "soldiers of hero", id);

    // Units are grouped by hundreds: 1203 is found under 12 and then 1203. The id doubles as the
    // number shown when the check fails.
    const auto unit = [&](int id, const char* where) { agree(units.getCellByKey(id / 100, id), where, id); };
    for (const auto* strategy : StrategyXml::singleton().getDataArr())
        for (const auto* level : strategy->getDataArr()) {
            effects(level->strategy_skill, "in strategy");
            // An ArmpveID of 0 means that the level of the strategy brings no unit.
            if (level->ArmpveID) unit(level->ArmpveID, "in strategy");
        }
    for (const auto* stage : World_boss_setXml::singleton().getDataArr()) {
        // The lines below read element 0, so an empty list has to end the test here.
        ASSERT_FALSE(stage->Monster.empty());
        unit(stage->Monster[0].unit, "world boss");
        // The boss's skill is the key of a strategy, and having its first level is enough for this
        // check.
        agree(StrategyXml::singleton().getCellByKey(stage->Monster[0].skill, 1), "its skill", stage->ID);
    }
    for (const auto* village : VillageXml::singleton().getDataArr()) {
        const int id = village->village_id;
        agree(CClientBuildingConfigManager::singleton().getInfo(village->build_id, 1), "village", id);
        const auto* kinds = CBuildingAreaConfig::singleton().getBuildVec(id);
        // The village's id is also the key of its building area. The area must be known and must
        // list the village's building among those allowed there.
        agree(kinds && std::ranges::count(*kinds, village->build_id), "place of village", id);
        // Only the row with the second key 30 is looked up, so this does not show that rows with
        // other keys are present.
        agree(Village_rewardXml::singleton().getCellByKey(id, 30), "income of village", id);
        items(village->Reward1, "in village");
        for (const auto& troop : village->Monster) {
            const auto* hero = HeroConfig::singleton().getHeroCfgInfoByID(troop.heroId);
            ASSERT_TRUE(hero && !hero->arms.empty()) << id;
            // The hero must lead soldiers of his first kind: soldier 2003 needs a hero whose first
            // entry is 2003 / 1000 = 2.
            EXPECT_EQ(hero->arms[0], troop.soldierId / 1000) << id;
            agree(soldiers.getCellByKey(troop.soldierId / 1000, troop.soldierId), "troop of village", id);
        }
        for (const auto& trap : village->Trap)
            unit(trap.soldierId, "in village");
    }
    for (const auto* soul : SoulXml::singleton().getDataArr()) {
        item(soul->SoulId, "soul");
        for (const auto* level : soul->getDataArr())
            effects(level->BuffId, "in soul");
    }
}

// Checks for each wife her gifts, levels, talks and places to touch, and then follows her dates
// line by line to their endings.
TEST_F(QToW, WivesAgree)
{
    for (const auto* wife : WifeXml::singleton().getDataArr()) {
        const int id = wife->ID;
        items(wife->Item, "gift for a wife");
        for (const auto* level : wife->getDataArr()) {
            EXPECT_GE(level->BuffEffect.size(), 2u); // the list of levels shows two
            effects(level->BuffEffect, "in wife");
            items(level->Reward, "in wife");
        }
        agree(Wife_dialogueXml::singleton().getHeadByKey(id), "questions of wife", id);
        // This row and the suit below are single probes, the evening with number 4 and the suit
        // with number 1; other numbers are not checked.
        agree(Wife_scheduleXml::singleton().getCellByKey(id, 4), "evening of wife", id);
        agree(Wife_wardrobeXml::singleton().getCellByKey(id, 1), "suit of wife", id);
        // A wife needs a row for each of the six places, as the spoken lines are read from it
        // right after the ASSERT.
        for (int place = 1; place <= 6; ++place) {
            const auto* touch = Wife_touchXml::singleton().getCellByKey(id, place);
            ASSERT_TRUE(touch) << id;
            for (int line : touch->Dialogue_ID)
                agree(Wife_touch_dialogueXml::singleton().getCellByKey(line), "line of wife", id, line);
        }
        const auto* dates = Wife_appointment_baseXml::singleton().getHeadByKey(id);
        ASSERT_TRUE(dates) << id;
        for (const auto* date : dates->getDataArr())
            for (const int answer : {1, 2}) { // each leads to an ending that belongs to the date
                // Builds the id of the first line after an answer: date 12 with answer 2 starts at
                // 12 * 1000 + 2 * 100 + 1 = 12201.
                int line = date->Appointment_ID * 1000 + answer * 100 + 1;
                const auto& lines = Wife_appointmentXml::singleton();
                // Follows the lines by consecutive ids up to the first of type 5, which carries
                // the ending. A missing id stops the walk too, so it cannot run on forever, and
                // the ASSERT below then reports the id where the talk broke off.
                while (lines.getCellByKey(line) && lines.getCellByKey(line)->type != 5)
                    ++line;
                ASSERT_TRUE(lines.getCellByKey(line)) << line;
                const int ending = lines.getCellByKey(line)->Result;
                agree(Wife_resultXml::singleton().getCellByKey(ending), "ending of date", line, ending);
                // The ending's id is made from the date and the answer, so date 12 with answer 2
                // must end in 12 * 10 + 2 = 122. This catches an ending that exists but belongs to
                // another date.
                EXPECT_EQ(ending, date->Appointment_ID * 10 + answer);
            }
    }
    for (const auto* ending : Wife_resultXml::singleton().getDataArr())
        effects(ending->EffectID, "in wife_result");
    for (const auto* album : Wife_photoXml::singleton().getDataArr())
        for (const auto* photo : album->getDataArr())
            agree(
                WifeXml::singleton().getHeadByKey(photo->Wife) &&
                    Wife_resultXml::singleton().getCellByKey(photo->Get),
                "photo", album->ID);
    // Only the first row of each of the six games is required here.
    for (int game = 1; game <= 6; ++game)
        agree(Wife_gameXml::singleton().getCellByKey(game, 1), "game", game);
}

// Follows the wheel, the weekly pass, the exams and the races to their parts, then checks that the
// remaining tables name existing events, effects, products and packs.
TEST_F(QToW, EventsAgree)
{
    for (const auto* wheel : Wheel_of_giftXml::singleton().getDataArr())
        for (const auto& entry : wheel->Rounds) {
            const auto* round = Wheel_of_gift_cycleXml::singleton().getHeadByKey(entry.round);
            ASSERT_TRUE(round) << entry.round;
            agree(CClientDropConfig::singleton().getDropBoxInfo(round->Drop), "drop of wheel", round->Drop);
            item(round->CostItem1.id, "cost of wheel");
            for (int id : round->PackID) {
                pack(id, "pack of wheel");
                // The pack offered beside the wheel must contain the item a turn costs, and in
                // each of its small gifts; otherwise a player could buy one and still be unable to
                // turn.
                agree(hasItem(id, round->CostItem1.id), "turns in pack", id);
            }
            for (const auto* box : round->getDataArr())
                items(box->Reward, "in wheel");
        }
    for (const auto* pass : Weekly_passXml::singleton().getDataArr()) {
        item(pass->Item, "of weekly pass");
        for (const auto& entry : pass->Package)
            pack(entry.category, "of weekly pass");
        // Experience is keyed from 0 and rewards from 1. With a cap of 3 the loop needs the
        // experience rows 0, 1 and 2 and the reward rows 1, 2 and 3.
        for (int level = 0; level < pass->LevelCap; ++level) {
            agree(Weekly_pass_lvXml::singleton().getCellByKey(pass->LevelExp, level), "pass level", level);
            agree(
                Weekly_pass_rewardXml::singleton().getCellByKey(pass->RewardID, level + 1), "reward",
                level + 1);
        }
        for (int source : pass->ItemGet)
            agree(Weekly_pass_getXml::singleton().getCellByKey(source), "source of pass item", source);
    }
    for (const auto* exam : Question_rewardXml::singleton().getDataArr()) {
        const auto* set = Question_taskXml::singleton().getHeadByKey(exam->questionID);
        // An exam may have more questions to draw on than it asks, but not fewer. The cast keeps
        // the comparison between signed numbers.
        agree(set && int(set->getDataArr().size()) >= exam->maxtask, "questions of exam", exam->ID);
    }
    for (const auto* race : Rush_eventXml::singleton().getDataArr()) {
        event(race->ActivityStaticId, "rush event");
        agree(Rush_event_rewardXml::singleton().getHeadByKey(race->Reward), "rewards of race", race->Id);
    }
    for (const auto* entry : Weekly_calendarXml::singleton().getDataArr()) {
        event(entry->ActivityID, "in calendar");
        for (int id : entry->Reward_Show)
            item(id, "in calendar");
    }
    // These four tables are read at one fixed row each, which is dereferenced at once and so must
    // be present.
    event(Question_baseXml::singleton().getCellByKey(1)->ActivityID, "quiz");
    event(World_bossXml::singleton().getCellByIndex(0)->ActivityID, "world boss");
    event(World_champion_eventXml::singleton().getCellByIndex(0)->ActivityId, "emperor war");
    event(Recharge_accumulation_rewardXml::singleton().getHeadByIndex(0)->ActivityID, "recharge");

    for (const auto* city : World_champion_event_cityXml::singleton().getDataArr())
        agree(
            World_champion_event_scoreXml::singleton().getCellByKey(28, city->Lv), "score of city", city->ID);
    for (const auto* title : World_champion_p_titleXml::singleton().getDataArr())
        effects(title->EffectID, "in title");
    for (const auto* title : World_champion_s_titleXml::singleton().getDataArr())
        effects(title->EffectID, "in server title");
    for (const auto* tier : Recharge_pointXml::singleton().getDataArr())
        product(tier->Code, "in recharge_point");
    for (const auto* day : Recharge_rewardXml::singleton().getDataArr())
        for (int id : day->ValueNumText)
            product(id, "in recharge_reward");
    for (const auto* stage : Tech_grow_typeXml::singleton().getDataArr())
        pack(stage->PackID, "in tech_grow_type");
    for (const auto* offer : Trigger_giftXml::singleton().getDataArr())
        pack(offer->gift_id, "in trigger_gift");
    // The amount that opens the box, taken from the first group. Each small gift sold must be
    // worth at least this much, so that buying any one of them is enough.
    const float aDay = Recharge_accumulation_rewardXml::singleton().getHeadByIndex(0)->ServerRechargeNum;
    for (const auto& row : CPackageShopConfig::singleton().getAllConfig())
        for (const auto& gift : row.smallGifts) {
            const auto* value = Shop_giftXml::singleton().getCellByKey(gift.smallGiftId);
            agree(value, "value of gift", gift.smallGiftId);
            // The value is tested again because the code goes on after a missing row; such a gift
            // fails both checks.
            agree(value && float(value->Power) >= aDay, "box for any gift", gift.smallGiftId);
        }
    for (int level = 1; level <= 10; ++level)
        agree(UserDefinedCityXml::singleton().getCellByKey(level), "look of castle", level);
}

// Uses the shared fixture itself because the search is not tied to one set of tables but covers
// the sample files under xml/.
TEST_F(SampleLinks, EveryGuideOfATaskExists)
{
    const table::XmlFile script("xml/task_guide.xml");
    // Starts with 0, so that a task without a guide passes the same test as the others.
    std::set<int> guides = {0}; // none
    for (const auto* guide : table::children(script.root(), "Guide"))
        guides.insert(table::number(guide, "id"));
    // The function calls itself for child elements. A lambda held in an auto variable could not
    // name itself in its own initializer, hence the std::function with its type written out.
    const std::function<void(const table::Element*, const std::string&)> check = [&](auto* element,
                                                                                     auto& file) {
        // One attribute may hold several ids parted by semicolons, and each of them must be known.
        for (const int id : table::numbers(table::text(element, "GuideID"), ';'))
            agree(guides.contains(id), "guide in " + file, id);
        const bool hasWay = file == "xml/plot_quest_new.xml" && table::number(element, "SkipType");
        // In the file of plot quests a task with a SkipType other than 0 must also have a guide.
        // Elsewhere hasWay is false, and the check passes.
        agree(!hasWay || table::number(element, "GuideID"), "Go of " + table::text(element, "TidName"));
        for (const auto* child : table::children(element))
            check(child, file);
    };
    // Only names that begin with xml/ are parsed. The temporary XmlFile lives until the end of the
    // full expression, so the root stays valid during the whole recursive walk.
    for (const auto& [file, text] : sampleFiles())
        if (file.starts_with("xml/")) check(table::XmlFile(file).root(), file);
}
