#include "UI/League/LeagueJoinSearchUI.h"

#include "Base/DateTime.h"
#include "Base/WordFilters.h"
#include "Engine/Text/Utf8.h"
#include "Logic/CLoadingManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/League/LeagueSearchManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Inputs/TextInputs.h"
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/League/LeagueFlagCell.h"
#include "UI/League/LeagueInfoUI.h"
#include "UI/League/LeagueTexts.h"

static constexpr Name<TextField> kSearch{"m_pTextField"}, kName{"m_pTextField_One"},
    kDeclaration{"m_pTextField_Two"};

// One that was found

void LeagueInfoCell::bindController()
{
    ui.click("m_pLayer", [this] { showUniqueDialog<LeagueInfoUI>(m_league); });
}

void LeagueInfoCell::show(const SLeagueInfo& league, int row)
{
    m_league = league;
    LeagueFlagCell::create(int(league.bannerId), ui.find(Name<>("m_pImageMark")));
    ui.text("m_pTextGuild_Name", own, league.shortName, league.leagueName);
    ui.text("m_pTextCountry_Name", own, languageName(league.language));
    ui.text("m_pTextPresident", own, league.leaderName);
    ui.text("m_pTextPopulation_num", own, league.memberCount, league.maxMemberCount);
    ui.text("m_pTextAtk", own, FormateNumber(int64_t(league.power)));
    auto& found = LeagueSearchManager::singleton();
    if (size_t(row) + 2 >= found.getLeagues().size()) found.askMoreLeagues();
}

// One that has invited the player

void LeagueJoinInviteCell::bindController()
{
    ui.localise("m_pBtnIn", "m_pBtnRefuse");
    ui.click("m_pBtnIn", [this] { answer(true); });
    ui.click("m_pBtnRefuse", [this] { answer(false); });
}

void LeagueJoinInviteCell::show(const ClientLeagueInviteInfo& invite)
{
    m_league = invite.leagueId;
    LeagueFlagCell::create(int(invite.bannerId), ui.find(Name<>("m_pImageIcon")));
    ui.text("m_pTextPresident", own, invite.leaderName);
    ui.text("m_pTextGuild_Name", own, invite.shortName, invite.leagueName);
    growWithText(*this, "m_pTextTopic", FilledText("guild_text", invite.declaration).get());
    ui.text("m_pTextCountry_Name", own, languageName(invite.language));
    ui.text("m_pTextPopulation_num", own, invite.memberCount, invite.maxMemberCount);
    ui.text("m_pTextAtk", own, FormateNumber(invite.power));
    ui.text("m_pTextTime", own, FormateDateFromNow(invite.inviteTime));
}

void LeagueJoinInviteCell::answer(bool accept)
{
    if (!accept) ui.hide("m_pBtnIn", "m_pBtnRefuse"); // no other league comes under the finger
    leagues().sendInviteResult(m_league, accept);
    if (auto* screen = LeagueJoinSearchUI::_getDialog()) screen->refreshInviteData();
}

// The screen

void LeagueJoinSearchUI::bindController()
{
    ui.localise(
        "m_pTextInfo", "Text_Find", "Text_Create", "Text_Invite", "m_pBtnSearch", "m_pBtnJoin",
        "m_pBtnGlobalRank", "m_pTextCreate_Title", "m_pTextExplanation", "m_pTextDeclaration",
        "m_pTextCreateBtn");
    ui.input(kSearch);
    ui.input(kDeclaration);
    if (TextField* name = ui.input(kName))
        limitBytes(*name, LeagueDataManager::kMaxName, [name] {
            const std::string allowed = CNameFilterWords::singleton().filtrateKeywords(name->getText());
            if (allowed != name->getText()) name->setText(allowed);
        });
    ui.click("m_pBtnSearch", [this] {
        scheduleOnce( // beyond the tap, whose second one would ask nothing again
            "search", [this](float) { doSearch(ui.typed(kSearch)); }, 0);
    });
    ui.click("m_pBtnGlobalRank", [] { openLeagueRank(kRankLeaguePower); });
    ui.click("m_pBtnJoin", [] { leagues().requestFastJoin(); });
    ui.click("m_pBtnCreate", [this] { onCreateBtnClicked(); });

    follow(*this, [this] { refreshCreateButton(); });
    listen(searches().leaguesCame, [this](bool isNew) { showLeagues(isNew); });
    listen(searches().fastJoinDone, [this](bool joined) {
        joined ? closeUI() : CSystemTip::showTid("guild_join_btn_join_fail");
    });
    listen(leagues().invitesChanged, [this] { showInvites(); });
    listen(leagues().ownerInfoCame, [this] {
        if (!leagues().getLeagueId()) return;
        if (leagues().isLeader())
            CSystemTip::showTid("guild_create_success", leagues().getLeague().leagueName);
        const auto screens = UIManager::singleton().getOpenScreens();
        const bool isBusy =
            std::any_of(std::ranges::find(screens, this), screens.end(), [this](auto* screen) {
                return screen != this && screen->isAutoClosable();
            });
        closeUI();
        if (!isBusy) ScreenClasses::open("LeagueMainUI");
    });
}

