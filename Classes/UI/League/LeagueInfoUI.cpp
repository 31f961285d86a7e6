#include "UI/League/LeagueInfoUI.h"

#include "App/OpenUrl.h"
#include "Logic/Chat/TranslateUtil.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Chat/CLeagueBoard.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Inputs/TextInputs.h"
#include "UI/Foundation/Layouts/BarBelow.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/League/LeagueFlagCell.h"
#include "UI/League/LeagueMemberUI.h"
#include "UI/League/LeagueTexts.h"

void LeagueInfoUI::bindController()
{
    ui.localise(
        "m_pTextInfo", "m_pTextMessage", "m_pTextContact", "m_pTextMember", "m_pTextDeclTitle",
        "m_pTextRequestTitle", "m_pTextCastleLevel", "m_pTextBattlePower");
    ui.click("m_pBtnApplication", [this] { onClickApply(); });
    ui.click("m_pBtnContact", [this] { writeToLeader(); });
    ui.click("m_pBtnMember", [this] { showMembers(); });
    ui.click("m_pBtnMessage", [this] { showUniqueDialog<CLeagueBoard>({data.leagueName, data.leagueId}); });
    ui.click("m_pBtnTranslate", [this] { onClickTranslate(); });
    ui.click("Button_Copy", [this] {
        OpenUrl::setClipboard(data.declaration);
        CSystemTip::showTid("tid_chat_main_copy_text_ok");
    });
    for (int job = 0; job < LeagueDataManager::kAdvisers; ++job)
        ui.click(numbered("m_pPanelJob%d", job + 1), [this, job] {
            const auto* holder = lookUp(data.advisers, uint8_t(job));
            if (holder && *holder) CUserManager::singleton().requestPlayerInfo(*holder, 0);
        });
    listen(leagues().otherMembersCame, [this](uint64_t league) {
        if (league == data.leagueId) showAdvisers();
    });
    listen(leagues().attributeChanged, [this](int) {
        if (leagues().getLeagueId() == data.leagueId) initData(data = leagues().getLeague());
    });
    listen(leagues().ownerInfoCame, [this] { showRequirements(); });
    listen(leagues().left, [this] { showRequirements(); });
}

void LeagueInfoUI::initData(const SLeagueInfo& league)
{
    if (std::exchange(m_declaration, league.declaration) != league.declaration)
        m_translation.clear(), m_isTranslated = false;
    m_kingdom = leagues().getOtherLeagueKingdomID(league.leagueId);
    LeagueFlagCell::create(int(league.bannerId), ui.find(Name<>("m_pImageMark")), LeagueFlagCell::Light::On);
    ui.plain("m_pTextGuild", getNameWithLeague(league.shortName, league.leagueName));
    ui.text("m_pTextPresident", own, league.leaderName);
    ui.text("m_pTextCountry_Name", own, languageName(league.language));
    ui.text("m_pTextPopulation_num", own, league.memberCount, league.maxMemberCount);
    ui.text("m_pTextAtk", own, FormateNumber(int64_t(league.power)));
    for (const char* name : {"m_pTextDeclTitle", "m_pPanelDecl", "m_pPanelTranslate"})
        ui.show(name, !league.declaration.empty());
    showTranslated(m_isTranslated);
    ui.gray("m_pBtnContact", GetMainPlayer()->isSelf(league.leaderId));
    showRequirements();
    showAdvisers();
    askServer(*this, [this] {
        if (data.leagueId && data.leagueId != leagues().getLeagueId())
            leagues().requestOtherMembers(data.leagueId);
    });
}

// Joining

static bool isHighEnough(const SLeagueInfo& league)
{
    return CBuildingDataManager::singleton().getHighestLvl(kCastle) >= league.joinLevelLimit;
}
static bool isStrongEnough(const SLeagueInfo& league)
{
    return uint64_t(GetMainPlayer()->getValue(kAttrPower)) >= league.joinPowerLimit;
}

void LeagueInfoUI::showRequirements()
{
    const bool mayApply =
        !leagues().isSelfInLeague() && (!m_kingdom || m_kingdom == GetMainPlayer()->getServerId());
    showBarBelow(ui, "m_pListView", "m_pPanelApplication", mayApply);
    ui.text("m_pBtnApplication", data.autoJoin ? "guild_check_button5" : "guild_check_button4");
    const bool needsLevel = data.joinLevelLimit > 1, needsPower = data.joinPowerLimit > 0;
    ui.show("m_pPanelRequest", !data.autoJoin && (needsLevel || needsPower));
    ui.show("m_pTextCastleLevel", needsLevel);
    ui.show("m_pTextLevelNum", needsLevel);
    ui.show("m_pTextBattlePower", needsPower);
    ui.show("m_pTextPowerNum", needsPower);
    placePower(needsLevel);
    ui.text(
        "m_pTextLevelNum", !mayApply || isHighEnough(data) ? "guild_need_met" : "guild_need_unmet",
        data.joinLevelLimit);
    ui.text(
        "m_pTextPowerNum", !mayApply || isStrongEnough(data) ? "guild_need_met" : "guild_need_unmet",
        getFormatCount(int64_t(data.joinPowerLimit)));
}

