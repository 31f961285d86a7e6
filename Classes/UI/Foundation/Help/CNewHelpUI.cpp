#include "UI/Foundation/Help/CNewHelpUI.h"

#include "UI/Foundation/Texts/WrappedText.h"

static constexpr Name<Layout> kHelpGround{"m_pPanelBg"}, kHelpPanel{"m_pPanelContent"};
static constexpr Name<Text> kTexts[] = {{"m_pTextHelp1"}, {"m_pTextHelp2"}};

void CNewHelpUI::bindController()
{
    if (const Layout* ground = ui.find(kHelpGround)) m_size = ground->getContentSize();
    for (SPart* part : {&m_content, &m_tip}) {
        const Text* label = ui.find(part->label);
        const Layout* panel = ui.find(part->panel);
        if (label && panel)
            part->textHeight = label->getContentSize().h, part->panelHeight = panel->getContentSize().h;
    }
}

float CNewHelpUI::setTextAndAdaptSize(const SPart& part, const FilledText& text)
{
    Text* label = ui.find(part.label);
    Layout* panel = ui.find(part.panel);
    if (!label || !panel) return 0;
    if (text) {
        const float more = std::max(0.f, showWrapped(*label, text.get()) - part.textHeight);
        panel->setContentSize({panel->getContentSize().w, part.panelHeight + more});
        panel->layOutChildren();
    }
    return panel->getContentSize().h - part.panelHeight;
}

void CNewHelpUI::setContent(const SHelp& help)
{
    if (help.title) ui.text("m_pTextTitle", help.title.get());
    const float more = setTextAndAdaptSize(m_content, help.content) + setTextAndAdaptSize(m_tip, help.tip);
    Layout* ground = ui.find(kHelpGround);
    if (!ground) return;
    ground->setContentSize({m_size.w, m_size.h + more});
    ground->layOutChildren();
}

// For the choice of soldiers

void CHelpUIForSoldierItemUse::bindController()
{
    ui.localise("m_pTextTitle");
    if (const Layout* panel = ui.find(kHelpPanel)) m_size = panel->getContentSize();
    for (const auto name : kTexts)
        if (const Text* label = ui.find(name)) m_textHeight += label->getContentSize().h;
}

void CHelpUIForSoldierItemUse::setContent(HelpUITextType type, const FilledText& text)
{
    constexpr float kBetween = 20;
    Layout* panel = ui.find(kHelpPanel);
    Text *first = ui.find(kTexts[0]), *second = ui.find(kTexts[1]);
    if (!panel || !first || !second || !text) return;
    showWrapped(type == HelpUITextType::First ? *first : *second, text.get());
    const float firstHeight = first->getContentSize().h;
    const float more = std::max(0.f, firstHeight + second->getContentSize().h - m_textHeight);
    panel->setContentSize({m_size.w, m_size.h + more});
    panel->layOutChildren(); // the first text hangs from the upper edge
    second->setPosition({second->getPosition().x, first->getPosition().y - firstHeight - kBetween});
}
