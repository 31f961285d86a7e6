#include "UI/Chat/ChatParts.h"

#include "Base/StringTool.h"
#include "Base/WordFilters.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/DragView.h"
#include "Logic/Chat/CChatBubbleManager.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/EmojiManager.h"
#include "Logic/Tip.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Layouts/LayoutParts.h"

#include <map>

static constexpr Name<TextField> kField{"m_pTextField_3"};

ChatLines::ChatLines(Controls& ui, Name<Layout> panel, Lines lines, std::function<void()> older)
    : m_ui(ui),
      m_panel(panel),
      m_lines(lines),
      m_list(
          ui, panel, TallList<ChatCell_Global>::Start::End,
          {.count = [lines] { return lines() ? lines()->size() : 0; },
           .layout = [lines](size_t row) { return getpath((*lines())[row]); },
           .show = [lines](ChatCell_Global& cell, size_t row) { cell.show((*lines())[row]); },
           .more = std::move(older),
           .make = makeChatCell})
{
}

void ChatLines::reload()
{
    m_list.reload();
    showEmpty();
}

void ChatLines::moved(size_t added, size_t removed)
{
    m_list.moved(added, removed);
    showEmpty();
}

void ChatLines::removed()
{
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
    const auto* lines = m_lines();
    m_ui.text("m_pTextEmpty", "chat_nothing_said");
    m_ui.showNone("m_pTextEmpty", !lines || lines->empty(), m_panel);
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
    const auto* lines = m_lines();
    m_list.forEachCell([&](auto& cell, size_t row) {
        if (lines && row < lines->size()) cell.show((*lines)[row]);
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

struct ChatInput::Drafts {
    uint64_t whom = 0;
    std::map<uint64_t, std::vector<std::string>> waiting;
};

ChatInput::ChatInput(Controls& ui, ChatLines& lines, Send send)
    : m_ui(ui),
      m_lines(lines),
      m_send(std::move(send)),
      m_drafts(std::make_unique<Drafts>())
{
    ui.whenBound([this] { bind(); });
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

void ChatInput::clear()
{
    if (TextField* field = m_ui.find(kField)) field->setText("");
    showWaiting();
}

void ChatInput::openFor(uint64_t whom)
{
    const TextField* field = m_ui.find(kField);
    if (!field || m_drafts->whom == whom) return;
    auto& waiting = m_drafts->waiting[std::exchange(m_drafts->whom, whom)];
    if (!field->getText().empty()) waiting.insert(waiting.begin(), field->getText());
    clear();
}

void ChatInput::giveBack(uint64_t whom, const std::string& text)
{
    std::string words;
    filterGroupTitle(text, words);
    if (!EmojiManager::getEmojiID(words)) m_drafts->waiting[whom].push_back(words);
    showWaiting();
}

void ChatInput::showWaiting()
{
    TextField* field = m_ui.find(kField);
    auto& waiting = m_drafts->waiting[m_drafts->whom];
    if (!field || waiting.empty() || !field->getText().empty()) return;
    field->setText(waiting.front());
    waiting.erase(waiting.begin());
}

void ChatInput::onClickSend()
{
    TextField* field = m_ui.find(kField);
    if (!field) return;
    const std::string text = CKeyWords::singleton().filtrateKeywords(field->getText());
    close();
    if (cleanName(text).empty()) return showTip({.textId = "chat_word_no_enough"});
    if (EmojiManager::getEmojiID(text) || m_send(text)) clear(); // faces come from their panel only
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
