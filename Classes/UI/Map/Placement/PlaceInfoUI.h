#pragma once
#include "Protocol/Map/MapMsg.h"
#include "UI/Foundation/IUniqueDialog.h"

// What a player has put up on the map: whose it is, how long it stays, what it does.
class PlaceInfoUI final : public UniqueDialog<PlaceInfoUI, SPlacementSynInfo> {
public:
    PlaceInfoUI() : UniqueDialog({.layout = "ui/place_info_ui.csb"}) {}
    void initData(const SPlacementSynInfo& placed) override;
};

// Takes it down, for gold.
class PlaceDestroyUI final : public UniqueDialog<PlaceDestroyUI, SPlacementSynInfo> {
public:
    PlaceDestroyUI() : UniqueDialog({.layout = "ui/place_destroy_ui.csb"}) {}
    void bindController() override;
    void initData(const SPlacementSynInfo& placed) override;

private:
    void confirm();
};
