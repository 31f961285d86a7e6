#pragma once
#include "Engine/Widgets/EditBox.h"
#include "UI/Chat/CEmojiUI.h"
#include "UI/Chat/ChatCell_Global.h"
#include "UI/Foundation/Lists/TallList.h"

// What the chat screens share.

// The list of lines: the oldest on top, open at the newest.
class ChatLines {
public:
    using Lines = std::function<const std::deque<ChatHistory>*()>; // null: there are none
    ChatLines(Controls& ui, Name<Layout> panel, Lines lines, std::function<void()> older = {});
    void reload();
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
    Controls& m_ui;
    Name<Layout> m_panel;
    Lines m_lines;
    TallList<ChatCell_Global> m_list;
    float m_below = 0, m_above = 0;
};

// The row at the lower edge: the field, the faces, the button.
class ChatInput final : private EditBoxDelegate {
public:
    using Send = std::function<bool(const std::string& text)>; // false: not now; the text stays
    ChatInput(Controls& ui, ChatLines& lines, Send send);
    ~ChatInput() override;
    void close(); // the keyboard and the faces, as a tap on the lines does
    void clear();
    void openFor(uint64_t whom);            // what was written for another one goes
    void giveBack(const std::string& text); // it was refused

private:
    void bind();
    void editBoxTextChanged(EditBox& box, const std::string& text) override;
    void editBoxReturn(EditBox&) override { onClickSend(); }
    void makeFaces(Node& holder);
    void toggleFaces();
    void onClickSend();
    Controls& m_ui;
    ChatLines& m_lines;
    Send m_send;
    uint64_t m_whom = 0;
    Ref<CEmojiUI> m_faces;
    float m_home = 0;
    bool m_showsFaces = false;
};

// The buttons above the lines: whom the player does not want to hear, and his bubbles.
void bindChatTools(Controls& ui);
