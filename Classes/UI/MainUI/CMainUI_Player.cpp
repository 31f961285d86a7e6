/*
 * Shows the player's attributes on the HUD and plays the gain of power and experience when a work
 * ends. One overload of onMainPlayerAttrChange redraws the values that stand on the HUD, the other
 * shows the difference between before and now. Some changes of power are held back from the
 * second, because tellPowerOfBuilding and tellPowerOfResearch work out the gain from the config
 * tables instead. Both pass it to showPowerUpEff, which waits until no system tip is open and then
 * lets playPowerUp fly it to the power number.
 */
#include "Config/Building.h"
#include "Config/Global.h"
#include "Config/Research.h"
#include "Config/Xml/Lord.h"
#include "Engine/Scene/Actions.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Flight.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Foundation/Texts/TextStyles.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/League/LeagueTexts.h"
#include "UI/MainUI/CMainUI.h"

void CMainUI::onMainPlayerAttrChange(int attribute)
{
    const PlayerUser& player = *GetMainPlayer();
    // kAttrAll matches each test below, so one call with it redraws the whole set.
    const auto changed = [&](int own) { return attribute == own || attribute == kAttrAll; };
    if (changed(kAttrGold))
        ui.text("m_pTextGoldnum", own, getFormatValue(kAttrGold, player.getResValue(kAttrGold)));
    if (changed(kAttrPower)) ui.text("m_pEffectFighting", own, FormateNumber(player.getValue(kAttrPower)));
    if (changed(kAttrVigour))
        ui.percent("LoadingBar_1", player.getValue(kAttrVigour), CGlobalConfig::singleton().getMaxVigour());
    if (changed(kAttrVipLevel)) ui.text("m_pBmfVip", own, player.getValue(kAttrVipLevel));
    if (changed(kAttrLordLevel) || changed(kAttrLordExp)) showLordLevel();
    if (changed(kAttrPortrait)) showHead(ui, "icon_map_help_sol_3", int(player.getValue(kAttrPortrait)));
    // The name has no attribute here, so a full redraw must ask for it; a mere change of name
    // comes through its own callback.
    if (attribute == kAttrAll) onMainPlayerNameChange();
}

void CMainUI::showLordLevel()
{
    const PlayerUser& player = *GetMainPlayer();
    const int64_t level = player.getValue(kAttrLordLevel);
    ui.plain("m_pTextLevel", std::to_string(level));
    const auto* row = Lord_level_growXml::singleton().getCellByKey(int(level));
    // The level is the highest when it has no row or no row follows it. In a table that ends at
    // 30, level 30 finds its own row but not 31, so needed is 0 and the row's Exp is not used.
    const bool isHighest = !row || !Lord_level_growXml::singleton().getCellByKey(int(level) + 1);
    const int64_t needed = isHighest ? 0 : row->Exp;
    ui.percent("LoadingBar_lordLv", player.getValue(kAttrLordExp), needed);
}

void CMainUI::onMainPlayerNameChange()
{
    ui.plain("m_pTextLords_Name", GetMainPlayer()->getName());
    ui.showLong("m_pTextLords_Name");
}

// Power that a work has brought is told by that work.
static bool isToldElsewhere(int attribute, bool isMore, int reason)
{
    if (attribute != kAttrPower) return false;
    // Reasons 0, 5 and 6 silence both gain and loss, but 2 and 4 only a gain: power lost for
    // reason 2 still shows.
    return reason == 0 || reason == 5 || reason == 6 || (isMore && (reason == 2 || reason == 4));
}

void CMainUI::onMainPlayerAttrChange(int attribute, int64_t before, int64_t now, int reason)
{
    if (isToldElsewhere(attribute, now > before, reason)) return;
    showChange(*this, ui, attribute, before, now);
    if (now == before || (attribute != kAttrWood && attribute != kAttrFood)) return;
    constexpr float kPassesSec = 1.2f;
    Node* name = ui.find(Name<>("m_pTextLords_Name"));
    if (!name) return;
    name->setVisible(false); // what he pays or gains passes there
    // Drops the delayed show of an earlier change, which would otherwise bring the name back in
    // the middle of this one. A second change after 0.5 s thus hides it for a full 1.2 s more.
    name->stopAllActions();
    name->runAction(act::sequence(act::delay(kPassesSec), act::show()));
}

