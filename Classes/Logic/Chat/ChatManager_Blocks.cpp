#include "Base/MD5.h"
#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Version.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Net/HttpClient.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Friends/FriendsManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Tip.h"
#include "Protocol/Social/ChatMsg.h"

void ChatManager::initBlocks()
{
    using Self = ChatManager;
    receive(
        &Self::onSyncContactInfo, &Self::onCMSG_CHAT_SYNC_BLOCK_CONDITION,
        &Self::onCMSG_CHAT_SET_BLOCK_CONDITION_RETURN);
}

void ChatManager::onSyncContactInfo(const CMSG_CHAT_BLOCK& message)
{
    for (const BlockInfo& block : message.blocks)
        m_state.blocks[block.un64PlayerId] = block;
    blocksChanged();
}

enum BlockOperation : uint8_t { kBlock, kUnblock };

bool ChatManager::addBlock(uint64_t playerId)
{
    if (isPlayerInBlock(playerId)) return false;
    if (m_state.blocks.size() >= size_t(std::max(0, CGlobalConfig::singleton().Chat.Block.max_count))) {
        showTip({.textId = "chat_menu_blacklist_full"});
        return false;
    }
    deleteContact(playerId);
    const auto isHis = [=](const ChatHistory& line) { return line.un64SenderId == playerId; };
    for (const ChatChannel channel : {eCC_World, eCC_League, eCC_LeagueBoard})
        removeLines(channel, isHis);
    send(CMSG_CHAT_CONTACT_OPERATION{.operation = kBlock, .playerIds = {playerId}});
    return true;
}

void ChatManager::deleteBlock(uint64_t playerId)
{
    send(CMSG_CHAT_CONTACT_OPERATION{.operation = kUnblock, .playerIds = {playerId}});
    if (m_state.blocks.erase(playerId)) blocksChanged();
}

// Conditions: who is too weak to be heard in a channel

void ChatManager::request_CHAT_SET_BLOCK_CONDITION_REQUEST(const ChatBlockCondition& condition)
{
    send(CMSG_CHAT_SET_BLOCK_CONDITION_REQUEST{.condition = condition});
}

// After a lost connection they come again: whoever types others then keeps them, unless these have changed.
void ChatManager::onCMSG_CHAT_SYNC_BLOCK_CONDITION(const CMSG_CHAT_SYNC_BLOCK_CONDITION& message)
{
    const auto before = std::exchange(m_state.conditions, {});
    for (const ChatBlockCondition& condition : message.conditions)
        m_state.conditions[condition.nChannel] = condition;
    const auto values = [](const auto& one) {
        const ChatBlockCondition& condition = one.second;
        return std::tuple(one.first, condition.bOpen, condition.ucMinLevel, condition.n64MinPower);
    };
    if (!std::ranges::equal(before, m_state.conditions, {}, values, values)) blockConditionChanged(false);
}

void ChatManager::onCMSG_CHAT_SET_BLOCK_CONDITION_RETURN(const CMSG_CHAT_SET_BLOCK_CONDITION_RETURN& message)
{
    ChatBlockCondition& known = m_state.conditions[message.condition.nChannel];
    const bool wasOpen = std::exchange(known, message.condition).bOpen;
    blockConditionChanged(wasOpen && known.bOpen);
}

bool ChatManager::isCanShowMsg(const ChatHistory& line) const
{
    const auto* condition = getChatBlockCondition(line.eChannel);
    if (!condition || !condition->bOpen || GetMainPlayer()->isSelf(line.un64SenderId)) return true;
    if (FriendsManager::singleton().isMyFriend(line.un64SenderId)) return true;
    if (LeagueDataManager::singleton().isMember(line.un64SenderId)) return true;
    return line.ucSenderLevel >= condition->ucMinLevel && line.n64SenderPower >= condition->n64MinPower;
}

// Reports, to a web service

static std::string percentEncoded(const std::string& text)
{
    static constexpr char kDigits[] = "0123456789ABCDEF";
    std::string out;
    for (const unsigned char c : text)
        if (std::isalnum(c) || c == '_' || c == '-' || c == '.')
            out += char(c);
        else
            (out += '%') += {kDigits[c >> 4], kDigits[c & 15]};
    return out;
}

int64_t ChatManager::getReportEnableSec() const
{
    const std::string key = std::to_string(GetMainPlayer()->getQoxID()) + '-';
    return std::atoll(KeyValueStore::singleton().getString(key, "0").c_str());
}

void ChatManager::sendChatReportToServer(
    uint64_t playerId, const std::string& name, const std::string& content)
{
    const PlayerUser& self = *GetMainPlayer();
    const int64_t now = SSTimer::getServerTime();
    KeyValueStore::singleton().setString(
        std::to_string(self.getQoxID()) + '-',
        std::to_string(now + CClientGlobalConfig::singleton().ChatReportTime.time));
    showTip({.textId = "msg_chat_report_ok"});

    const auto& urls = CUrlConfig::singleton();
    if (urls.getChatReportUrl().empty()) return;
    const std::string query = "content=" + percentEncoded(content) +
        "&game_id=" + std::to_string(urls.getGameInfo()->gameId) +
        "&qoxid=" + std::to_string(self.getQoxID()) + "&nickname=" + percentEncoded(self.getName()) +
        "&target_qoxid=" + std::to_string(playerId) + "&target_nickname=" + percentEncoded(name) +
        "&timestamp=" + std::to_string(now);
    HttpClient::singleton().send(
        {.address = urls.getChatReportUrl(),
         .body = query + "&sign=" + base::MD5String(query),
         .post = true,
         .headers = {"Content-Type: application/x-www-form-urlencoded"},
         .tag = "sendChatReportToServer",
         .connectSec = 5,
         .readSec = 2});
}
