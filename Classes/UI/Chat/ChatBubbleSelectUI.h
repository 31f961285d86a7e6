#pragma once
#include "Logic/Chat/CChatBubbleManager.h"
#include "UI/Chat/ChatCell_Global.h"
#include "UI/Foundation/IUniqueDialog.h"

class ChatBubbleCell final : public CellTemplate { // a type of bubbles
public:
    ChatBubbleCell() : CellTemplate("ui/chat_talk_bubble_cell.csb") {}
    void show(int type, bool isSelected);
};

// The player's bubbles: how one looks around his words, and what he needs to use it. It opens with a bubble's number; -1:
// the one in use.
struct SBubble {
    int id = -1;
};
class ChatBubbleSelectUI final : public UniqueDialog<ChatBubbleSelectUI, SBubble> {
public:
    ChatBubbleSelectUI() : UniqueDialog({.layout = "ui/chat_talk_bubble.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SBubble& bubble) override;
    void select(int type);
    void updateUI();

private:
    void scrollToSelected();
    void updateSelectBubbleTop();
    void updateSelectBubbleBottom();
    void setMatchCondition(int bubble);
    void onShowCondition();
    void use();
    std::vector<int> m_types;        // in the order in which he has found them, whatever he uses since
    int m_type = 0, m_subBubble = 0; // sub-bubble: which of the type an item unlocks
    Ref<ChatCell_Global> m_sample;
};
