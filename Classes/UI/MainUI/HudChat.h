#pragma once
#include "Base/Listening.h"
#include "Base/SSTimer.h"
#include "Logic/Chat/ChatTypes.h"
#include "UI/Foundation/Lists/List.h"

class CMail;

// One line of the chat in the HUD: a text, or a face.
class MainChatCell final : public IBaseUIComponent {
public:
    MainChatCell() : IBaseUIComponent("ui/main_chat_cell.csb") {}
    void show(const ChatHistory& line);
};

// The two newest lines of the channel that the player read last, and for a while the title of a mail that has come.
class HudChat : Listening {
public:
    explicit HudChat(Controls& ui);
    void setChatChannel(ChatChannel channel);
    struct Reading {
        ChatChannel channel = eCC_World;
        bool isInLeague = false; // who joins one reads its chat
    };
    const Reading& getReading() const { return m_reading; }
    void goOnReading(const Reading& reading);                                 // as if there had been no break
    void makeRoomForRing(bool isOpen) { m_isRingOpen = isOpen, updateTip(); } // the mail's title waits

private:
    void followLeague();
    void updateChatForAll();
    void showNewMail(const CMail& mail);
    void endTip() { m_hasTip = false, updateTip(); }
    void updateTip() { m_ui.show("m_pLayerMail_Information", m_hasTip && !m_isRingOpen); }
    Controls& m_ui;
    List m_lines{m_ui, "m_pListViewChat"};
    Reading m_reading;
    bool m_hasTip = false, m_isRingOpen = false;
    DelayCallerPtr m_tipEnd;
};
