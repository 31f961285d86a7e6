#pragma once
#include "Logic/Chat/ChatTypes.h"
#include "UI/Chat/ChatParts.h"
#include "UI/Foundation/IUniqueDialog.h"

// A private conversation. Its partner is a contact: see `talkTo`.
struct STalk {
    uint64_t partnerId = 0;
    uint16_t serverId = 0;
    std::function<void()> closed = {}; // back to where the player came from
};
class ChatTwoPersonUI final : public UniqueDialog<ChatTwoPersonUI, STalk> {
public:
    ChatTwoPersonUI();
    void bindController() override;
    void initData(const STalk& talk) override;
    void onKeyBackImplement() override; // he closes it himself, and goes on where he was
    void onClose() override;

private:
    void makeGroup() const; // of the two, and others
    ChatLines m_lines;
    ChatInput m_input;
};

void talkTo(const ContactInfo& partner, std::function<void()> closed = {}); // a contact from now on
