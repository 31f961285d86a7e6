#include "UI/March/TargetAttackUI.h"

#include "Config/Global.h"
#include "Config/Xml/Boss.h"
#include "Config/Xml/Dominion.h"
#include "Config/Xml/Invasion.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Map/LogicAnubis.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Protocol/Map/MarchKinds.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Map/Models/CMapBossModel.h"
#include "UI/Map/SharePlace.h"
#include "UI/March/CSpyUI.h"
#include "UI/March/CrusadeAnubisUI.h"
#include "UI/March/MarchStart.h"
#include "UI/March/MonsterAttackUI.h"

// What they share

template <class Self>
void TargetAttackUI<Self>::bindController()
{
    this->ui.localise("m_pTextProbability", "m_pTextTroops_Atk", "m_pAtkBtn");
    this->ui.click("m_pAtkBtn", [this] {
        const MapObject* object = KingdomMap::singleton().getObjects().find(this->data);
        if (!object) return this->closeUI();
        const MapObject target = *object;
        attack(target);
    });
    soundHorn(this->ui, "m_pAtkBtn");
}

template <class Self>
void TargetAttackUI<Self>::initData(const int64_t&)
{
    follow(*this, [this] { refresh(); });
}

template <class Self>
void TargetAttackUI<Self>::refresh()
{
    KingdomMap& map = KingdomMap::singleton();
    const MapObject* object = map.getObjects().find(this->data);
    if (!object && !map.isQuerying()) this->closeUI();
    if (!object) return;
    if (showTarget(*object)) this->ui.text("m_pTextCoord", own, object->tiles.x, object->tiles.y);
}

template <class Self>
void TargetAttackUI<Self>::showLife(float percent, float least)
{
    this->ui.percent("m_pProgHp", percent);
    this->ui.text("m_pTextHp", "warfare_map_hp", getLifeText(percent, least));
}

template <class Self>
void TargetAttackUI<Self>::showDrops(const std::vector<int>& items)
{
    refill<MonsterAttackCell>(m_drops, items);
}

template <class Self>
void TargetAttackUI<Self>::showEnd(int64_t endSec)
{
    this->ui.show("m_pTextEndTime", endSec);
    if (!endSec) return; // it stays
    const int64_t left = endSec - SSTimer::getServerTime();
    if (left < 1) return this->closeUI(); // the map still shows it, but troops would find nobody
    this->ui.countdown("m_pTextEndTime", own, left, [this] { this->closeUI(); });
}

template <class Self>
void TargetAttackUI<Self>::offerToShare(int level, ChatFunction kind, const std::string& name)
{
    const auto share = [this, level, kind, name] {
        const MapObject* object = KingdomMap::singleton().getObjects().find(this->data);
        if (kind != ChatFunction::Boss && !MapFriends::isInLeague()) // groups may hear of a boss, too
            return CSystemTip::showTid("warfare_info_btn_apply_text");
        if (object)
            sharePlace(
                createDiffNation(level, object->tiles.x, object->tiles.y, kind, name),
                {MyEnumShareType::Person, MyEnumShareType::World});
    };
    this->ui.click("m_pShareBtn", share);
    if (kind != ChatFunction::Boss) this->ui.click("m_pTextCoord", share);
}

// A boss

bool BossAttackUI::showTarget(const MapObject& object)
{
    const auto* boss = object.as<SBossSyncInfoBase>();
    const auto* row = Boss_baseXml::singleton().getCellByIndex(0);
    const auto* level = boss ? Boss_lvXml::singleton().getCellByKey(int(boss->bossLevel)) : nullptr;
    if (!row || !level) return false;
    ui.text("m_pTextTitle", "monster_ui_attack_name_lv", tr(row->NameID), level->LV);
    ui.image("m_pImgHero", row->MonsterIcon);
    showLife(getLifePercent(boss->hp, level->BossHP), 0);
    showDrops(row->RewardPreview);
    showEnd(boss->endTime);
    ui.show("PanelPower", false);
    ui.click("m_pHepBtn", [] { showUniqueDialog<CHelpUI>("boss_pop_help"); });
    offerToShare(level->LV, ChatFunction::Boss, row->NameID);
    showVigourPrice(ui, "m_pTxtCost", CGlobalConfig::singleton().getVigourCost(kMarchBoss));
    return true;
}

void BossAttackUI::attack(const MapObject& object)
{
    if (!hasVigour(CGlobalConfig::singleton().getVigourCost(kMarchBoss))) return openItemShop(kVigourShop);
    march(kMarchBoss, object, {.vigourTimes = 1});
    closeUI();
}

// An invader

void AlienAttackUI::bindController()
{
    TargetAttackUI::bindController();
    ui.localise("m_pSpyBtn");
    ui.click("m_pSpyBtn", [this] {
        const MapObject* object = KingdomMap::singleton().getObjects().find(data);
        const auto* alien = object ? object->as<SAlienSyncInfoBase>() : nullptr;
        const auto* row = alien ? InvasionXml::singleton().getCellByKey(int(alien->invasionId)) : nullptr;
        if (!row || !HeroQueueDataManager::singleton().canExpedition()) return;
        callAlienCastleSpyUI(*object, row->lv, row->icon, tr(row->Name));
        if (CSpyUI::_getDialog()) closeUI();
    });
    soundHorn(ui, "m_pSpyBtn");
}

