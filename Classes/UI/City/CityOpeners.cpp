#include "Logic/CGameLoad.h"
#include "Logic/City/CBuildingDataManager.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/ScreenOpeners.h"

static const Opener s_city([](ScreenOpeners& open) {
    open.listen(CGameLoad::singleton().cityDue, [] { showUniqueDialog<NewCityMapUI>(); });
    ItemAnswers::singleton().buildingLevel = [](int kind) {
        return CBuildingDataManager::singleton().getHighestLvl(kind);
    };
});
