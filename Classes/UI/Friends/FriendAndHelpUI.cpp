#include "UI/Friends/FriendAndHelpUI.h"

#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Language.h"
#include "Logic/City/BuildingLevelText.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Inputs/TextInputs.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Menus/FilterUI.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Friends/FriendApplicationUI.h"
#include "UI/Friends/FriendRequestUI.h"
#include "UI/Friends/PlayerMenu.h"
#include "UI/League/LeagueTexts.h"

static constexpr Name<TextField> kName{"m_pTextInputName"};
static const auto& rules()
{
    return CGlobalConfig::singleton().GameFriend;
}

static bool maySendToAll()
{
    return GetMainPlayer()->getValue(kAttrVipLevel) >= rules().vip;
}

// What the player chose last, until the game is loaded anew.
namespace {
struct Choices final : IGameReloaded {
    Choices() { GameReloadManager::singleton().Register(this); }
    void OnGameReloaded() override { byCastle = false, language = level = 0; }
    bool byCastle = false;
    int language = 0, level = 0; // 0: as it fits the player
};
} // namespace
static Choices& choices()
{
    static Choices s_choices;
    return s_choices;
}

// A friend

void FriendPartnerCell::bindController()
{
    ui.click("m_pImageLordBg", [this] { lookAtPlayer(m_friend.playerId, m_friend.serverId); });
    ui.click("m_pBtnSendGift", [this] { friends().requestSendGift(m_friend.playerId); });
}

void FriendPartnerCell::show(const SFriendRow& row)
{
    m_friend = row.player;
    const bool isBest = row.place <= 3;
    showHead(ui, "m_pImageIcon", m_friend.headId);
    ui.text(
        "m_pTextName", "friend_text_list_name", m_friend.serverId,
        getNameWithLeague(m_friend.leagueText, m_friend.name));
    ui.showLong("m_pTextName");
    ui.image("m_pImageAtk_49", row.byCastle ? "icons/castle.png" : "icons/power.png");
    ui.text(
        "m_pTextAtknum", "friend_text_list_power",
        row.byCastle ? getBuildingLvString(m_friend.castleLevel) : getFormatCount(m_friend.power));
    ui.show("m_pImageRanknum", isBest);
    if (isBest) ui.image("m_pImageRanknum", "events/medal_" + std::to_string(row.place));
    ui.text("m_pBitmapFontLabel", "rank_list_rank", row.place);
    ui.show("m_pBitmapFontLabel", !isBest);
    ui.allow("m_pBtnSendGift", !m_friend.giftSent);
}

// Somebody who might become one

void FriendSearchCell::bindController()
{
    ui.localise("Text_AlreadyFriend");
    ui.click("m_pBtnApply", [this] {
        if (!friends().mayApply()) return;
        showUniqueDialog<FriendRequestUI>(
            {m_player.playerId, m_player.name, m_player.leagueText, m_player.headId, m_player.castleLevel,
             m_player.language});
    });
}

void FriendSearchCell::show(const MSG_FRIEND_SEARCH_RETURN& player)
{
    m_player = player;
    const bool isFriend = friends().isMyFriend(player.playerId);
    const bool isAsked = player.applied || friends().hasInvited(player.playerId);
    showHead(ui, "m_pImageIcon", player.headId);
    ui.text(
        "m_pTextName", "friend_text_search_name", player.serverId,
        getNameWithLeague(player.leagueText, player.name));
    ui.showLong("m_pTextName");
    ui.text("m_pTextLanguage", "friend_text_search_language", languageName(uint32_t(player.language)));
    ui.text("m_pTextLevel", "friend_text_search_castlelev", getBuildingLvString(player.castleLevel));
    ui.show("m_pPanelAlreadyFriend", isFriend);
    ui.show("m_pBtnApply", !isFriend);
    ui.allow("m_pBtnApply", !isAsked);
    ui.text("m_pBtnApply", isAsked ? "friend_text_already_Application" : "friend_text_button_addfriend");
}

// The screen

FriendAndHelpUI::FriendAndHelpUI()
    : UniqueDialog({.layout = "ui/friend_and_help.csb", .directClose = true}),
      m_tabs(
          ui,
          {{"m_pLayer_One", "m_pTextOne", "m_pImage_One_Select", "Panel_Page1"},
           {"m_pLayer_Two", "m_pTextTwo", "m_pImage_Two_Select", "Panel_Page2"}},
          [this](int page) { showPage(page); })
{
}

