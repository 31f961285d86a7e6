#include "Engine/Widgets/TextField.h"

#include "Engine/Text/Characters.h"
#include "Engine/Text/Utf8.h"

#include <algorithm>

constexpr int kBeforeAllScreens = -100; // hears touches elsewhere
constexpr float kBlinkSec = 0.5f;
constexpr const char* kCaret = "caret"; // the key of its scheduled call

TextField::TextField()
{
    setTouchEnabled(true);
    m_block.knowPlaces();
    m_input.insert = [this](const std::string& utf8) { type(utf8); };
    m_input.deleteBackward = [this] { deleteBackward(); };
    m_input.press = [this](View::EditKey key) { press(key); };
    m_input.enter = [this] {
        const Ref<TextField> alive(this);
        takesLineFeeds() ? type("\n") : onEnterKey();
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
    const bool hasRoom = box.h >= 2 * m_block.getLineHeight();
    TextStyle style = getTextStyle();
    style.color = m_placeholderColor;
    if (m_placeholderSize > 0) style.size = m_placeholderSize;
    m_placeholder.setStyle(std::move(style));
    for (TextBlock* block : {&m_block, &m_placeholder}) {
        const bool isTyped = block == &m_block && hasKeyboard();
        block->setWrapWidth(hasRoom ? box.w : 0);
        block->setClipping(true, isTyped);
        const bool isTooHigh = hasRoom && block->getSize().h > box.h;
        block->setAlign(m_align, isTooHigh ? VerticalAlign::Top : m_vertical);
        isTyped ? block->showCaret(m_caret, box) : block->forgetCaret();
    }
    changed();
}

void TextField::setText(const std::string& text)
{
    const std::u32string before = toLetters(getText()), now = toLetters(text);
    if (!m_block.setText(text)) return;
    // What is covered or taken out while he types in the middle leaves him there.
    const size_t behind = hasKeyboard() ? before.size() - m_caret.at : 0;
    const bool stays = now.size() == before.size() || now.ends_with(before.substr(m_caret.at));
    m_caret = {now.size() - (stays ? behind : 0)};
    refresh();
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
    Rect caret = m_block.getBox(m_caret, box);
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

void TextField::setCaret(TextBlock::Caret caret)
{
    const std::u32string letters = toLetters(getText());
    while (continues(letters, caret.at)) // never within an emoji
        caret = {caret.at + 1};
    m_caret = caret;
    m_showsCaret = hasKeyboard();
    refresh();
}

void TextField::setCaretAt(Vec2 world)
{
    const Size box = getContentSize();
    Vec2 at = toNodeSpace(world);
    if (isMirrored()) at.x = box.w - at.x; // letters are where they are drawn
    setCaret(m_block.findCaret(at, box));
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
    std::u32string all;
    for (const char32_t letter : toLetters(utf8)) {
        const bool isBreak = letter == '\n' || letter == '\t';
        if (isBreak)
            all += takesLineFeeds() && letter == '\n' ? letter : U' ';
        else if (isTypeable(letter))
            all += letter;
    }
    const size_t length = countLetters(getText()), bytes = getText().size();
    const size_t most = m_maxLength > 0 ? size_t(m_maxLength) : size_t(-1);
    std::u32string typed = all.substr(0, most - std::min(most, length));
    typed = toLetters(cutToBytes(toUtf8(typed), m_maxBytes - std::min(m_maxBytes, bytes)));
    while (continues(all, typed.size())) // no half emojis
        typed.pop_back();
    if (!typed.empty()) replace(m_caret.at, m_caret.at, typed, Event::Inserted);
}

void TextField::replace(size_t first, size_t end, const std::u32string& with, Event event)
{
    std::u32string letters = toLetters(getText());
    letters.replace(first, end - first, with);
    m_block.setText(toUtf8(letters));
    setCaret({first + with.size()});
    tell(event);
}

void TextField::deleteBackward() // a letter's marks go before it, one by one; an emoji goes at once
{
    constexpr char32_t kFirstSymbol = 0x2000;
    if (m_caret.at == 0) return;
    const std::u32string letters = toLetters(getText());
    const char32_t last = letters[m_caret.at - 1];
    const bool isWordsMark = isMark(last) && last < kFirstSymbol;
    replace(
        isWordsMark ? m_caret.at - 1 : characterBegin(letters, m_caret.at), m_caret.at, {}, Event::Deleted);
}

void TextField::press(View::EditKey key)
{
    using enum View::EditKey;
    const std::u32string letters = toLetters(getText());
    const Size box = getContentSize();
    const Rect caret = m_block.getBox(m_caret, box);
    const float step = key == Up ? caret.h : -caret.h;
    const size_t next = characterEnd(letters, m_caret.at), before = characterBegin(letters, m_caret.at);
    switch (key) {
    case Left:
    case Right: setCaret({(key == Right) != m_block.isRightToLeft() ? next : before}); break;
    case Up:
    case Down: setCaret(m_block.findCaret({caret.x, caret.y + caret.h / 2 + step}, box)); break;
    case Home: setCaret({0}); break;
    case End: setCaret({letters.size()}); break;
    case Delete:
        if (next > m_caret.at) replace(m_caret.at, next, {}, Event::Deleted);
        break;
    }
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

void TextField::onTouchMoved(Touch& touch) // the caret goes with the finger, also out of the box
{
    const Ref<TextField> alive(this);
    Widget::onTouchMoved(touch);
    if (hasKeyboard() && isTracking(touch)) setCaretAt(touch.getLocation());
}

void TextField::onReleased(Touch& touch)
{
    setCaretAt(touch.getLocation()); // as he sees the text now: with the keyboard it may scroll
    Widget::onReleased(touch);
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
    m_maxBytes = from.m_maxBytes;
    m_caret = from.m_caret;
    m_align = from.m_align;
    m_vertical = from.m_vertical;
    m_alwaysSingle = from.m_alwaysSingle;
    m_onEvent = from.m_onEvent;
    setLayoutText(from.getLayoutText());
    Widget::copyProperties(model);
    refresh();
}
