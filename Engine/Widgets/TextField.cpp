#include "Engine/Widgets/TextField.h"

#include "Engine/Text/Utf8.h"

#include <algorithm>

constexpr int kBeforeAllScreens = -100; // hears touches elsewhere
constexpr float kBlinkSec = 0.5f;
constexpr const char* kCaret = "caret"; // the key of its scheduled call

TextField::TextField()
{
    setTouchEnabled(true);
    m_input.insert = [this](const std::string& utf8) { type(utf8); };
    m_input.deleteBackward = [this] { deleteLetter(); };
    m_input.enter = [this] {
        const Ref<TextField> alive(this);
        isSingleLine() ? onEnterKey() : type("\n");
    };
    m_input.closed = [this] { keyboardClosed(); };
    refresh();
}

TextField::~TextField()
{
    m_input.closed = nullptr;
    closeKeyboard();
    if (m_elsewhere) EventDispatcher::singleton().remove(m_elsewhere.get());
}

// Look

void TextField::refresh()
{
    const Size box = getContentSize();
    const bool hasRoom = !m_alwaysSingle && box.h >= 2 * m_block.getLineHeight();
    TextStyle style = getTextStyle();
    style.color = m_placeholderColor;
    if (m_placeholderSize > 0) style.size = m_placeholderSize;
    m_placeholder.setStyle(std::move(style));
    for (TextBlock* block : {&m_block, &m_placeholder}) {
        const bool isTyped = block == &m_block && hasKeyboard();
        block->setWrapWidth(hasRoom ? box.w : 0);
        block->setClipping(true, isTyped);
        const bool isTooHigh = block->getSize().h > box.h;
        block->setAlign(
            m_align,
            !hasRoom || !isTooHigh ? m_vertical
                : isTyped          ? VerticalAlign::Bottom
                                   : VerticalAlign::Top);
    }
    changed();
}

void TextField::setText(const std::string& text)
{
    if (m_block.setText(text)) refresh();
}

void TextField::setTextStyle(const TextStyle& style)
{
    m_block.setStyle(style);
    refresh();
}

void TextField::setPlaceholder(const std::string& text)
{
    if (m_placeholder.setText(text)) refresh();
}

void TextField::setPlaceholderColor(Color color)
{
    m_placeholderColor = color;
    refresh();
}

void TextField::setPlaceholderSize(int size)
{
    m_placeholderSize = size;
    refresh();
}

void TextField::setAlign(Align align, VerticalAlign vertical)
{
    m_align = align;
    m_vertical = vertical;
    refresh();
}

void TextField::setSingleLine(bool always)
{
    m_alwaysSingle = always;
    refresh();
}

void TextField::setContentSize(Size size)
{
    Widget::setContentSize(size);
    refresh();
}

void TextField::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    const Size box = getContentSize();
    const TextBlock& shown = m_block.getText().empty() ? m_placeholder : m_block;
    shown.draw(renderer, nodeToWorld, box, {getDisplayedColor(), getProgramState(), getGlobalZOrder()});
    if (!m_showsCaret) return;
    constexpr float kWidth = 2;
    Rect caret = m_block.getCaret(box);
    caret.x = std::clamp(caret.x, 0.f, std::max(0.f, box.w - kWidth));
    const auto out = renderer.addQuads({}, 1, getGlobalZOrder());
    for (size_t i = 0; i < 4; ++i) {
        const Vec3 at =
            nodeToWorld.transform(Vec3{caret.x + (i % 2 ? kWidth : 0), i / 2 ? caret.top() : caret.y, 0});
        out[i] = {at.x, at.y, at.z, getTextStyle().color};
    }
}

// Keyboard

void TextField::openKeyboard()
{
    if (hasKeyboard() || !isRunning()) return;
    const Ref<TextField> alive(this);
    View::singleton().openKeyboard(&m_input);
    if (m_elsewhere) return; // whoever lost the keyboard has opened it here already
    m_elsewhere = make<TouchListener>();
    m_elsewhere->began = [this](Touch& touch) {
        if (!acceptsTouchAt(touch.getLocation())) closeKeyboard();
        return false;
    };
    EventDispatcher::singleton().add(m_elsewhere, kBeforeAllScreens);
    m_showsCaret = true;
    schedule(
        kCaret,
        [this](float) {
            m_showsCaret = !m_showsCaret;
            changed();
        },
        kBlinkSec);
    refresh();
    tell(Event::Attached);
}

void TextField::keyboardClosed()
{
    const Ref<TextField> alive(this);
    EventDispatcher::singleton().remove(m_elsewhere.get());
    m_elsewhere = {};
    m_showsCaret = false;
    unschedule(kCaret);
    refresh();
    tell(Event::Detached);
}

void TextField::type(const std::string& utf8)
{
    std::u32string typed;
    for (const char32_t letter : toLetters(utf8)) {
        const bool isBreak = letter == '\n' || letter == '\t';
        if (letter >= ' ' && letter != 0x7F)
            typed += letter;
        else if (isBreak)
            typed += isSingleLine() || letter == '\t' ? U' ' : letter;
    }
    if (m_maxLength > 0) {
        const size_t length = countLetters(getText()), most = size_t(m_maxLength);
        typed.resize(std::min(typed.size(), most - std::min(most, length)));
    }
    if (typed.empty()) return;
    setText(getText() + toUtf8(typed));
    tell(Event::Inserted);
}

void TextField::deleteLetter()
{
    std::u32string letters = toLetters(getText());
    if (letters.empty()) return;
    letters.pop_back();
    setText(toUtf8(letters));
    tell(Event::Deleted);
}

void TextField::tell(Event event)
{
    const Ref<TextField> alive(this);
    if (const auto function = m_onEvent) function(*this, event);
}

void TextField::click()
{
    const Ref<TextField> alive(this);
    Widget::click();
    openKeyboard();
}

void TextField::onExit()
{
    closeKeyboard();
    Widget::onExit();
}

// Cloning

Ref<Node> TextField::createCloneInstance() const
{
    return cloneInstance(*this);
}

void TextField::copyProperties(const Node& model)
{
    const auto& from = static_cast<const TextField&>(model);
    m_block = from.m_block;
    m_placeholder = from.m_placeholder;
    m_placeholderColor = from.m_placeholderColor;
    m_placeholderSize = from.m_placeholderSize;
    m_maxLength = from.m_maxLength;
    m_align = from.m_align;
    m_vertical = from.m_vertical;
    m_alwaysSingle = from.m_alwaysSingle;
    m_onEvent = from.m_onEvent;
    setLayoutText(from.getLayoutText());
    Widget::copyProperties(model);
    refresh();
}
