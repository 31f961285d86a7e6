/*
 * Shows how a battle ended, from the SBattleResult that each dialog holds as its data. A stage or
 * village won shows stars and rewards, and one lost shows the tasks with advice, whose cells open
 * a box with details. The boss screen shows the damage done and the drops, and offers either a
 * claim or a plain way out. Both result screens leave through quitBattle in LogicBattle.
 */
#include "UI/Battle/BattleResultUi.h"

#include "App/AudioManager.h"
#include "Base/Format.h"
#include "Config/Xml/Pve.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/Rewards/HeldRewards.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"

static constexpr int kVictorySound = 74, kDefeatSound = 75;

// Advice

void BattlePowerUpTipCell::show(int powerUp)
{
    const auto* row = Pve_power_upXml::singleton().getCellByKey(powerUp);
    // An unknown key leaves the cell as the layout has it, and a tap on it opens nothing.
    if (!row) return;
    ui.image("Image_icon", row->PowerUpIcon);
    ui.text("Text_name", own, tr(row->PowerUpName));
    setClickFunction([powerUp](Widget&) { showUniqueDialog<BattlePowerUpTipBox>(powerUp); });
}

void BattlePowerUpTipBox::initData(const int& powerUp)
{
    const auto* row = Pve_power_upXml::singleton().getCellByKey(powerUp);
    if (!row) return;
    ui.image("m_pImageIcon", row->PowerUpIcon);
    ui.text("m_pIconName", own, tr(row->PowerUpName));
    ui.text("m_pTextInfo", own, tr(row->PowerUpInfo));
}

// A stage or a village

void BattleResultUi::bindController()
{
    ui.localise("Text_1", "Text_2", "m_pOkBtn");
    ui.click("m_pOkBtn", [] { leave(); });
}

void BattleResultUi::initControls()
{
    closeByBackKey(
        *this, [this] { return isOpen(); }, [this] { onKeyBackImplement(); });
}

// Static, and it looks the screen up again: quitBattle may already have closed it, so no member
// can be used after that call.
void BattleResultUi::leave()
{
    LogicBattle::singleton().quitBattle(); // which closes this screen
    if (auto* screen = _getDialog()) screen->closeUI();
}

void BattleResultUi::initData(const SBattleResult&)
{
    AudioManager::singleton().PlayEffect(data.victory ? kVictorySound : kDefeatSound);
    ui.image(
        "m_pResultSprite",
        tr(data.victory ? "__resource_battle_result_win" : "__resource_battle_result_lose"));
    ui.text("m_pTextResult", data.victory ? "mail_battle_won" : "mail_battle_lost");
    ui.show("Panel_Reward", data.victory);
    ui.show("Panel_FailedTip", !data.victory);
    showStars();
    showReward();
    if (!data.victory) {
        for (const int powerUp : {7, 2, 5})
            m_powerUps.add<BattlePowerUpTipCell>(powerUp);
        for (int i = 1; i <= 6; ++i)
            ui.gray(("Image_Line_" + std::to_string(i)).c_str(), true);
    }
    ui.reader.PlayAnimation(data.victory ? "win" : "lose");
}

void BattleResultUi::showStars()
{
    // The tasks about defeat are left out first, so the stars are numbered by what remains and not
    // by their place in data.tasks.
    std::vector<SSBattleTaskMeta> stars;
    for (const auto& task : data.tasks)
        if (task.kind != SSBattleTaskMeta::Defeat) stars.push_back(task);
    // There is room for three stars: further tasks are ignored, and places without a task are
    // hidden together with the parent of their text.
    for (size_t i = 0; i < 3; ++i) {
        const std::string number = std::to_string(i + 1), image = "m_pStarImg_" + number;
        const std::string text = "m_pStarText_" + number;
        const bool isThere = i < stars.size();
        ui.show(image.c_str(), isThere);
        ui.show(text.c_str(), isThere);
        Node* line = ui.find(Name<>(text.c_str()));
        if (line && line->getParent()) line->getParent()->setVisible(isThere);
        if (!isThere) continue;
        // A task that was fulfilled in a lost battle earns no star.
        const bool isEarned = data.victory && stars[i].isTriggered;
        if (isEarned) ui.image(image.c_str(), "pmrt_new/ui3/box/box_star1.png");
        ui.gray(image.c_str(), !isEarned);
        ui.text(text.c_str(), data.victory ? "battle_task_2" : "battle_task_3", tr(stars[i].textId));
    }
}

