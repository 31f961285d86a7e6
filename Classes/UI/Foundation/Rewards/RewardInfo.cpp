#include "UI/Foundation/Rewards/RewardInfo.h"

#include "Base/Format.h"
#include "Config/Client.h"
#include "Config/Image.h"
#include "Config/Item.h"
#include "Config/Text.h"
#include "Config/Xml/Lord.h"
#include "Config/Xml/Soldier.h"
#include "UI/Foundation/Items/ItemAnswers.h"

static SRewardLook lookOfPiece(int kind)
{
    const auto* row = Lord_equipXml::singleton().getCellByKey(kind);
    return row ? SRewardLook{tr(row->Tid), row->icon, row->quality} : SRewardLook();
}

static SRewardLook lookOfSoldier(int id)
{
    const auto* row = SoldiersXml::singleton().getCellByKey(id / 1000, id);
    if (!row) return {};
    const std::string icon = CImagePathConfig::singleton().getPath("soldier_type_icon");
    return {tr(row->Name), fillText(icon, {row->Icon_Type})};
}

SRewardLook lookOf(const RewardInfo& reward)
{
    switch (reward.type) {
    case RewardInfo::Attribute: {
        const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(reward.id);
        return icon ? SRewardLook{tr(icon->tid), icon->Icon} : SRewardLook();
    }
    case RewardInfo::Item: {
        const auto* item = ItemConfig::singleton().getItemInofByID(reward.id);
        if (!item) return {};
        return {tr(item->NameID), item->IconFile, item->ColorDisplay ? item->Quality : -1};
    }
    case RewardInfo::Equipment: return lookOfPiece(reward.id);
    case RewardInfo::OwnedPiece: {
        const auto piece = ItemAnswers::singleton().findPiece(reward.id);
        return piece ? lookOfPiece(piece->kind) : SRewardLook();
    }
    case RewardInfo::Soldier: return lookOfSoldier(reward.id);
    }
    return {};
}

std::string countOf(const RewardInfo& reward)
{
    return reward.text.empty() ? getFormatCount(reward.count) : reward.text;
}
