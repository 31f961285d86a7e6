#include "UI/Lord/RoleFacts.h"

#include "App/CSystemEnvironment.h"
#include "Base/Format.h"
#include "Config/Dominion.h"
#include "Config/Xml/Achievement.h"
#include "Config/Xml/Lord.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Lord/OtherLord.h"
#include "UI/Chat/ChatTwoPersonUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/League/LeagueTexts.h"
#include "UI/Lord/CRoleOther.h"

void fitStage(Controls& ui)
{
    const Node* place = ui.find(Name<>("Slot_1"));
    Node* stage = place ? place->getParent() : nullptr;
    if (!stage || !stage->getParent()) return;
    const Size room = stage->getParent()->getContentSize(), size = stage->getContentSize();
    if (size.h <= room.h) return;
    stage->setAnchorPoint({0.5f, 0});
    stage->setPosition({room.w / 2, 0});
    const float scale = room.h / size.h;
    stage->setScale(scale);
    constexpr float kEdge = 24; // his equipment keeps as far from it as on a high screen
    const float aside = (room.w / scale - size.w) / 2 - kEdge * (1 / scale - 1);
    for (int i = 1; i <= 8; ++i)
        if (Node* slot = ui.find(Name<>(numbered("Slot_%d", i))))
            slot->setPosition({slot->getPosition().x + (i > 4 ? aside : -aside), slot->getPosition().y});
    const float between = 430 + 2 * aside;
    for (const char* name : {"m_pPanelAchieve", "m_pPanelOfficial"}) // to be read and tapped
        if (Node* panel = ui.find(Name<>(name)))
            panel->setScale(std::min(1 / scale, between / std::max(1.f, panel->getContentSize().w)));
    if (Node* panel = ui.find(Name<>("m_pPanelPrision"))) {
        panel->setAnchorPoint({0.5f, 0});
        panel->setPosition({size.w / 2, 72});
        panel->setScale(std::min(1 / scale, 1.3f));
    }
}

void showLordExp(Controls& ui, int64_t level, int64_t exp)
{
    const auto& levels = Lord_level_growXml::singleton();
    const auto* row = levels.getCellByKey(int(level));
    const bool isHighest = level >= int64_t(levels.getDataArr().size()), isFull = isHighest || !row;
    ui.text("m_pTextLordLv", own, level);
    ui.show("m_pImgMax", isHighest);
    ui.show("m_pTextExpNum", !isFull);
    ui.percent("m_pLoadingBarExp", isFull ? 1 : exp, isFull ? 1 : row->Exp);
    if (!isFull) ui.text("m_pTextExpNum", own, getFormatCount(exp), getFormatCount(row->Exp));
}

void showTitle(Controls& ui, int title)
{
    const auto* row = Achievement_titleXml::singleton().getCellByKey(title);
    ui.show("m_pPanelAchieve", row);
    if (!row) return;
    ui.text("m_pTextlAchieveName", own, tr(row->Name));
    ui.image("m_pImageAchieveIcon1", row->TitleIcon1);
    ui.image("m_pImageAchieveIcon2", row->TitleIcon2);
}

void showOffice(Controls& ui, int dominion, int post)
{
    const auto* place =
        dominion && post ? CDominionPlaceConfig::singleton().getPlaceInfo(dominion, post) : nullptr;
    ui.show("m_pTextOffice", place);
    ui.show("m_pTextOffice_Non", !place);
    if (place) ui.text("m_pTextOffice", own, tr(place->TID));
}

static bool isSignLast()
{
    const E_LANGUAGE_TYPE language = CSystemEnvironment::singleton().getCurLanguage();
    return language == kArabic || language == kTurkish;
}

std::string signedCount(int64_t change)
{
    const std::string number = getFormatCount(std::abs(change)), sign = change < 0 ? "-" : "+";
    return isSignLast() ? number + sign : sign + number;
}

std::string percentText(int32_t hundredths, Percent form)
{
    const std::string number = float2String(std::abs(float(hundredths)) / 100);
    const char* sign = hundredths < 0 ? "-" : hundredths > 0 && form == Percent::Signed ? "+" : "";
    return isSignLast() ? "%" + number + sign : sign + number + "%";
}

BottomBar::BottomBar(Controls& ui, int optional) : m_ui(ui), m_optional(optional)
{
    ui.whenBound([this] {
        constexpr int kMost = 5;
        for (int i = 1; i <= kMost; ++i)
            if (const Node* button = m_ui.find(Name<>(numbered("BtmBtnNode_%d", i))))
                m_places.push_back(button->getPosition());
    });
}

void BottomBar::show(bool all)
{
    int shared = 0;
    for (int i = 1; i <= int(m_places.size()); ++i) {
        Node* button = m_ui.find(Name<>(numbered("BtmBtnNode_%d", i)));
        button->setVisible(all || i != m_optional);
        if (!button->isVisible()) continue;
        const Node* place = all ? nullptr : m_ui.find(Name<>(numbered("NodePos_%d", ++shared)));
        button->setPosition(place ? place->getPosition() : m_places[size_t(i - 1)]);
    }
}

void COtherRoleAttrCell::show(const OtherLord& lord)
{
    constexpr size_t kShown = 8, kShare = 4; // a percentage
    for (size_t i = 0; i < std::min(kShown, lord.deeds.size()); ++i) {
        const std::string number = getFormatCount(lord.deeds[i]);
        ui.text(
            numbered("m_pTextAttrValue_%d", int(i + 1)), own,
            i == kShare ? percentText(int32_t(lord.deeds[i] * 100), Percent::Plain) : number);
    }
    ui.text("m_pTextAttrValue_10", own, getFormatCount(lord.kills));
}

void inviteToLeague(uint64_t playerId, const std::string& name)
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"guild_msg_invite_player", name},
         .stands = whileInLeague(),
         .buttonText = "guild_msg_invite_btn"},
        [playerId, name] { LeagueDataManager::singleton().requestInvite(playerId, name); });
}

void writeTo(const OtherLord& lord)
{
    talkTo(
        {.un64PlayerId = lord.playerId,
         .nServerId = lord.serverId,
         .strPlayerName = lord.name,
         .strPlayerLeagueName = lord.leagueShortName,
         .nHead = lord.portrait});
}
