#pragma once
#include "UI/Chat/ChatParts.h"
#include "UI/Foundation/IUniqueDialog.h"

struct SLeagueBoard {
    std::string name;
    uint64_t leagueId = 0; // 0: the player's own
};

// The board of a league: who passes by leaves a word there.
class CLeagueBoard final : public UniqueDialog<CLeagueBoard, SLeagueBoard> {
public:
    CLeagueBoard();
    void bindController() override;
    void initData(const SLeagueBoard& board) override;
    void onClose() override;

private:
    ChatLines m_lines;
    ChatInput m_input;
};

// What the league's officers tell all its members at once.
class ChatGroupUI final : public UniqueDialog<ChatGroupUI> {
public:
    ChatGroupUI();
    void bindController() override;
    void initData(const NoData&) override;

private:
    ChatLines m_lines;
    ChatInput m_input;
};
