// The cells of BattleMainUI.
#include "Engine/Widgets/RadialProgress.h"
#include "Logic/Battle/BattleHelper.h"
#include "Logic/Battle/LogicBattle.h"
#include "UI/Battle/BattleMainUI.h"
#include "UI/Battle/BattleTroopInfoUi.h"
#include "UI/Battle/NewBattleMap.h"
#include "UI/Foundation/Tips/CSystemTip.h"

// Fills the two kinds of cell in the battle overlay, a hero with a health bar and a strategy with
// a cooldown clock. In both, show stores an id or a type, and refresh looks the live object up in
// the Battle by it and redraws the cell. Taps on heroes go to LogicBattle or to the map, and drags
// of a strategy go to the map alone.
void BattleHeroMPItem::bindController()
{
    ui.hide("m_pDieMask", "m_pSelMask");
    setClickFunction([this](Widget&) {
        if (m_isDead) return;
        if (m_isOwn) return LogicBattle::singleton().updateCheckedTroop(m_troop);
        if (auto* map = NewBattleMap::_getDialog()) map->scrollToTroop(m_troop);
    });
}

void BattleHeroMPItem::show(const IBattleAttackableAgent& troop)
{
    const auto& data = troop.getFightData();
    m_troop = data.objectId;
    m_isOwn = troop.isAttacker();
    ui.image("m_pHeroIcon", getBattleFace(data.heroId, data.icon));
    const std::string army = GetArmyTypeIcon(data.soldierType);
    ui.image("m_pArmyTypeIcon", army);
    ui.show("m_pArmyTypeIcon", !army.empty());
    if (m_isOwn) ui.image("m_pFgImg", "pmrt_new/ui3/battle/battle_hero_fg_1.png");
}

void BattleHeroMPItem::refresh(const Battle& battle)
{
    const auto* troop = battle.objects.getBattleAttackableAgent(m_troop);
    // A troop that is not found leaves the cell as it was. Once dead, a cell stays grey, because
    // later calls return here.
    if (m_isDead || !troop) return;
    const auto& data = troop->getFightData();
    ui.percent("m_pHpProgBar", data.amount, std::max<int64_t>(1, data.maximum));
    if (troop->isAlive()) return;
    m_isDead = true; // for good
    ui.show("m_pDieMask");
    ui.hide("m_pSelMask");
    for (const char* name : {"m_pBgImg", "m_pFgImg", "m_pHeroIcon", "m_pArmyTypeIcon"})
        ui.gray(name, true);
}

void BattleHeroMPItem::setChecked(bool checked)
{
    ui.show("m_pSelMask", checked && !m_isDead);
}

// Strategies

void BattleMiceCell::bindController()
{
    ui.hide("m_pCdLab", "m_pCoolMaskNd");
    if (Node* holder = ui.find(Name<>("m_pCoolMaskNd"))) {
        auto clock = make<RadialProgress>("pmrt_new/ui3/battle/battle1_bg12.png");
        clock->setTurn(RadialProgress::Turn::Counterclockwise);
        const float side = std::max(1.f, clock->getContentSize().w);
        // The clock is scaled to the width of the cell. The lower bound of 1 above keeps a picture
        // without a size from causing a division by zero.
        clock->setScale(getContentSize().w / side);
        m_clock = clock.get();
        holder->addChild(clock);
    }
    if (Widget* mask = ui.find(Name<Widget>("m_pTouchMask"))) {
        mask->setTouchEnabled(true);
        mask->setPropagateTouches(false); // its list stays where it is
        mask->setTouchFunction([this](Widget& sender, TouchKind kind) { onTouch(sender, kind); });
    }
}

void BattleMiceCell::show(const SBattleMiceDispItemMeta& strategy)
{
    m_strategy = strategy;
    ui.image("m_pIcon", strategy.image);
}

void BattleMiceCell::refresh(const Battle& battle)
{
    const auto* strategy = battle.skills.getUnlockedMiceDispItemMeta(m_strategy.type);
    if (!strategy) return;
    const int left = strategy->getLeftCooldownTime();
    // Work is done only when the whole second changes, so the clock moves in steps. The initial -1
    // makes the first refresh draw even when nothing is left to wait for.
    if (std::exchange(m_leftSec, left) == left) return;
    ui.show("m_pCdLab", left > 0);
    ui.show("m_pCoolMaskNd", left > 0);
    ui.plain("m_pCdLab", std::to_string(left));
    // The share still to wait: 7.5 of 30 seconds gives 25.
    if (m_clock) m_clock->setPercent(strategy->leftSec * 100 / std::max(1.f, strategy->cooldownSec));
}

void BattleMiceCell::onTouch(Widget& mask, TouchKind kind)
{
    constexpr Vec2 kNowhere{
        -1e6f, -1e6f}; // until the finger is lifted; a call may take the touch away instead
    // If the touch end still has this value when the touch is over, no finger was lifted, and the
    // strategy is dropped instead of used.
    if (kind == TouchKind::Began) mask.setTouchEnd(kNowhere);
    auto* map = NewBattleMap::_getDialog();
    if (!map || m_leftSec > 0) return;
    const Vec2 at = mask.getTouchMove();
    // A drag begins once the finger has left the cell; until then the touch counts as a tap, which
    // ends in a hint.
    if (kind == TouchKind::Moved && !m_isDragged && !mask.hitTest(at)) {
        m_isDragged = true;
        map->beginMice(m_strategy, at);
    } else if (kind == TouchKind::Moved && m_isDragged) {
        map->moveMice(at);
    } else if (kind == TouchKind::Ended || kind == TouchKind::Cancelled) {
        if (std::exchange(m_isDragged, false))
            mask.getTouchEnd() == kNowhere ? map->dropMice() : map->endMice();
        else if (kind == TouchKind::Ended)
            CSystemTip::showTid("battle_strategy_drag");
    }
}
