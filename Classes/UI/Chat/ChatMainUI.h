#pragma once
#include "UI/Chat/ChatCell_Personal.h"
#include "UI/Chat/ChatParts.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/Foundation/Lists/Tabs.h"

#include <set>

// The chat of the world and of the league, and the player's own conversations. It opens with a channel.
class ChatMainUI final : public UniqueDialog<ChatMainUI, ChatChannel> {
public:
    ChatMainUI();
    void bindController() override;
    void initData(const ChatChannel& channel) override;
    void onClose() override;

    bool sendHornText(ChatHorn horn); // what was typed for it

    // Choosing conversations to delete
    bool isChoosing() const { return m_isChoosing; }
    bool isChosen(const SChatTalk& talk) const { return m_chosen.contains(talk.partner); }
    void tryDelPersonChat(const SChatTalk& talk); // chooses it, or no longer

private:
    enum Tab { World, League, Personal };
    void showTab(int tab);
    void followLeague(); // he may join or leave it while he reads
    void showTalks();
    void recordRead(); // what he has seen of the present channel
    void updateUnreadNum();
    void updateRedEnvelopeKingShow();
    bool showChangeNameTip(); // true: he has no name of his own yet, and may choose one now
    bool sendText(const std::string& text);
    void onClickHorn();
    void setHorn(bool on); // what he writes goes to it
    void ClickSelectAll();
    void ClickDel();
    void setChoosing(bool on);
    void centreButtons();

    ChatChannel m_channel = eCC_LeagueGroup; // no tab shows it: none is open yet
    ChatLines m_lines;
    ChatInput m_input;
    LongList<ChatCell_Personal, SChatTalk> m_talks{ui, "m_pListView_1"};
    Tabs m_tabs;
    bool m_isHorn = false, m_isChoosing = false, m_isOutside = false; // of a league
    std::string m_hornText;
    std::set<uint64_t> m_chosen; // partners
    float m_kingHeight = 0;      // of what stands above the lines and talks
};
