#include "UI/Foundation/Texts/WrappedText.h"

#include "Base/Markup.h"
#include "Engine/App/View.h"
#include "UI/Foundation/Texts/BBRichText.h"
#include "UI/Foundation/Texts/TextStyles.h"

void showText(Text& label, const TextInfo& info)
{
    const auto* shown =
        label.getChildren().empty() ? nullptr : dynamic_cast<BBRichText*>(label.getChildren()[0].get());
    if (shown && shown->getText() == info.text) return; // it would be drawn again
    label.removeAllChildren();                          // an earlier text with markup
    if (BBRichText::isRichText(info.text))
        showRichText(label, info);
    else
        applyText(label, info, unescapeMarkup(info.text));
}

float showWrapped(Text& label, const TextInfo& info)
{
    const float width = label.getContentSize().w;
    label.setTextArea({width, 0});
    showText(label, info);
    Node* markup = label.getChildren().empty() ? nullptr : label.getChildren()[0].get();
    const float height = markup ? markup->getContentSize().h : label.getRenderedSize().h;
    label.setContentSize({width, height});
    if (markup) markup->setPosition({width / 2, height / 2});
    return height;
}

BBRichText& showTextIn(Layout& panel, const TextInfo& info)
{
    const float width = panel.getContentSize().w;
    panel.removeAllChildren();
    auto text = make<BBRichText>();
    text->setAnchorPoint({0, 0});
    text->setAdaptToContent(false);
    text->setContentSize({width, 0});
    applyText(*text, info);
    panel.addChild(text);
    text->layOut();
    panel.setContentSize({width, text->getContentSize().h});
    return *text;
}

GrowingPanel::GrowingPanel(Controls& ui, Name<Layout> panel, Name<ListView> list)
    : m_ui(ui),
      m_panel(panel),
      m_list(list)
{
    ui.whenBound([this] {
        if (const Layout* panel = m_ui.find(m_panel)) m_size = panel->getContentSize();
    });
}

void GrowingPanel::fit(float mostHeight)
{
    constexpr float kAround = 120;
    const Vec2 arrow{0, -33};
    Layout* panel = m_ui.find(m_panel);
    ListView* list = m_ui.find(m_list);
    if (!panel || !list) return;
    const auto resize = [&](float height) {
        panel->setContentSize({m_size.w, height});
        panel->layOutChildren();
        list->forceLayout();
        return list->getInnerSize().h - list->getContentSize().h; // what does not fit
    };
    const float most = mostHeight > 0 ? mostHeight : View::singleton().getDesignSize().h - kAround;
    const float more = resize(m_size.h);
    if (more > 0) resize(std::max(m_size.h, std::min(m_size.h + more, most)));
    const bool scrolls = m_size.h + more > most;
    list->setTouchEnabled(scrolls);
    list->setArrowHint(scrolls, arrow);
    list->jumpTo(ScrollEdge::Top);
}
