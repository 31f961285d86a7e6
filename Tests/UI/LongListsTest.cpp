#include "Config/Hero.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Protocol/Lord/HeroMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Protocol/Lord/LordEquipMsg.h"
#include "Protocol/Map/FavoriteMsg.h"
#include "Tests/UI/Gallery.h"
#include "UI/Bag/CBagItemShopAllUI.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/Hero/HeroStorageUI.h"
#include "UI/Lord/Equipment/LordEquipWarehouseUI.h"
#include "UI/Lord/Equipment/LordEquipmentChangeUI.h"
#include "UI/Map/Favorite/CFavoriteUI.h"

#include <numeric>

namespace {

template <class Row>
struct Rows final : UniqueDialog<Rows<Row>> {
    Rows() : UniqueDialog<Rows<Row>>({.layout = "ui/rows.csb"}) {}
    LongList<Row, int> rows{this->ui, "m_pPanelList"};
};

template <class Row>
Rows<Row>* openRows()
{
    memoryFiles()["ui/row.csb"] = "panel - 0 0 100 50\n";
    memoryFiles()["ui/rows.csb"] = "panel - 0 0 768 1366\n  panel m_pPanelList 0 0 100 200\n";
    return showUniqueDialog<Rows<Row>>();
}

class LongLists : public ScreenTest { // of a player who has been here for years
protected:
    LongLists() { enterSample(); }
    void ownItems(int count)
    {
        auto& rows = ItemConfig::singleton().rows;
        CMSG_ITEM_INFO items;
        for (int i = 0; i < count; ++i) {
            ItemCfgInfo item = rows.at(10001);
            item.Id = 900'000 + i;
            rows.emplace(item.Id, item);
            items.items.push_back({item.Id, 5});
        }
        server.push(items);
        run(1);
    }
    void ownHeroes(int count)
    {
        auto& rows = HeroConfig::singleton().rows;
        CMSG_HERO_INFO heroes;
        for (int i = 0; i < count; ++i) {
            HeroCfgInfo hero = rows.at(1);
            hero.ID = 900 + i;
            rows.emplace(hero.ID, hero);
            heroes.heroes.push_back({.heroId = hero.ID, .level = 1 + i % 50, .grade = 1});
        }
        HeroDataManager::singleton().OnGameReloaded();
        server.push(heroes);
        run(1);
    }
    struct Cell : IBaseUIComponent {
        Cell() : IBaseUIComponent("ui/props_accelerate_1.csb") {}
        void show(int) {}
    };
    struct Row : IBaseUIComponent {
        Row() : IBaseUIComponent("ui/event_novice_recharge.csb") {}
        List items{ui, "m_pListView"};
    };
    void ownPieces(int count)
    {
        CMSG_LORD_EQUIP_SYN pieces;
        for (int i = 0; i < count; ++i)
            pieces.stored.push_back({.equipId = 100 + i, .configId = 101});
        server.push(pieces);
        run(1);
    }
};

} // namespace

TEST_F(LongLists, BuildOnlyWhatIsInView)
{
    const struct {
        const char* name;
        std::function<void(int count)> own;
        std::function<IUniqueDialog*()> open;
    } lists[] = {
        {"bag", [this](int n) { ownItems(n); }, [] { return showUniqueDialog<CBagItemShopAllUI>(0); }},
        {"heroes", [this](int n) { ownHeroes(n); }, [] { return showUniqueDialog<HeroStorageUI>(); }},
        {"armoury", [this](int n) { ownPieces(n); }, [] { return showUniqueDialog<LordEquipWarehouseUI>(); }},
        {"equipment of a place", [this](int n) { ownPieces(n); },
         [] { return showUniqueDialog<LordEquipmentChangeUI>(SLordPlace{}); }},
    };
    for (const auto& list : lists) {
        size_t built[2] = {};
        for (const int count : {60, 200}) {
            list.own(count);
            const size_t before = Object::countLiving();
            auto* screen = list.open();
            run();
            built[count == 200] = Object::countLiving() - before;
            screen->closeDirectly();
            run(1);
        }
        EXPECT_LT(built[1], built[0] * 11 / 10) << list.name;
    }
}

