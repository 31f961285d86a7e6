/*
 * Loads the sample tables from damaged and doubled files, then checks that tables, texts, layouts
 * and source code agree with each other. Tables are registered before main() through
 * addSampleTables(), and the first test loads each of them many times from memoryFiles(), which
 * Sample fills anew from sampleFiles() for every test. Later tests compare ids between tables,
 * follow building levels to the castle they need, and search the sources for columns, text ids and
 * sounds. Those searches go by the plain text of the code, so they depend on how calls are
 * written.
 */
#include "Config/Activity.h"
#include "Config/Battle.h"
#include "Config/Buff.h"
#include "Config/Building.h"
#include "Config/City.h"
#include "Config/Client.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Hero.h"
#include "Config/Image.h"
#include "Config/Item.h"
#include "Config/League.h"
#include "Config/Lord.h"
#include "Config/Mail.h"
#include "Config/Map.h"
#include "Config/Model.h"
#include "Config/Monster.h"
#include "Config/Quest.h"
#include "Config/Research.h"
#include "Config/Shop.h"
#include "Config/Soul.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Config/Xml/Championship.h"
#include "Config/Xml/EmperorWar.h"
#include "Config/Xml/Lord.h"
#include "Config/Xml/Novice.h"
#include "Config/Xml/Soldier.h"
#include "Config/Xml/Unlock.h"
#include "Config/Xml/WeekCycle.h"
#include "Config/XmlFile.h"
#include "Engine/Layout/LayoutFile.h"
#include "Protocol/Map/MarchKinds.h"
#include "Tests/Config/SampleTables.h"
#include "Tests/Config/SeenText.h"
#include "Tests/Directories.h"

#include <tinyxml2.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <set>

// Lives inside a function because several test files register their tables while globals are being
// set up, and the order between files isn't fixed. A plain global might not exist yet when the
// first of them adds to it.
static std::vector<SampleTable>& sampleTables()
{
    static std::vector<SampleTable> tables;
    return tables;
}

// Returns a value only so that the call can initialise a constant at namespace scope and so run
// before main().
bool addSampleTables(const std::vector<SampleTable>& tables)
{
    sampleTables().insert(sampleTables().end(), tables.begin(), tables.end());
    return true;
}

