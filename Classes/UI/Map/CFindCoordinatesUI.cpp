#include "UI/Map/CFindCoordinatesUI.h"

#include "Logic/CUserManager.h"
#include "UI/Foundation/Inputs/TextInputs.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Map/KingdomMapView.h"

static constexpr const char *kServer = "m_pTextFieldName", *kX = "m_pTextFieldX", *kY = "m_pTextFieldY";

void CFindCoordinatesUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextKing", "m_pTextX", "m_pTextY", "m_pTextBtntext");
    ui.click("m_pButtonLook", [this] { onClick(); });
    for (const char* name : {kServer, kX, kY})
        if (TextField* field = ui.input(name)) typeNumber(*field);
}

void CFindCoordinatesUI::initData(const SMapPlace& place)
{
    const bool isKingdom = !KingdomMap::isEventMap(place.server);
    for (const char* name : {"m_pTextKing", "m_pPanelKing"})
        ui.show(name, isKingdom);
    ui.plain(kServer, std::to_string(place.server));
    ui.plain(kX, std::to_string(place.x));
    ui.plain(kY, std::to_string(place.y));
}

int CFindCoordinatesUI::number(Name<TextField> name)
{
    const TextField* field = ui.find(name);
    return field ? std::atoi(field->getText().c_str()) : 0;
}

void CFindCoordinatesUI::onClick()
{
    KingdomMap& map = KingdomMap::singleton();
    const int server = number(kServer);
    const auto* info = CUserManager::singleton().getServerInfo(server);
    const bool isOwn = server == map.getSelfServerID();
    const bool staysInWar = !isOwn && KingdomMap::isEventMap(map.getCurrentServer()); // whatever the number
    if (!isOwn && !staysInWar && (!info || info->viewLocked)) {
        CMessageBoxMgr::singleton().showTip("map_ui_look_error_note");
        return;
    }
    const Vec2 tile{float(number(kX)), float(number(kY))};
    if (!staysInWar && server != map.getCurrentServer()) map.enableSync(server);
    KingdomMapView::singleton().focusPos(tile);
    closeUI();
}
