#include "UI/Lord/CRoleOther.h"

#include "App/OpenUrl.h"
#include "Base/Format.h"
#include "Config/Global.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/Friends/FriendsManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Lord/LogicSkin.h"
#include "Logic/Lord/OtherLord.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "UI/Empire/EmperorHonourUI.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Items/EquipmentCellUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/Friends/FriendRequestUI.h"
#include "UI/League/LeagueFlagCell.h"
#include "UI/League/LeagueTexts.h"
#include "UI/Lord/Equipment/LordEquipmentInfoUI.h"

static OtherLord lord()
{
    return OtherLord::now();
}
static bool isSelf(const OtherLord& lord)
{
    return GetMainPlayer()->isSelf(lord.playerId);
}

static bool canInvite(const OtherLord& lord)
{
    return !lord.leagueId && !isSelf(lord) && leagues().may(LeagueRight::Invite) &&
        !leagues().isInvited(lord.playerId);
}

static void showLeague(const OtherLord& lord)
{
    leagues().requestOtherLeague(lord.leagueId, lord.serverId);
}

// The page

void CRoleOther::bindController()
{
    fitStage(ui);
    ui.localise(
        "m_pTextLoard", "Text_League", "Text_Send", "Text_Invite", "Text_Kick", "Text_AddFriend",
        "Text_RemoveFriend", "m_pTextSignatureTitle", "m_pBtnSetOfficial");
    if (const Node* signature = ui.find(Name<>("m_pPanelSignature")))
        m_signatureHeight = signature->getContentSize().h;
    ui.click("m_pButtonDetail", [] { showUniqueDialog<CRoleDetailOther>(lord()); });
    ui.click("m_pBtnLeague", [] { showLeague(lord()); });
    ui.click("m_pBtnSend", [] { writeTo(lord()); });
    ui.click("m_pBtnInvite", [] { inviteToLeague(lord().playerId, lord().name); });
    ui.click("m_pBtnKick", [this] { onBtnKick(); });
    ui.click("m_pBtnAddFriend", [] {
        if (!FriendsManager::singleton().mayApply()) return;
        showUniqueDialog<FriendRequestUI>(
            {lord().playerId, lord().name, lord().leagueShortName, lord().portrait, lord().castleLevel,
             lord().language});
    });
    ui.click("m_pBtnRemoveFriend", [] {
        CMessageBoxMgr::singleton().showConfirm(
            {.text = {"friend_text_delete_zhendema", lord().name},
             .stands = [player = lord().playerId] { return FriendsManager::singleton().isMyFriend(player); },
             .buttonText = "ui_msg_btn_confirm"},
            [player = lord().playerId] { FriendsManager::singleton().requestDeleteFriend(player); });
    });
    ui.click("m_pButtonSignature", [] {
        if (LogicSkin::checkCanChangeLord(lord().playerId))
            ScreenClasses::openOrTell("ChangeCitySignature", lord().playerId);
    });
    ui.click("m_pBtnSetOfficial", [] {
        showUniqueDialog<EmperorHonourUI>(
            {.mode = EmperorHonourUIData::Appoint, .target = int64_t(lord().playerId)});
    });
    ui.click("m_pLayerCopy", [] {
        OpenUrl::setClipboard(lord().name);
        CSystemTip::showTid("tid_chat_main_copy_text_ok");
    });
    listen(
        LogicSkin::singleton().signatureAnswered,
        [this](uint64_t playerId, const std::string& text, bool isChanged) {
            constexpr int kByAnother = 2;
            if (!isChanged || playerId != lord().playerId) return;
            CUserManager::singleton().setOtherAttrSingnature(text, kByAnother);
            updateSignature();
        });
    listen(FriendsManager::singleton().friendsChanged, [this] { updateFriendStatus(); });
    follow(*this, [this] {
        const auto& war = CEmperorWarActivityManager::singleton();
        ui.show("m_pPanelOfficial", war.GetPlayerOfficialID() == war.kEmperor && !isSelf(lord()));
        updateInviteButton();
    });
}

void CRoleOther::updateUI()
{
    ui.text("m_pTextInfo", own, lord().name, lord().serverId);
    ui.showLong("m_pTextInfo");
    showLord(ui.find(Name<>("m_pImgHero")), lord().figure, 400);
    ui.text("m_pTextPower", own, getFormatCount(lord().power));
    ui.text("m_pTextKill", own, getFormatCount(lord().kills));
    ui.allow("m_pBtnLeague", lord().leagueId);
    ui.allow("m_pBtnSend", !isSelf(lord()));
    showLordExp(ui, lord().level, lord().exp);
    showTitle(ui, lord().title);
    updateFriendStatus();
    updateSignature();
    showEquipment();
    m_facts.removeFirst<COtherRoleAttrCell>([](auto&) { return true; });
    m_facts.add<COtherRoleAttrCell>(lord());
}

void CRoleOther::updateSignature()
{
    const std::string text = LogicSkin::getSignature(lord().signatureType, lord().signature);
    ui.text("m_pTextSignature", own, text);
    ui.show("m_pPanelSignature", !text.empty());
    if (Widget* panel = ui.find(Name<Widget>("m_pPanelSignature")))
        panel->setContentSize({panel->getContentSize().w, text.empty() ? 0 : m_signatureHeight});
    ui.show("m_pButtonSignature", LogicSkin::isCatchLord(lord().playerId));
}

