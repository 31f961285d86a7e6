#include "UI/Chat/ChatMainUI.h"

#include "Config/Global.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/EmojiManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/Layouts/CentreRow.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Friends/RedEnvelopesInfoUI.h"
#include "UI/Friends/RedEnvelopesListUI.h"
#include "UI/Lord/ChangeRoleNameUI.h"
#include "UI/MainUI/HudCalls.h"

static bool hasLeague()
{
    return LeagueDataManager::singleton().isSelfInLeague();
}

ChatMainUI::ChatMainUI()
    : UniqueDialog({.layout = "ui/chat_main.csb", .directClose = true}),
      m_lines(ui, "m_pPanelChat", [this] { return &chat().getHistoryByChannel(m_channel); }),
      m_input(ui, m_lines, [this](auto& text) { return sendText(text); }),
      m_tabs(
          ui,
          {{"m_pButtonQuality", "m_pTextQuality", "m_pImgGlobalSel", ""},
           {"m_pButtonCombat", "m_pTextCombat", "m_pImgleaguelSel", ""},
           {"m_pBtnTable_3", "m_pBtnText_3", "m_pImgBtnFlag_3", ""}},
          [this](int tab) { showTab(tab); })
{
}

void ChatMainUI::bindController()
{
    ui.localise(
        "m_pTextChatText", "m_pTextNoguild", "m_pTextTips", "m_pButtonSelectAll", "m_pButtonDel", "Text_tip");
    bindChatTools(ui);
    ui.click("m_pButtonHorn", [this] { onClickHorn(); });
    ui.click("m_pButtonSelectAll", [this] { ClickSelectAll(); });
    ui.click("m_pButtonDel", [this] { ClickDel(); });
    const auto isShown = [this](ChatChannel channel) {
        return &chat().getHistoryByChannel(channel) == &chat().getHistoryByChannel(m_channel);
    };
    listen(chat().linesMoved, [this, isShown](ChatChannel channel, size_t added, size_t removed) {
        if (isShown(channel)) m_lines.moved(added, removed);
    });
    listen(chat().linesChanged, [this, isShown](ChatChannel channel) {
        if (isShown(channel)) m_lines.removed();
    });
    listen(chat().translated, [this](uint64_t line) { m_lines.changed(line); });
    listen(chat().unreadChanged, [this] { updateUnreadNum(); });
    listen(chat().talkEnded, [this](uint64_t) { showTalks(); });
    listen(GroupChatManager::singleton().groupsChanged, [this] { updateUnreadNum(); });
    listen(LeagueDataManager::singleton().ownerInfoCame, [this] { followLeague(); });
    listen(LeagueDataManager::singleton().left, [this] { followLeague(); });
    listen(envelopes().gotShare, [this](uint64_t line, int) { m_lines.changed(line); });
    listen(envelopes().kingChanged, [this] {
        m_lines.refresh();
        updateRedEnvelopeKingShow();
    });
    ui.click("m_pButtonRedEnvelopes", [] {
        if (!LeagueDataManager::singleton().isLeagueFunctionEnable())
            return CSystemTip::showTid("msg_not_guilds_champion_war");
        showUniqueDialog<RedEnvelopesListUI>();
    });
    for (const char* name : {"m_pPanelRedEnvelopeKing", "m_pImageButtonKing"})
        ui.click(name, [] { showUniqueDialog<RedEnvelopesInfoUI>({.giftId = CONST_LUCKYGIFT_KING_ID}); });
}

void ChatMainUI::initData(const ChatChannel& channel)
{
    if (const int map = KingdomMap::singleton().getSelfMapType()) { // kingdoms meet there
        ui.text("m_pTextQuality", "favorite_info_server2");
        ui.text(
            "m_pTextCombat",
            map == 2 ? "champion_war_event_main_page_force_btn" : "tid_chat_main_channel_clan");
    }
    m_tabs.choose(channel == eCC_Personal ? Personal : isLeagueChannel(channel) ? League : World);
    showChangeNameTip();
}

void ChatMainUI::onClose()
{
    recordRead();
    if (m_channel == eCC_Personal) return;
    HudCalls::setChatChannel(hasLeague() ? m_channel : chat().getWorldChannel()); // what he has read
}

// Tabs

void ChatMainUI::followLeague()
{
    if (m_tabs.current() == League && m_isOutside == hasLeague()) showTab(League);
}

void ChatMainUI::showTab(int tab)
{
    recordRead();
    m_channel = tab == World ? chat().getWorldChannel()
        : tab == League      ? chat().getLeagueChannel()
                             : eCC_Personal;
    m_lines.reload(); // before anything changes its size: the rows are those of another channel
    const bool isTalks = tab == Personal, isOutside = tab == League && !hasLeague();
    m_isOutside = isOutside;
    setChoosing(false);
    m_input.close();
    m_input.openFor({m_channel});
    ui.show("m_pPanelChat", !isTalks);
    ui.show("Panel_private", isTalks);
    ui.show("Panel_all", !isTalks && !isOutside);
    ui.show("m_pTextNoguild", isOutside);
    setHorn(false);
    ui.allow("m_pButtonHorn", m_channel == eCC_World);
    updateRedEnvelopeKingShow();
    updateUnreadNum();
}