void BattleResultUi::showReward()
{
    if (!data.victory) return;
    needNoTip(toRewards(data.rewards));
    showRewards(
        ui.find(Name<>("m_pRewardListView")), toRewards(data.rewards), {.side = 110, .centred = true});
    // A victory with stars but no rewards means that they were taken earlier. The text depends on
    // the stars, so two of them give battle_result_tips2; the range from 1 to 3 keeps other
    // numbers out of the key.
    const bool wasTaken = data.rewards.empty() && data.stars >= 1 && data.stars <= 3;
    ui.show("m_pClaimedTipText", wasTaken);
    if (wasTaken) ui.text("m_pClaimedTipText", "battle_result_tips" + std::to_string(data.stars));
}

// The boss

void BattleBossResultUi::bindController()
{
    ui.localise("Text_1", "Text_2", "Text_3", "m_pTextUnhurt", "m_pOkBtn", "m_pClaimBtn");
    ui.click("m_pOkBtn", [] { LogicBattle::singleton().quitBattle(); });
    ui.click("m_pClaimBtn", [this] {
        // Disabled at once, so that a second tap cannot start the effect again.
        ui.enable("m_pClaimBtn", false);
        // The battle is left when the reward effect closes, so the callback is set before the
        // effect is shown.
        RewardEffect::singleton().setCloseCallback([] { LogicBattle::singleton().quitBattle(); });
        RewardEffect::singleton().showNewReward(toRewards(data.rewards));
    });
}

void BattleBossResultUi::initControls()
{
    closeByBackKey(
        *this, [this] { return isOpen(); }, [this] { onKeyBackImplement(); });
}

void BattleBossResultUi::initData(const SBattleResult&)
{
    // The boss battle gets the victory sound whatever the result says.
    AudioManager::singleton().PlayEffect(kVictorySound);
    ui.plain("m_pKillLab", getFormatCount(data.damage));
    for (const char* name : {"Text_3", "m_pKillLab"})
        ui.show(name, data.damage);
    ui.show("m_pTextUnhurt", !data.damage); // he left at once
    // Rewards decide between the two buttons: exactly one of them is shown, so there is a way out
    // in either case.
    const bool hasRewards = !data.rewards.empty();
    ui.show("Panel_Award", hasRewards);
    ui.show("Text_2", !data.drops.empty());
    ui.show("m_pClaimBtn", hasRewards);
    ui.show("m_pOkBtn", !hasRewards);
    Node* boxes = ui.find(Name<>("m_pRewardListView"));
    if (!boxes) return;
    boxes->removeAllChildren();
    constexpr float kBox = 120;
    const size_t count = data.drops.size();
    const Size room = boxes->getContentSize();
    // Boxes shrink when they do not fit: six drops in a width of 480 get 80 each instead of 120.
    // The lower bound of 1 avoids a division by zero when nothing was dropped.
    const float side = std::min(kBox, room.w / float(std::max<size_t>(1, count)));
    for (size_t i = 0; i < count; ++i) { // the last one first
        auto holder = make<Node>();
        // The row is centred: three boxes of 120 in a width of 480 stand at 120, 240 and 360.
        holder->setPosition({room.w / 2 + (float(i) - float(count - 1) / 2) * side, room.h / 2});
        holder->setScale(side / kBox);
        boxes->addChild(holder);
        IEffect::createFromID(data.drops[count - 1 - i], holder.get());
    }
}
