#pragma once
#include "UI/Chat/ChatFunctionText.h"
#include "UI/Foundation/IBaseUIComponent.h"

// One line of a chat: who says it, his words in a bubble as large as they need, a face, a place, or news that lead
// somewhere. A tap on his portrait, or a long one on the bubble, offers what can be done. The layout depends on the line:
// `getpath`.
class ChatCell_Global : public IBaseUIComponent {
public:
    void bindController() override;
    virtual void show(const ChatHistory& line);
    const ChatHistory& line() const { return m_line; }

private:
    bool isCard() const; // as wide as its layout has it
    void showSender();
    void showBubble();
    std::string toMarkup(const std::string& typed); // with the way that a tap leads
    void showText(const std::string& markup);
    void showFace(const struct EmojiConfigInfo& emoji);
    void showNotice();
    void fit(Size content);
    void follow(); // where it leads
    void popMenu();

    ChatHistory m_line;
    ChatFunctionText m_function;
    // Of the text; the cell's height without it; what lies beside the bubble.
    float m_widest = 0, m_bare = 0, m_side = 0;
};

std::string getpath(const ChatHistory& line);
Ref<ChatCell_Global> makeChatCell(const std::string& layout); // weddings have cells of their own
