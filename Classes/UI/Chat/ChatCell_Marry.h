#pragma once
#include "UI/Chat/ChatCell_Global.h"

// Somebody looks for a husband or a wife for his child. A tap tells more of it.
class ChatCell_MarryRequest final : public ChatCell_Global {
public:
    void show(const ChatHistory& line) override;
};

// Two children marry, and everybody may bless them.
class ChatCell_MarryBless final : public ChatCell_Global {
public:
    void show(const ChatHistory& line) override;
};