// Binary, so that line ends reach the parser as they are on the disk.
static std::string read(const std::filesystem::path& file)
{
    std::ifstream in(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
}

// Reads the disk once and keeps the result for the whole run. Tests change only the copy that
// Sample makes of it, so damage done by one doesn't reach the next.
const std::map<std::string, std::string>& sampleFiles()
{
    static const auto files = [] {
        std::map<std::string, std::string> found;
        for (const char* folder : {"resource/xml", "resource/local"}) {
            for (const auto& entry :
                 std::filesystem::recursive_directory_iterator(kSampleDir + std::string(folder))) {
                if (!entry.is_regular_file()) continue;
                // Cuts off the sample directory, so kSampleDir must end right before "resource".
                // The next line also drops the 9 characters of "resource/": resource/xml/a.xml is
                // stored again as xml/a.xml.
                const std::string name = entry.path().string().substr(kSampleDir.size());
                found[name] = found[name.substr(9)] = read(entry.path());
            }
        }
        return found;
    }();
    return files;
}

namespace {

// The table's main file goes to the front, and the tests count on it: files[0] is the one that
// must give rows and that is named in messages. Side files follow it. Without row types these
// entries skip checkFile().
template <class T>
SampleTable table(std::vector<std::string> moreFiles = {})
{
    moreFiles.insert(moreFiles.begin(), T::file);
    return {moreFiles, &loadedRows<T>};
}

// Registers the tables that have no test file adding them by their row types. A table with side
// files lists them here, or the damage tests would leave those files alone.
const bool added = addSampleTables({
    table<BallisticActConfig>(),
    table<BannerInfoConfig>(),
    table<BattleTroopFacadeConfig>(),
    table<BoxConfig>(),
    table<CActivityIconConfig>(),
    table<CBuffConfig>(),
    table<CBuffEffect>(),
    table<CBuildingAreaConfig>(),
    table<CBuildingFunctionConfig>(),
    table<CBuildingLevelUpConfig>(),
    table<CCityHpConfig>(),
    table<CCityPlusConfig>(),
    table<CClientBuildingConfigManager>(),
    table<CClientBuildingOpearteConfig>(),
    table<CClientDropConfig>(),
    table<CClientGlobalConfig>({CClientGlobalConfig::iconFile, CClientGlobalConfig::messageFile}),
    table<CClientMapConfig>(),
    table<CComboConfig>(),
    table<CDailyTaskConfig>(),
    table<CDailyTaskRewardConfig>(),
    table<CDominionBuildingConfig>(),
    table<CDominionConfig>(
        {CDominionConfig::lordWarFile, CDominionConfig::championFile, CDominionConfig::profitFile}),
    table<CDominionNpcConfig>(),
    table<CDominionPlaceConfig>(),
    table<CEmojiConfig>(),
    table<CEquipConfig>(),
    table<CGiftPackConfig>(),
    table<CGlobalConfig>(),
    table<CHarborConfig>(),
    table<CHeroEquipConfig>(),
    table<CImagePathConfig>(),
    table<CItemShopConfig>(),
    table<CItemSpeedUpConfigManager>(),
    table<CLanguageConfig>(),
    table<CLeagueShopConfig>(),
    table<CLeagueTechConfig>({CLeagueTechConfig::donationFile}),
    table<CLordHeadConfig>(),
    table<CMailConfig>(),
    table<CModelConfig>(),
    table<CMonsterConfig>(),
    table<CPackageShopConfig>(),
    table<CRankConfig>(),
    table<CResourceConfig>(),
    table<CServerMapConfigManager>(),
    table<CSkillEffectConfig>(),
    table<CSoulChangePayConfig>(),
    table<CSpecialEventConfig>(),
    table<CSpecialStoreConfig>(),
    table<CSystemMailConfig>(),
    table<CTradeConfig>(),
    table<CTrapConfigManager>(),
    table<CUpRewardConfig>(),
    table<CUrlConfig>(),
    table<CValueCountConfig>(),
    table<CVipCfg>(),
    table<CWishingPoolConfig>(),
    table<DominionInfomationConfig>(),
    table<EffectConfigManager>(),
    table<HeroConfig>({HeroConfig::growFile}),
    table<HeroSkillConfig>(),
    table<ItemConfig>(),
    table<LeagueConfigManager>(),
    table<LoginServerConfig>(),
    table<Lord_orderXml>(),
    table<MapNeighbourConfig>(),
    table<NotifyConfig>(),
    table<QuestConfig>(),
    table<QueueConfig>(),
    table<ScienceConfig>(),
    table<SoulConfig>({SoulConfig::evolutionFile}),
    table<SpecialGlobalConfig>(),
    table<TextureAliasXml>(),
    table<WarDamageRecoupConfig>(),
});

// Collects names from e, the siblings after it and everything below them. The names are copies, so
// they outlive the document that they came from.
std::set<std::string> attributesOf(const tinyxml2::XMLElement* e)
{
    std::set<std::string> names;
    for (; e; e = e->NextSiblingElement()) {
        for (auto* a = e->FirstAttribute(); a; a = a->Next())
            names.insert(a->Name());
        names.merge(attributesOf(e->FirstChildElement()));
    }
    return names;
}

// Goes the same way as attributesOf() and touches only elements that already have the attribute;
// it adds none.
void change(tinyxml2::XMLElement* e, const char* attribute, const char* value) // null: removes it
{
    for (; e; e = e->NextSiblingElement()) {
        if (e->Attribute(attribute))
            value ? e->SetAttribute(attribute, value) : e->DeleteAttribute(attribute);
        change(e->FirstChildElement(), attribute, value);
    }
}

void doubleRows(tinyxml2::XMLElement* parent) // all elements on all levels come twice
{
    // Gathered before anything is inserted: the copies go to the end of the same parent, and a
    // walk over the living list would meet them again and not finish.
    std::vector<tinyxml2::XMLElement*> rows;
    for (auto* e = parent->FirstChildElement(); e; e = e->NextSiblingElement())
        rows.push_back(e);
    for (auto* e : rows) {
        // Children first, so that the copy below takes the doubled children along. One row with
        // one child becomes two rows with two children each.
        doubleRows(e);
        parent->InsertEndChild(e->DeepClone(parent->GetDocument()));
    }
}

// The first numbers of all columns made of an item and its count.
std::set<int> itemsIn(const char* file, const table::RowType& type)
{
    const table::XmlFile xml(file);
    std::set<int> found;
    for (const auto& column : type.columns) {
        // Columns are told apart by the function that describes their record: only those made of
        // ItemCount hold item ids.
        if (column.record != &table::RowTypeOf<ItemCount>::get) continue;
        for (auto* row : table::children(xml.root())) {
            // Visits the row itself and then its direct children, since the column may stand on
            // either.
            for (auto* e = row; e; e = e == row ? row->FirstChildElement() : e->NextSiblingElement())
                for (const auto& item : table::split(table::text(e, column.name), ';'))
                    if (const int id = table::numbers(item + ',', ',')[0]) found.insert(id);
        }
    }
    return found;
}

// What stands between commas up to the bracket that closes.
std::vector<std::string> argumentsFrom(const std::string& code, size_t at)
{
    std::vector<std::string> all = {""};
    bool isText = false;
    for (int depth = 0; at < code.size(); ++at) {
        const char c = code[at];
        // A quote behind a backslash belongs to the text and does not end it.
        if (c == '"' && code[at - 1] != '\\') isText = !isText;
        if (!isText && std::strchr("([{", c)) ++depth;
        if (!isText && std::strchr(")]}", c) && --depth < 0) break;
        if (c == ',' && !isText && !depth)
            all.emplace_back();
        else
            all.back() += c;
    }
    return all;
}

// Gives the highest number and not how many places there are, since a text with {3} alone still
// needs three values. It looks for 1 to 19.
size_t countPlaces(const std::string& text) // {3}: three
{
    size_t count = 0;
    for (size_t n = 1; n < 20; ++n)
        if (text.find('{' + std::to_string(n) + '}') != text.npos) count = n;
    return count;
}

std::string textOf(const tinyxml2::XMLDocument& document)
{
    tinyxml2::XMLPrinter printer;
    document.Print(&printer);
    return printer.CStr();
}

} // namespace

// Most of the damaged loads have no expected result: they pass when the table comes through them.
// Exact row counts are asked for only with an empty, a cut and an intact file.
TEST_F(Sample, EveryTableCopesWithWhatFilesMayHold)
{
    for (const auto& entry : sampleTables()) {
        const int rows = reload(entry);
        // A table without one place for its rows reports -1, which passes here and is left out of
        // the counts below.
        EXPECT_NE(rows, 0) << entry.files[0];
        if (entry.rows) checkFile(entry.files[0].c_str(), *entry.rows, entry.cells, entry.others);
        for (const auto& file : entry.files) {
            SCOPED_TRACE(file);
            // A copy, because with() overwrites the entry in memoryFiles().
            const std::string intact = memoryFiles()[file];
            ASSERT_NE(intact, "");
            const auto with = [&](const std::string& text) {
                memoryFiles()[file] = text;
                return reload(entry);
            };
            // Only the main file must bring the rows to 0; an empty side file may leave them
            // standing.
            if (file == entry.files[0] && rows > 0) {
                EXPECT_EQ(with(""), 0);
                // A file without its end must give no rows at all, rather than those before the
                // cut.
                EXPECT_EQ(with(intact.substr(0, intact.size() - 8)), 0); // cut off
            }
            tinyxml2::XMLDocument document;
            // The comma parses the document before its attributes are collected. The loop body
            // parses again and again into the same document, which is fine as the set holds its
            // own strings.
            for (const auto& attribute :
                 (document.Parse(intact.c_str()), attributesOf(document.RootElement()))) {
                // In turn: no attribute, an empty one, letters, a negative number, nothing but
                // separators, and a number too large for 32 bits. The cast gives the list one
                // type, as nullptr alone would not match the texts.
                for (const char* value : {(const char*) nullptr, "", "x", "-1", ";,;,:,", "99999999999"}) {
                    // Parsed anew each time, so that only one attribute is changed at once, though
                    // on every element that has it.
                    document.Parse(intact.c_str());
                    change(document.RootElement(), attribute.c_str(), value);
                    with(textOf(document));
                }
            }
            document.Parse(intact.c_str());
            // Repeated ids on every level, with the copies behind the originals.
            doubleRows(document.RootElement());
            with(textOf(document));
            // Puts the intact file back for the next round and shows that nothing of the damaged
            // loads remains in the table.
            EXPECT_EQ(with(intact), rows);
        }
    }
}

// Follows ids from table to table. The texts come first, because a missing one is noticed through
// s_told, which must still be empty after them.
TEST_F(Sample, MissingTextsAndTablesThatMustAgree)
{
    auto& texts = TextConfigManager::singleton();
    texts.initFromFile(TextConfigManager::Login, kEnglish);
    texts.initFromFile(TextConfigManager::Main, kEnglish);
    const auto& items = ItemConfig::singleton();
    const auto& shop = CItemShopConfig::singleton();
    const auto item = [&](int id, const char* where) { agree(items.getItemInofByID(id), where, id); };
    const auto effect = [&](int id, const char* where) {
        agree(CBuffEffect::singleton().getBuffEffectData(id), where, id);
    };
    const auto reward = [&](int kind, int id, const char* where) { // 1: an attribute, 2: an item
        if (kind == 7 || kind == 8) return; // multiplies the next draw; a face for the chat
        kind == 1 ? agree(CClientGlobalConfig::singleton().getUICommonIcon(id), where, id) : item(id, where);
    };

    // Every text id that a table names exists.
    for (const auto& [name, content] : sampleFiles()) {
        // The files are in the map under two names; this takes each of them once and leaves out
        // the texts themselves.
        if (!name.starts_with("resource/xml")) continue;
        // In TID="w_a;w_b" it finds both w_a and w_b, each up to the next quote or semicolon. A w_
        // in the middle of a word has another character before it and is passed over.
        for (size_t at = 0; (at = content.find("w_", at)) != content.npos; ++at)
            if (std::strchr("\";", content[at - 1])) // alone, or in a list
                texts.tryGetConfig(content.substr(at, content.find_first_of("\";", at) - at));
    }
    // The names of bonuses are put together in code, so the search through the files can't find
    // them.
    for (const auto& [id, row] : CBuffEffect::singleton().rows)
        texts.tryGetConfig(row.getNameTid());
    EXPECT_EQ(s_told, "");

    // Tables without row types have null here and give an empty set.
    for (const auto& entry : sampleTables())
        for (const auto* type : {entry.rows, entry.cells})
            for (const auto& id : type ? itemsIn(entry.files[0].c_str(), *type) : std::set<int>())
                reward(id < 100 ? 1 : 2, id, entry.files[0].c_str());

    for (const auto& [id, row] : items.rows) {
        // What an item points to depends on its Type: a box has the item's own id, while a buff
        // and a hero are named by Value.
        if (row.Type == 1) agree(BoxConfig::singleton().getBoxInfoByID(id), "box of item", id);
        if (row.Type == 2) agree(CBuffConfig::singleton().getBuff(row.Value), "buff of item", id);
        if (row.Type == 10) agree(HeroConfig::singleton().getHeroCfgInfoByID(row.Value), "hero of item", id);
        agree(items.getQualityImage(row.Quality), "quality of item", id);
    }
    for (const auto& [id, row] : BoxConfig::singleton().rows) {
        for (const auto& fixed : row.Fixed)
            reward(fixed.type, fixed.id, "in box");
        for (const auto& drop : row.Drop)
            agree(CClientDropConfig::singleton().getDropBoxInfo(drop.id), "drop of box", id);
    }
    for (const auto& [id, row] : CClientDropConfig::singleton().rows)
        for (const auto& content : row.items)
            reward(content.Type, content.ID, "in drop");
    for (const auto& row : shop.rows)
        item(row.valueType, "in item_shop");
    for (const auto& row : CCityPlusConfig::singleton().rows) {
        // An ASSERT, since the next lines read items[0]. It holds a pair of the item and its entry
        // in the shop.
        ASSERT_FALSE(row.items.empty());
        agree(shop.getItemShopCfgInfoByID(row.items[0].second), "shop entry of city_plus", row.PlusType);
        item(row.items[0].first, "in city_plus");
    }
    for (const auto& [type, row] : CItemSpeedUpConfigManager::singleton().rows)
        for (int id : row.ItemId)
            item(id, "in item_speedup");

    for (const auto& [id, row] : CBuffConfig::singleton().rows)
        for (int e : row.EffectID)
            effect(e, "in buff");
    // getScience() is followed without a check, so each of the branches 0 to 5 must exist.
    for (unsigned type = 0; type < 6; ++type)
        for (const auto& [id, row] : *ScienceConfig::singleton().getScience(type))
            for (const auto& [level, info] : row.levels) {
                effect(info.EffectID, "in science");
                // A requirement must name a level that the other research of the same branch
                // really has.
                for (const auto& [previous, lv] : info.Previous)
                    agree(ScienceConfig::singleton().getScienceLvInfo(type, previous, lv), "before", id);
            }
    for (const auto& [id, levels] : CLeagueTechConfig::singleton().getMapTechInfo())
        for (const auto& [level, info] : levels)
            if (level) effect(info.EffectID, "in league_science");
    for (const auto& [id, places] : CDominionPlaceConfig::singleton().rows) {
        agree(CDominionConfig::singleton().getConfig(id), "dominion of places", id);
        for (const auto& [place, info] : places)
            for (int e : info.EffectID)
                effect(e, "in dominion_place");
    }

    const auto& buildings = CClientBuildingConfigManager::singleton();
    const auto& levelUps = CBuildingLevelUpConfig::singleton();
    const auto& areas = CBuildingAreaConfig::singleton();
    for (int kind = 1; kind <= 105; ++kind) {
        // The numbers of buildings have gaps. One counts as present when it has a first level, and
        // then levels 1 to 10 must be in both tables.
        if (!buildings.getInfo(kind, 1)) continue;
        for (int level = 1; level <= 10; ++level)
            agree(
                buildings.getInfo(kind, level) && levelUps.getBuildInfo(kind, level), "building", kind,
                level);
        for (int operation : buildings.getInfo(kind, 1)->operate)
            agree(CClientBuildingOpearteConfig::singleton().getInfo(operation), "operation", kind, operation);
        // Buildings 51 to 54 are let off: they need no place in the table of areas.
        if (kind < 51 || kind > 54) agree(areas.getBuildVec(kind), "place of building", kind);
    }
    constexpr int kOpenLater[][2] = {{7, 3}, {8, 23}}; // buildings, and their rows in the table of unlocks
    for (const auto& [kind, function] : kOpenLater) {
        const auto* first = levelUps.getBuildInfo(kind, 1);
        const auto* row = Unlock_lvXml::singleton().getCellByKey(function);
        // The castle level in the table of unlocks must equal the one that the building's own
        // first level asks for. Otherwise one table would open it while the other still refuses.
        agree(
            row && CBuildingLevelUpConfig::getBuildRequirelvlFromInfo(first, 1) == row->BuildLv,
            "castle for building", kind);
    }
    for (const auto& [id, queue] : QueueConfig::singleton().getQueueConfig())
        if (queue.BuildType) agree(buildings.getInfo(queue.BuildType, 1), "building of queue", id);

    const auto& models = CModelConfig::singleton();
    for (const auto& [id, row] : CMonsterConfig::singleton().rows) {
        agree(models.getMonsterInfo(row.model), "model of monster", id);
        agree(CClientDropConfig::singleton().getDropBoxInfo(row.drop_id), "drop of monster", id);
    }
    for (const auto& [id, row] : CResourceConfig::singleton().rows)
        agree(models.getResourceInfo(row.model), "model of field", id);
    for (int table = 0; table < 3; ++table)
        for (const auto& [id, row] : CDominionConfig::singleton().getAllConfig(table, 1))
            agree(models.getDominionInfo(row.Model), "model of dominion", id);
    for (int level = 1; level <= 10; ++level)
        agree(
            models.getCastleInfo(CClientMapConfig::singleton().getCastleInfo(level)->model), "castle", level);
    for (const int kind :
         {kMarchRallyAttack, kMarchDominionRallyAttack, kMarchInvaderRallyAttack, kMarchScoutInvader,
          kMarchCampAfar, kMarchGatherAfar, kMarchRallyAttackAfar, kMarchAttackAfar, kMarchFortRallyAttack,
          kMarchAnubisRallyAttack})
        agree(CClientMapConfig::singleton().getMarchIcon(kind), "picture of march", kind);

    for (const auto& [id, row] : HeroConfig::singleton().rows) {
        item(row.PieceID, "pieces of hero");
        agree(models.getHeroInfo(id), "model of hero", id);
        // The ids of skills are made from the hero's: hero 12 has 121 to 124. Level 2 is asked
        // for, so a skill with only a first level fails.
        for (int skill = 10 * id + 1; skill <= 10 * id + 4; ++skill)
            agree(HeroSkillConfig::singleton().getSkillLvInfo(skill, 2), "skill", skill);
    }
    for (const auto* piece : Lord_equipXml::singleton().getDataArr())
        agree(
            CClientGlobalConfig::singleton().getLordEquipSuitBox(piece->type), "material for piece",
            piece->id);
    constexpr int kFreeBasket = 1000; // nobody buys it
    for (const auto& [id, row] : CGiftPackConfig::singleton().rows)
        if (id != kFreeBasket) agree(CPackageShopConfig::singleton().getInfo(id), "package_shop", id);
    for (const auto& pack : CPackageShopConfig::singleton().getAllConfig())
        for (const auto& gift : pack.smallGifts)
            for (const auto& r : gift.rewards)
                reward(r.rewardType, r.rewardId, "in package_shop");
    // Three tables meet here: the global one names the pack, the first row of the war names the
    // ticket, and the pack's first gift must contain it.
    const int tickets = CGlobalConfig::singleton().EmperorPack.PackType;
    const auto* ticketPack = CPackageShopConfig::singleton().getInfo(tickets);
    const int ticket = World_champion_eventXml::singleton().getCellByIndex(0)->Claim;
    agree(
        ticketPack &&
            std::ranges::count(ticketPack->smallGifts.at(0).rewards, ticket, &GiftPackRewardItem::rewardId),
        "tickets for the emperor's war in pack", tickets);
    for (const auto& [id, row] : CSpecialEventConfig::singleton().rows) {
        agree(CActivityIconConfig::singleton().getActivityCfgInfo(id), "icon of event", id);
        // The Type is a text here, and std::stoi throws when it doesn't begin with a number, which
        // fails the test as well.
        agree(SpecialGlobalConfig::singleton().getInfoByID(std::stoi(row.Type), id), "special_global", id);
    }
    for (const auto& [id, quest] : QuestConfig::singleton().rows)
        for (const auto& r : quest.levels.at(0).RewardItem)
            item(r.id, "reward of quest");
    constexpr int kRaiseBuilding = 9; // a kind of task
    for (const auto* task : Championship_taskXml::singleton().getDataArr()) {
        const auto& [kind, level] = task->Limit;
        // A kind of 0 means that no building limits the task.
        if (kind) agree(levelUps.getBuildInfo(kind, level), "level that opens a task", task->Id);
        // For these tasks SubType is the building and Progress the level to reach, which must
        // exist or the task can't be finished.
        if (task->Type == kRaiseBuilding)
            agree(levelUps.getBuildInfo(task->SubType, task->Progress), "level for task", task->Id);
    }
    // Goes through the areas from 1 until one is missing and keeps the count of the last that the
    // castle has opened. This relies on counts that don't fall from one area to the next.
    const auto fieldsAt = [](int castle, int kind) { // that there is land for
        int most = 0;
        for (int area = 1; const auto* row = CBuildingAreaConfig::singleton().getOpenArea(area); ++area)
            for (const auto& [field, count] : row->res_build_num)
                if (field == kind && row->home_town_lvl <= castle) most = count;
        return most;
    };
    constexpr int kOwnBuildings = 8;
    for (const auto* week : Cycle_taskXml::singleton().getDataArr())
        for (const auto* task : week->getDataArr())
            if (task->Type == kOwnBuildings)
                agree(task->Progress <= fieldsAt(week->Min_Lv, task->SubType), "land for week", week->Theme);
}

// Goes down through all levels to 1, since each had to be built before, and follows other
// buildings by recursion. If level 2 needs castle 4, and level 1 needs a building that itself
// needs castle 6, the answer is 6. Buildings that required each other in a circle would never end.
static int castleFor(int kind, int level) // the lowest one that lets a building be so high
{
    constexpr int kCastle = 1;
    // The castle is raised from the level below, so its level 5 is paid for with castle 4.
    int castle = kind == kCastle ? level - 1 : 1;
    for (; kind != kCastle && level > 0; --level)
        if (const auto* row = CBuildingLevelUpConfig::singleton().getBuildInfo(kind, level))
            for (const auto& [needed, itsLevel] : row->requirement_build_level)
                castle = std::max(castle, needed == kCastle ? itsLevel : castleFor(needed, itsLevel));
    return castle;
}

// A function without a row is open from the first castle on.
static int castleOfFunction(int function)
{
    const auto* row = Unlock_lvXml::singleton().getCellByKey(function);
    return row ? row->BuildLv : 1;
}

// Who meets a price in something that his castle opens later can only wait, and nobody tells him for what.
TEST_F(Sample, NothingCostsWhatTheCastleHasNotOpened)
{
    enum { kSmithy = 22, kAcademy = 21, kTrapWorkshop = 23 };
    // Each pair is a resource and its row in the table of unlocks.
    static constexpr int kOpenedBy[][2] = {{5, 20}, {6, 21}, {22, 19}}; // iron, silver, steel
    // Passes when the castle is high enough or when the price doesn't contain the resource.
    // `castle` is the lowest at which the price can come up, so higher ones are covered too.
    const auto expect = [](const auto& price, int castle, const char* what, int id, int level) {
        for (const auto& [resource, function] : kOpenedBy)
            EXPECT_TRUE(
                castle >= castleOfFunction(function) ||
                !std::ranges::count(price, resource, &NumberValue::id))
                << what << ' ' << id << ", level " << level << ", costs " << resource;
    };
    for (int kind = 1; kind <= 105; ++kind)
        for (int level = 1; const auto* row = CBuildingLevelUpConfig::singleton().getBuildInfo(kind, level);
             ++level)
            expect(row->requirement_money, castleFor(kind, level), "building", kind, level);
    // Branches 4 and 5 open by a function of their own; the others count as open from castle 1.
    constexpr std::pair<unsigned, int> kLaterBranches[] = {{4, 15}, {5, 16}}; // by their functions
    for (unsigned branch = 0; branch < 6; ++branch) {
        int opened = 1;
        for (const auto& [later, function] : kLaterBranches)
            if (later == branch) opened = castleOfFunction(function);
        for (const auto& [id, row] : *ScienceConfig::singleton().getScience(branch))
            for (const auto& [level, info] : row.levels)
                expect(
                    table::pairs(info.Resource), std::max(opened, castleFor(kAcademy, info.BuildingLv)),
                    "research", id, level);
    }
    for (const auto* kind : SoldiersXml::singleton().getDataArr())
        for (const auto* soldier : kind->getDataArr())
            expect(
                soldier->OneProNeedR, castleFor(kind->BuildID, soldier->Upgrade_Build), "soldier",
                soldier->ArmID, soldier->LV);
    // Each level of the workshop names in its effect the trap that it opens. A level that opens
    // none is skipped.
    for (int level = 1;
         const auto* workshop = CBuildingFunctionConfig::singleton().getTrapFunction(kTrapWorkshop, level);
         ++level) {
        const auto& traps = CTrapConfigManager::singleton();
        if (const auto* trap = traps.getTrap(traps.getTrapID(workshop->effect)))
            expect(trap->cost, castleFor(kTrapWorkshop, level), "trap", trap->id, level);
    }
    // A price of one steel stands for the pieces: the castle that allows the first smithy must
    // already have steel.
    constexpr NumberValue kSteel{22, 1}; // the lord's first pieces want some
    expect(std::vector{kSteel}, castleFor(kSmithy, 1), "building", kSmithy, 1);
}

// Soldiers march with a hero of their kind only: also who leaves the story alone has a second one soon, and then a third.
TEST_F(Sample, TheFirstWeeksGiftsBringHeroes)
{
    std::map<int, int> pieces;
    std::map<int, int64_t> joined; // by the day
    // Pieces add up from day to day, so the rows must come in the order of the days. With 10 on
    // day 1 and 20 on day 2, a hero who needs 30 joins on day 2.
    for (const auto* day : Novice_rewardXml::singleton().getDataArr()) {
        for (const auto& [item, count] : day->noviceReward)
            pieces[item] += count;
        joined[day->ID] = std::ranges::count_if(HeroConfig::singleton().rows, [&](const auto& hero) {
            return pieces[hero.second.PieceID] >= hero.second.CallNeed;
        });
    }
    // A day without a row reads as 0 here and fails.
    EXPECT_GE(joined[2], 1);
    EXPECT_GE(joined[7], 2);
}

// A word is a run of letters, digits and underscores, so a->b_1 counts a and b_1. The cast is
// needed because std::isalnum must not get a negative char.
static void countWords(const std::string& code, std::map<std::string, int>& words)
{
    for (size_t i = 0, end; i < code.size(); i = end + 1) {
        for (end = i; end < code.size() && (std::isalnum(uint8_t(code[end])) || code[end] == '_');)
            ++end;
        if (end > i) ++words[code.substr(i, end - i)];
    }
}

// Whoever fills a column in a file expects that it does something.
TEST_F(Sample, EveryColumnIsAskedFor)
{
    std::map<std::string, int> words;
    for (const char* folder : {"Classes", "LocalServer"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(kSourceDir + folder))
            if (entry.is_regular_file()) countWords(read(entry.path()), words);
    // Columns listed in this file are let off.
    std::set<std::string> known;
    std::ifstream list(kSourceDir + "Tests/Config/unasked_columns.txt");
    for (std::string word; list >> word;)
        known.insert(word);
    for (const auto& entry : std::filesystem::recursive_directory_iterator(kSourceDir + "Classes/Config")) {
        if (entry.path().extension() != ".h") continue;
        const std::string code = read(entry.path());
        for (size_t at = 0; (at = code.find("\n", at)) != code.npos; ++at) {
            const size_t begin = code.find_first_not_of(" \n", at);
            // compare() gives 0 for a match, so a line is skipped when it begins with neither ROW(
            // nor GROUP(.
            if (begin == code.npos || (code.compare(begin, 4, "ROW(") && code.compare(begin, 6, "GROUP(")))
                continue;
            for (const std::string& column : argumentsFrom(code, code.find('(', begin) + 1)) {
                // A column is written as its type in brackets and then its name: from "(int) lv"
                // this takes lv. Without a bracket rfind() gives npos, plus 1 makes 0, and the
                // argument is skipped below.
                const size_t name = column.rfind(')') + 1;
                // std::min keeps substr() within the text when nothing follows the bracket; the
                // word is then empty.
                const std::string word =
                    column.substr(std::min(column.find_first_not_of(" \n", name), column.size()));
                if (!name || word.empty() || known.count(word)) continue;
                // The declaration itself lies in Classes and counts once, so only a second
                // occurrence shows a use. Names are compared without regard to their table: the
                // same column in two tables counts for both.
                EXPECT_GT(words[word], 1) << entry.path().filename() << ": nobody asks for " << word;
            }
        }
    }
}

// {2} on the screen: the code gives fewer values than the text has places.
TEST_F(Sample, TheCodeGivesTextsAllTheirValues)
{
    static constexpr struct {
        const char* call;
        size_t id; // which argument it is; the values follow
    } kCalls[] = {{"ui.text(", 1}, {" tr(", 0}, {"(tr(", 0}, {"open({", 0}, {"ext = {", 0}};
    auto& texts = TextConfigManager::singleton();
    texts.initFromFile(TextConfigManager::Login, kEnglish);
    texts.initFromFile(TextConfigManager::Main, kEnglish);
    int checked = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(kSourceDir + "Classes")) {
        if (entry.path().extension() != ".cpp") continue;
        const std::string code = read(entry.path());
        for (const auto& [call, id] : kCalls)
            for (size_t at = 0; (at = code.find(call, at)) != code.npos;) {
                // Moves `at` behind the opening bracket, where argumentsFrom() must start and from
                // where the next search goes on.
                const auto arguments = argumentsFrom(code, at += std::strlen(call));
                // An id that comes from a call can't be read from the source.
                if (arguments.size() <= id || arguments[id].find('(') != std::string::npos) continue;
                if (arguments.back() == " values") continue;         // a list of them
                const auto parts = table::split(arguments[id], '"'); // one id, or a choice of two
                // Split at the quotes, the odd parts are the quoted ones: b ? "w_a" : "w_b" has
                // w_a at 1 and w_b at 3.
                for (size_t i = 1; i < parts.size(); i += 2, ++checked)
                    if (const auto* text = texts.tryGetConfig(parts[i])) {
                        // What follows the id are the values: ui.text(node, "w_a", n) has 3 - 1 -
                        // 1 = 1, so the text may go up to {1}. More values than places are
                        // accepted.
                        EXPECT_LE(countPlaces(text->text), arguments.size() - id - 1)
                            << entry.path() << ": " << parts[i];
                    }
            }
    }
    // If calls were written differently, the search would find nothing and pass; this notices it.
    EXPECT_GT(checked, 1000);
}

// A sound without a row isn't heard, an effect isn't seen, and nobody says so.
TEST_F(Sample, WhatTheCodePlaysHasARow)
{
    // Read from the disk because sampleFiles() holds only the folders xml and local.
    const std::string sounds = read(kSampleDir + "resource/sound/sound.xml");
    const std::string& effects = sampleFiles().at("resource/xml/effect.xml");
    const struct {
        const char* call;
        size_t number; // which argument it is
        const std::string& rows;
    } calls[] = {{"PlayEffect(", 0, sounds},    {"PlayBackground(", 0, sounds}, {".sound(", 0, sounds},
                 {"createFromID(", 0, effects}, {"adorn(", 0, effects},         {"ui.effect(", 1, effects}};
    int checked = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(kSourceDir + "Classes")) {
        if (entry.path().extension() != ".cpp") continue;
        const std::string code = read(entry.path());
        const auto expectRow = [&](const std::string& rows, const std::string& word) {
            // The word may be a constant of the same file: for " kClick = 12" the number begins
            // behind the name and the 4 characters around it. Otherwise the word itself is read as
            // a number.
            const size_t constant = code.find(' ' + word + " = ");
            const int id =
                std::atoi(constant == code.npos ? word.c_str() : &code[constant + word.size() + 4]);
            if (id <= 0) return; // known only while the game runs
            // The quotes keep 12 from being found in 112. The attribute's name isn't looked at, so
            // any attribute with this value and a space behind it will do.
            EXPECT_NE(rows.find('"' + std::to_string(id) + "\" "), rows.npos) << entry.path() << ": " << word;
            ++checked;
        };
        for (const auto& [call, number, rows] : calls)
            for (size_t at = 0; (at = code.find(call, at)) != code.npos;) {
                const auto arguments = argumentsFrom(code, at += std::strlen(call));
                // A sum can't be worked out from the text.
                if (arguments.size() <= number || arguments[number].find('+') != std::string::npos) continue;
                // From "big ? 12 : 13" the pieces 12 and 13 are checked; the signs read as 0, and
                // expectRow() skips them.
                for (const auto& word : table::split(arguments[number], ' ')) // one, or a choice of two
                    expectRow(rows, word);
            }
        // Tables of sounds are cut at the semicolon and split at each closing bracket; the last
        // word of a piece is the sound, 31 in "{kWin, 31". The empty piece at the end reads as 0
        // and is skipped.
        for (size_t at = 0; (at = code.find("Sounds[] = {{", at)) != code.npos; ++at) // {what for, sound}
            for (const auto& pair : table::split(code.substr(at, code.find(';', at) - at), '}'))
                expectRow(sounds, pair.substr(pair.rfind(' ') + 1));
    }
    EXPECT_GT(checked, 150);
}

