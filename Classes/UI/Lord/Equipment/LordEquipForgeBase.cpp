#include "UI/Lord/Equipment/LordEquipForgeBase.h"

#include "App/AudioManager.h"
#include "Base/DateTime.h"
#include "Base/Format.h"
#include "Config/Item.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/ReportEnd.h"
#include "UI/Building/SpeedUpQueue.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/Flight.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Lord/Equipment/LordEquipMatShop.h"
#include "UI/Lord/Equipment/LordMaterialForgeUI.h"
#include "UI/Lord/Equipment/LordPieces.h"
#include "UI/Store/CIndependentShopListUI.h"

#include <numbers>

static constexpr int kSlots = 5;
static constexpr int kEmbers = 8169; // an effect

LordEquipForgeBase::LordEquipForgeBase(Controls& ui, Answers answers)
    : m_ui(ui),
      m_answers(std::move(answers)),
      m_job(ui, {"m_pProgressForge", "m_pTxtProgress", "m_pTxtCost", LogicLordEquipment::goldForTime})
{
    ui.whenBound([this] {
        m_ui.localise(
            "m_pBtnForge", "m_pText_1", "m_pText_2", "m_pText_3", "m_pBtnSpeedUp", "m_pBtnTake",
            "m_pBtnMatSrc");
        for (int slot = 0; slot < kSlots; ++slot)
            m_ui.click(numbered("m_pPanelMat%d", slot), [this, slot] { onClickMaterial(size_t(slot)); });
        m_ui.click("m_pBtnForge", [this] { onNormalForge(); });
        m_ui.click("m_pBtnForgeQuick0", [this] { onQuickForge(); });
        m_ui.click("m_pBtnForgeQuick1", [this] { onGoldSpeedUpForge(); });
        m_ui.click("m_pBtnSpeedUp", [] {
            const int position = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kSmithy);
            ScreenClasses::openOrTell("CItemSpeedUpUI", SpeedUpTarget{position, SpeedUpTarget::Forge});
        });
        m_ui.click("m_pBtnTake", [] { equipment().tryGetEquip(); });
        m_ui.click("m_pBtnAddRes", [this] {
            constexpr int kShopSteel = 27;
            CIndependentShopListUI::open(
                {.shopType = kShopSteel, .attribute = kAttrSteel, .needed = m_recipe.steel});
        });
        m_ui.click("m_pBtnMatSrc", [this] {
            if (m_recipe.row) LordEquipMatShop::open({.kind = SMatShop::Pieces, .type = m_recipe.row->type});
        });
    });
}

void LordEquipForgeBase::show(const LogicLordEquipment::Recipe& recipe)
{
    m_recipe = recipe;
    if (!recipe.row) return;
    showMaterials();
    showWork();
}

// What it takes

std::vector<LordEquipForgeBase::Need> LordEquipForgeBase::needs() const
{
    std::vector<Need> all;
    if (m_recipe.needsPiece && !m_recipe.isAwakening) { // the awakened one lies on the anvil already
        const int kind = m_recipe.row->consume_equip;
        all.push_back(
            {.piece = kind, .has = int(equipment().GetEquipmentCountByID(kind).size()), .needed = 1});
    }
    for (const auto& material : m_recipe.materials)
        all.push_back(
            {.item = int(material.id),
             .has = ItemManager::singleton().getItemCount(int(material.id)),
             .needed = int(material.count)});
    if (LogicLordEquipment::isPlayed())
        for (Need& need : all)
            need.has = need.needed;
    return all;
}

static void showCount(Controls& ui, Name<TextHolder> name, int64_t has, int64_t needed)
{
    const char* style = has < needed ? "armory_forge_count_red" : "armory_forge_count_blue";
    ui.text(name, style, getFormatCount(has), getFormatCount(needed));
}

void LordEquipForgeBase::showMaterials()
{
    const auto all = needs();
    for (int slot = 0; slot < kSlots; ++slot) {
        const Need* need = size_t(slot) < all.size() ? &all[size_t(slot)] : nullptr;
        m_ui.show(numbered("m_pPanelMat%d", slot), need);
        if (!need) continue;
        Node* holder = m_ui.find(Name<>(numbered("m_pPanelMaterial%d", slot)));
        if (!need->piece)
            showItem(holder, need->item);
        else if (equipment().FindEquipment(m_recipe.piece))
            showPiece(holder, m_recipe.piece);
        else
            showKind(holder, need->piece);
        showCount(m_ui, numbered("m_pTxtMatNum%d", slot), need->has, need->needed);
        const bool canBeMade =
            need->item && need->has < need->needed && LogicLordEquipment::mostToMerge(need->item) > 0;
        m_ui.show(numbered("m_pImgTip%d", slot), canBeMade && !equipment().IsForging());
    }
    const int64_t steel =
        LogicLordEquipment::isPlayed() ? m_recipe.steel : GetMainPlayer()->getValue(kAttrSteel);
    showCount(m_ui, "m_pTxtSteelCount", steel, m_recipe.steel);
    m_ui.show("m_pBtnAddRes", steel < m_recipe.steel);
}

void LordEquipForgeBase::onClickMaterial(size_t slot)
{
    const auto all = m_recipe.row ? needs() : std::vector<Need>();
    if (slot >= all.size() || tellAtWork()) return;
    const Need& need = all[slot];
    if (need.piece) {
        const auto& answer = need.has < need.needed ? m_answers.makePiece : m_answers.choosePiece;
        if (answer) answer();
    } else
        LordMaterialForgeUI::open({.thing = {SLordThing::Material, need.item}});
}

// The work

