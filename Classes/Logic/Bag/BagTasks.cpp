// What tutorials ask about the bag.
#include "Logic/Bag/ItemManager.h"
#include "Logic/Tutorial/ScriptWords.h"

static const ScriptCondition s_exists("ItemExist", [](auto& s) {
    return ItemManager::singleton().isHaveItem(s.number("item"));
});