bool AlienAttackUI::showTarget(const MapObject& object)
{
    const auto* alien = object.as<SAlienSyncInfoBase>();
    const auto* row = alien ? InvasionXml::singleton().getCellByKey(int(alien->invasionId)) : nullptr;
    if (!row) return false;
    ui.text("m_pTextTitle", "monster_ui_attack_name_lv", tr(row->Name), row->lv);
    ui.image("m_pImgHero", row->icon);
    ui.text("m_pTextTroops", own, getFormatCount(row->ClientPower));
    showLife(float(alien->hpRemaining) / 100);
    showDrops(row->ClientDropItem);
    showEnd(alien->endTime);
    const int left = LogicAnubis::getAlienLeftTimes();
    ui.text(
        "m_pTextLeftAtkNum", left < 1 ? "warfare_info_attack_num_red" : "warfare_info_attack_num", left,
        CGlobalConfig::singleton().invasion.numbertimes);
    ui.click("m_pHepBtn", [] { showUniqueDialog<CHelpUI>("warfare_info_help_text"); });
    offerToShare(row->lv, ChatFunction::DiffNation, row->Name);
    return true;
}

void AlienAttackUI::attack(const MapObject& object)
{
    if (CGameLogic::singleton().isInTutorial()) return closeUI();
    if (!mayRallyAgainstCastle(0, true) || !HeroQueueDataManager::singleton().canExpedition()) return;
    askForAlienReward([object] { startAlienRally(object, closeOpen); });
}

void askForAlienReward(std::function<void()> attack)
{
    if (LogicAnubis::getAlienLeftTimes() > 0) return attack();
    bool isOver = false; // no more can be bought
    const int price = GetMainPlayer()->getAlienBuyAtkTimesCost(isOver);
    CMessageBoxMgr::singleton().showConfirmWithFunMsgBoxRet(
        {.text = "warfare_anabasis_attack_tips",
         .stands = [] { return LogicAnubis::getAlienLeftTimes() <= 0; }, // until a new day
         .yesText = "warfare_anabasis_attack_btn",
         .noText = "warfare_info_btn_attack",
         .cost = isOver ? 0 : price,
         .checkGold = !isOver},
        [=](eMessageBoxEvent event) {
            if (event == kBoxSecond) attack();
            if (event != kBoxConfirmed) return true;
            if (isOver)
                CSystemTip::showTid("warfare_anabasis_attack_num_tips");
            else
                LogicAnubis::singleton().requestBuyAlienTimes();
            return !isOver;
        });
}

// The guard of a holy place

bool HolyMonsterAttackUI::showTarget(const MapObject& object)
{
    const auto* monster = object.as<SHolyPlaceMonsterSyncInfoBase>();
    const auto* row = monster ? DominiondefendXml::singleton().getCellByKey(monster->dominionId) : nullptr;
    if (!row) return false;
    ui.text("m_pTextTitle", row->Name);
    ui.image("m_pImgHero", row->icon.empty() ? "map/holy_monster.png" : row->icon);
    ui.text("m_pTextTroops", own, getFormatCount(row->ClientPower));
    showLife(float(monster->hpRate) / 100);
    showDrops(row->ClientDropItem);
    ui.localise("m_pTextEndReward", "m_pTextDialogue");
    Refill lastBlow(m_lastBlow);
    for (const auto& drop : row->BeatDropID)
        lastBlow.add<MonsterAttackCell>(drop.id);
    showAttacks();
    return true;
}

void HolyMonsterAttackUI::showAttacks()
{
    const auto left = int(GetMainPlayer()->getExtraAttr(kExtraHolyPlaceTimes));
    const auto* rule = DominiondefendbaseXml::singleton().getCellByIndex(0);
    const int most = rule ? rule->max_attack : left;
    const int64_t next = GetMainPlayer()->getExtraAttr(kExtraHolyPlaceEnd) - SSTimer::getServerTime();
    if (left < most && next > 0)
        ui.countdown("m_pTextAtkNum", "sanctuary_field_guard_info_tip3", next, {}, left, most);
    else
        ui.text("m_pTextAtkNum", "sanctuary_field_guard_info_tip5", left, most, "0:0");
    ui.allow("m_pAtkBtn", left > 0);
}

void HolyMonsterAttackUI::attack(const MapObject& object)
{
    const auto* monster = object.as<SHolyPlaceMonsterSyncInfoBase>();
    const auto* row = monster ? DominiondefendXml::singleton().getCellByKey(monster->dominionId) : nullptr;
    if (!row || !HeroQueueDataManager::singleton().canExpedition()) return;
    startHolyMarch(object, row->ClientPower, closeOpen);
}

template class TargetAttackUI<BossAttackUI>;
template class TargetAttackUI<AlienAttackUI>;
template class TargetAttackUI<HolyMonsterAttackUI>;
template class TargetAttackUI<CrusadeAnubisUI>;
