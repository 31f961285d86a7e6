#include "Logic/Chat/CChatBubbleManager.h"

#include "App/CSystemEnvironment.h"
#include "Base/StringTool.h"
#include "Config/Item.h"
#include "Config/Text.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/ReportEnd.h"
#include "Protocol/Account/AttributeMsg.h"

void CChatBubbleManager::init()
{
    using Self = CChatBubbleManager;
    receive(&Self::onSynChat_Box_Bubble_Info, &Self::onUpdateChatBubbleInfo, &Self::on_CMSG_ITEM_INFO);
    join(CUserManager::singleton(), this);
    listen(CEmperorWarActivityManager::singleton().officesChanged, [this] { onEmperorWarOfficialChanged(); });
}

// The table

const CChatBubbleManager::Type* CChatBubbleManager::getType(int type)
{
    return Chat_bubbleXml::singleton().getHeadByKey(type);
}

const CChatBubbleManager::Type* CChatBubbleManager::getTypeOfBubble(int bubble)
{
    for (const Type* type : Chat_bubbleXml::singleton().getDataArr())
        if (type->getCellByKey(bubble)) return type;
    return nullptr;
}

const Chat_bubbleXml::Cell* CChatBubbleManager::getBubble(int bubble)
{
    const Type* type = getTypeOfBubble(bubble);
    return type ? type->getCellByKey(bubble) : nullptr;
}

std::string CChatBubbleManager::getChatBubbleImgPathByID(int bubble)
{
    const Type* type = getTypeOfBubble(bubble);
    return type ? type->Bubble : std::string();
}

int CChatBubbleManager::getBubbleFirstID(int type)
{
    const Type* row = getType(type);
    const auto* first = row ? row->getCellByIndex(0) : nullptr;
    return first ? first->ID : -1;
}

int CChatBubbleManager::getChatBubbleIdByItemID(int item)
{
    for (const Type* type : Chat_bubbleXml::singleton().getDataArr())
        for (const auto* bubble : type->getDataArr())
            if (bubble->ItemID == item) return bubble->ID;
    return -1;
}

int CChatBubbleManager::getLimitDayCount(int bubble)
{
    const auto* row = getBubble(bubble);
    return row ? row->Times : -1;
}

// What the player may use

bool CChatBubbleManager::meetsCondition(const Type& type) const
{
    switch (type.Source_Type) {
    case kAlways: return true;
    case kVip: return GetMainPlayer()->getValue(kAttrVipLevel) >= type.Value;
    case kEmperor:
        return CEmperorWarActivityManager::singleton().GetPlayerOfficialID() ==
            CEmperorWarActivityManager::kEmperor;
    case kOwned:
        return std::ranges::any_of(
            type.getDataArr(), [this](const auto* bubble) { return getEndTime(bubble->ID) > 0; });
    }
    return false;
}

int64_t CChatBubbleManager::getEndTime(int bubble) const
{
    const auto found = std::ranges::find(m_state.owned, bubble, &ChatBubbleInfo::bubbleId);
    return found != m_state.owned.end() && found->endTime > SSTimer::getServerTime() ? found->endTime : 0;
}

bool CChatBubbleManager::isChatBubbleUnlock(int bubble) const
{
    const Type* type = getTypeOfBubble(bubble);
    return type && meetsCondition(*type);
}

std::vector<int> CChatBubbleManager::getSubBubbleUsableVec(int type) const
{
    std::vector<int> usable;
    if (const Type* row = getType(type))
        for (const auto* bubble : row->getDataArr())
            if (bubble->ItemID && ItemManager::singleton().isHaveItem(bubble->ItemID))
                usable.push_back(bubble->ID);
    return usable;
}

CChatBubbleManager::stuBubbleStatusData CChatBubbleManager::getBubbleStatusByBubbleType(int type) const
{
    const Type* row = getType(type);
    if (!row) return {.nBubbleType = type};
    const int used = getPlayerCurUsingBubbleID();
    if (row->getCellByKey(used)) return {type, used, kUsing, getEndTime(used)};
    for (const auto* bubble : row->getDataArr()) {
        if (row->Source_Type != kOwned) return {type, bubble->ID, meetsCondition(*row) ? kUsable : kLocked};
        if (const int64_t end = getEndTime(bubble->ID)) return {type, bubble->ID, kUsable, end};
    }
    return {type, getBubbleFirstID(type), getSubBubbleUsableVec(type).empty() ? kLocked : kInBag};
}

std::vector<int> CChatBubbleManager::getSortedChatBubble() const
{
    std::vector<std::pair<int, int>> sorted; // status, type
    for (const Type* type : Chat_bubbleXml::singleton().getDataArr())
        sorted.push_back({getBubbleStatusByBubbleType(type->Type).nStatus, type->Type});
    std::ranges::sort(sorted);
    std::vector<int> types;
    for (const auto& [status, type] : sorted)
        types.push_back(type);
    return types;
}

ChatHistory CChatBubbleManager::getSimulateUserChatData(int bubble) const
{
    constexpr int kAgoSec = 300;
    ChatHistory line = ChatManager::singleton().makeOwnLine({}, tr("chat_bubble_now_text"));
    line.un64Id = 1; // or it would be on its way for ever
    line.tSendTime = SSTimer::getServerTime() - kAgoSec;
    line.nChatBubbleID = bubble;
    return line;
}

void CChatBubbleManager::requestSetBubbleID(int bubble)
{
    send(CMSG_CHANGE_CHAT_BUBBLE{.bubbleId = bubble});
}

