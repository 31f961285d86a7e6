#include "App/CSystemEnvironment.h"
#include "Base/DateTime.h"
#include "Base/StringTool.h"
#include "Logic/Chat/CChatBubbleManager.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/EmojiManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Question.h"
#include "Logic/Tip.h"
#include "Net/Taps.h"
#include "Protocol/League/LeagueBoardMsg.h"
#include "Protocol/Social/ChatMsg.h"

int ChatManager::getSendMessageCoolDownTime() const
{
    return int(std::max<int64_t>(0, m_lastSendSec + kCoolDownSec - SSTimer::getTimeCountSEC()));
}

void ChatManager::setCoolDownTime()
{
    m_lastSendSec = SSTimer::getTimeCountSEC();
}

bool ChatManager::isCanSpeek() const
{
    const int64_t left = GetMainPlayer()->getValue(kAttrChatBanEnd) - SSTimer::getServerTime();
    if (left <= 0) return true;
    askPlayer(
        {.textId = "msg_chat_ban_time",
         .values = {FormatTimeString(left, 4)},
         .buttonTextId = "ui_msg_btn_confirm"});
    return false;
}

ChatHistory ChatManager::makeOwnLine(ChatChannel channel, const std::string& content) const
{
    const PlayerUser& self = *GetMainPlayer();
    return {
        .sFromServerId = uint16_t(self.getServerId()),
        .un64SenderId = self.getQoxID(),
        .eChannel = channel,
        .strContent = content,
        .tSendTime = SSTimer::getServerTime(),
        .unLanguage = uint32_t(CSystemEnvironment::singleton().getCurLanguage()),
        .strName = self.getName(),
        .strLeagueName = LeagueDataManager::singleton().getShortName(),
        .cHead = int32_t(self.getValue(kAttrPortrait)),
        .cVipLevel = int8_t(self.getValue(kAttrVipLevel)),
        .nChatBoxID = int32_t(self.getValue(kAttrChatBox)),
        .nChatBubbleID = CChatBubbleManager::singleton().getPlayerCurUsingBubbleID(),
        .ucWorldBattleReward = CEmperorWarActivityManager::singleton().getChatHonour()};
}

void ChatManager::say(ChatHistory line, uint16_t serverId)
{
    setCoolDownTime();
    m_state.sent[++m_sendNumber] = {std::move(line), serverId};
    sentChanged();
    transmit(m_sendNumber);
}

void ChatManager::transmit(uint32_t number)
{
    constexpr int64_t kPatienceMs = 15'000; // a broken connection is made anew meanwhile
    auto& [line, serverId, clock] = m_state.sent.at(number);
    const int64_t dueMs = SSTimer::getTimeCountMS() + kPatienceMs;
    clock = DelayCaller::create([this, number, dueMs] {
        constexpr int64_t kSleptMs = 2000;
        const auto waiting = m_state.sent.find(number);
        if (waiting == m_state.sent.end() || SSTimer::getTimeCountMS() < dueMs + kSleptMs)
            return giveBack(number);
        // The game was in the background: the answer may be there, but nobody has read it yet.
        waiting->second.clock->changeFunc([this, number] { giveBack(number); });
        waiting->second.clock->start(kPatienceMs);
    });
    clock->start(kPatienceMs);
    // Without a connection, too, it is kept: if it stayed in his field, it would be there twice.
    if (line.eChannel == eCC_LeagueBoard) {
        send(CMSG_LEAGUE_BOARD_LEAVE_WORD{
            .clientSeq = int32_t(number),
            .leagueId = line.un64ReceiverId,
            .strContent = line.strContent,
            .unLanguage = int32_t(line.unLanguage)});
        return;
    }
    const CMSG_CHAT_SEND words{
        .targetServerId = serverId,
        .sendNumber = number,
        .channel = line.eChannel,
        .receiverId = line.un64ReceiverId,
        .content = line.strContent,
        .language = line.unLanguage,
        .extension = line.strExtend,
        .horn = line.bHorn,
        .bigWorldHorn = line.bBigWorldHorn};
    Taps::singleton().aside([&] { send(words); }); // see below
}