TEST_F(Sample, LayoutsSayNothingThatDoesNothing)
{
    for (const auto& entry : std::filesystem::recursive_directory_iterator(kSampleDir + "resource")) {
        if (entry.path().extension() != ".csb") continue;
        std::string problem;
        // The layout itself is dropped: what counts is that the reader leaves `problem` empty.
        parseLayout(read(entry.path()), problem);
        EXPECT_EQ(problem, "") << entry.path();
    }
}

// The later of two would be read in both places.
TEST_F(Sample, EveryTextHasAnIdOfItsOwn)
{
    for (const char* file : {"text_en", "text_ar_diff"}) {
        const table::XmlFile xml("resource/local/text/" + std::string(file) + ".xml");
        // A new set for each file, since both languages may use the same ids.
        std::set<std::string> ids;
        for (const auto* group : table::children(xml.root()))
            for (const auto* text : table::children(group))
                EXPECT_TRUE(ids.insert(std::string(table::text(text, "Id"))).second)
                    << table::text(text, "Id");
        // Without this a file that can't be read would pass, having no ids at all.
        EXPECT_GT(ids.size(), 1000u);
    }
}

// As getValueString writes those of bonuses, which stand beside them.
TEST_F(Sample, ArabicSignsStandAsThoseOfBonuses)
{
    auto& texts = TextConfigManager::singleton();
    const struct {
        const char *english, *arabic;
    } forms[] = {
        {"{1}%", "%{1}"}, {"+{1}%", "%{1}+"}, {"-{1}%", "%{1}-"}, {"+{1}", "{1}+"}, {"-{1}", "{1}-"}};
    // The English file is parsed directly, because the text manager holds Arabic here. The two
    // meet by their ids.
    tinyxml2::XMLDocument english;
    english.Parse(sampleFiles().at("resource/local/text/text_en.xml").c_str());
    texts.initFromFile(TextConfigManager::Main, kArabic);
    int checked = 0;
    for (const auto* group = english.RootElement()->FirstChildElement(); group;
         group = group->NextSiblingElement())
        for (const auto* text = group->FirstChildElement(); text; text = text->NextSiblingElement())
            for (const auto& form : forms)
                if (text->Attribute("t", form.english)) {
                    const char* id = text->Attribute("Id");
                    EXPECT_EQ(texts.getText(id), form.arabic) << id;
                    ++checked;
                }
    EXPECT_GT(checked, 20);
}

