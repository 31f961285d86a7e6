#pragma once
#include "Base/PartOf.h"
#include "LocalServer/LocalServer.h"

// A gift pack has been paid for. A feature whose packs bring more than goods hears of it:
//   static const OnPaid s_cards([](PaidPack& paid) { ... });
struct PaidPack {
    LocalServer& server;
    int32_t packType = 0, smallGift = 0;
};
using OnPaid = PartOf<PaidPack>;

// The goods of the pack whose small gift meets the condition; false: there is none.
struct GiftPackConfig;
struct EventPeriod;
bool deliverPack(LocalServer& server, const std::function<bool(const GiftPackConfig& gift)>& isMeant);
EventPeriod saleOf(LocalServer& server, int packType); // the round in which it is sold now
void sellAgain(LocalServer& server, int packType);     // what is sold once in each round of its event
void tellPacks(LocalServer& server);                   // a higher castle is sold more