// The login has told the lines that the server knows, but for those of a talk: better twice than never. A horn is paid for:
// whether it sounds once more, he says himself. Of the board nothing is known before he looks at it.
void ChatManager::sayAgain()
{
    for (auto next = m_state.sent.begin(); next != m_state.sent.end();) {
        const auto& [number, sent] = *next++;
        if (sent.line.eChannel != eCC_LeagueBoard) sent.line.bHorn ? giveBack(number) : transmit(number);
    }
}

// The answer was lost, but the next login tells the line.
void ChatManager::forgetSent(const ChatHistory& told)
{
    constexpr int64_t kSlackSec = 5;
    if (!GetMainPlayer()->isSelf(told.un64SenderId)) return;
    const auto found = std::ranges::find_if(m_state.sent, [&](const auto& entry) {
        const ChatHistory& line = entry.second.line;
        return line.eChannel == told.eChannel && line.strContent == told.strContent &&
            line.strExtend == told.strExtend && line.tSendTime <= told.tSendTime + kSlackSec;
    });
    if (found == m_state.sent.end()) return;
    m_state.sent.erase(found);
    sentChanged();
}

std::vector<ChatHistory> ChatManager::getSent(const ChatAddress& to) const
{
    std::vector<ChatHistory> lines;
    for (const auto& [number, sent] : m_state.sent)
        if (ChatAddress{sent.line.eChannel, sent.line.un64ReceiverId} == to && sent.line.strExtend.empty())
            lines.push_back(sent.line);
    return lines;
}

bool ChatManager::sendChatMessage(
    ChatChannel channel, const std::string& content, uint64_t receiverId, uint16_t serverId,
    const std::string& extension, ChatHorn horn)
{
    if (!isCanSpeek()) return false;
    ChatHistory line = makeOwnLine(channel, content);
    line.un64ReceiverId = receiverId;
    line.strExtend = extension;
    line.bHorn = horn != ChatHorn::None;
    line.bBigWorldHorn = horn == ChatHorn::Global;
    say(std::move(line), serverId);
    return true;
}

void ChatManager::sendChatFunction(ChatChannel channel, const std::string& extension)
{
    const int waitSec = getSendMessageCoolDownTime();
    if (!waitSec) return void(sendChatMessage(channel, "", 0, 0, extension));
    DelayCaller::callOnce([=, this] { sendChatFunction(channel, extension); }, waitSec * 1000);
}

static bool tellBusy()
{
    showTip({.textId = "tid_chat_main_send_busy"});
    return false;
}

bool ChatManager::sendChatMessageWithChatCD(
    ChatChannel channel, const std::string& content, uint64_t receiverId, uint16_t serverId,
    const std::string& extension, ChatHorn horn)
{
    if (isInSendMessageCoolDownTime()) return tellBusy();
    return sendChatMessage(channel, content, receiverId, serverId, extension, horn);
}

void ChatManager::onSynChatReturn(const CMSG_CHAT_SEND_RETURN& message)
{
    confirm(message.sendNumber, message.messageId, message.sendTime);
}

void ChatManager::confirm(uint32_t sendNumber, uint64_t lineId, int64_t sendTime)
{
    auto sent = m_state.sent.extract(sendNumber);
    if (sent.empty()) return;
    ChatHistory& line = sent.mapped().line;
    line.un64Id = lineId;
    line.tSendTime = sendTime;
    if (line.bHorn) announce({.messages = {line}});
    take(std::move(line), true);
    sentChanged();
}

void ChatManager::onSynMsgError(const CMSG_CHAT_ERROR& message)
{
    giveBack(message.sendNumber);
}

void ChatManager::giveBack(uint32_t sendNumber)
{
    const auto sent = m_state.sent.extract(sendNumber);
    if (sent.empty()) return;
    showTip({.textId = "speak_interva_full"});
    giveBack(sent.mapped().line);
    sentChanged();
}