// The king shares out gold: a bar above the lines, and a low one while others still open his envelope
void ChatMainUI::updateRedEnvelopeKingShow()
{
    const auto& king = envelopes().getKingInfo();
    const auto* gift = envelopes().getBaseInfoByGiftID(CONST_LUCKYGIFT_KING_ID);
    const bool isMeant = m_channel == eCC_World || m_channel == eCC_League;
    const bool canReceive = isMeant && envelopes().isKingGiftCanReceive();
    const bool canShow = !canReceive && envelopes().isKingGiftCanShow();
    ui.show("m_pPanelRedEnvelopeKing", canReceive);
    ui.show("m_pImageButtonKing", canShow);
    const Node* bar = ui.find(Name<>(canReceive ? "m_pPanelRedEnvelopeKing" : "m_pImageButtonKing"));
    const float height = bar && (canReceive || canShow) ? bar->getContentSize().h + 8 : 0;
    const float more = height - std::exchange(m_kingHeight, height);
    m_lines.leaveRoomAbove(height);
    if (auto* talks = ui.find(Name<Widget>("Panel_private"))) {
        const Size size = talks->getContentSize();
        talks->setContentSize({size.w, size.h - more});
        talks->setPosition(talks->getPosition() - Vec2{0, more * talks->getAnchorPoint().y});
        talks->layOutChildren();
        showTalks();
    }
    ui.text(
        "m_pTextTitle",
        king.kingLeagueShortName.empty() ? "tid_chat_main_red_envelopes_king_title_1"
                                         : "tid_chat_main_red_envelopes_king_title",
        king.kingName, king.kingLeagueShortName);
    ui.showLong("m_pTextTitle");
    if (canShow)
        ui.countdown(
            "m_pTextTimeKing", "tid_chat_main_red_envelopes_king_time",
            gift->endTime - SSTimer::getServerTime(), [this] { updateRedEnvelopeKingShow(); });
}

void ChatMainUI::recordRead()
{
    if (isLeagueChannel(m_channel)) chat().recordLeagueNewsIdForMainUI();
    if (isWorldChannel(m_channel)) chat().recordWorldNewsIdForMainUI();
}

void ChatMainUI::updateUnreadNum()
{
    const int tab = m_tabs.current();
    showBadge(ui, "m_pTextNum_3", tab == World ? 0 : chat().getMainUIUnReadWorldChat());
    showBadge(ui, "m_pTextNum_1", tab == League ? 0 : chat().getMainUIUnReadLeagueChat());
    showBadge(
        ui, "m_pTextNum_2",
        chat().getPersonalChatUnReadNum() + GroupChatManager::singleton().getTotalUnreadCount());
    if (tab == Personal) showTalks();
}

// What he says

bool ChatMainUI::showChangeNameTip()
{
    constexpr int64_t kHasName = 1;
    if (GetMainPlayer()->getExtraAttr(kExtraAccountFlags) & kHasName) return false;
    if (auto* rename = showUniqueDialog<ChangeRoleNameUI>()) rename->showChangeNameTip(true);
    return true;
}

bool ChatMainUI::sendText(const std::string& text)
{
    if (showChangeNameTip()) return false;
    const int level = CGlobalConfig::singleton().GlobalChatLvLimit.lv;
    if (isWorldChannel(m_channel) && CBuildingDataManager::singleton().getHighestLvl(kCastle) < level) {
        CSystemTip::showTid("msg_chat_notlv", level);
        return false;
    }
    if (!EmojiManager::isEmojiSendEnable(text)) return false;
    if (!m_isHorn) return chat().sendChatMessageWithChatCD(m_channel, text);
    m_hornText = text;
    ScreenClasses::openOrTell("ChatUseHornUI");
    return false;
}

void ChatMainUI::onClickHorn()
{
    setHorn(!m_isHorn);
    if (m_isHorn) CSystemTip::showTid("ui_chat_horn_on");
}

void ChatMainUI::setHorn(bool on)
{
    m_isHorn = on;
    ui.show("m_pImageHornTip", on);
    ui.allow("m_pButtonExpression", !on); // the horn is for words
    if (on) m_input.close();
}

bool ChatMainUI::sendHornText(ChatHorn horn)
{
    const bool isSent = chat().sendChatMessageWithChatCD(m_channel, m_hornText, 0, 0, {}, horn);
    if (!isSent) return false;
    m_input.clear();
    return true;
}

// His conversations

void ChatMainUI::showTalks()
{
    if (m_channel != eCC_Personal) return;
    const auto talks = getChatTalks();
    ui.show("m_pTextTips", talks.empty());
    ui.text("m_pTextTips", GroupChatManager::singleton().areLeftAtHome() ? Tid("chat_groups_at_home") : own);
    ui.show("m_pButtonDel", std::ranges::any_of(talks, [](const SChatTalk& talk) { return talk.partner; }));
    centreButtons();
    m_talks.fill(talks);
}

void ChatMainUI::centreButtons()
{
    constexpr float kBetween = 20;
    centreRow(ui, {"m_pButtonSelectAll", "m_pButtonDel"}, kBetween);
}

void ChatMainUI::setChoosing(bool on)
{
    m_isChoosing = on;
    m_chosen.clear();
    ui.show("m_pButtonSelectAll", on);
    centreButtons();
}

void ChatMainUI::tryDelPersonChat(const SChatTalk& talk)
{
    if (!m_chosen.erase(talk.partner)) m_chosen.insert(talk.partner);
    showTalks();
}

void ChatMainUI::ClickSelectAll()
{
    std::set<uint64_t> all;
    for (const SChatTalk& talk : getChatTalks())
        if (talk.partner) all.insert(talk.partner);
    m_chosen = m_chosen == all ? std::set<uint64_t>() : all;
    showTalks();
}

void ChatMainUI::ClickDel() // first it lets him choose
{
    const std::set<uint64_t> chosen = m_chosen;
    setChoosing(!m_isChoosing);
    for (const uint64_t partner : chosen)
        chat().deleteContact(partner);
    showTalks();
}
