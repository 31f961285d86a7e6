/*
 * Holds the records of items, boxes, drops and queue speed-ups, and the tables that serve them by
 * number. The tables share one shape: loadData fills rows from file, and a getter returns a
 * pointer into them, or null for an unknown number. The records stay owned by the table.
 */
#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Records.h"

#include <map>

ROW(ItemRow, (int) Id, (string) NameID, (string) DepictID, (string) IconFile, (string) IconFile2,
    (string) Txt, (int) Type, (int) SubType, (int) Value, (int) Time, (int) Use, (int) UseLevel,
    (int) DelLevel, (int) TidyOrder, (int) Goto, (int) Price, (int) System, (int) Quality, (int) Hero,
    (NumberValues) SellPrice, (int) ColorDisplay, (int) Bag, (int) Sequence);
// The row as the file has it, with values that ItemConfig::loadData derives from it.
struct ItemCfgInfo : ItemRow {
    std::string qualityBg, qualityBg2, qualityBefore; // the frame pictures of its quality
    // Both stay 0 when SellPrice is empty.
    int sellType = 0, sellValue = 0;                  // the first of SellPrice
};

struct ItemConfig : BaseConfig<ItemConfig> {
    static constexpr auto file = "resource/xml/item.xml";
    struct SQuaImage {
        std::string imageBg, imageBg2, beforeImage, equipImage, equipImage2, beforeImageRound, imageBgRound;
    };
    std::map<int, ItemCfgInfo> rows;
    void loadData();
    const ItemCfgInfo* getItemInofByID(int id) const { return lookUp(rows, id); }
    const std::map<int, ItemCfgInfo>& getAllItemMap() const { return rows; }
    // Null for a quality without an ItemQua entry; items of that quality then keep empty frame
    // pictures.
    const SQuaImage* getQualityImage(int quality) const { return lookUp(m_qualities, quality); }
    static void getPieceQuality(int quality, std::string& picture); // 0 to 4; any other leaves the text
    // Goes by the item of Type 7 whose Value is the hero; without one it starts from quality 1.
    // soulStyle picks between two sets of pictures.
    std::string getSoulQuality(int hero, bool soulStyle) const;

private:
    // By Quality. It is filled before the items, whose frames are copied from it.
    std::map<int, SQuaImage> m_qualities;
};

// What a box holds: always, and by chance.
ROW(BoxFixedItem, (int) type, (int) id, (int64_t) count);
ROW(BoxConfigInfo, (int) Id, (Full<Items<BoxFixedItem>>) Fixed, (NumberValues) Drop);
struct BoxConfig : BaseConfig<BoxConfig> {
    static constexpr auto file = "resource/xml/box.xml";
    std::map<int, BoxConfigInfo> rows;
    void loadData();
    const BoxConfigInfo* getBoxInfoByID(int id) const { return lookUp(rows, id); }
};

// What drop boxes, lucky boxes and wheels may give.
ROW(ClientDropItemInfo, (int, 2) Type, (int) ID, (int64_t) Num, (int) Probability);
struct ClientDropBoxInfo {
    // The same number as its key in CClientDropConfig::rows.
    unsigned DropID = 0;
    std::vector<ClientDropItemInfo> items;
};
struct CClientDropConfig : BaseConfig<CClientDropConfig> {
    static constexpr auto file = "resource/xml/drop.xml";
    std::map<int, ClientDropBoxInfo> rows;
    void loadData();
    const ClientDropBoxInfo* getDropBoxInfo(int id) const { return lookUp(rows, id); }
};

// The items that speed up each kind of queue.
ROW(itemSpeedUpData, (int) SpeedType, (Commas<Items<int>>) ItemId, (string) TitleTid, (string) TextTid);
struct CItemSpeedUpConfigManager : BaseConfig<CItemSpeedUpConfigManager> {
    static constexpr auto file = "resource/xml/item_speedup.xml";
    // By SpeedType; of rows that repeat one, the first stays.
    std::map<int, itemSpeedUpData> rows;
    void loadData();
    const itemSpeedUpData* getInfo(int speedType) const { return lookUp(rows, speedType); }
};
