#pragma once

// The attributes that the server numbers. Those without a name are only kept.
enum AttributeNumber {
    kAttrGold = 1, // bought
    kAttrBoundGold,
    kAttrFood,
    kAttrWood,
    kAttrIron,
    kAttrSilver,
    kAttrVigour,
    kAttrHonour = 9, // in the league
    kAttrVipPoints,
    kAttrPower = 12,
    kAttrKills,
    kAttrVipLevel = 19,
    kAttrSteel = 22,
    kAttrMap, // 0: the kingdom's, 1: the overlord war's, 2: the emperor war's
    kAttrChampionPoints = 26,
    kAttrChatBox,
    kAttrFigure,
    kAttrLordLevel,
    kAttrLordExp,
    kAttrPortrait,
    kAttrOverlordTime,
    kAttrChatBanEnd,
    kAttrPveMedals = 38,
    kAttrHuntScore,
    kAttrHuntEnd,
    kAttrMallPoints,
    kAttrChatBubble = 43,
    kAttrAll, // told after all of them were replaced
};

// Counters, ends of cool-downs and flags of many features; the others belong to theirs.
enum ExtraAttributeNumber {
    kExtraLeagueCoolDownEnd = 21,
    kExtraVigourEnd, // of the step that recovers it
    kExtraAccountFlags,
    kExtraMonsterLevel, // the highest one that was beaten
    kExtraMigrationEnd = 35,
    kExtraMigrationTimes,
    kExtraLeague = 38,
    kExtraInvaderPurchases = 72, // of further attacks, today
    kExtraCodecKey = 79,
    kExtraHolyPlaceTimes = 81,
    kExtraHolyPlaceEnd,
    kExtraAll = 89, // told after all of them were replaced
};
