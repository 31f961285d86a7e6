#pragma once
#include "Config/Xml/Chat.h"
#include "Logic/CUserManager.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Social/ChatMsg.h"

struct CMSG_ITEM_INFO;

// The frames around the player's chat lines. They come in types; all bubbles of a type look alike. Some are owned for a
// time only: then the default one takes their place.
class CChatBubbleManager final : public Manager<CChatBubbleManager>, public IUserListener {
public:
    static constexpr int DEFAULT_BUBBLE_ID = 0;
    enum ChatBubbleConditionType { kAlways = 1, kVip, kEmperor, kOwned };
    enum Status { kUsing, kUsable, kInBag, kLocked }; // in the bag: an item there unlocks it
    struct stuBubbleStatusData {
        int nBubbleType = 0, nBubbleID = 0; // the bubble that decided it
        Status nStatus = kInBag;
        int64_t tEndTime = 0; // 0: it does not end
    };
    Signal<> bubbleChanged; // the one in use, or what is owned
    Signal<const ChatBubbleInfo&> bubbleUnlocked;
    Signal<> redTipsChanged;

    void init();
    void OnGameReloaded() override { m_state = {}; }

    // The table
    using Type = Chat_bubbleXml::Head;
    static const Type* getType(int type);
    static const Type* getTypeOfBubble(int bubble);           // null: there is none
    static const Chat_bubbleXml::Cell* getBubble(int bubble); // the same
    static std::string getChatBubbleImgPathByID(int bubble);  // empty: the default look
    static int getBubbleFirstID(int type);                    // -1: none
    static int getChatBubbleIdByItemID(int item);             // -1: none
    static int getLimitDayCount(int bubble);                  // -1: there is no such bubble

    int getPlayerCurUsingBubbleID() const { return int(GetMainPlayer()->getValue(kAttrChatBubble)); }
    bool isChatBubbleUnlock(int bubble) const;              // with it all of its type are
    std::vector<int> getSubBubbleUsableVec(int type) const; // those whose item is in the bag
    stuBubbleStatusData getBubbleStatusByBubbleType(int type) const;
    std::vector<int> getSortedChatBubble() const;          // types: in use, usable, in the bag, locked
    ChatHistory getSimulateUserChatData(int bubble) const; // a line to look at

    void requestSetBubbleID(int bubble);
    void requestUnlockBubbleAndUseBubble(int bubble); // by its item

    int getBubbleRedTipNum() const; // types that are new
    bool isBubbleTypeNeedShowRedTip(int type) const { return lookUp(m_state.redTips, type, 1) == 0; }
    void readBubbleRedTip(int type);

private:
    void onSynChat_Box_Bubble_Info(const CMSG_CHAT_SYNC_BOX_BUBBLE& m);
    void onUpdateChatBubbleInfo(const CMSG_CHAT_ADD_BUBBLE_RETURN& m);
    void on_CMSG_ITEM_INFO(const CMSG_ITEM_INFO& m);
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override;
    void onEmperorWarOfficialChanged();
    bool meetsCondition(const Type& type) const;
    int64_t getEndTime(int bubble) const; // of an owned one; 0: it is not, or not any more
    void startBubbleEndTimeCaller();
    void dispatchRedTipNum(int type);
    void getBubbleTipFromUserDefault();
    void setBubblTipToUserDefault() const;

    struct State {
        std::vector<ChatBubbleInfo> owned;
        DelayCallerPtr end;         // of the one in use
        std::map<int, int> redTips; // by type; 0: it is new, 1: the player has seen it
        uint64_t account = 0;       // whose red tips they are
    } m_state;
};
