#include "UI/Chat/CLeagueBoard.h"

#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/EmojiManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Protocol/League/LeagueBoardMsg.h"
#include "UI/Foundation/AskServer.h"

CLeagueBoard::CLeagueBoard()
    : UniqueDialog({.layout = "ui/chat_talkinfo.csb", .directClose = true}),
      m_lines(
          ui, "m_pPanelChat", [] { return &chat().getHistoryByChannel(eCC_LeagueBoard); },
          [] { chat().requestLeagueBoardOld(); }),
      m_input(ui, m_lines, [](auto& text) {
          return EmojiManager::isEmojiSendEnable(text) && chat().sendLeagueBoard(text);
      })
{
}

void CLeagueBoard::bindController()
{
    constexpr float kLookAgainSec = 10;
    bindChatTools(ui);
    ui.hide("m_pButtonGroup", "m_pButtonGroup1");
    listen(chat().linesMoved, [this](ChatChannel channel, size_t added, size_t removed) {
        if (channel == eCC_LeagueBoard) m_lines.moved(added, removed);
    });
    listen(chat().olderBoardLines, [this](size_t count) { m_lines.grew(count); });
    listen(chat().linesChanged, [this](ChatChannel channel) {
        if (channel == eCC_LeagueBoard) m_lines.removed();
    });
    listen(chat().translated, [this](uint64_t line) { m_lines.changed(line); });
    listen(LeagueDataManager::singleton().boardCountChanged, [] { chat().requestLeaugeBoardNew(); });
    schedule(
        "newer", [](float) { chat().requestLeaugeBoardNew(); }, kLookAgainSec);
}

void CLeagueBoard::initData(const SLeagueBoard&)
{
    const auto& own = LeagueDataManager::singleton().getLeague();
    if (!data.leagueId) data = {own.leagueName, own.leagueId};
    m_input.openFor({eCC_LeagueBoard, data.leagueId});
    ui.text("m_pTextChatText", "guild_check_chat_title", data.name);
    ui.showLong("m_pTextChatText");
    askServer(*this, [this] {
        const bool isKnown = !chat().getHistoryByChannel(eCC_LeagueBoard).empty();
        if (isRepeatedAsk() && isKnown) return chat().requestLeaugeBoardNew();
        chat().requestLeagueBoardAll(data.leagueId);
        ui.await<CMSG_LEAGUE_BOARD_RETURN>("m_pPanelChat");
        m_lines.reload();
    });
}

void CLeagueBoard::onClose()
{
    auto& leagues = LeagueDataManager::singleton();
    if (data.leagueId == leagues.getLeagueId()) leagues.clearNewLeaveBoardMsgCount();
    chat().clearLegueBoardData();
}

// The league's own group

ChatGroupUI::ChatGroupUI()
    : UniqueDialog({.layout = "ui/chat_talkinfo.csb", .directClose = true}),
      m_lines(ui, "m_pPanelChat", [] { return &chat().getHistoryByChannel(eCC_LeagueGroup); }),
      m_input(ui, m_lines, [](auto& text) {
          return EmojiManager::isEmojiSendEnable(text) &&
              chat().sendChatMessageWithChatCD(eCC_LeagueGroup, "[chat_type: eCC_Group]" + text);
      })
{
}

void ChatGroupUI::bindController()
{
    bindChatTools(ui);
    ui.hide("m_pButtonGroup", "m_pButtonGroup1");
    ui.text("m_pTextChatText", "league_chat_title");
    listen(chat().linesMoved, [this](ChatChannel channel, size_t added, size_t removed) {
        if (channel == eCC_LeagueGroup) m_lines.moved(added, removed);
    });
    listen(chat().linesChanged, [this](ChatChannel channel) {
        if (channel == eCC_LeagueGroup) m_lines.removed();
    });
    listen(chat().translated, [this](uint64_t line) { m_lines.changed(line); });
    listen(LeagueDataManager::singleton().left, [this] { closeUI(); });
}

void ChatGroupUI::initData(const NoData&)
{
    m_input.openFor({eCC_LeagueGroup});
    m_lines.reload();
}
