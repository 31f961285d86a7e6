#pragma once
#include "Protocol/ChatElements.h"
#include "UI/Foundation/IBaseUIComponent.h"

// One line of a chat: who says it, his words in a bubble as large as they need, a face, or the way to a place. The
// layout depends on the line: `getpath`.
class ChatCell_Global final : public IBaseUIComponent {
public:
    void bindController() override;
    void show(const ChatHistory& line);
    const ChatHistory& line() const { return m_line; }

private:
    void showText(const std::string& text);
    void showFace(const std::string& picture);
    void fit(Size content);
    void clickTranslate();
    void clickBackground();

    ChatHistory m_line;
    bool m_showsOriginal = false; // although there is a translation
    float m_widest = 0, m_bare = 0,
          m_side = 0; // of the text; the cell's height without it; beside the bubble
};

std::string getpath(const ChatHistory& line);
