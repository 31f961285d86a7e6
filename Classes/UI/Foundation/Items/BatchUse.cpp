#include "UI/Foundation/Items/BatchUse.h"

#include "Config/Client.h"
#include "Config/Item.h"
#include "Config/Shop.h"
#include "Config/Xml/Lord.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/IUniqueDialog.h"

namespace {
struct Levels { // that points lead to
    int levelAttribute = 0, pointAttribute = 0;
    int64_t highest = 0;                      // its row may have points, too: they lead nowhere
    int64_t (*pointsOf)(int level) = nullptr; // to the next one
};
} // namespace

static Levels vipLevels()
{
    return {kAttrVipLevel, kAttrVipPoints, CVipCfg::singleton().getCfgSize(), [](int level) {
                const auto* row = CVipCfg::singleton().getVipCfgInfo(level);
                return row ? int64_t(row->VipPoint) : 0;
            }};
}

static Levels lordLevels()
{
    const auto& rows = Lord_level_growXml::singleton();
    return {kAttrLordLevel, kAttrLordExp, int64_t(rows.getDataArr().size()), [](int level) {
                const auto* row = Lord_level_growXml::singleton().getCellByKey(level);
                return row ? int64_t(row->Exp) : 0;
            }};
}

static SLevelAhead levelWith(int64_t more, const Levels& levels)
{
    const auto& player = *GetMainPlayer();
    SLevelAhead ahead{player.getValue(levels.levelAttribute), player.getValue(levels.pointAttribute) + more};
    for (; ahead.level < levels.highest; ++ahead.level) {
        ahead.needed = levels.pointsOf(int(ahead.level));
        if (!ahead.needed || ahead.points < ahead.needed) return ahead;
        ahead.points -= ahead.needed;
    }
    ahead.needed = 0;
    return ahead;
}

SLevelAhead vipLevelWith(int64_t more)
{
    return levelWith(more, vipLevels());
}

SLevelAhead lordLevelWith(int64_t more)
{
    return levelWith(more, lordLevels());
}

static bool givesPoints(const auto& content) // or another value of the player
{
    return content.type == 1;
}

static int countFor(int64_t missing, int64_t each)
{
    return missing > 0 && each > 0 ? int((missing + each - 1) / each) : 0;
}

static int countToHighest(int boxId, const Levels& levels)
{
    const auto* box = BoxConfig::singleton().getBoxInfoByID(boxId);
    const int64_t each = box && !box->Fixed.empty() && givesPoints(box->Fixed[0]) ? box->Fixed[0].count : 0;
    if (each <= 0) return 0;
    const auto& player = *GetMainPlayer();
    int64_t missing = 0;
    for (int64_t level = player.getValue(levels.levelAttribute); level < levels.highest; ++level)
        missing += levels.pointsOf(int(level));
    missing -= player.getValue(levels.pointAttribute);
    return countFor(missing, each);
}

int countToHighestVip(int box)
{
    return countToHighest(box, vipLevels());
}

int countToHighestLord(int box)
{
    return countToHighest(box, lordLevels());
}

UseParams batchOf(int item, int64_t missing)
{
    constexpr int64_t kMost = 999;
    UseParams batch{.itemId = item};
    const auto* box = BoxConfig::singleton().getBoxInfoByID(item);
    if (!box || box->Fixed.empty()) return batch;
    const auto& content = box->Fixed[0];
    if (const int64_t each = content.count; each > 0)
        batch.count = int(std::clamp<int64_t>((missing + each - 1) / each, 1, kMost));
    if (!givesPoints(content)) return batch; // its number is of something else
    if (content.id == kAttrVipPoints)
        batch.preview = UseParams::VipPoints, batch.most = [item] { return countToHighestVip(item); };
    else if (content.id == kAttrLordExp)
        batch.preview = UseParams::LordExp, batch.most = [item] { return countToHighestLord(item); };
    else if (content.id == kAttrChampionPoints)
        batch.most = [each = content.count] { return countFor(season().getCanBuyValue(), each); };
    return batch;
}

void askHowManyToUse(int item, int64_t missing)
{
    UseParams batch = batchOf(item, missing);
    if (batch.most)
        batch.most = [item, useful = batch.most, isLevel = batch.preview != UseParams::None] {
            const int most = std::min(useful(), ItemManager::singleton().getItemCount(item));
            return isLevel ? most : std::min<int>(most, CClientGlobalConfig::singleton().UseItem.max);
        };
    batch.use = useItem;
    ScreenClasses::open("UsedItemInBatches", batch);
}

void useItem(int item, int count)
{
    MessageSubject::singleton().send(CMSG_ITEM_USE{.itemId = item, .count = count});
}

bool isOfUse(int item)
{
    const auto* row = ItemConfig::singleton().getItemInofByID(item);
    return row && (row->Use || BoxConfig::singleton().getBoxInfoByID(item));
}
