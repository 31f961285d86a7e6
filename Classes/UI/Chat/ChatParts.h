#pragma once
#include "Engine/Widgets/EditBox.h"
#include "Logic/Chat/ChatManager.h"
#include "UI/Chat/CEmojiUI.h"
#include "UI/Chat/ChatCell_Global.h"
#include "UI/Foundation/Lists/TallList.h"

// What the chat screens share.

// The list of lines: the oldest on top, open at the newest. What the player has said there stands at its end until the
// server has taken it.
class ChatLines {
public:
    using Lines = std::function<const std::deque<ChatHistory>*()>; // null: there are none
    ChatLines(Controls& ui, Name<Layout> panel, Lines lines, std::function<void()> older = {});
    void reload();
    void openFor(const ChatAddress& talk); // its own lines are shown
    void moved(size_t added, size_t removed);
    void removed();                                   // some went, wherever they were
    void grew(size_t before) { m_list.grew(before); } // older ones came
    void changed(uint64_t lineId);                    // its translation or state came
    bool isAt(Vec2 world) const;                      // they are seen there
    void refresh();                                   // something came that is told of many
    void leaveRoom(float height);                     // at the lower edge, for what covers it
    void leaveRoomAbove(float height);

private:
    void shrink(float& room, float height, float upwards);
    void showEmpty(); // nobody has said anything
    size_t count() const;
    const ChatHistory& at(size_t row) const;
    Controls& m_ui;
    Name<Layout> m_panel;
    Lines m_lines;
    ChatAddress m_talk;
    std::vector<ChatHistory> m_sent; // in the rows behind the others
    TallList<ChatCell_Global> m_list;
    float m_below = 0, m_above = 0;
};

// The row at the lower edge: the field, the faces, the button.
class ChatInput final : private EditBoxDelegate, Listening {
public:
    using Send = std::function<bool(const std::string& text)>; // false: not now; the text stays
    ChatInput(Controls& ui, ChatLines& lines, Send send);
    ~ChatInput() override;
    void close(); // the keyboard and the faces, as a tap on the lines does
    void clear(); // it was sent
    // A line belongs to whom it was written for. What the player had not sent there yet, and what was refused, comes back
    // as soon as nothing else stands in the field.
    void openFor(const ChatAddress& talk);

private:
    void bind();
    void editBoxTextChanged(EditBox&, const std::string& text) override { m_draft->typed = text; }
    void editBoxReturn(EditBox& box) override;
    void makeFaces(Node& holder);
    void toggleFaces();
    void onClickSend();
    void write(const std::string& text);
    void showRefused();
    Controls& m_ui;
    ChatLines& m_lines;
    Send m_send;
    ChatDraft m_none, *m_draft = &m_none;
    Ref<CEmojiUI> m_faces;
    float m_home = 0;
    bool m_showsFaces = false;
};

// The buttons above the lines: whom the player does not want to hear, and his bubbles.
void bindChatTools(Controls& ui);