void ChatManager::giveBack(const ChatHistory& line)
{
    std::string words;
    filterGroupTitle(line.strContent, words);
    if (!words.empty() && !EmojiManager::getEmojiID(words))
        getDraft({line.eChannel, line.un64ReceiverId}).refused.push_back(words);
    refused(line);
}

// The board of a league: it is filled while somebody looks at it.

void ChatManager::initBoard()
{
    receive(&ChatManager::onSynLeagueBorad, &ChatManager::onSynLeagueBoradReturn);
}

enum BoardRequest : uint8_t { kBoardAll = 1, kBoardNewer, kBoardOlder };

void ChatManager::requestLeagueBoardAll(uint64_t leagueId)
{
    m_state.board = {.league = leagueId, .askedSec = SSTimer::getTimeCountSEC()};
    send(CMSG_LEAGUE_BOARD_REQUEST{.leagueId = leagueId, .requestType = kBoardAll});
}

void ChatManager::requestLeaugeBoardNew()
{
    constexpr int kPauseSec = 10;
    auto& board = m_state.board;
    const int64_t now = SSTimer::getTimeCountSEC();
    if (!board.league || now - board.askedSec < kPauseSec) return;
    board.askedSec = now;
    send(CMSG_LEAGUE_BOARD_REQUEST{
        .leagueId = board.league, .anchorMessageId = board.newestTold, .requestType = kBoardNewer});
}

void ChatManager::requestLeagueBoardOld()
{
    const auto& board = m_state.board;
    if (!board.league || board.lines.empty()) return;
    send(CMSG_LEAGUE_BOARD_REQUEST{
        .leagueId = board.league, .anchorMessageId = board.lines.front().un64Id, .requestType = kBoardOlder});
}

void ChatManager::onSynLeagueBorad(const CMSG_LEAGUE_BOARD_RETURN& message)
{
    auto& [league, lines, asked, newestTold] = m_state.board;
    std::vector<ChatHistory> told;
    for (const ChatHistory& line : message.messages) {
        newestTold = std::max(newestTold, line.un64Id);
        if (!isPlayerInBlock(line.un64SenderId)) told.push_back(line);
    }
    for (ChatHistory& line : told) {
        line.eChannel = eCC_LeagueBoard;
        forgetSent(line);
    }
    std::ranges::sort(told, {}, &ChatHistory::un64Id);
    size_t older = 0;
    const uint64_t oldest = lines.empty() ? 0 : lines.front().un64Id;
    for (auto line = told.rbegin(); league && line != told.rend(); ++line)
        if (line->un64Id < oldest) lines.push_front(*line), ++older;
    if (older) olderBoardLines(older);
    for (ChatHistory& line : told)
        takeBoardLine(std::move(line));
}

void ChatManager::takeBoardLine(ChatHistory line)
{
    Lines& lines = m_state.board.lines;
    const auto place = std::ranges::lower_bound(lines, line.un64Id, {}, &ChatHistory::un64Id);
    const bool isLast = place == lines.end(), isKnown = !isLast && place->un64Id == line.un64Id;
    if (!m_state.board.league || isKnown) return;
    lines.insert(place, std::move(line));
    isLast ? linesMoved(eCC_LeagueBoard, 1, 0) : linesChanged(eCC_LeagueBoard);
}

bool ChatManager::sendLeagueBoard(const std::string& content)
{
    if (isInSendMessageCoolDownTime()) return tellBusy();
    ChatHistory line = makeOwnLine(eCC_LeagueBoard, content);
    line.un64ReceiverId = m_state.board.league;
    say(std::move(line));
    return true;
}

void ChatManager::onSynLeagueBoradReturn(const CMSG_LEAGUE_BOARD_LEAVE_WORD_RETURN& message)
{
    confirm(uint32_t(message.clientSeq), message.un64Id, message.tSendTime);
}
