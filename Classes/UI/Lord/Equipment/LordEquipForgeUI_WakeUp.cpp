#include "UI/Lord/Equipment/LordEquipForgeUI_WakeUp.h"

#include "Config/Buff.h"
#include "Config/Text.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Battle/BattleHelper.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Lord/Equipment/LordEquipForgeUI.h"

namespace {
// The attribute that comes by chance: what it is, or that nobody knows yet.
class WakeUpAttributeCell final : public IBaseUIComponent {
public:
    WakeUpAttributeCell() : IBaseUIComponent("ui/lord_wakeup_attribute.csb") {}
    void show(const EffectSum::Line& line, int product, bool isKnown)
    {
        if (isKnown)
            ui.text("m_pAttrName", "armory_wakeup_attr_name_1", line.name);
        else
            ui.text("m_pAttrName", "lord_equip_honor_text2");
        ui.show("m_pAttrValue", isKnown);
        ui.text("m_pAttrValue", "armory_wakeup_attr_lv_2", line.value);
        ui.click("m_pImgRandomInfo", [product] { LordEquipWakeUpAttrTip::open(product); });
    }
};

class RandomAttributeCell final : public IBaseUIComponent {
public:
    RandomAttributeCell() : IBaseUIComponent("ui/lord_equip_attr_random_cell.csb") {}
    void show(const LogicLordEquipment::Row* row, int index)
    {
        ui.show("m_pImage_bg", index % 2 == 0);
        EffectSum sum;
        sum.add(row->extraRandomEffect);
        const auto lines = sum.lines();
        if (lines.empty()) return;
        ui.image("m_pImgEffectIcon", row->extraRandomIcon);
        ui.text("m_pTextResultBuffName", own, lines[0].name);
        ui.text("m_pTextResultNum", own, lines[0].value);
    }
};
} // namespace

void LordEquipForgeUI_WakeUp::bindController()
{
    ui.localise("m_pTextInfo", "m_pTxtEmpty");
    join(CUserManager::singleton(), this);
    listen(equipment().forgeChanged, [this] {
        refreshEquipsList();
        update();
        if (std::exchange(m_isAwakened, false)) showAwakened();
    });
    listen(equipment().pieceTaken, [this](int piece) {
        m_isAwakened = piece == m_piece; // before his eyes
        if (m_isAwakened) equipment().SetEquipmentOld(piece);
    });
    listen(ItemManager::singleton().itemsChanged, [this](const auto&, const std::vector<int>&) { update(); });
}

void LordEquipForgeUI_WakeUp::initData(const int& asked)
{
    const auto& running = equipment().GetLordEquipForgeInfo();
    const bool isForging = equipment().IsForging();
    const int piece = isForging ? running.equipId : asked;
    const auto* found = equipment().FindEquipment(piece);
    if (!equipment().isEquipEnableWakeUp(piece)) { // the other smithy's
        const int next = found ? LogicLordEquipment::GetNextForgeEquipID(found->configId) : 0;
        closeDirectly();
        if (isForging || next)
            LordEquipForgeUI::open({.config = isForging ? running.configId : next, .piece = piece});
        return;
    }
    m_part = LogicLordEquipment::rowOf(found->configId)->parts;
    m_parts.mark(m_part - 1);
    refreshEquipsList();
    onClickEquip(piece);
}

void LordEquipForgeUI_WakeUp::onClickPart(int part)
{
    if (LordEquipForgeBase::tellAtWork()) return m_parts.mark(m_part - 1);
    m_part = part;
    refreshEquipsList();
    const auto pieces = equipment().getHonourEquipsByPart(part);
    onClickEquip(pieces.empty() ? 0 : pieces.front().equipId);
}

