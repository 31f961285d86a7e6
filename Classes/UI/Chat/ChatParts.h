#pragma once
#include "UI/Chat/ChatCell_Global.h"
#include "UI/Foundation/TallList.h"

// What the chat screens share.

// The list of lines: the oldest on top, open at the newest.
class ChatLines {
public:
    using Lines = std::function<const std::deque<ChatHistory>*()>; // null: there are none
    ChatLines(Controls& ui, Name<Layout> panel, Lines lines);
    void reload() { m_list.reload(); }
    void moved(size_t added, size_t removed) { m_list.moved(added, removed); }
    void changed(uint64_t lineId); // its translation came
    void leaveRoom(float height);  // at the lower edge, for what covers it

private:
    Controls& m_ui;
    Name<Layout> m_panel;
    TallList<ChatCell_Global> m_list;
    float m_left = 0;
};

// The row at the lower edge: the field, the faces, the button.
class ChatInput {
public:
    using Send = std::function<bool(const std::string& text)>; // false: not now; the text stays
    ChatInput(Controls& ui, ChatLines& lines, Send send);
    void close(); // the keyboard and the faces

private:
    void bind();
    void toggleFaces();
    void onClickSend();
    Controls& m_ui;
    ChatLines& m_lines;
    Send m_send;
    float m_home = 0;
    bool m_showsFaces = false;
};