void LeagueJoinSearchUI::initControls()
{
    m_tabs.choose(0);
    doSearch("");
}

void LeagueJoinSearchUI::initData(const NoData&)
{
    ui.show("m_pBtnCreate", !leagues().getLeagueId());
    ui.text("m_pTextCastleRequire", own, LeagueConfigManager::singleton().level);
    showInvites();
}

// Searching

void LeagueJoinSearchUI::doSearch(const std::string& text)
{
    if (searches().search(text))
        CLoadingManager::singleton().addListener(ui.find(Name<>("m_pList")), CMSG_RESP_LEAGUE_INFO_LIST{}.id);
}

void LeagueJoinSearchUI::showLeagues(bool isNew)
{
    m_leagues.fill(searches().getLeagues());
    if (isNew) m_leagues.showRow(0);
    ui.show("m_pTextHelp", searches().getLeagues().empty());
    if (const auto wanted = std::exchange(m_wanted, {})) getWidgetAsync("_leaguecell", wanted);
}

void LeagueJoinSearchUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    if (name != "_leaguecell") return IUniqueDialog::getWidgetAsync(name, found);
    const auto& leagues = searches().getLeagues();
    if (leagues.empty()) {
        m_wanted = found;
        return;
    }
    const auto open =
        std::ranges::find_if(leagues, [](const SLeagueInfo& league) { return league.autoJoin; });
    const size_t row = open == leagues.end() ? 0 : size_t(open - leagues.begin());
    m_leagues.showRow(row);
    auto* cell = m_leagues.view() ? dynamic_cast<LeagueInfoCell*>(m_leagues.view()->getCell(row)) : nullptr;
    found(cell ? cell->ui.find(Name<Widget>("m_pLayer")) : nullptr);
}

// Invitations

void LeagueJoinSearchUI::refreshInviteData()
{
    const int open = leagues().getUnreadInvites();
    ui.show("m_pImgPoint", open > 0);
    ui.plain("m_pTextNum", std::to_string(open));
}

void LeagueJoinSearchUI::showInvites()
{
    refreshInviteData();
    m_invites.clear();
    for (const ClientLeagueInviteInfo& invite : leagues().getInvites())
        if (!invite.isRefused) m_invites.add<LeagueJoinInviteCell>(invite);
    ui.show("m_pTextTips", m_invites.size() == 0);
    ui.localise("m_pTextTips", "m_pTextHelp");
}

// Founding

static bool isCastleTooLow()
{
    return CBuildingDataManager::singleton().getHighestLvl(kCastle) < LeagueConfigManager::singleton().level;
}

void LeagueJoinSearchUI::refreshCreateButton()
{
    showPrice(ui, "m_pTextCreate_gold", LeagueConfigManager::singleton().resource);
    ui.gray("m_pBtnCreate", isCastleTooLow()); // a tap tells why
}

void LeagueJoinSearchUI::onCreateBtnClicked()
{
    const auto& rules = LeagueConfigManager::singleton();
    if (isCastleTooLow()) return CSystemTip::showTid("guild_create_too_low_level", rules.level);
    if (!canPayOrTell(rules.resource)) return;
    const TextField* declaration = ui.find(kDeclaration);
    if (!declaration) return;
    const std::string name = ui.typed(kName), text = declaration->getText();
    if (leagues().checkName(name))
        return CSystemTip::showTid(
            CNameFilterWords::singleton().allows(name) ? "guild_create_failure"
                                                       : "setting_kingdom_name_illicit");
    if (countLetters(text) > LeagueDataManager::kMaxDeclaration) // a founder's letters count, not their bytes
        return CSystemTip::showTid("msg_guildinfo_declaration_fail");
    searches().create(name, text);
}
