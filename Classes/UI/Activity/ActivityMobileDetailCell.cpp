/*
 * Loads the address that the dialog was opened with into a web view.
 */
#include "UI/Activity/ActivityMobileDetailCell.h"

#include "Engine/Widgets/WebView.h"
#include "UI/Foundation/Notices/CWebUI.h"

void ActivityMobileDetailCell::bindController()
{
    ui.localise("m_pTextTitle");
    if (WebView* web = placeWebView(ui, "m_pPanelAll")) web->load(data);
}
