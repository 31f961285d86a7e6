/*
 * Opens the login screen and, after half a second, fades the logo out within one second and closes
 * it.
 */
#include "UI/Login/LogoUI.h"

#include "Engine/Scene/Actions.h"
#include "UI/Login/LoginUI.h"

static void fadeTogether(Node& node)
{
    // A parent's opacity reaches its children only through this flag, so each level of the tree
    // needs it.
    node.setCascadeOpacity(true);
    for (const auto& child : node.getChildren())
        fadeTogether(*child);
}

void LogoUI::initUI()
{
    fadeTogether(*this);
    runAction(act::call([] { showUniqueDialog<LoginUI>(); }));
    runAction(act::sequence(act::delay(0.5f), act::fadeOut(1), act::call([this] { closeUI(); })));
}
