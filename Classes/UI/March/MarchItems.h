#pragma once
#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Items that speed a march up or call it back. The player uses his own, or buys one for gold.

enum MarchShop {
    kSpeedUpItems = 11,
    kRecallItems,
    kMoveCastleItems,
    kRallySpeedUpItems = 32
}; // pages of the item shop
struct MarchItem {
    int64_t march = 0;
    int shopId = 0, item = 0, price = 0;
    MarchShop shop = kSpeedUpItems;
    bool isForHome = false; // the way that it is for
};
// What he has, and what his castle may buy.
std::vector<MarchItem> getMarchItems(int64_t march, MarchShop shop);
std::vector<MarchItem> getSpeedUpItems(int64_t march); // of the shop for its kind

// One of them in a row.
class CMarchSpeedUpItemUI final : public IBaseUIComponent {
public:
    CMarchSpeedUpItemUI() : IBaseUIComponent("ui/city_construction_list_4.csb") {}
    void show(const MarchItem& item);

private:
    static void onClick(const MarchItem& item);
};

// Calls a march back.
class CMarchBackUI final : public UniqueDialog<CMarchBackUI, int64_t> { // the march
public:
    CMarchBackUI() : UniqueDialog({.layout = "ui/city_construction_2.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int64_t& march) override;

private:
    List m_items{ui, "m_pListView"};
};

// Speeds a march up, with all that helps: gift packs, and the items with what they do.
class CMarchSpeedUpUI final : public UniqueDialog<CMarchSpeedUpUI, int64_t> { // the march
public:
    CMarchSpeedUpUI() : UniqueDialog({.layout = "ui/buildspeed_0.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int64_t& march) override;

private:
    void refresh();
    void showItems(MarchShop shop);
    List m_items{ui, "m_pLayerBuildspeedlist"};
};

// One of them as a picture with its count or its price. A tap uses it.
class MarchSpeedupItemCell final : public CellTemplate {
public:
    MarchSpeedupItemCell() : CellTemplate("ui/speedupbuttoncell.csb") {}
    void show(const MarchItem& item);
    void leaveRoom(bool forPrices);

private:
    bool m_hasRoom = true;
    void onClick(const MarchItem& item);
};

struct SMarchToSpeedUp {
    int64_t id = 0;
    float height = 0; // of the button that was tapped, on the screen; 0: it isn't beside the map
};

// Speeds a march up, beside its row over the map. It stays open for the next item and goes with a tap beside it.
class MarchSpeedupShutcutUI final : public UniqueDialog<MarchSpeedupShutcutUI, SMarchToSpeedUp> {
public:
    MarchSpeedupShutcutUI()
        : UniqueDialog({.layout = "ui/speedupbuttonpage.csb", .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const SMarchToSpeedUp& march) override;
    int64_t getMarchID() const { return data.id; }

private:
    void refresh();
    void showPrices(bool on);
    List m_items{ui, "m_pListView"};
    bool m_showsPrices = true;
};
