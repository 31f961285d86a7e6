#pragma once
#include "Protocol/Store/ItemShopMsg.h"
#include "UI/Foundation/Events/OfferCell.h"

// How a good of the item shop is bought: the player says how many, and agrees to the price. Without enough gold he is
// led to more.
struct SPurchase {
    int good = 0;
    int64_t missing = 0;       // of what it gives, or of itself when it is kept: as many are proposed
    bool isUsedAtOnce = false; // it doesn't go into the bag
    std::function<void(int item)> use = {}; // of a single one, as soon as it is his
};
void buyShopItem(const SPurchase& purchase);

// With real money: who taps on and on where another offer has come meanwhile buys none unread.
void buyPack(int pack, int smallGift, int subscription = 0);

std::string balanceOf(int attribute); // what he has to pay with, short enough for a corner
void getMedals();                     // of the stages: where they come from

// A good as the shelf of another shop has it, at its price in the item shop.
SOffer offerOf(const ItemShopInfo& good, int bought = 0);
SOffer offerOf(int good, int bought); // there is one: when it was bought it is out
