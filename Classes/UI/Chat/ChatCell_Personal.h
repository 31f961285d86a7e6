#pragma once
#include "Logic/Chat/GroupChatManager.h"
#include "UI/Foundation/IBaseUIComponent.h"

// A conversation with one player, or a group.
struct SChatTalk {
    uint64_t partner = 0; // 0: it is a group
    int64_t group = 0;
    int64_t time = 0; // of what was said last
    bool operator==(const SChatTalk& other) const { return partner == other.partner && group == other.group; }
};
std::vector<SChatTalk> getChatTalks(); // all of the player's, the newest first

void showChatVip(Controls& ui, int level); // below a portrait; of 0 nothing
// Or a face. Null: nobody has said anything.
void showLastWords(Controls& ui, const ChatHistory* line);

// The portraits of a group's members in one picture.
class GroupChatHeadIcon final : public IBaseUIComponent {
public:
    GroupChatHeadIcon() : IBaseUIComponent("ui/group_chat_icon.csb") {}
    void show(const std::vector<GroupChatHead>& heads);
};

// The row of a talk: who, what was said last, when, and how much is new. While the player chooses some to delete, it has
// a box to tick.
class ChatCell_Personal final : public CellTemplate {
public:
    ChatCell_Personal() : CellTemplate("ui/chat_talk_personal.csb") {}
    void bindController() override;
    void show(const SChatTalk& talk);

private:
    void showPartner();
    void showGroup();
    void showLast(const ChatHistory* line);
    void open() const;
    SChatTalk m_talk;
    Ref<GroupChatHeadIcon> m_heads;
};
