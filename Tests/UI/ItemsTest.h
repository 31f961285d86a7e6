#pragma once
#include "Logic/Bag/ItemManager.h"
#include "Tests/UI/Probe.h"
#include "UI/Foundation/Items/ItemAnswers.h"

// A bag with five of each kind of item that matters to a screen, in small tables of their own.
class ItemsTest : public ScreenTest {
protected:
    enum Id {
        kHorn = 1,
        kChest,
        kSoulBox,
        kSoul,
        kShield,
        kBees,
        kHero,
        kPiece,
        kChip,
        kSkin,
        kFlag,
        kBubble,
        kCart,
        kManners,
        kEnvelope,
        kStone,
        kWish,
        kArmourBox,
        kSkinPiece,
        kHeroChip,
        kMoveTicket = 417
    };
    ItemManager& bag = begin();
    ItemAnswers& answers = ItemAnswers::singleton();

private:
    static ItemManager& begin();
};
