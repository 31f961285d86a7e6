#include "Config/Hero.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Protocol/Lord/HeroMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Protocol/Lord/LordEquipMsg.h"
#include "Tests/UI/Gallery.h"
#include "UI/Bag/CBagItemShopAllUI.h"
#include "UI/Hero/HeroStorageUI.h"
#include "UI/Lord/Equipment/LordEquipWarehouseUI.h"
#include "UI/Lord/Equipment/LordEquipmentChangeUI.h"

namespace {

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
