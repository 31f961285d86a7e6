#pragma once
#include "Config/Text.h"
#include "Config/Xml/Item.h"
#include "Logic/CGameLogic.h"
#include "Logic/CUserManager.h"
#include "Protocol/Lord/ItemMsg.h"

#include <array>
#include <map>
#include <vector>

struct ItemCfgInfo;

struct ClientItem {
    int id = 0, count = 0;
    const ItemCfgInfo* config = nullptr; // never null in the bag
};

enum ItemType {
    kItemBox = 1,
    kItemCityBuff,
    kItemFunction,
    kItemHeroExp,
    kItemSoul = 7,
    kItemHeroChip = 10,
    kItemHero,
    kItemBoundGold,
    kItemGem = 18,
    kItemMaterial,
    kItemCitySkin = 22,
    kItemPieces,
    kItemChoice,
    kItemSoldierChoice,
    kItemTask = 33,
    kItemLeagueBuff,
    kItemChatBubble
};
enum ItemFunctionType { // of items of the type kItemFunction
    kItemRename = 0,
    kItemDrawOne = 6,
    kItemDrawTen = 7,
    kItemMoveAcross = 9, // to another server
};

// What a use of items or a box has given, for the player to see.
struct SRewards {
    enum Kind { Attribute, Item, Equipment, OwnedPiece, Soldier };
    struct Reward {
        Kind kind;
        int id;
        int64_t count;
    };
    std::vector<Reward> rewards;
    bool inDialog = false; // else they fly up
};

// The player's bag: how many he has of each item that the item table knows. Every login, a quick one too, empties it;
// the server then tells the counts.
class ItemManager final : public Manager<ItemManager>, public IGameLogicListener, public IUserListener {
public:
    using Ids = std::vector<int>;
    using Items = std::map<int, ClientItem>; // by id
    static constexpr int kStorages = 4;

    // The storage and the id of each item that has changed, at most every 0.1 seconds.
    Signal<const Ids&, const Ids&> itemsChanged;
    Signal<int> itemUsed;
    Signal<const SRewards&> rewardsCame;
    Signal<int, int> itemDropped; // building, item: it flies out of the building

    void init();
    void OnGameReloaded() override;
    void onQuickLogin() override { OnGameReloaded(); }
    void onLogicUpdate(float seconds) override;
    void onMainPlayerExtraAttr(int attribute) override;

    // Null: unknown. An item of the table is there even when the player has none.
    const ClientItem* getItemByID(int id) const;
    int getItemCount(int id) const;
    const ClientItem* getItemByStorageTypeAndID(int storage, int id) const;
    const Items* getItemListByStorage(int storage) const;
    const Ids* getItemIDListByStorage(int storage) const; // of those that he has, in the bag's order
    const Ids* getItemIDListItemUseType(int tab) const;   // of the bag's first storage; tab 0: all of them
    std::vector<const ClientItem*> getHaveCountItem() const;

    bool isHaveItem(int id) const;
    bool isHaveItem(const Ids& ids) const; // one of them
    int getFreeDrawItemCountOne() const { return countFunction(kItemDrawOne); }
    int getFreeDrawItemCountTen() const { return countFunction(kItemDrawTen); }
    // Null: he has none; so are the next ones.
    const ClientItem* getItemByTypeAndFun(int type, int function) const;
    const ClientItem* findItemByItemType(int type) const;
    const ClientItem* findChangedNameItem() const { return getItemByTypeAndFun(kItemFunction, kItemRename); }
    bool getItemsByType(int type, std::vector<NumberValue>& items) const; // id, value; false: none
    bool getItemsByType(int type, int subType, std::vector<NumberValue>& items) const;
    static TextInfo getItemDes(int id);
    static bool isDropBoxItem(int id);                         // a box with a single chance
    static const PlacementXml::Cell* getPlacementItem(int id); // what it puts on the map; null: nothing

    bool insertAnItem(int id, int count); // now; true: it came into the bag or left it
    void sendMigrateTimesChange() { m_state.migrationChanged = true; }
    bool shouldShowCostSpeedupMarchTip() const { return m_state.showsMarchTip; }
    void setShouldShowCostSpeedupMarchTip(bool show) { m_state.showsMarchTip = show; }
    void setPauseShowGetItemsTip(bool pause) { m_state.pausesGainTips = pause; }

private:
    void onItemInfo(const CMSG_ITEM_INFO& m);
    void onItemUseResult(const CMSG_ITEM_USE_RESULT& m);
    void onItemAddSoldierSuc(const CMSG_ITEM_ADD_SOLDIER_SUC& m);
    void onSpecialEventDrop(const struct CMSG_SPECIAL_EVENT_DROP& m);
    void onRewardBox(const struct CMSG_REWARD_BOX& m);
    int countFunction(int function) const;
    void sortItemID();
    void noteChange(const ClientItem& item);
    void refreshMigrateTimes();
    void awaitEndOfMigration();

    struct State {
        std::array<Items, kStorages> storages;
        std::array<Ids, kStorages> sorted;
        std::map<int, Ids> tabs;
        bool isChanged = false;
        Ids changedStorages, changedIds; // side by side, each item once
        std::set<int> changed;
        bool migrationChanged = false, showsMarchTip = true;
        bool pausesGainTips = true; // until the login is complete
        DelayCallerPtr migrationEnd;
    } m_state;
    float m_sinceUpdate = 0;
};
