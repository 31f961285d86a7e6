#pragma once
#include "Logic/City/CMainCityBuilding.h"
#include "UI/Foundation/Menus/ModelPopMenu.h"

// What the buttons of a building's ring do, by their numbers (client_operate.xml). Most are rows of the table in the
// .cpp. A feature may bring a row of its own, which wins:
//   static const BuildingAction s_heal(12, [](auto&) { showUniqueDialog<CFariyReliveUI>(); });
class COpeatorBuilding final : public Single<COpeatorBuilding> {
public:
    void command(int operation, int position) const; // nothing without a building there
    // The numbers that the building offers now.
    static std::vector<int> getNowOpearte(const CMainCityBuilding& building);
    // Price, count or time on its button.
    static void modifyOperation(const CMainCityBuilding& building, tModelPopMenuInfo& button);
};

struct BuildingAction {
    using Run = std::function<void(const CMainCityBuilding& building)>;
    using Button = void (*)(const CMainCityBuilding& building, tModelPopMenuInfo& button);
    BuildingAction(int operation, Run run, Button button = nullptr);
};

// What the ring of an idle building of this kind has more, or less, than the table says.
struct KindOperations {
    using Change = void (*)(const CMainCityBuilding& building, std::vector<int>& operations);
    KindOperations(int kind, Change change);
};

void priceButton(tModelPopMenuInfo& button, int64_t gold); // red: more than he has

// What CItemSpeedUpUI opens with.
struct SpeedUpTarget {
    enum Kind { Building = 1, Training, Healing, Research, Traps, Forge }; // keys of item_speedup.xml
    int position = 0, kind = Building;
};
bool hasSpeedUpItem(SpeedUpTarget::Kind kind);
