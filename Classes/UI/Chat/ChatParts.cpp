#include "UI/Chat/ChatParts.h"

#include "Base/WordFilters.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/DragView.h"
#include "Logic/Chat/CChatBubbleManager.h"
#include "Logic/Chat/EmojiManager.h"
#include "Logic/Tip.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Layouts/LayoutParts.h"

static constexpr Name<TextField> kField{"m_pTextField_3"};

ChatLines::ChatLines(Controls& ui, Name<Layout> panel, Lines lines, std::function<void()> older)
    : m_ui(ui),
      m_panel(panel),
      m_lines(std::move(lines)),
      m_list(
          ui, panel, TallList<ChatCell_Global>::Start::End,
          {.count = [this] { return count(); },
           .layout = [this](size_t row) { return getpath(at(row)); },
           .show = [this](ChatCell_Global& cell, size_t row) { cell.show(at(row)); },
           .more = std::move(older),
           .make = makeChatCell})
{
}

size_t ChatLines::count() const
{
    const auto* lines = m_lines();
    return (lines ? lines->size() : 0) + m_sent.size();
}

const ChatHistory& ChatLines::at(size_t row) const
{
    const auto* lines = m_lines();
    const size_t told = lines ? lines->size() : 0;
    return row < told ? (*lines)[row] : m_sent[row - told];
}

void ChatLines::reload()
{
    m_sent = chat().getSent(m_talk);
    m_list.reload();
    showEmpty();
}

void ChatLines::openFor(const ChatAddress& talk)
{
    m_talk = talk;
    moved(0, 0);
}

void ChatLines::moved(size_t added, size_t gone)
{
    const size_t before = std::exchange(m_sent, chat().getSent(m_talk)).size(), now = m_sent.size();
    if (added + now < before) return removed();
    m_list.moved(added + now - before, gone);
    if (before)
        for (size_t row = count() - std::min(count(), added + now); row < count(); ++row)
            m_list.changed(row);          // what was on its way stood there
    if (now > before) m_list.jumpToEnd(); // wherever he has read: what he says himself he sees
    showEmpty();
}

void ChatLines::removed()
{
    m_sent = chat().getSent(m_talk);
    const auto* lines = m_lines();
    std::optional<std::pair<size_t, size_t>> kept; // who reads older ones stays with them
    if (lines && !m_list.isAtEnd())
        m_list.forEachCell([&](auto& cell, size_t row) {
            const auto found = std::ranges::find(*lines, cell.line().un64Id, &ChatHistory::un64Id);
            if (found != lines->end()) kept = {row, size_t(found - lines->begin())};
        });
    kept ? m_list.keepInPlace(kept->first, kept->second) : m_list.reload();
    showEmpty();
}

bool ChatLines::isAt(Vec2 world) const
{
    const Layout* panel = m_ui.find(m_panel);
    return panel && panel->acceptsTouchAt(world);
}

void ChatLines::showEmpty()
{
    m_ui.text("m_pTextEmpty", "chat_nothing_said");
    m_ui.showNone("m_pTextEmpty", !count(), m_panel);
}

void ChatLines::changed(uint64_t lineId)
{
    const auto* lines = m_lines();
    if (!lines) return;
    const auto found = std::ranges::find(*lines, lineId, &ChatHistory::un64Id);
    if (found != lines->end()) m_list.changed(size_t(found - lines->begin()));
}

void ChatLines::refresh()
{
    m_list.forEachCell([&](auto& cell, size_t row) {
        if (row < count()) cell.show(at(row));
    });
}

void ChatLines::leaveRoom(float height)
{
    shrink(m_below, height, 1);
}

void ChatLines::leaveRoomAbove(float height)
{
    shrink(m_above, height, 0);
}

void ChatLines::shrink(float& room, float height, float upwards)
{
    Layout* panel = m_ui.find(m_panel);
    const float more = height - std::exchange(room, height);
    if (!panel || more == 0) return;
    const Size size = panel->getContentSize();
    const float anchor = panel->getAnchorPoint().y;
    panel->setContentSize({size.w, size.h - more});
    panel->setPosition(panel->getPosition() + Vec2{0, more * (upwards - anchor)});
    m_list.resize();
}

ChatInput::ChatInput(Controls& ui, ChatLines& lines, Send send)
    : m_ui(ui),
      m_lines(lines),
      m_send(std::move(send))
{
    ui.whenBound([this] { bind(); });
    listen(chat().refused, [this](const ChatHistory&) { showRefused(); });
    listen(chat().sentChanged, [this] { m_lines.moved(0, 0); });
}

