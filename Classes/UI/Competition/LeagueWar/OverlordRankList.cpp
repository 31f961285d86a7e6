/*
 * Keeps the small ranking on the battle map up to date, folded to the leading league or unfolded
 * to all, together with the war's buff. Points are requested at the start, every minute and
 * whenever a city is taken; refresh then redraws both lists and decides which panels are seen. A
 * taken city also brings up a short note about its buff, which runs on a panel of its own and does
 * not touch the lasting one.
 */
#include "UI/Competition/LeagueWar/OverlordRankList.h"

#include "Config/Xml/LordWar.h"
#include "Engine/App/View.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Activity/Wars/COverlordActivityManager.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "UI/Competition/LeagueWar/ActivityOverlordFieldBuffInfoUI.h"
#include "UI/Competition/LeagueWar/OverlordMap.h"
#include "UI/Foundation/Follow.h"

void OverlordRankList::bindController()
{
    constexpr float kMinute = 60;
    // Makes a tap handler for either state: the folded row unfolds the list, and a tap on the
    // unfolded panel or its list folds it again.
    const auto unfold = [this](bool on) {
        return [this, on] {
            m_isUnfolded = on;
            refresh();
        };
    };
    ui.click("m_pLayoutRankItem", unfold(true));
    for (const char* part : {"m_pLayoutOverlordRank", "m_pListOverlordRank"})
        ui.click(part, unfold(false));
    ui.click("m_pLayoutIcon", [] { showUniqueDialog<ActivityOverlordFieldBuffInfoUI>(); });
    if (ListView* list = m_leader.view()) list->setTouchEnabled(false);
    // The points are asked for at once, as a taken city can change them long before the minute is
    // over.
    listen(COverlordActivityManager::singleton().cityTaken, [this](uint32_t city) { // either war tells it
        OverlordBuffWarManager::getBattleInstance().requestPoints();
        tellBuff(int(city));
    });
    schedule(
        "points", [](float) { OverlordBuffWarManager::getBattleInstance().requestPoints(); }, kMinute);
    OverlordBuffWarManager::getBattleInstance().requestPoints();
    ui.hide("m_pPanelActionClone");
    follow(*this, [this] { refresh(); }); // after a login it takes a while to learn which war it is
}

void OverlordRankList::refresh()
{
    const LeagueWar& war = OverlordBuffWarManager::getBattleInstance();
    const auto& all = war.getPoints();
    // An empty list is never shown unfolded, but m_isUnfolded keeps the player's wish for when
    // points arrive.
    const bool isUnfolded = m_isUnfolded && !all.empty();
    // The negation counts as 0 or 1, so the leader list gets one league, or none when there are no
    // points, without reaching past the end.
    refill<OverlordMapLeagueRankCell>(m_leader, std::vector(all.begin(), all.begin() + !all.empty()));
    refill<OverlordMapLeagueRankCell>(m_leagues, all);
    ui.show("m_pLayoutOverlordRank", isUnfolded);
    ui.show("m_pLayoutRankItem", !isUnfolded && !all.empty());
    const int buff = war.getBuffWarType();
    ui.show("m_pPanelAction", !isUnfolded && buff);
    // Stores the new buff and compares the old one. Going from 0 to 3 calls showBuff; a later
    // refresh with 3 again does not, so the animation is not started anew with each update of the
    // points.
    if (std::exchange(m_buff, buff) != buff) showBuff(buff);
}

// At the first visit the buff grows in the middle before it goes to its place.
void OverlordRankList::showBuff(int type)
{
    const auto* buff = Lord_war_event_buffXml::singleton().getCellByKey(type);
    Node* panel = ui.find(Name<>("m_pPanelAction"));
    if (!buff || !panel) return;
    ui.image("m_pImgIcon", buff->Image);
    ui.text("m_pTxtName", buff->Buff_Name);
    ui.effect("m_pEffectNode", buff->Activity_Effect);
    if (!OverlordBuffWarManager::getBattleInstance().IsFirstJoinBattleField()) return;
    const auto grow = [panel](float) { // once it hangs where it belongs
        const Size screen = View::singleton().getDesignSize();
        // The place must be read before the panel is moved, as it is where the animation ends. The
        // panel starts at double size in the middle of the screen, waits two seconds and takes
        // half a second to shrink into place.
        const Vec2 place = panel->getPosition();
        panel->setPosition(panel->getParent()->toNodeSpace({screen.w / 2, screen.h / 2}));
        panel->setScale(2);
        panel->runAction(
            act::sequence(act::delay(2), act::together(act::moveTo(0.5f, place), act::scaleTo(0.5f, 1))));
    };
    scheduleOnce("grow", grow);
}

void OverlordRankList::tellBuff(int city)
{
    const int type = OverlordBuffWarManager::getBattleInstance().getBuffWarType();
    // Without a buff war the type is 0 and no row is looked up; a city without a buff name gives
    // no note either.
    const auto* row = type ? Lord_war_event_cityXml::singleton().getCellByKey(type, city) : nullptr;
    Node* panel = ui.find(Name<>("m_pPanelActionClone"));
    if (!row || row->Buff_Name.empty() || !panel) return;
    if (const auto* buff = Lord_war_event_buffXml::singleton().getCellByKey(type)) {
        ui.image("m_pLayoutIcon1", buff->Image);
        // Takes away the effect of the previous note, so that it does not stay beside the new one.
        if (Node* light = ui.find(Name<>("m_pEffectNodeTip"))) light->removeAllChildren();
        ui.effect("m_pEffectNodeTip", buff->Activity_Effect);
    }
    ui.text("m_pTxtName1", "elemental_war_city_buff", tr(row->TID), tr(row->Buff_Name));
    // A second city may fall while the last note is still fading. Its actions must stop first, or
    // they would hide the new note too early, and the opacity must go back to full. Each note then
    // stands for 3 seconds and fades for 0.75.
    panel->stopAllActions();
    panel->setVisible(true);
    panel->setOpacity(255);
    panel->runAction(act::sequence(act::delay(3), act::fadeOut(0.75f), act::hide()));
}
