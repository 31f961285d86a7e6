#include "UI/Chat/ChatParts.h"

#include "Base/WordFilters.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Chat/EmojiManager.h"
#include "Logic/Tip.h"
#include "UI/Foundation/TextInputs.h"

ChatLines::ChatLines(Controls& ui, Name<Layout> panel, Lines lines)
    : m_ui(ui),
      m_panel(panel),
      m_list(
          ui, panel, TallList<ChatCell_Global>::Start::End,
          {.count = [lines] { return lines() ? lines()->size() : 0; },
           .layout = [lines](size_t row) { return getpath((*lines())[row]); },
           .show = [lines](ChatCell_Global& cell, size_t row) { cell.show((*lines())[row]); }})
{
}

void ChatLines::changed(uint64_t lineId)
{
    std::optional<size_t> found;
    m_list.forEachCell([&](auto& cell, size_t row) {
        if (cell.line().un64Id == lineId) found = row;
    });
    if (found) m_list.changed(*found);
}

void ChatLines::leaveRoom(float height)
{
    Layout* panel = m_ui.find(m_panel);
    const float more = height - std::exchange(m_left, height);
    if (!panel || more == 0) return;
    const Size size = panel->getContentSize();
    const float anchor = panel->getAnchorPoint().y;
    panel->setContentSize({size.w, size.h - more});
    panel->setPosition(panel->getPosition() + Vec2{0, more * (1 - anchor)});
    m_list.resize();
}

ChatInput::ChatInput(Controls& ui, ChatLines& lines, Send send)
    : m_ui(ui),
      m_lines(lines),
      m_send(std::move(send))
{
    ui.whenBound([this] { bind(); });
}

void ChatInput::bind()
{
    static constexpr size_t kMostBytes = 255; // the server takes no more
    if (TextField* field = m_ui.input("m_pTextField_3")) limitBytes(*field, kMostBytes);
    m_ui.localise("m_pButton_send");
    m_ui.click("m_pButton_send", [this] { onClickSend(); });
    m_ui.click("m_pButtonExpression", [this] { toggleFaces(); });
    m_ui.hide("m_pNodeExpression");
    for (const auto& [number, emoji] : CEmojiConfig::singleton().getEmojiAllData()) {
        const char* name = numbered("m_pNode%d", number);
        m_ui.image(Name<ImageView>(name), emoji.image);
        m_ui.click(Name<Widget>(name), [this, code = emoji.t] {
            if (m_send(code)) toggleFaces();
        });
    }
}

void ChatInput::toggleFaces()
{
    Node *row = m_ui.find(Name<>("Panel_all")), *faces = m_ui.find(Name<>("m_pNodeExpression"));
    if (!row || !faces) return;
    if (m_home == 0) m_home = row->getPosition().y;
    m_showsFaces = !m_showsFaces;
    faces->setVisible(m_showsFaces);
    const float height = m_showsFaces ? faces->getContentSize().h : 0, y = m_home + height;
    m_lines.leaveRoom(height);
    row->stopAllActions();
    row->runAction(act::moveTo(0.2f, {row->getPosition().x, y}));
}

void ChatInput::close()
{
    if (TextField* field = m_ui.find(Name<TextField>("m_pTextField_3"))) field->closeKeyboard();
    if (m_showsFaces) toggleFaces();
}

void ChatInput::onClickSend()
{
    TextField* field = m_ui.find(Name<TextField>("m_pTextField_3"));
    if (!field) return;
    const std::string text = CKeyWords::singleton().filtrateKeywords(field->getText());
    close();
    if (text.empty()) return showTip({.textId = "chat_word_no_enough"});
    if (EmojiManager::getEmojiID(text) || m_send(text))
        field->setText(""); // faces come from their panel only
}