TEST_F(LongLists, AWrongCountMakesNoListWithoutEnd)
{
    server.push(CMSG_FAVORITE_INFO_RETURN{.favorites = std::vector<FavoriteData>(65'535)});
    run();
    auto* screen = showUniqueDialog<CFavoriteUI>();
    run();
    EXPECT_EQ(Probe(screen).cells("ListView_1").size(), List::kMost);
}

// What it listed has ended meanwhile, and its panel has grown: no row of before is asked for.
TEST_F(LongLists, AListMayShrinkWhileItsPanelGrows)
{
    struct Row final : IBaseUIComponent {
        Row() : IBaseUIComponent("ui/row.csb") {}
        void show(int number) { EXPECT_EQ(number, 7); }
    };
    auto* screen = openRows<Row>();
    screen->rows.fill(std::vector<int>(40, 7));
    screen->ui.find(Name<Layout>("m_pPanelList"))->setContentSize({100, 800});
    screen->rows.fill({7});
    EXPECT_EQ(Probe(screen).cells("m_pPanelList").size(), 1u);
}

TEST_F(LongLists, WhoScrollsGoesOnBelowWhatHasComeAbove)
{
    struct Row final : IBaseUIComponent {
        Row() : IBaseUIComponent("ui/row.csb") {}
        void show(int number) { m_number = number; }
        bool shows(int number) const { return number == m_number; }
        int m_number = 0;
    };
    auto* screen = openRows<Row>();
    std::vector<int> rows(40);
    std::iota(rows.begin(), rows.end(), 0);
    screen->rows.fill(rows);
    TableView& view = *screen->rows.view();
    view.setOffset(view.getMinOffset() + Vec2{0, 1020}, 1);
    run(0.5);
    const auto upper = [&] {
        size_t row = 0;
        while (!view.getCell(row))
            ++row;
        return dynamic_cast<Row&>(*view.getCell(row)).m_number;
    };
    const int before = upper();
    ASSERT_GT(before, 0);
    rows.insert(rows.begin(), {100, 101, 102});
    screen->rows.fill(rows);
    EXPECT_EQ(upper(), before);
    run(1);
    EXPECT_EQ(upper(), 20) << "where he was going";
}

TEST_F(LongLists, ThoseFromSideToSideBeginWhereTheLanguageDoes)
{
    for (const bool isMirrored : {false, true}) {
        const auto row = makeCell<Row>();
        row->items.view()->setMirrored(isMirrored);
        row->items.fill<Cell>(std::vector(30, 0));
        const List::Hidden begin = row->items.hidden();
        EXPECT_NEAR(begin.before, 0, 0.5);
        EXPECT_GT(begin.after, 1000);
        const auto edge = [](const Widget* cell) { return cell->toWorldSpace({}).x; };
        const ListView& list = *row->items.view();
        EXPECT_EQ(edge(list.getItem(0)) > edge(list.getItem(1)), isMirrored);
        row->items.scrollBy(30);
        const List::Hidden end = row->items.hidden();
        EXPECT_NEAR(end.after, 0, 0.5);
    }
}

TEST_F(LongLists, AnotherTabBeginsAtItsTop)
{
    CMSG_FAVORITE_INFO_RETURN places;
    for (uint16_t x = 0; x < 60; ++x)
        places.favorites.push_back({.serverId = 1, .x = x, .type = kFavoriteSign});
    server.push(places);
    run();
    auto* screen = showUniqueDialog<CFavoriteUI>();
    ListView& list = *screen->ui.find(Name<ListView>("ListView_1"));
    run();
    list.jumpTo(ScrollEdge::Bottom);
    run();
    EXPECT_GT(list.getOffset().y, list.getMinOffset().y);
    Probe(screen).click("m_pBtnFavorite_2");
    run();
    EXPECT_EQ(list.getOffset().y, list.getMinOffset().y);
}