void CChatBubbleManager::requestUnlockBubbleAndUseBubble(int bubble)
{
    send(CMSG_USE_ITEM_AND_CHANGE_CHAT_BUBBLE{.bubbleId = bubble});
}

// What the server tells

void CChatBubbleManager::onSynChat_Box_Bubble_Info(const CMSG_CHAT_SYNC_BOX_BUBBLE& m)
{
    m_state.owned = m.bubbles;
    startBubbleEndTimeCaller();
    bubbleChanged();
}

void CChatBubbleManager::onUpdateChatBubbleInfo(const CMSG_CHAT_ADD_BUBBLE_RETURN& m)
{
    const bool isNew = !getEndTime(m.bubble.bubbleId);
    std::erase_if(m_state.owned, [&](auto& owned) { return owned.bubbleId == m.bubble.bubbleId; });
    m_state.owned.push_back(m.bubble);
    startBubbleEndTimeCaller();
    if (isNew) bubbleUnlocked(m.bubble);
    bubbleChanged();
}

void CChatBubbleManager::onMainPlayerAttrChange(int attribute)
{
    if (attribute == kAttrAll) getBubbleTipFromUserDefault();
    if (attribute == kAttrChatBubble || attribute == kAttrAll) {
        startBubbleEndTimeCaller();
        bubbleChanged();
    }
    if (attribute != kAttrVipLevel) return;
    for (const Type* type : Chat_bubbleXml::singleton().getDataArr())
        if (type->Source_Type == kVip && type->Value == GetMainPlayer()->getValue(kAttrVipLevel))
            dispatchRedTipNum(type->Type);
}

void CChatBubbleManager::onEmperorWarOfficialChanged() // who reigns no more speaks as others do
{
    for (const Type* type : Chat_bubbleXml::singleton().getDataArr()) {
        if (type->Source_Type != kEmperor) continue;
        if (meetsCondition(*type)) {
            dispatchRedTipNum(type->Type);
        } else {
            if (type->getCellByKey(getPlayerCurUsingBubbleID())) requestSetBubbleID(DEFAULT_BUBBLE_ID);
            getBubbleTipFromUserDefault();
            if (!m_state.redTips.erase(type->Type)) continue;
            setBubblTipToUserDefault();
            redTipsChanged();
        }
    }
}

void CChatBubbleManager::startBubbleEndTimeCaller()
{
    m_state.end = nullptr;
    const int used = getPlayerCurUsingBubbleID();
    const Type* type = getTypeOfBubble(used);
    const auto owned = std::ranges::find(m_state.owned, used, &ChatBubbleInfo::bubbleId);
    if (!type || type->Source_Type != kOwned || owned == m_state.owned.end() || !owned->endTime) return;
    const int64_t left = owned->endTime - SSTimer::getServerTime();
    m_state.end = reportEnd(std::max<int64_t>(0, left), [this] {
        GetMainPlayer()->setValue(kAttrChatBubble, DEFAULT_BUBBLE_ID);
        requestSetBubbleID(DEFAULT_BUBBLE_ID);
        bubbleChanged();
    });
}

// Red dots: of types that can be used since lately

void CChatBubbleManager::on_CMSG_ITEM_INFO(const CMSG_ITEM_INFO& m)
{
    constexpr int kBubbleItem = 35;
    for (const auto& [item, count] : m.items) {
        const auto* known = ItemManager::singleton().getItemByID(int(item));
        const int bubble = getChatBubbleIdByItemID(int(item));
        if (count <= 0 || !known || known->config->Type != kBubbleItem || bubble < 1) continue;
        if (!isChatBubbleUnlock(bubble)) dispatchRedTipNum(getTypeOfBubble(bubble)->Type);
    }
}

static const char* const kRedTips = "ChatBubbleRedTip";

void CChatBubbleManager::dispatchRedTipNum(int type)
{
    getBubbleTipFromUserDefault();
    if (!m_state.redTips.try_emplace(type, 0).second) return;
    setBubblTipToUserDefault();
    redTipsChanged();
}

void CChatBubbleManager::readBubbleRedTip(int type)
{
    getBubbleTipFromUserDefault();
    if (!isBubbleTypeNeedShowRedTip(type)) return;
    m_state.redTips[type] = 1;
    setBubblTipToUserDefault();
    redTipsChanged();
}

int CChatBubbleManager::getBubbleRedTipNum() const
{
    return int(std::ranges::count_if(m_state.redTips, [](const auto& tip) { return tip.second == 0; }));
}

// Stored as {3,0};{7,1}
void CChatBubbleManager::getBubbleTipFromUserDefault()
{
    const uint64_t account = GetMainPlayer()->getQoxID();
    if (std::exchange(m_state.account, account) == account) return;
    m_state.redTips.clear();
    std::vector<std::string> entries, numbers;
    SplitStr(KeyValueStore::singleton().getString(kRedTips + std::to_string(account)), ";", entries);
    for (const std::string& entry : entries)
        if (SplitWithForm(entry, numbers))
            m_state.redTips[std::atoi(numbers[0].c_str())] = std::atoi(numbers[1].c_str());
}

void CChatBubbleManager::setBubblTipToUserDefault() const
{
    std::string text;
    for (const auto& [type, flag] : m_state.redTips)
        text += (text.empty() ? "{" : ";{") + std::to_string(type) + ',' + std::to_string(flag) + '}';
    KeyValueStore::singleton().setString(kRedTips + std::to_string(m_state.account), text);
}

MADE_HERE(CChatBubbleManager);