// Finished works

void CMainUI::tellPowerOfBuilding(int position)
{
    // The level is read from the building, so this must be called once the building has reached
    // its new level.
    const auto* building = CBuildingDataManager::singleton().getBuilding(position);
    if (!building) return;
    const auto& levels = CBuildingLevelUpConfig::singleton();
    const LevelUpInfo* now = levels.getBuildInfo(building->getBuildTpye(), building->getLevel());
    const LevelUpInfo* before = levels.getBuildInfo(building->getBuildTpye(), building->getLevel() - 1);
    // A row holds the total power of its level, so the gain is a difference: 1200 at level 5 and
    // 900 at level 4 give 300. Without a row below, the whole power counts. LordExp belongs to the
    // step itself and is taken as it is.
    if (now) showPowerUpEff(now->power - (before ? before->power : 0), now->LordExp);
}

void CMainUI::tellPowerOfResearch(int science, int level)
{
    const auto* row = ScienceConfig::singleton().getScienceInfoByScienceId(science);
    const Science_Lv_Info* now = row ? lookUp(row->levels, level) : nullptr;
    const Science_Lv_Info* before = row ? lookUp(row->levels, level - 1) : nullptr;
    if (now) showPowerUpEff(now->Power - (before ? before->Power : 0), now->LordExp);
}

// After the banner that tells of the work. A later one takes the place of one that still waits.
void CMainUI::showPowerUpEff(int power, int lordExp)
{
    // Neither part may be negative, and at least one must be above zero: 0 power with 50
    // experience still plays.
    if (power < 0 || lordExp < 0 || power + lordExp == 0) return;
    constexpr int kSoonMs = 100, kBannerMs = 2100;
    m_powerUp = DelayCaller::create([this, power, lordExp] {
        // While a tip is open the same caller is started again, so the look is repeated every 2.1
        // s. A tip that closes 2.5 s after the call is missed by the looks at 0.1 s and 2.2 s, and
        // the gain plays at about 4.3 s.
        if (CSystemTip::_getDialog())
            m_powerUp->start(kBannerMs);
        else
            playPowerUp(power, lordExp);
    });
    m_powerUp->start(kSoonMs);
}

void CMainUI::playPowerUp(int power, int lordExp)
{
    constexpr int kGain = 8050, kArrival = 8051;
    constexpr float kReadSec = 2, kFlySec = 0.15f;
    const Node* number = ui.find(Name<>{"m_pEffectFighting"});
    IEffect* gain = number ? IEffect::createFromID(kGain, this) : nullptr;
    if (!gain) return;
    gain->ui.text("m_pBMFPowerAdd", "main_fighting_value_add", getFormatCount(lordExp));
    gain->ui.text("m_pBMFPowerAdd_0", "main_fighting_value_add", getFormatCount(power));
    const Size screen = getContentSize();
    // The number lies deeper in the layout, so its middle is converted to the HUD's own
    // coordinates, in which both effects are placed.
    const Vec2 target = middleIn(*this, *number);
    gain->setPosition({screen.w / 2, screen.h / 2});
    // The gain stands for 2 s to be read, then shrinks to a fifth while it flies. These steps run
    // on the gain itself, so it may remove itself only at the end; sooner, the arrival would never
    // play.
    gain->runAction(act::sequence(
        act::delay(kReadSec), act::together(act::scaleTo(kFlySec, 0.2f), act::moveTo(kFlySec, target)),
        act::call([this, target] {
            if (IEffect* arrival = IEffect::createFromID(kArrival, this)) arrival->setPosition(target);
        }),
        act::removeSelf()));
}