void LordEquipForgeBase::showLasting(Name<> name, int effect)
{
    Node* holder = m_ui.find(name);
    if (!holder || (effect && holder->getChildByTag(effect))) return;
    holder->removeAllChildren();
    IEffect* shown = effect ? IEffect::createFromID(effect, holder) : nullptr;
    if (shown) shown->setTag(effect);
    if (shown && effect == kEmbers) shown->restBetweenTouches(); // nobody works
}

void LordEquipForgeBase::showWork()
{
    const bool isRunning = equipment().IsForging(), isDone = equipment().isFinished();
    constexpr int kHammering = 8162, kTakesShape = 62009;
    constexpr int kSparks = 8157; // of the lowest quality; the others follow
    const bool isAtWork = isRunning && !isDone;
    const auto* made = LogicLordEquipment::rowOf(equipment().GetLordEquipForgeInfo().configId);
    const int sparks = kSparks + (made ? std::clamp(made->quality, 0, 4) : 0);
    showLasting("m_pEffectBg", isAtWork ? kHammering : kEmbers);
    showLasting("m_pEffectForging", !isAtWork ? 0 : m_recipe.isAwakening ? kTakesShape : sparks);
    if (!isDone) m_taking = nullptr;
    m_ui.show("m_pPanelBeforeForge", !isRunning);
    m_ui.show("m_pPanelOnForge", isAtWork);
    m_ui.show("m_pPanelTake", isDone);
    if (isDone) return takeByItself();
    if (isRunning) {
        m_ui.gray("m_pBtnSpeedUp", !hasSpeedUpItem(SpeedUpTarget::Forge));
        return m_job.follow([] { return equipment().job(); }, [this] { m_answers.refresh(); });
    }
    const auto why = equipment().whyNotForge(m_recipe);
    const bool hasAll =
        why != LogicLordEquipment::Obstacle::Missing && why != LogicLordEquipment::Obstacle::Unknown;
    m_ui.text("m_pTxtTime", own, FormateDateTime(unsigned(m_recipe.seconds)));
    showGold(m_ui, "m_pTxtCost0", m_recipe.gold);
    m_ui.gray("m_pBtnForge", !hasAll);
    m_ui.gray("m_pBtnForgeQuick0", !hasAll);
}

void LordEquipForgeBase::takeByItself() // unless the store is full
{
    if (m_taking || !equipment().hasRoomToTake()) return;
    m_taking = reportEnd(0, [] {
        if (equipment().hasRoomToTake()) equipment().tryGetEquip();
    });
}

void LordEquipForgeBase::playFinishForgeEffect(Node& screen, const Node& anvil) const
{
    enum { kFlash = 1094, kStreak = 8163 };
    constexpr float kFlightSec = 1;
    const Vec2 to = middleIn(screen, anvil);
    for (int slot = 0; slot < kSlots; ++slot) {
        const Node* material = m_ui.find(Name<>(numbered("m_pPanelMat%d", slot)));
        IEffect* streak =
            material && material->isVisible() ? IEffect::createFromID(kStreak, &screen) : nullptr;
        if (!streak) continue;
        const Vec2 from = middleIn(screen, *material), way = to - from;
        streak->setPosition(from);
        streak->setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
        streak->runAction(act::sequence(
            act::moveTo(kFlightSec, to), act::call([&screen, to, slot] {
                IEffect* flash = slot ? nullptr : IEffect::createFromID(kFlash, &screen);
                if (flash) flash->setPosition(to);
            }),
            act::removeSelf()));
    }
}

bool LordEquipForgeBase::tellAtWork()
{
    if (!equipment().IsForging()) return false;
    CSystemTip::showTid("lord_forge_at_work");
    return true;
}

bool LordEquipForgeBase::tellObstacle() const
{
    using enum LogicLordEquipment::Obstacle;
    switch (equipment().whyNotForge(m_recipe)) {
    case None: return false;
    case LordLevel: CSystemTip::showTid("armory_forge_new_1", m_recipe.row->lv); break;
    case StoreFull: CSystemTip::showTid("lord_equip_build_text33"); break;
    default: CSystemTip::showTid("lord_forge_not_yet"); break;
    }
    return true;
}

void LordEquipForgeBase::onNormalForge()
{
    constexpr int kHammer = 92;
    if (tellObstacle()) return;
    AudioManager::singleton().PlayEffect(kHammer);
    equipment().requestForge(m_recipe);
}

static Stands whileIdle() // the smithy
{
    return [] { return equipment().job().secondsLeft() <= 0; };
}

void LordEquipForgeBase::onQuickForge()
{
    if (tellObstacle()) return;
    askToBuyAtOnce(
        [gold = m_recipe.gold] { return gold; }, whileIdle(),
        [config = m_recipe.row->id, piece = m_recipe.piece] {
            equipment().requestGoldForge(equipment().getRecipe(config, piece)); // as it is by then
        });
}

void LordEquipForgeBase::onGoldSpeedUpForge()
{
    const auto left = [] { return equipment().job().secondsLeft(); };
    if (left() > 0)
        askToBuyAtOnce(
            [left] { return LogicLordEquipment::goldForTime(left()); },
            whileRuns([] { return equipment().job(); }), [] { equipment().requestFinish(); }, left);
}

// Steps

void ForgeStepCell::show(const SLordThing& step)
{
    m_id = step.id;
    Node* holder = ui.find(Name<>("m_pItemRootNd"));
    step.kind == SLordThing::Piece ? showKind(holder, step.id) : showItem(holder, step.id);
}

void ForgeStepCell::setSelected(bool selected)
{
    adornChosen(*this, selected);
}

static const SpeedUpRow s_forgingTime(
    SpeedUpTarget::Forge,
    {[](int) { return equipment().job(); },
     [](int, int item, int count) { equipment().SendItemSpeedUp(item, count); }});
