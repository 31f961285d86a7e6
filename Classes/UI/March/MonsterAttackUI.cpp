#include "UI/March/MonsterAttackUI.h"

#include "App/AudioManager.h"
#include "Config/Global.h"
#include "Config/Hero.h"
#include "Config/Item.h"
#include "Config/Monster.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/March/MarchStart.h"

static constexpr int kEffectMoreAttacks = 129;

void MonsterAttackCell::show(int item)
{
    showInSlots(ui, "m_pLayerItme", 1, {{RewardInfo::Item, item}});
    if (const auto* row = ItemConfig::singleton().getItemInofByID(item))
        ui.text("m_pTextItems_box_one", row->NameID);
}

bool hasVigour(int cost)
{
    return GetMainPlayer()->getValue(kAttrVigour) >= cost;
}

void showVigourPrice(Controls& ui, Name<TextHolder> text, int cost)
{
    ui.text(text, hasVigour(cost) ? "monster_ui_attack_item2" : "monster_ui_attack_item2_red", cost);
}

void soundHorn(Controls& ui, Name<Widget> button)
{
    if (Widget* widget = ui.find(button))
        widget->setTouchFunction([](Widget&, TouchKind kind) {
            constexpr int kHorn = 10;
            if (kind == TouchKind::Began) AudioManager::singleton().PlayEffect(kHorn);
        });
}

static bool isFree(int times) // a story's fight
{
    return times == 1 && KingdomMap::singleton().getNoviceMapSceneID();
}

const SMonsterConfigInfo* MonsterAttackUI::row() const
{
    const MapObject* object = KingdomMap::singleton().getObjects().find(data);
    const auto* monster = object ? object->as<SMonsterSyncInfoBase>() : nullptr;
    return monster ? CMonsterConfig::singleton().getMonsterConfigInfo(monster->monsterId) : nullptr;
}

int MonsterAttackUI::nextLevel() const
{
    return int(GetMainPlayer()->getExtraAttr(kExtraMonsterLevel)) + 1;
}

void MonsterAttackUI::bindController()
{
    ui.localise("m_pTextTroops_Atk", "m_pTextProbability", "m_pBtnQuick");
    ui.click("m_pBtn", [this] { attack(1); });
    ui.click("m_pBtnQuick", [this] { searchWeaker(); });
    for (const char* attack : {"m_pBtn", "m_pBtnM"})
        soundHorn(ui, attack);
    KingdomMap& map = KingdomMap::singleton();
    listen(map.objectGone, [this](const MapObject& object, KingdomMap::Gone) {
        if (object.id == data) closeUI();
    });
    listen(map.searchAnswered, [this](const CMSG_RESPONSE_MONSTER_POS& answer) {
        if (!answer.found) return CSystemTip::showTid("map_search_lv_tips");
        KingdomMapView::singleton().focusFound({float(answer.tileX), float(answer.tileY)});
        closeUI();
    });
}

void MonsterAttackUI::initData(const int64_t& object)
{
    const auto* monster = row();
    if (!KingdomMap::singleton().getObjects().find(object)) return closeDirectly();
    if (!monster) return;
    ui.text("m_pTextMonster", "monster_ui_attack_name_lv", tr(monster->name), monster->lv);
    ui.text("m_pTextDialogue", monster->text);
    ui.image("m_pLayerModel", monster->image);
    ui.text("m_pTextTroops", own, getFormatCount(monster->power));
    m_drops.fill<MonsterAttackCell>(monster->drop_item);
    follow(*this, [this] { updateEnergy(); });
}

void MonsterAttackUI::updateEnergy()
{
    const auto* monster = row();
    if (!monster) return;
    const int cost = CGlobalConfig::singleton().getVigourCost(kMarchMonster);
    const int more = getVipEffectValue(int(GetMainPlayer()->getValue(kAttrVipLevel)), kEffectMoreAttacks);
    const int times = more > 0 ? more + 1 : 2;
    isFree(1) ? ui.text("m_pTxtCost", "monster_ui_attack_item2", cost)
              : showVigourPrice(ui, "m_pTxtCost", cost);
    showVigourPrice(ui, "m_pTxtCostM", cost * times);
    ui.text("m_pBtn", "monster_ui_attack_btn");
    ui.text("m_pButtnAttackM", "monster_ui_attack_btn2", times);
    ui.gray("m_pBtnM", more <= 0);
    ui.click("m_pBtnM", [this, more, times] {
        more > 0 ? attack(times) : CSystemTip::showTid("msg_mapmon_attack");
    });

    const int next = nextLevel();
    const bool isTooStrong = next < monster->lv;
    const auto* hero = HeroConfig::singleton().getHeroCfgInfoByID(monster->drop_item_first);
    const bool bringsHero = next == monster->lv && hero;
    ui.show("m_pTextExplanation", isTooStrong || bringsHero);
    if (isTooStrong)
        ui.text("m_pTextExplanation", "monster_ui_unattack_text", next);
    else if (bringsHero)
        ui.text("m_pTextExplanation", "monster_text_7", tr(hero->Name));
    ui.show("m_pBtnQuick", isTooStrong);
    for (const char* name : {"m_pBtn", "m_pBtnM", "m_pImgEnergy", "m_pTxtCost", "PanelPower"})
        ui.show(name, !isTooStrong);
    for (const char* name : {"m_pImgEnergyM", "m_pTxtCostM"})
        ui.show(name, !isTooStrong && more > 0);
}

void MonsterAttackUI::attack(int times)
{
    const MapObject* object = KingdomMap::singleton().getObjects().find(data);
    const auto* monster = row();
    if (!object || !monster) return closeUI();
    if (!isFree(times) && !hasVigour(CGlobalConfig::singleton().getVigourCost(kMarchMonster) * times))
        return openItemShop(kVigourShop);
    startMonsterMarch(*object, *monster, times);
    closeUI();
}

void MonsterAttackUI::searchWeaker()
{
    KingdomMap& map = KingdomMap::singleton();
    if (const MapObject* near = map.findMonsterNearby(nextLevel())) {
        KingdomMapView::singleton().focusFound(near->tiles.centre());
        return closeUI();
    }
    map.requestObjectPos(KingdomMap::SearchKind::Monster, nextLevel());
}