void CRoleOther::updateInviteButton()
{
    const auto* member = lookUp(leagues().getMembers(), lord().playerId);
    const bool isOurs = lord().leagueId && lord().leagueId == leagues().getLeagueId();
    ui.show("m_pBtnInvite", !isOurs);
    ui.show("m_pBtnKick", isOurs);
    ui.allow("m_pBtnInvite", canInvite(lord()));
    ui.allow("m_pBtnKick", member && leagues().mayKick(*member));
}

void CRoleOther::updateFriendStatus()
{
    const int least = CGlobalConfig::singleton().GameFriend.level;
    const bool isPossible = !isSelf(lord()) && lord().castleLevel >= least &&
        CBuildingDataManager::singleton().getHighestLvl(kCastle) >= least;
    const auto& friends = FriendsManager::singleton();
    const bool isFriend = friends.isMyFriend(lord().playerId);
    m_buttons.show(isPossible);
    ui.show("m_pBtnAddFriend", !isFriend);
    ui.show("m_pBtnRemoveFriend", isFriend);
    ui.allow("m_pBtnAddFriend", !friends.hasInvited(lord().playerId));
    if (friends.hasInvited(lord().playerId)) // he may ask once more
        scheduleOnce(
            "friend", [this](float) { ui.allow("m_pBtnAddFriend", true); }, 5);
}

static void openPiece(const OtherLord::Piece& piece)
{
    LordEquipInfo info;
    info.configId = piece.config;
    std::ranges::copy(piece.gems, info.gems.begin());
    showUniqueDialog<LordEquipmentInfoOtherUI>(info);
}

void CRoleOther::showEquipment()
{
    const OtherLord shown = lord();
    for (int slot = 0; slot < LogicLordEquipment::kPlaces; ++slot) {
        const auto piece = std::ranges::find(shown.equipment, slot, &OtherLord::Piece::slot);
        const bool isWorn = piece != shown.equipment.end();
        ui.show(numbered("Slot_%d_DeftIcon", slot + 1), !isWorn);
        Node* holder = ui.find(Name<>(numbered("m_pLayerEf_%d", slot + 1)));
        if (!holder) continue;
        holder->removeAllChildren();
        const auto cell = isWorn ? EquipmentCellUI::createItemCell() : Ref<EquipmentCellUI>();
        if (!cell) continue;
        cell->setEquipmentInfo({piece->config, piece->gems});
        cell->setAnchorPoint({});
        cell->setTouchEnabled(true);
        cell->setClickFunction([worn = *piece](Widget&) { openPiece(worn); });
        cell->setScale(holder->getContentSize().w / std::max(1.f, cell->getContentSize().w));
        holder->addChild(cell);
    }
}

void CRoleOther::onBtnKick()
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"guild_msg_except_check", lord().name},
         .stands = [player = lord().playerId] { return leagues().getMember(player) != nullptr; },
         .buttonText = "ui_msg_btn_confirm"},
        [player = lord().playerId] {
            if (!leagues().requestKick(player)) return;
            if (auto* page = _getDialog()) page->closeUI();
        });
}

// In words and numbers

void CRoleDetailOther::bindController()
{
    ui.localise(
        "m_pTextLoard", "m_pTextAlliance_Non", "m_pTextOffice_Non", "m_pTextAlliance", "m_pBtnLeagueTxt",
        "m_pBtnSendTxt", "m_pBtnInviteTxt");
    ui.click("m_pBtnLeague", [this] { showLeague(data); });
    ui.click("m_pBtnSend", [this] { writeTo(data); });
    ui.click("m_pBtnInvite", [this] { inviteToLeague(data.playerId, data.name); });
    Node *league = ui.find(Name<>("m_pBtnLeague")), *send = ui.find(Name<>("m_pBtnSend"));
    if (!league || !send) return;
    const float between = send->getPosition().x - league->getPosition().x;
    follow(*this, [=, this, isThird = true]() mutable {
        const bool before = std::exchange(isThird, canInvite(data));
        ui.show("m_pBtnInvite", isThird);
        if (isThird == before) return;
        for (Node* button : {league, send}) // without the third one they stand in the middle
            button->setPosition(button->getPosition() + Vec2{isThird ? -between / 2 : between / 2, 0});
    });
}

void CRoleDetailOther::initData(const OtherLord&)
{
    const bool isInLeague = data.leagueId;
    ui.text("m_pTextInfo", own, data.name, data.serverId);
    ui.showLong("m_pTextInfo");
    showHead(ui, "m_pHerohead", data.portrait);
    ui.text("m_pTextHeroLv", own, data.level);
    ui.text("m_pTextPower", own, getFormatCount(data.power));
    ui.text("m_pTextKill", own, getFormatCount(data.kills));
    ui.text("m_pTextMainland", own, data.serverId);
    ui.text("m_pTextLanguage", own, languageName(uint32_t(data.language)));
    ui.allow("m_pBtnLeague", isInLeague);
    ui.allow("m_pBtnSend", !isSelf(data));
    ui.show("m_pTextAlliance_Non", !isInLeague);
    ui.show("m_pTextAlliance_Name", isInLeague);
    if (isInLeague) ui.text("m_pTextAlliance_Name", own, data.leagueName);
    ui.show("m_pFlag", isInLeague);
    if (isInLeague) LeagueFlagCell::create(data.leagueFlag, ui.find(Name<>("m_pFlag")));
    showOffice(ui, data.dominion, data.post);
    m_deeds.clear();
    m_deeds.add<COtherRoleAttrCell>(data);
}

static const Opener s_other([](ScreenOpeners& openers) {
    const auto show = [] { showUniqueDialog<CRoleOther>(); };
    openers.listen(CUserManager::singleton().otherDetailsCame, whileThere(show));
});