// Read from the right, as "+5" and "-%5": in a sentence, too, and where a number is short.
TEST_F(Sample, ArabicNumbersHaveTheirSignsOnOneSide)
{
    auto& texts = TextConfigManager::singleton();
    texts.initFromFile(TextConfigManager::Main, kArabic);
    // Shared by the whole program, so the last line must set it back. The checks between are
    // EXPECTs, which go on after a failure; an ASSERT would leave before that line.
    textDirection().rightToLeft = true;
    tinyxml2::XMLDocument english;
    english.Parse(sampleFiles().at("resource/local/text/text_en.xml").c_str());
    const auto isTurned = [](const std::string& line) { // "5%" or "+5"
        constexpr std::string_view kDigits = "0123456789", kEnds = "0123456789KMB";
        for (size_t i = 0; i < line.size(); ++i) {
            // A number can end in K, M or B, so "1.2K%" counts as turned just as "5%" does.
            const bool isBehind = i > 0 && kEnds.find(line[i - 1]) != kEnds.npos;
            const bool isBefore = i + 1 < line.size() && kDigits.find(line[i + 1]) != kDigits.npos;
            // A percent sign is wrong behind a number, a plus or minus before one. A minus with a
            // number on both sides, as in 3-5, is a range and passes.
            if (line[i] == '%' ? isBehind : (line[i] == '+' || line[i] == '-') && isBefore && !isBehind)
                return true;
        }
        return false;
    };
    for (const auto* group = english.RootElement()->FirstChildElement(); group;
         group = group->NextSiblingElement())
        for (const auto* text = group->FirstChildElement(); text; text = text->NextSiblingElement())
            for (const char* number : {"5", "1.2K"}) {
                const std::string id = text->Attribute("Id");
                // Nine equal values fill the places {1} to {9}, whichever of them the text uses.
                // The check needs the line as it is seen, since the stored order of characters
                // differs from that on the screen.
                const std::string line = seen(fillText(texts.getText(id), std::vector<TextValue>(9, number)));
                EXPECT_FALSE(isTurned(line)) << id << ": " << line;
            }
    textDirection() = {};
}
