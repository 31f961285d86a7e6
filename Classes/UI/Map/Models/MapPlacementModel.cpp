/*
 * Shows what a player has put up, with its owner's name, and plays the workers while it is put up
 * or taken down. Both show and outside callers go through updateState, which decides whether a new
 * state may replace the old one.
 */
#include "UI/Map/Models/MapPlacementModel.h"

#include "Logic/PlayerDisplay.h"
#include "UI/Map/Menus/MapMenus.h"

void MapPlacementModel::show(const MapObject& object)
{
    const auto* placed = object.as<SPlacementSynInfo>();
    if (!placed) return;
    showName(FilledText::plain(getNameWithLeague(placed->leagueShortName, placed->playerName)));
    updateState(Stands);
}

void MapPlacementModel::updateState(State state)
{
    constexpr int kPutUp = 5080, kTakenDown = 5081; // effects
    constexpr float kWorkSec = 2;
    static constexpr Name<> kWorkers{"m_pWorkerEffect"};
    const auto isWorkedOn = [](State s) { return s == IsPutUp || s == IsTakenDown; };
    // A repeated state does not start the effect again, and a show in the midst of the work does
    // not end it.
    if (state == m_state || (state == Stands && isWorkedOn(m_state)))
        return; // the workers stay until it is done
    m_state = state;
    const bool isWork = isWorkedOn(state);
    ui.show("m_pNorEffect", !isWork);
    Node* workers = ui.find(kWorkers);
    if (!workers) return;
    workers->removeAllChildren();
    if (!isWork) return;
    ui.effect(kWorkers, state == IsPutUp ? kPutUp : kTakenDown);
    if (state == IsPutUp)
        scheduleOnce(
            "work",
            [this](float) {
                // Without this step the check above would take Stands for an interruption of the
                // work and return.
                m_state = None;
                updateState(Stands);
            },
            kWorkSec);
}

static MapKindPart placement([](MapKinds& kinds) {
    kinds.add(
        MapKind::Placement,
        {.make = [](const MapObject&) -> Ref<MapBaseModel> { return makeCell<MapPlacementModel>(); },
         .tapped = onShowPlacementMenu});
});
