#include "UI/Foundation/Items/ItemText.h"

#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerUser.h"

static constexpr unsigned kTimeParts = 4;

SItemText describeItem(const ItemCfgInfo& item)
{
    SItemText des{.text = ItemManager::getItemDes(item.Id)};
    std::string& text = des.text.text;
    const auto& config = CGlobalConfig::singleton();
    const auto& passes = config.ServerMigrate;
    des.runsOut = item.Id == passes.ClientItemid_1;
    if (des.runsOut || item.Id == passes.ClientItemid_2 ||
        (item.Type == kItemFunction && item.Value == kItemMoveAcross)) {
        const TextValue castle = config.Migrate.CastleLevel;
        const int64_t endSec = GetMainPlayer()->getExtraAttr(kExtraMigrationEnd);
        if (des.runsOut) des.leftSec = std::max<int64_t>(0, endSec - SSTimer::getServerTime());
        text = fillText(text, {castle, castle, MapRules::FormatMigrateServerTime()});
    } else if (item.Type == kItemTask) {
        text = fillText(text, {item.UseLevel});
    } else if (const auto* placement = ItemManager::getPlacementItem(item.Id)) {
        text = fillText(text, {FormatTimeString(placement->DelTime, kTimeParts)});
    }
    return des;
}

TextInfo describeItem(int id)
{
    const auto* item = ItemConfig::singleton().getItemInofByID(id);
    if (!item) return {};
    SItemText des = describeItem(*item);
    if (des.runsOut) des.text.text = fillText(des.text.text, {FormatTimeString(des.leftSec, kTimeParts)});
    return des.text;
}

void colourByQuality(TextInfo& info, int quality)
{
    if (quality < 0 || quality > 5) return;
    info.color = TextConfigManager::singleton().getConfig("txt_quality_" + std::to_string(quality))->color;
    info.hasColor = true;
}
