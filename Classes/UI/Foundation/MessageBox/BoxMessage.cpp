#include "UI/Foundation/MessageBox/BoxMessage.h"

#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Texts/BBRichText.h"
#include "UI/Foundation/Texts/TextStyles.h"
#include "UI/Foundation/Tips/CSystemTip.h"

#include <algorithm>

BoxMessage::BoxMessage(Controls& ui, Name<Text> name, Name<Layout> panel, float air)
    : m_ui(ui),
      m_name(name),
      m_panel(panel),
      m_air(air)
{
    ui.whenBound([this] {
        const Text* label = m_ui.find(m_name);
        if (!label) return;
        m_size = label->getContentSize();
        m_place = label->getPosition();
        m_panelSize = this->panel()->getContentSize();
    });
}

Node* BoxMessage::panel() const
{
    Node* named = m_panel.value ? m_ui.reader.FindController(m_panel.value) : nullptr;
    return named ? named : m_ui.find(m_name)->getParent();
}

void BoxMessage::show(const FilledText& text, bool isRich, float moreBelow)
{
    Text* label = m_ui.find(m_name);
    if (!label) return;
    const TextInfo info = text.getStyled("item_pop_nomal");
    label->removeAllChildren();
    label->setContentSize(m_size);
    label->setTextArea({m_size.w, 0});
    BBRichText* rich = isRich ? showRichText(*label, info) : nullptr;
    if (!rich) applyText(*label, info);
    const float height = rich ? rich->getRenderedSize().h : label->getRenderedSize().h;
    const float more = std::max(0.f, height + m_air - m_size.h);

    Node& panel = *this->panel();
    panel.setContentSize({m_panelSize.w, m_panelSize.h + more + moreBelow});
    if (auto* widget = dynamic_cast<Widget*>(&panel)) widget->layOutChildren();
    label->setContentSize({m_size.w, m_size.h + more});
    label->setPosition(m_place + Vec2{0, moreBelow + more * label->getAnchorPoint().y});
    if (rich) rich->setPosition({m_size.w / 2, (m_size.h + more) / 2});
}

float BoxMessage::stackBelow(std::initializer_list<Node*> controls)
{
    const Text* label = m_ui.find(m_name);
    if (!label) return 0;
    const float bottom = m_place.y - m_size.h * label->getAnchorPoint().y;
    float height = 0;
    for (Node* control : controls) {
        if (!control || !control->isVisible()) continue;
        const float own = control->getContentSize().h;
        control->setPosition({control->getPosition().x, bottom + height + own * control->getAnchorPoint().y});
        height += own;
    }
    return height;
}

void closeWhenOver(Controls& ui, const Stands& stands, std::function<void()> close)
{
    Node* root = ui.reader.FindRoot();
    if (!root) return;
    root->unschedule("over"); // of what the same box asked before
    if (!stands.isFollowed()) return;
    const auto look = [stands, close = std::move(close)](float) {
        if (stands()) return;
        const std::function<void()> end = close; // which ends this call, too
        end();
    };
    root->schedule("over", look, 1);
}

bool isOver(const Stands& stands, bool costs)
{
    if (stands()) return false;
    CSystemTip::showTid(costs ? "nothing_paid" : "question_is_over");
    return true;
}

void writePrice(Controls& ui, int64_t cost, bool isShort)
{
    ui.text(
        "m_pText_icon", isShort ? "build_create_ui_btn_once_red" : "build_create_ui_btn_once_white",
        getFormatPrice(cost));
    centrePrice(ui);
}

void centrePrice(Controls& ui)
{
    constexpr float kHalfGap = 4;
    Text* label = ui.find(Name<Text>("m_pText_icon"));
    if (label) label->setTextArea({}); // as wide as the number
    MakeTwoNodeInTheMiddle(ui.find(Name<>(kPriceIcon)), label, kHalfGap);
}
