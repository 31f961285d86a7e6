#include "UI/Friends/CFanActivityUI.h"

#include "App/CSystemEnvironment.h"
#include "App/OpenUrl.h"
#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Version.h"
#include "Logic/Bag/Gains.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Friends/CFacebookManager.h"
#include "Logic/Friends/CSocialityManager.h"
#include "Net/Proven.h"

static constexpr int kShare = 3, kWithoutLink = 5; // rows of the table
static constexpr char kShade[] = "m_pShader", kReward[] = "m_pLayoutPop", kTaken[] = "m_pLayoutPop2";

void CFanActivityCelllUI::bindController()
{
    ui.click("m_pButtonGo", [this] { onLinkUrl(); });
}

void CFanActivityCelllUI::show(const Fans_rewardXml::Cell& row)
{
    constexpr int kRussian = 9;
    const bool isRussian = CSystemEnvironment::singleton().getCurLanguage() == kRussian;
    m_row = row;
    ui.text("m_pTextName", row.Info);
    ui.text("Text_ButtonGo", row.Btn);
    ui.image("m_pImageIcon", isRussian && !row.PowerUpIconRu.empty() ? row.PowerUpIconRu : row.PowerUpIcon);
    ui.show("m_pTextReward", !row.RewardText.empty());
    showReward(invites().hasTakenFanReward(row.ID));
}

void CFanActivityCelllUI::showReward(bool taken)
{
    if (m_row.RewardText.empty()) return;
    ui.text(
        "m_pTextReward", m_row.RewardText, m_row.Reward.count,
        tr(taken ? "fans_reward_text_8" : "fans_reward_text_9"));
}

// The first tap on a page is rewarded, a share when it has succeeded.
void CFanActivityCelllUI::onLinkUrl()
{
    const bool isTaken = invites().hasTakenFanReward(m_row.ID);
    if (!isTaken && m_row.ID == kShare) return share();
    if (!m_row.RewardText.empty()) {
        if (!isTaken)
            take();
        else if (auto* screen = CFanActivityUI::_getDialog())
            screen->showPopFrame2();
    }
    if (m_row.ID != kWithoutLink)
        if (const auto link = CUrlConfig::singleton().getTaskUrl(m_row.type.c_str()); !link.empty())
            OpenUrl::open_url(link);
}

void CFanActivityCelllUI::share()
{
    CFacebookManager::singleton().RequestAppShare(
        CUrlConfig::singleton().getTaskUrl(m_row.type.c_str()), [cell = Ref(this)](bool succeeded) {
            if (succeeded) cell->take();
        });
}

void CFanActivityCelllUI::take()
{
    invites().takeFanReward(m_row.ID);
    whenProven(
        [id = m_row.ID] { return invites().hasTakenFanReward(id); },
        [cell = Ref(this), reward = m_row.Reward] {
            cell->showReward(true);
            if (auto* screen = CFanActivityUI::_getDialog())
                screen->showPopFrame(reward);
            else
                flyGains({}, std::map<int, int>{{reward.iconId, reward.count}}); // he has left
        });
}

void CFanActivityUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "fans_reward_btn", "m_pTextTip", "m_pTextTip2", "m_pBtnConfirm", "m_pBtnClose2");
    for (const char* control : {"m_pBtnConfirm", "m_pBtnClose2", kShade})
        ui.click(control, [this] { closePopFrame(); });
}

void CFanActivityUI::initControls()
{
    const bool canShare =
        CBuildingDataManager::singleton().getHighestLvl(kCastle) >= CGlobalConfig::singleton().FB.CityLv &&
        !invites().hasTakenFanReward(kShare);
    closePopFrame();
    m_pages.clear();
    for (const auto* row : Fans_rewardXml::singleton().getDataArr())
        if (row->ID != kShare || canShare) m_pages.add<CFanActivityCelllUI>(*row);
}

void CFanActivityUI::showPopFrame(const Fans_rewardXml::CREWARD& reward)
{
    closePopFrame();
    const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(reward.iconId);
    if (!icon || !reward.count) return;
    ui.show(kShade);
    ui.show(kReward);
    ui.image("m_pImgIcon", icon->Icon);
    ui.plain("m_pTextNum", std::to_string(reward.count));
}

void CFanActivityUI::showPopFrame2()
{
    closePopFrame();
    ui.show(kShade);
    ui.show(kTaken);
    scheduleOnce(
        "taken", [this](float) { closePopFrame(); }, 3);
}

void CFanActivityUI::closePopFrame()
{
    unschedule("taken");
    ui.hide(kShade, kReward, kTaken);
}
