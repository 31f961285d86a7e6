/*
 * Shows a login type by icon and name, centring the name in its parent when the type has no icon.
 */
#include "UI/Login/LoginWay.h"

#include "App/AuthManager.h"

static constexpr Name<Text> kName{"m_pTextSwitch"};

LoginWay::LoginWay(Controls& ui) : m_ui(ui)
{
    // The layout's position and anchor are kept before show moves the name, so that a type with an
    // icon can restore them.
    ui.whenBound([this] {
        const Text* name = m_ui.find(kName);
        if (name) m_place = name->getPosition(), m_anchor = name->getAnchorPoint();
    });
}

void LoginWay::show(int type)
{
    const std::string icon = AuthManager::getLoginIcon(type);
    m_ui.show("m_pImageIcon", !icon.empty());
    if (!icon.empty()) m_ui.image("m_pImageIcon", icon);
    Text* name = m_ui.find(kName);
    if (!name || !name->getParent()) return;
    const Size around = name->getParent()->getContentSize();
    name->setAnchorPoint(icon.empty() ? Vec2{0.5f, 0.5f} : m_anchor);
    name->setPosition(icon.empty() ? Vec2{around.w / 2, around.h / 2} : m_place);
    m_ui.text(kName, numbered("setting_account_login_%d", type));
}