void LeagueInfoUI::placePower(bool isBehindLevel) // else it has the level's place
{
    const Node* level = ui.find(Name<>("m_pTextCastleLevel"));
    Node *power = ui.find(Name<>("m_pTextBattlePower")), *number = ui.find(Name<>("m_pTextPowerNum"));
    if (!level || !power || !number) return;
    const float way = isBehindLevel ? 0 : level->getPosition().x - power->getPosition().x + m_powerMoved;
    const Vec2 step{way - std::exchange(m_powerMoved, way), 0};
    power->setPosition(power->getPosition() + step);
    number->setPosition(number->getPosition() + step);
}

void LeagueInfoUI::onClickApply()
{
    if (data.memberCount >= data.maxMemberCount) return CSystemTip::showTid("box_reject_all_number_full");
    if (data.autoJoin) {
        leagues().apply(data.leagueId);
        return closeUI();
    }
    if (!isHighEnough(data) || !isStrongEnough(data)) return CSystemTip::showTid("guild_join_condition_fail");
    showUniqueDialog<LeagueApplyUI>(data.leagueId);
}

// People

void LeagueInfoUI::showAdvisers()
{
    const auto find = [this](uint64_t id) -> const SLeagueMemberInfo* {
        if (data.leagueId == leagues().getLeagueId()) return leagues().getMember(id);
        const auto& members = leagues().getOtherMembers(data.leagueId);
        const auto found = std::ranges::find(members, id, &SLeagueMemberInfo::playerId);
        return found == members.end() ? nullptr : &*found;
    };
    const auto* leader = find(data.leaderId);
    showHead(ui, "m_pImgPlayers", leader ? leader->headId : int(data.attrValue21));
    for (int job = 0; job < LeagueDataManager::kAdvisers; ++job) {
        const auto* holder = lookUp(data.advisers, uint8_t(job));
        const auto* member = holder ? find(*holder) : nullptr;
        ui.text(numbered("m_pTextJob%d", job + 1), leagues().getAdviserConfig(job).title);
        if (member)
            ui.text(numbered("m_pTextRole%d", job + 1), "guild_leaguer_advicer_name", member->playerName);
        else // his name may not be told yet
            ui.text(
                numbered("m_pTextRole%d", job + 1),
                holder && *holder ? "guild_none" : "guild_leaguer_advicer_noname");
    }
}

void LeagueInfoUI::writeToLeader()
{
    if (GetMainPlayer()->isSelf(data.leaderId)) return;
    talkTo(
        {.playerId = data.leaderId, .playerName = data.leaderName, .portraitId = data.attrValue21},
        data.shortName, data.leagueId);
}

void LeagueInfoUI::showMembers()
{
    if (data.leagueId == leagues().getLeagueId())
        showUniqueDialog<LeagueMemberUI>();
    else
        showUniqueDialog<LeagueOtherMemberUI>(data);
}

// What it says

void LeagueInfoUI::showWords(const std::string& words)
{
    constexpr float kAround = 16;
    Text* label = ui.find(Name<Text>("m_pTextDecl"));
    Node* strip = ui.find(Name<>("m_pPanelDecl"));
    if (!label || !strip) return;
    const float width = label->getContentSize().w;
    label->setTextArea({width, 0});
    label->setText(words);
    const float height = words.empty() ? 0 : label->getRenderedSize().h; // nothing needs no room
    label->setContentSize({width, height});
    label->setPosition({label->getPosition().x, kAround / 2 + height * label->getAnchorPoint().y});
    strip->setContentSize({strip->getContentSize().w, words.empty() ? 0 : height + kAround});
}

void LeagueInfoUI::showTranslated(bool translated)
{
    m_isTranslated = translated;
    showWords(translated ? m_translation : data.declaration);
    ui.text(
        "m_pTxtTranslateTip", translated ? "guild_leaguer_translation_from" : "guild_leaguer_translation_to");
}

void LeagueInfoUI::onClickTranslate()
{
    if (m_isTranslated || !m_translation.empty()) return showTranslated(!m_isTranslated);
    TranslateUtil::getTranlateString(
        data.leagueId, data.declaration,
        [asked = data.declaration](uint64_t league, const std::string& text) {
            auto* screen = _getDialog();
            if (!screen || screen->data.leagueId != league || screen->data.declaration != asked) return;
            if (text.empty()) return; // nobody knows it
            screen->m_translation = text;
            if (!screen->m_isTranslated) screen->onClickTranslate();
        });
}

// The application

void LeagueApplyUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextApply", "m_pTextCancel", "m_pTextinfo", "m_pTextDes");
    listen(leagues().ownerInfoCame, [this] { // after a lost connection, too, and he may write still
        if (leagues().getLeagueId()) closeUI();
    });
    if (TextField* field = ui.input("m_pTextFieldEdit")) limitBytes(*field, kMaxText, [this] { showLeft(); });
    ui.click("m_pButtonCancel", [this] { closeUI(); });
    ui.click("m_pButtonApply", [this] {
        leagues().apply(data, ui.typed("m_pTextFieldEdit"));
        if (auto* screen = LeagueInfoUI::_getDialog()) screen->ui.hide("m_pPanelApplication");
        closeUI();
    });
}

void LeagueApplyUI::initData(const uint64_t&)
{
    showLeft();
}

void LeagueApplyUI::showLeft()
{
    const TextField* field = ui.find(Name<TextField>("m_pTextFieldEdit"));
    ui.text("m_pTextLimitation", own, lettersLeft(field ? field->getText() : "", kMaxText));
}
