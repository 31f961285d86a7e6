#include "UI/Competition/LeagueWar/OverlordRankList.h"

#include "Config/Xml/LordWar.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "UI/Competition/LeagueWar/ActivityOverlordFieldBuffInfoUI.h"
#include "UI/Competition/LeagueWar/OverlordMap.h"

void OverlordRankList::bindController()
{
    constexpr float kMinute = 60;
    ui.click("m_pLayoutRankItem", [this] { unfold(true); });
    ui.click("m_pLayoutOverlordRank", [this] { unfold(false); });
    ui.click("m_pLayoutIcon", [] { showUniqueDialog<ActivityOverlordFieldBuffInfoUI>(); });
    if (ListView* list = m_leader.view()) list->setTouchEnabled(false);
    listen(OverlordBuffWarManager::getBattleInstance().pointsCame, [this] { showPoints(); });
    listen(OverlordBuffWarManager::getBattleInstance().cityTaken, [this](uint32_t city) {
        OverlordBuffWarManager::getBattleInstance().requestPoints();
        tellBuff(int(city));
    });
    schedule(
        "points", [](float) { OverlordBuffWarManager::getBattleInstance().requestPoints(); }, kMinute);
    OverlordBuffWarManager::getBattleInstance().requestPoints();
    ui.hide("m_pPanelActionClone", "m_pLayoutRankItem");
    unfold(false);
    showBuff();
}

void OverlordRankList::unfold(bool on)
{
    ui.show("m_pLayoutOverlordRank", on);
    ui.show("m_pLayoutRankItem", !on && !OverlordBuffWarManager::getBattleInstance().getPoints().empty());
    ui.show("m_pPanelAction", !on && OverlordBuffWarManager::getBattleInstance().getBuffWarType());
}

void OverlordRankList::showPoints()
{
    const auto& all = OverlordBuffWarManager::getBattleInstance().getPoints();
    m_leader.clear();
    if (!all.empty()) m_leader.add<OverlordMapLeagueRankCell>(all.front(), 0);
    m_leagues.fill<OverlordMapLeagueRankCell>(all);
    const Node* list = ui.find(Name<>("m_pLayoutOverlordRank"));
    unfold(list && list->isVisible() && !all.empty());
}

// At the first visit the buff grows in the middle before it goes to its place.
void OverlordRankList::showBuff()
{
    const auto* buff = Lord_war_event_buffXml::singleton().getCellByKey(
        OverlordBuffWarManager::getBattleInstance().getBuffWarType());
    Node* panel = ui.find(Name<>("m_pPanelAction"));
    if (!buff || !panel) return;
    ui.image("m_pImgIcon", buff->Image);
    ui.text("m_pTxtName", buff->Buff_Name);
    ui.effect("m_pEffectNode", buff->Activity_Effect);
    if (!OverlordBuffWarManager::getBattleInstance().IsFirstJoinBattleField()) return;
    const Vec2 place = panel->getPosition();
    panel->setPosition(place - Vec2{0, 260});
    panel->setScale(2);
    panel->runAction(
        act::sequence(act::delay(2), act::together(act::moveTo(0.5f, place), act::scaleTo(0.5f, 1))));
}

void OverlordRankList::tellBuff(int city)
{
    const int type = OverlordBuffWarManager::getBattleInstance().getBuffWarType();
    const auto* row = type ? Lord_war_event_cityXml::singleton().getCellByKey(type, city) : nullptr;
    Node* panel = ui.find(Name<>("m_pPanelActionClone"));
    if (!row || row->Buff_Name.empty() || !panel) return;
    ui.text("m_pTxtName1", "elemental_war_city_buff", tr(row->TID), tr(row->Buff_Name));
    panel->stopAllActions();
    panel->setVisible(true);
    panel->setOpacity(255);
    panel->runAction(act::sequence(act::delay(3), act::fadeOut(0.75f), act::hide()));
}
