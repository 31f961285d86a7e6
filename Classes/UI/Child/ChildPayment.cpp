/*
 * Settles a price in items and turns what is missing into gold. goldFor() gives the sum, and both
 * pay() and show() go by it and by the player's stored wish to be asked, so the button and the
 * payment agree. Nothing here takes items away: the caller's `paid` does the rest.
 */
#include "UI/Child/ChildPayment.h"

#include "Config/Buff.h"
#include "Config/Item.h"
#include "Engine/Core/KeyValueStore.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/MessageBox/SpendGold.h"

// With a price of 10, 7 in the bag and 20 gold apiece this gives 3 * 20 = 60. It is 0 when nothing
// is missing or the item is unknown.
static int64_t goldFor(ChildDataManager::Price price) // what is missing
{
    const auto* item = ItemConfig::singleton().getItemInofByID(price.item);
    const int64_t missing = price.count - int64_t(ItemManager::singleton().getItemCount(price.item));
    return item && missing > 0 ? missing * item->Price : 0;
}

static bool hasGold(int64_t gold)
{
    return GetMainPlayer()->getValue(kAttrGold) >= gold;
}

// The player's id is part of the key, so two players on one device keep separate choices.
std::string SChildPayment::key() const
{
    return note + ("-" + std::to_string(GetMainPlayer()->getQoxID()));
}

// Nothing stored means yes.
bool SChildPayment::asks() const
{
    return KeyValueStore::singleton().getBool(key(), true);
}

// Goes on at once if no gold is needed, spends silently if he wants no questions and has enough,
// and otherwise opens the box, even for one who wants no questions.
void SChildPayment::pay(ChildDataManager::Price price, std::function<void()> paid) const
{
    const int64_t gold = goldFor(price);
    if (!gold) return paid();
    if (!asks() && hasGold(gold)) return spendGold(gold, paid);
    // The sum is not 0 here, so the item exists and some are missing.
    const auto* item = ItemConfig::singleton().getItemInofByID(price.item);
    const int64_t missing = price.count - int64_t(ItemManager::singleton().getItemCount(price.item));
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"posterity_buy_missing", missing, tr(item->NameID), getFormatCount(gold)},
         .stands = whileNoDearer(Stands::Lasts, [price] { return goldFor(price); }),
         .buttonText = "item_pop_btn_01",
         .cost = gold,
         .checkGold = true,
         .noRemindBox = true},
        [key = key(), paid = std::move(paid)](eMessageBoxEvent event) {
            // A plain yes stores true, to ask again; a yes for good stores false. Any other event
            // leaves both wish and purchase alone.
            if (event != kBoxConfirmed && event != kBoxConfirmedForGood) return;
            KeyValueStore::singleton().setBool(key, event == kBoxConfirmed);
            paid();
        });
}

// While questions are still wanted the price stays in items, red if they do not suffice, since the
// box will name the gold.
void SChildPayment::show(
    Controls& ui, const char* text, const char* icon, ChildDataManager::Price price) const
{
    const int64_t gold = asks() ? 0 : goldFor(price);
    const auto* item = ItemConfig::singleton().getItemInofByID(price.item);
    if (gold)
        ui.image(icon, "icons/gold");
    else if (item)
        ui.image(icon, item->IconFile);
    const bool canPay = gold ? hasGold(gold) : ChildDataManager::canPay(price);
    ui.text(
        text, canPay ? "posterity_youth_raise_item" : "posterity_youth_raise_item_red",
        gold ? gold : int64_t(price.count));
}

// A code that is not in the buff table gets the "later" text and an empty value.
void showTalent(Controls& ui, const char* name, const char* value, int buff)
{
    const auto* known = CBuffEffect::singleton().getBuffEffectData(buff);
    ui.text(name, known ? "family_plain" : "posterity_talent_later", known ? tr(known->getNameTid()) : "");
    ui.text(value, "family_gives", known ? known->getExactValueString() : "");
}
