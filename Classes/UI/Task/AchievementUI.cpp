#include "UI/Task/AchievementUI.h"

#include "Base/Format.h"
#include "Config/Text.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/EffectSum.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Flight.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Foundation/Rewards/RewardItems.h"

static constexpr int kRewardSlots = 4; // for the rewards of one

static LogicAchievement& achievements()
{
    return LogicAchievement::singleton();
}

// One achievement

void AchieveCell::bindController()
{
    ui.localise("m_pBtnText1");
    ui.click("m_pBtnClaim", [this] {
        constexpr int kPoints = 8023, kReward = 8044; // effects
        flash(ui.find(Name<>("m_pTextNum")), kPoints);
        for (int slot = 0; slot < kRewardSlots; ++slot)
            flash(ui.find(Name<>(numbered("m_pItem%d", slot))), kReward);
        ui.await<CMSG_ACHIEVEMENT_RECEIVE_REWARD_RETURN>("m_pBtnClaim");
        achievements().requestAchievementReceiveReward(m_id);
    });
}

void AchieveCell::show(const LogicAchievement::AchieveData& achievement)
{
    enum { kHeroes = 12 };
    const auto* head = achievement.head();
    const auto* cell = achievement.cell();
    m_id = achievement.achievementId;
    if (!head || !cell) return;
    const bool isClaimed = achievement.state == LogicAchievement::kClaimed,
               canClaim = achievement.state == LogicAchievement::kCanClaim;
    const std::string target = getFormatCount(achievement.target);
    ui.image("m_pImageIcon", head->AchievementIcon);
    ui.text("m_pIconName", own, tr(cell->AchievementNameId));
    ui.text(
        "m_pPanelTitle", "achievement_ui_info",
        head->AchievementType == kHeroes ? tr(cell->AchievementDescriptionId, cell->Value2, target)
                                         : tr(cell->AchievementDescriptionId, target),
        getFormatCount(std::min(achievement.progress, achievement.target)), target);
    ui.percent("m_pLoadingBarBar", achievement.progress, achievement.target);
    ui.show("m_pBtnClaim", !isClaimed);
    ui.allow("m_pBtnClaim", canClaim);
    ui.show("m_pImageComplete", isClaimed);
    ui.image("m_pImageBg", canClaim ? "theme/cell_selected" : "theme/cell");
    showAchieveStar(int(std::size(head->getDataArr())), achievement.level);
    showInSlots(ui, "m_pItem%d", kRewardSlots, toRewards(cell->ItemReward), 0);
    ui.text("m_pTextNum", own, cell->Score);
}

void AchieveCell::showAchieveStar(int levels, int level) // of more than five levels the second row goes on
{
    const int before = levels > 5 && level > 5 ? 5 : 0;
    for (int star = 1; star <= 5; ++star) {
        ui.show(numbered("m_pStarImg_%d", star), star <= levels - before);
        ui.image(
            numbered("m_pStarImg_%d", star), star <= level - before ? "theme/star_on" : "theme/star_off");
    }
}

// The title

static void showEffects(IBaseUIComponent& cell, List& list, const Achievement_titleXml::Cell& title)
{
    EffectSum sum;
    sum.addAll(title.EffectId);
    list.fill<EffectLineCell>(sum.lines());
    growWith(cell, list);
}

void AchievementLordTitle::bindController()
{
    listen(achievements().titleRaised, [this] {
        ui.effect("m_pNodeEffect", 8041);
        show();
    });
    showLord(ui.find(Name<>("m_pImgCommder")), int(GetMainPlayer()->getValue(kAttrFigure)), 230);
}

void AchievementLordTitle::show()
{
    const auto* title = achievements().getTitle();
    if (!title) return;
    ui.text("m_pTextCurTitle", own, tr(title->Name));
    showEffects(*this, m_effects, *title);
}

void AchievementNextTitle::bindController()
{
    ui.localise("m_pTextUpLev", "m_pTextCondition");
    ui.click("m_pBtnUpLev", [this] {
        ui.await<CMSG_UPTITLE_LORD_RETURN>("m_pBtnUpLev");
        achievements().requestAchievementUpLordTitle();
    });
    listen(achievements().changed, [this] { refreshScorePannel(); });
    listen(achievements().titleRaised, [this] { show(); });
}

void AchievementNextTitle::show()
{
    const auto* title = achievements().getTitle(1);
    ui.show("m_pImgMax", !title);
    ui.show("m_pPannelNext", title);
    if (title) {
        ui.text("m_pTextNextTitle", own, tr(title->Name));
        showEffects(*this, m_effects, *title);
    }
    refreshScorePannel();
}

void AchievementNextTitle::refreshScorePannel()
{
    const int score = achievements().getScore(), needed = achievements().getUpgradeNeedScore();
    ui.text("m_pTextProcess", "task_progress", getFormatCount(score), getFormatCount(needed));
    ui.percent("m_pLoadingBarBar", score, needed);
    ui.allow("m_pBtnUpLev", achievements().isLordTitleUpgradeEnable());
}

// Both

void AchievementUI::bindController()
{
    ui.localise("m_pTextinfo");
    m_title.add<AchievementLordTitle>();
    m_title.add<AchievementNextTitle>();
    listen(achievements().changed, [this] { refresh(); });
    refresh();
}

void AchievementUI::refresh()
{
    auto all = achievements().getAchievements();
    if (m_order.empty())
        for (const auto& achievement : all)
            m_order.push_back(achievement.achievementId);
    // Sorted anew with each reward, another one would lie below the finger that goes for the next.
    std::ranges::sort(all, {}, [this](const auto& achievement) {
        return std::ranges::find(m_order, achievement.achievementId);
    });
    m_achievements.fill(std::move(all));
    const auto* title = achievements().getTitle();
    ui.text("m_pTextBar", own, achievements().getScore());
    ui.text("m_pTextCurTitle", own, title ? tr(title->Name) : "");
    ui.show("m_pImgANum", achievements().isLordTitleUpgradeEnable());
}
