#include "UI/Foundation/Menus/CUISocialMenu.h"

Ref<CUISocialMenu> CUISocialMenu::create(std::vector<tSocialMenuInfo> buttons, FilledText title)
{
    auto menu = make<CUISocialMenu>();
    const std::string kind = title ? "title_" : "";
    menu->m_buttons = std::move(buttons);
    menu->m_title = std::move(title);
    menu->load("ui/social_buttonset_" + kind + std::to_string(menu->m_buttons.size()) + ".ccbi");
    return menu;
}

void CUISocialMenu::bindController()
{
    if (m_title) ui.text("m_pTextTitle", m_title.get());
    for (int number = 1; const auto& button : m_buttons) {
        const char* name = numbered("m_pBtn_%d", number++);
        if (button.name) ui.text(name, button.name.get());
        ui.click(name, button.click);
    }
    setTouchEnabled(true);
    setClickFunction([this](Widget&) { removeFromParent(); });
}
