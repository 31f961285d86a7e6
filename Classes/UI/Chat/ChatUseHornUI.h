#pragma once
#include "Logic/Chat/ChatTypes.h"
#include "UI/Foundation/IUniqueDialog.h"

// How far a horn shall be heard, and what it costs: one from the bag, or gold.
class ChatUseHornUI final : public UniqueDialog<ChatUseHornUI> {
public:
    ChatUseHornUI() : UniqueDialog({.layout = "ui/chat_use_horn.csb", .level = 12, .fullScreen = false}) {}
    void bindController() override;
    void initData(const NoData&) override;

private:
    void update();
    void showPrice(ChatHorn horn, const char* picture, const char* number);
    void ask(ChatHorn horn);
};
