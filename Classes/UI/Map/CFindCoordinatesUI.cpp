/*
 * Fills three number fields with a given place, and on a click reads them back and passes them to
 * goToPlace.
 */
#include "UI/Map/CFindCoordinatesUI.h"

#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/Inputs/TextInputs.h"

static constexpr const char *kServer = "m_pTextFieldName", *kX = "m_pTextFieldX", *kY = "m_pTextFieldY";

void CFindCoordinatesUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextKing", "m_pTextX", "m_pTextY", "m_pTextBtntext");
    ui.click("m_pButtonLook", [this] { onClick(); });
    for (const char* name : {kServer, kX, kY})
        if (TextField* field = ui.input(name)) typeNumber(*field);
}

void CFindCoordinatesUI::initData(const MapPlace& place)
{
    // On an event map the kingdom's field is hidden but filled all the same, so onClick still
    // reads the right server from it.
    const bool isKingdom = !KingdomMap::isEventMap(place.server);
    for (const char* name : {"m_pTextKing", "m_pPanelKing"})
        ui.show(name, isKingdom);
    ui.plain(kServer, std::to_string(place.server));
    ui.plain(kX, std::to_string(int(place.tile.x)));
    ui.plain(kY, std::to_string(int(place.tile.y)));
}

int CFindCoordinatesUI::number(Name<TextField> name)
{
    const TextField* field = ui.find(name);
    // A missing field, an empty one or one without leading digits gives 0.
    return field ? std::atoi(field->getText().c_str()) : 0;
}

void CFindCoordinatesUI::onClick()
{
    constexpr int kNone = -1; // as 0 is his own
    // A kingdom left empty reads as 0 and becomes -1, so it is not taken for his own; 12 stays 12.
    const int kingdom = number(kServer);
    goToPlace({kingdom ? kingdom : kNone, number(kX), number(kY)}); // closes this, if there is such a kingdom
}
