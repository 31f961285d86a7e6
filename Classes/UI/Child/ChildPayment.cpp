#include "UI/Child/ChildPayment.h"

#include "Config/Buff.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

void payForChild(ChildDataManager::Price price, std::function<void()> pay)
{
    const auto& bag = ItemManager::singleton();
    const int64_t missing = price.count - int64_t(bag.getItemCount(price.item));
    const auto* item = ItemConfig::singleton().getItemInofByID(price.item);
    if (missing <= 0 || !item) return pay();
    const int64_t gold = missing * item->Price;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"posterity_buy_missing", missing, tr(item->NameID), gold},
         .buttonText = "item_pop_btn_01",
         .cost = gold,
         .checkGold = true},
        [pay = std::move(pay)](eMessageBoxEvent event) {
            if (event == kBoxConfirmed) pay();
        });
}

void showPrice(Controls& ui, const char* text, ChildDataManager::Price price)
{
    ui.text(
        text,
        ChildDataManager::canPay(price) ? "posterity_youth_raise_item" : "posterity_youth_raise_item_red",
        price.count);
}

void showTalent(Controls& ui, const char* name, const char* value, int buff)
{
    const auto* known = CBuffEffect::singleton().getBuffEffectData(buff);
    ui.text(name, known ? "family_plain" : "posterity_talent_later", known ? tr(known->getNameTid()) : "");
    ui.text(value, "family_gives", known ? known->getValueString() : "");
}