void LordEquipForgeUI_WakeUp::refreshEquipsList()
{
    m_pieces.clear();
    const auto pieces = equipment().getHonourEquipsByPart(m_part);
    ui.show("m_pTxtEmpty", pieces.empty());
    for (const auto& piece : pieces)
        if (auto* cell = m_pieces.add<LordPieceCell>(SLordThing{SLordThing::Piece, piece.equipId})) {
            constexpr float kMargin = 8; // round the piece in its cell
            adornChosen(*cell, piece.equipId == m_piece, kMargin);
            cell->setClickFunction([this, id = piece.equipId](Widget&) {
                if (!LordEquipForgeBase::tellAtWork()) onClickEquip(id);
            });
        }
}

void LordEquipForgeUI_WakeUp::onClickEquip(int piece)
{
    m_piece = piece;
    equipment().SetEquipmentOld(piece);
    refreshEquipsList();
    update();
}

int LordEquipForgeUI_WakeUp::product() const
{
    if (equipment().IsForging()) return equipment().GetLordEquipForgeInfo().configId;
    const auto* found = equipment().FindEquipment(m_piece);
    return found ? LogicLordEquipment::GetHonourForgeEquipID(found->configId) : 0;
}

void LordEquipForgeUI_WakeUp::update()
{
    const auto* found = equipment().FindEquipment(m_piece);
    const auto* own = found ? LogicLordEquipment::rowOf(found->configId) : nullptr;
    const auto* made = LogicLordEquipment::rowOf(product());
    ui.show("m_pPanelInfo", own && made);
    if (!own || !made) return;
    showName(ui, "m_pTxtForgeName", tr(own->Tid), own->quality);
    ui.text("m_pTxtEquipLv", "armory_forge_lv", made->lv);
    showPiece(ui.find(Name<>("m_pPanelMainItem")), m_piece);
    const bool isFirst = equipment().getEquipUpgradeStatus(m_piece) == LogicLordEquipment::Upgrade::Awake;
    showAttributes(*made, !isFirst && !equipment().IsForging());
    ui.text("m_pBtnForge", upgradeTitle(m_piece));
    m_bench.show(equipment().getRecipe(made->id, m_piece));
}

void LordEquipForgeUI_WakeUp::showAwakened() // the piece, and what chance has given it
{
    constexpr int kReveal = 62009, kFlash = 62010;
    IEffect* reveal = IEffect::createFromID(kReveal, ui.find(Name<>("m_pEffectForgSuc")), "end");
    const auto* made = equipment().FindEquipment(m_piece);
    const auto* row = made ? LogicLordEquipment::rowOf(made->configId) : nullptr;
    if (reveal && row && row->type_soldier)
        reveal->ui.image("eff_zbjx_bz_AA", GetArmyTypeIcon(row->type_soldier));
    if (const ListView* list = m_attributes.view())
        for (Widget* item : list->getItems())
            if (auto* cell = dynamic_cast<WakeUpAttributeCell*>(item))
                cell->ui.effect("m_pPanelForgeSucEff2", kFlash);
}

void LordEquipForgeUI_WakeUp::showAttributes(const LogicLordEquipment::Row& made, bool isKnown)
{
    m_attributes.clear();
    int chance = -1; // the place of the attribute that comes by chance
    for (int i = 0; const int effect : made.effects) {
        if (effect == made.extraRandomEffect && chance < 0) chance = i;
        ++i;
    }
    if (chance < 0) chance = int(made.effects.size()) - 1;
    const auto show = [&](int i) {
        EffectSum sum;
        sum.add(made.effects[size_t(i)]);
        for (const auto& line : sum.lines())
            i == chance ? (void) m_attributes.add<WakeUpAttributeCell>(line, made.id, isKnown)
                        : (void) m_attributes.add<EffectLineCell>(line, i);
    };
    if (chance >= 0) show(chance); // first: a tablet has room for one
    for (int i = 0; i < int(made.effects.size()); ++i)
        if (i != chance) show(i);
}

void LordEquipWakeUpAttrTip::initData(const int& product)
{
    m_attributes.fill<RandomAttributeCell>(LogicLordEquipment::getAllHonourRandomEffect(product));
}
