#include "Logic/CGameLoad.h"
#include "Logic/CGameLogic.h"
#include "Logic/City/CBankManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CBuildingFortressManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/City/CWarDamageRecoupManager.h"
#include "UI/City/CUpRewardUI.h"
#include "UI/City/CWarDamageRecoupUI.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Login/CPopWindowManager.h"

static const Opener s_city([](ScreenOpeners& open) {
    open.listen(CGameLoad::singleton().cityDue, [] { showUniqueDialog<NewCityMapUI>(); });
    auto& buildings = CBuildingDataManager::singleton();
    open.listen(buildings.rewardsWait, [&buildings] {
        tellNews(News::LevelReward, [&buildings]() -> CUpRewardUI* {
            const auto reward = buildings.takeUpReward();
            return reward ? showUniqueDialog<CUpRewardUI>(*reward) : nullptr;
        });
    });
    open.listen(buildings.castleRebuilt, [isUntold = std::make_shared<bool>()] {
        if (!CGameLogic::singleton().isGameState())
            return CPopWindowManager::singleton().regObserver(
                kPopLostReturn, [] { showUniqueDialog<CLostReturn>(); });
        *isUntold = true;
        tellNews(News::CastleRebuilt, [isUntold]() -> CLostReturn* { // once, however often it has fallen
            return std::exchange(*isUntold, false) ? showUniqueDialog<CLostReturn>() : nullptr;
        });
    });
    ItemAnswers& answers = ItemAnswers::singleton();
    answers.buildingLevel = [](int kind) { return CBuildingDataManager::singleton().getHighestLvl(kind); };
    answers.isCityBuffRunning = [](int buff) {
        const CityPlusStatus* running = CCityPlusManager::singleton().getData(buff);
        return running && running->secondsLeft() > 0;
    };
    answers.useOnCity = [](int bonus, int item, int count) {
        CCityPlusManager::singleton().sendNormalUse(bonus, item, count);
    };
});
