#include "UI/Foundation/Events/ScratchCard.h"

#include "Engine/Scene/Actions.h"

static constexpr float kStep = 46, kSide = 118, kReach = 44;

void ScratchCard::show(bool isCovered)
{
    Widget* panel = m_ui.find(m_panel);
    if (!panel || isCovered == !m_pieces.empty()) return;
    if (!isCovered) return clear();
    const Size size = panel->getContentSize();
    for (float y = kSide / 2; y <= size.h - kSide / 2; y += kStep) // none sticks out, where no finger is felt
        for (float x = kSide / 2; x <= size.w - kSide / 2; x += kStep) {
            auto piece = make<ImageView>("theme/puff.png");
            piece->setContentSize({kSide, kSide});
            piece->setPosition({x, y});
            piece->setTouchEnabled(false);
            panel->addChild(Ref<Node>(piece));
            m_pieces.push_back(Ref<Node>(piece));
        }
    m_all = m_pieces.size();
    m_strokes = make<TouchListener>(); // they may begin beside the card
    m_strokes->began = [this, panel](Touch& touch) {
        if (m_finger) return false;
        m_finger = panel->toNodeSpace(touch.getLocation());
        rub(*m_finger, *m_finger);
        return true;
    };
    m_strokes->moved = [this, panel](Touch& touch) {
        const Vec2 at = panel->toNodeSpace(touch.getLocation());
        rub(std::exchange(*m_finger, at), at);
    };
    m_strokes->ended = m_strokes->cancelled = m_strokes->lost = [this](Touch&) { m_finger.reset(); };
    EventDispatcher::singleton().add(m_strokes, *panel);
    panel->setTouchEnabled(true); // those that begin on it move nothing else
}

void ScratchCard::rub(Vec2 from, Vec2 to)
{
    constexpr float kEnough = 0.45f;
    constexpr int kSteps = 6; // between two places of the finger
    const auto isRubbed = [&](const Ref<Node>& piece) {
        for (int i = 0; i <= kSteps; ++i) {
            const Vec2 at = from + (to - from) * (float(i) / kSteps), way = piece->getPosition() - at;
            if (way.x * way.x + way.y * way.y < kReach * kReach) return true;
        }
        return false;
    };
    std::erase_if(m_pieces, [&](const Ref<Node>& piece) {
        if (!isRubbed(piece)) return false;
        piece->runAction(act::sequence(act::fadeOut(0.15f), act::removeSelf()));
        return true;
    });
    if (m_pieces.empty() || float(m_all - m_pieces.size()) < kEnough * float(m_all)) return;
    clear();
    m_opened();
}

void ScratchCard::clear()
{
    if (Widget* panel = m_ui.find(m_panel)) panel->setTouchEnabled(false);
    EventDispatcher::singleton().remove(m_strokes.get());
    m_finger.reset();
    for (const auto& piece : std::exchange(m_pieces, {}))
        piece->runAction(act::sequence(act::fadeOut(0.5f), act::removeSelf()));
}
