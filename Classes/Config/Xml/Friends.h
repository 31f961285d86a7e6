#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// Entries of the fan page: 3 for sharing, 5 without a link.
struct Fans_rewardXml : table::Table<Fans_rewardXml> {
    static constexpr auto file = "xml/fans_reward.xml";
    ROW(CREWARD, (int) iconId, (int) count);
    ROW(Cell, (int) ID, (string) type, (string) Info, (string) Btn, (string) RewardText,
        (string) PowerUpIconRu, (string) PowerUpIcon, (CREWARD) Reward);
};

// Only the first group counts: the rules of invitations, then the boxes, from 1.
struct Invite_rewardXml : table::Table<Invite_rewardXml> {
    static constexpr auto file = "xml/invite_reward.xml";
    using CINVITEREWARD = IntPair;
    using CINVITEREWARD2 = ItemCount;
    using CREWARDITEM = ItemCount;
    ROW(Attributes, (int) InviteNum, (int) InviteLv, (int) InviteGold, (int) InviteGoldLimit,
        (Items<CINVITEREWARD>) InviteReward, (Items<CINVITEREWARD2>) InviteReward2, (int) InviteCityLv,
        (int) InviteIPoint);
    ROW(Cell, (int) RewardID, (string) BoxName, (int) Point, (Items<CREWARDITEM>) RewardItem,
        (int) RewardNature, (int) BoxType);
    using Head = table::Group<Attributes, Cell>;
};

// Red envelopes; only the first row counts; times in seconds.
struct Lucky_giftXml : table::Table<Lucky_giftXml> {
    static constexpr auto file = "xml/lucky_gift.xml";
    ROW(Cell, (int) OrdinaryMinNum, (int) OrdinaryMaxNum, (int) OrdinaryMinGoldMultiple,
        (int) OrdinaryMinGoldMultipleMax, (int) OrdinaryRankNum, (int) OrdinaryItemId,
        (int) OrdinaryEffectiveTime, (int) ActivityNum, (int) ActivityGold, (int) ActivityRankNum,
        (int) ActivityEffectiveTime);
};
