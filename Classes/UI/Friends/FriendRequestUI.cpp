#include "UI/Friends/FriendRequestUI.h"

#include "Engine/Text/Utf8.h"
#include "Logic/City/BuildingLevelText.h"
#include "Logic/Friends/FriendsManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Inputs/TextInputs.h"
#include "UI/League/LeagueTexts.h"

static constexpr Name<TextField> kRequest{"m_pTextField"};
static constexpr size_t kMostRequestBytes = 38;

void FriendRequestUI::bindController()
{
    ui.localise("m_pTextHandTitle", "m_pBtnApply");
    if (TextField* field = ui.input(kRequest)) limitBytes(*field, kMostRequestBytes, [this] { showLeft(); });
    ui.click("m_pBtnApply", [this] {
        FriendsManager::singleton().requestApplyForMakeFriend(data.playerId, ui.typed(kRequest));
        closeUI();
    });
}

void FriendRequestUI::initData(const SFriendRequest& player)
{
    showHead(ui, "m_pImageIcon", player.head);
    ui.text("m_pTxtName", "friend_text_quest_leaandname2", getNameWithLeague(player.league, player.name));
    ui.showLong("m_pTxtName");
    ui.text("m_pTxtLevel", "friend_text_quest_level", getBuildingLvString(player.castle));
    ui.text("m_pTxtLang", "friend_text_quest_language", languageName(uint32_t(player.language)));
    if (TextField* field = ui.find(kRequest))
        field->setText(cutToBytes(tr("friend_text_content_jiawo"), kMostRequestBytes));
    showLeft();
}

void FriendRequestUI::showLeft()
{
    const TextField* field = ui.find(kRequest);
    const int left = lettersLeft(field ? field->getText() : "", kMostRequestBytes);
    ui.text("m_pTxtContentCount", "friend_text_shenqing_zishu", left);
}
