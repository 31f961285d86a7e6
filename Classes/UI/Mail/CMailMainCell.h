#pragma once
#include "UI/Chat/ChatCell_Personal.h"
#include "UI/Mail/IBaseMailCell.h"

struct SBattleSides;

// The usual row: a kind of mails, a letter, a battle, a scout's report, a conversation.
class CMailMainCell final : public IBaseMailCell {
public:
    void bindController() override;
    void show(CMailUI& mails, const SMailRow& row) override;

private:
    void showKind();
    void showTalks();
    void showTalk();
    void showHeads(const ChatGroup& group);
    void showMail();
    void showBattle(const BattleReport& report);
    void showLosses(const BattleReport& report);
    void showLine(const std::string& name, const std::string& topic, int64_t time);
    CMailUI* m_mails = nullptr;
    SMailRow m_row;
    Ref<GroupChatHeadIcon> m_heads; // since it first showed a group
};