void FriendAndHelpUI::bindController()
{
    ui.localise(
        "m_pTextInfo", "m_pTextNoSearchTip", "m_pTextNoFriendTip", "m_pBtnFriendApply", "m_pBtnSendGift",
        "m_pBtnSearch");
    if (TextField* name = ui.input(kName))
        limitBytes(*name, size_t(std::max(CClientGlobalConfig::singleton().ChangeName.max, 1)));
    ui.text("m_pTextLock", "friend_text_level_limit1", rules().level);
    ui.click("m_pBtnFriendApply", [] { showUniqueDialog<FriendApplicationUI>(); });
    ui.click("m_pBtnHelp", [] { friends().requestFriendGiftCount(); });
    ui.click("m_pBtnSearch", [this] { searchByName(); });
    ui.click("m_pBtnFriend_Order", [this] { chooseOrder(); });
    ui.click("m_pBtnLanguage", [this] { chooseLanguage(); });
    ui.click("m_pBtnLevel", [this] { chooseLevel(); });
    ui.click("m_pBtnSendGift", [] {
        if (!maySendToAll()) return CSystemTip::showTid("friend_text_allsend_vip", rules().vip);
        friends().requestSendGift(0);
    });
    listen(friends().listCame, [this] { updateFriendsList(); });
    listen(friends().friendsChanged, [this] {
        updateSearchList();
        if (m_tabs.current() == kPartners) friends().requestFriendList();
    });
    listen(friends().giftsChanged, [this] { updateFriendsList(); });
    listen(friends().foundChanged, [this] { updateSearchList(); });
}

void FriendAndHelpUI::initControls()
{
    if (TextField* name = ui.find(kName)) name->setText(friends().getLastSearchRecordName());
    updateFilters();
    follow(*this, [this] { updateCounts(); });
    m_tabs.choose(kPartners);
}

void FriendAndHelpUI::showPage(int page)
{
    const bool isOpen = friends().isOpen();
    ui.show("m_pTextLock", !isOpen);
    ui.show("m_pBtnHelp", isOpen && page == kPartners);
    ui.show(page == kPartners ? "Panel_Page1" : "Panel_Page2", isOpen);
    if (!isOpen) return;
    if (page == kPartners) {
        updateFriendsList();
        askServer(*this, [this] {
            friends().requestFriendList();
            ui.await<CMSG_FRIEND_VIEW_RETURN>("m_pListViewPartner");
        });
    } else if (friends().getFound().empty()) {
        searchByFilter();
    } else {
        updateSearchList();
    }
}

void FriendAndHelpUI::updateFriendsList()
{
    auto all = friends().getFriends();
    const bool byCastle = choices().byCastle;
    std::ranges::stable_sort(all, [byCastle](const auto& a, const auto& b) {
        const int64_t first = byCastle ? a.castleLevel : a.power, second = byCastle ? b.castleLevel : b.power;
        return std::tie(second, a.name) < std::tie(first, b.name);
    });
    std::vector<SFriendRow> rows;
    for (const auto& one : all)
        rows.push_back({one, int(rows.size()) + 1, byCastle});
    m_friends.fill(rows);
    ui.showNone("m_pTextNoFriendTip", rows.empty(), "m_pListViewPartner");
}

void FriendAndHelpUI::updateCounts()
{
    const int waiting = friends().getApplyCount();
    showBadge(ui, "m_pTxtApplyCount", waiting);
    showBadge(ui, "m_pTxtPageApplyCount", waiting); // seen from the other page
    ui.text("m_pRichTextFriend", "friend_text_now_count", friends().getNumOfFriends(), rules().max);
    ui.text("m_pRichTextGift", "friend_text_sendbox_daojishi", friends().getSendGiftCount(), rules().send);
    const bool isAnyLeft = friends().isAnyWithoutGift();
    ui.enable("m_pBtnSendGift", isAnyLeft);
    ui.gray("m_pBtnSendGift", !isAnyLeft || !maySendToAll()); // a tap says why
}