void ChatInput::bind()
{
    if (auto* box = dynamic_cast<EditBox*>(m_ui.input(kField))) {
        box->setDelegate(this);
        box->setMaxBytes(ChatManager::kMaxBytes);
    }
    m_ui.localise("m_pButton_send");
    m_ui.click("m_pButton_send", [this] { onClickSend(); });
    m_ui.click("m_pButtonExpression", [this] { toggleFaces(); });
    m_ui.hide("m_pNodeExpression");
}

ChatInput::~ChatInput()
{
    if (auto* box = dynamic_cast<EditBox*>(m_ui.reader.FindController(kField.value)))
        box->setDelegate(nullptr);
}

void ChatInput::makeFaces(Node& holder) // not before somebody wants one
{
    m_faces = makeCell<CEmojiUI>([this](const std::string& code) {
        if (m_send(code)) close();
    });
    if (!m_faces) return;
    holder.addChild(m_faces);
    closeByBackKey(
        *m_faces, [this] { return m_showsFaces; }, [this] { close(); });
    auto beside = make<TouchListener>();
    beside->began = [this](Touch& touch) { return m_lines.isAt(touch.getLocation()); };
    beside->ended = [this, &holder](Touch& touch) {
        if (touch.getLocation().distance(touch.getStart()) > DragView::getDragDistance()) return;
        holder.scheduleOnce( // the line below the finger hears it first: it will move
            "close", [this](float) { close(); }, 0);
    };
    EventDispatcher::singleton().add(beside, holder);
}

void ChatInput::toggleFaces()
{
    Node *row = m_ui.find(Name<>("Panel_all")), *holder = m_ui.find(Name<>("m_pNodeExpression"));
    if (!row || !holder) return;
    if (!m_faces) {
        makeFaces(*holder);
        if (!m_faces) return;
        m_home = row->getPosition().y;
    }
    m_showsFaces = !m_showsFaces;
    holder->setVisible(m_showsFaces);
    const float height = m_showsFaces ? holder->getContentSize().h : 0, y = m_home + height;
    m_lines.leaveRoom(height);
    row->stopAllActions();
    row->runAction(act::moveTo(0.2f, {row->getPosition().x, y}));
}

void ChatInput::close()
{
    if (TextField* field = m_ui.find(kField)) field->closeKeyboard();
    if (m_showsFaces) toggleFaces();
}

void ChatInput::write(const std::string& text)
{
    if (TextField* field = m_ui.find(kField)) field->setText(text);
    m_draft->typed = text;
}

void ChatInput::clear()
{
    write("");
    showRefused();
}

void ChatInput::openFor(const ChatAddress& talk)
{
    const TextField* field = m_ui.find(kField);
    ChatDraft& draft = chat().getDraft(talk);
    if (!field || m_draft == &draft) return;
    m_draft->typed = field->getText();
    m_draft = &draft;
    write(draft.typed);
    showRefused();
    m_lines.openFor(talk);
}

void ChatInput::showRefused()
{
    const TextField* field = m_ui.find(kField);
    auto& refused = m_draft->refused;
    if (!field || refused.empty() || !field->getText().empty()) return;
    write(refused.front());
    refused.pop_front();
}

void ChatInput::onClickSend()
{
    TextField* field = m_ui.find(kField);
    if (!field) return;
    const std::string text = CKeyWords::singleton().filtrateKeywords(field->getText());
    close();
    if (text.empty() && chat().isInSendMessageCoolDownTime()) return; // he has tapped twice
    if (cleanName(text).empty()) return showTip({.textId = "chat_word_no_enough"});
    if (EmojiManager::getEmojiID(text) || m_send(text)) clear(); // faces come from their panel only
}

void ChatInput::editBoxReturn(EditBox& box)
{
    onClickSend();
    if (chat().isInSendMessageCoolDownTime()) box.openKeyboard(); // else he would touch it before each line
}

void bindChatTools(Controls& ui)
{
    ui.click("m_pImgBlock", [] { ScreenClasses::openOrTell("ChatBLockUI"); });
    ui.click("m_pButtonBubble", [] { ScreenClasses::openOrTell("ChatBubbleSelectUI"); });
    if (Node* bubbles = ui.find(Name<>("m_pButtonBubble")))
        follow(*bubbles, [&ui] {
            ui.show("m_pImgBubbleRedTip", CChatBubbleManager::singleton().getBubbleRedTipNum() > 0);
        });
}