void FriendAndHelpUI::updateSearchList()
{
    updateFilters();
    m_found.fill(friends().getFound());
    const bool isByName = !friends().getLastSearchRecordName().empty();
    ui.text("m_pTextNoSearchTip", isByName ? "friend_text_nobody_condition" : "friend_text_nobody");
    ui.showNone("m_pTextNoSearchTip", friends().getFound().empty(), "m_pListViewSearch");
}

// Searching

static int languageToSearch()
{
    return choices().language ? choices().language : TextConfigManager::singleton().curLanguage;
}

// The levels of the castle, in steps; choice n stands for the levels up to step n.
static std::vector<FilterRow> levelRows()
{
    constexpr int kHighest = 30; // beyond it levels have names
    const auto& steps = rules().levelInterval;
    std::vector<FilterRow> rows;
    for (size_t i = 1; i < steps.size(); ++i) {
        const int from = i > 1 ? steps[i - 1] + 1 : steps[0];
        rows.push_back(
            {int(i),
             tr(from > kHighest ? "friend_text_xiala_level2" : "friend_text_xiala_level",
                getBuildingLvString(from), getBuildingLvString(steps[i]))});
    }
    if (rows.empty())
        rows = {{1, tr("friend_text_xiala_level", 1, 10)}, {2, tr("friend_text_xiala_level", 11, 20)}};
    return rows;
}

static int levelToSearch()
{
    if (choices().level) return choices().level;
    constexpr int kHighCastle = 21;
    const bool isBeginner = CBuildingDataManager::singleton().getHighestLvl(kCastle) < kHighCastle;
    return isBeginner || rules().levelInterval.size() < 3 ? 1 : 2;
}

void FriendAndHelpUI::updateFilters()
{
    ui.text(
        "m_pTextFriend_Order",
        choices().byCastle ? "friend_text_sorting_castle" : "friend_text_sorting_power");
    if (!friends().getLastSearchRecordName().empty()) { // a name is looked for everywhere
        ui.text("m_pTextLanguage", "friend_text_selete_language");
        ui.text("m_pTextLevel", "friend_text_selete_castlelev");
        return;
    }
    ui.plain("m_pTextLanguage", languageName(uint32_t(languageToSearch())));
    for (const FilterRow& row : levelRows())
        if (row.value == levelToSearch()) ui.plain("m_pTextLevel", row.text);
}

void FriendAndHelpUI::chooseOrder()
{
    if (Node* anchor = ui.find(Name<>("m_pBtnFriend_Order")))
        FilterUI::toggle(
            *anchor, {{0, tr("friend_text_sorting_power")}, {1, tr("friend_text_sorting_castle")}},
            choices().byCastle, [this](int byCastle) {
                choices().byCastle = byCastle;
                updateFilters();
                updateFriendsList();
                m_friends.showRow(0);
            });
}

void FriendAndHelpUI::chooseLanguage()
{
    std::vector<FilterRow> rows;
    for (const LanguageData* language : CLanguageConfig::singleton().getAllSequenceData())
        rows.push_back({language->key, tr(language->name)});
    if (Node* anchor = ui.find(Name<>("m_pBtnLanguage")))
        FilterUI::toggle(*anchor, rows, languageToSearch(), [this](int language) {
            choices().language = language;
            searchByFilter();
        });
}

void FriendAndHelpUI::chooseLevel()
{
    if (Node* anchor = ui.find(Name<>("m_pBtnLevel")))
        FilterUI::toggle(*anchor, levelRows(), levelToSearch(), [this](int level) {
            choices().level = level;
            searchByFilter();
        });
}

void FriendAndHelpUI::searchByFilter()
{
    if (TextField* name = ui.find(kName)) name->setText("");
    m_found.showRow(0);
    friends().requestSearchFriend(languageToSearch(), levelToSearch());
    updateFilters();
    ui.await<CMSG_FRIEND_SEARCH_RETURN>("m_pListViewSearch");
}

void FriendAndHelpUI::searchByName()
{
    const std::string name = ui.typed(kName);
    if (name.empty()) return friends().forgetSearch();
    if (!friends().requestSearchFriend(name)) return;
    m_found.showRow(0);
    ui.await<CMSG_FRIEND_SEARCH_RETURN>("m_pListViewSearch");
}
