/*
 * Shows one piece in full, either the player's own or another player's. The own piece is known by
 * its id and looked up anew on each redraw, so the dialog closes once the piece no longer exists;
 * its buttons act on the edited suit if there is one, and otherwise on the lord. The other
 * player's piece comes whole in the data, since it cannot be found among the own equipment, and
 * its effects are added up here.
 */
#include "UI/Lord/Equipment/LordEquipmentInfoUI.h"

#include "Base/Format.h"
#include "Config/Item.h"
#include "Config/Text.h"
#include "UI/Foundation/Items/CItemViewUI.h"
#include "UI/Foundation/Items/EquipmentCellUI.h"
#include "UI/Foundation/WhileThere.h"

void LordEquipmentInfoUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pPutOn", "m_pPutOff", "m_pDestroy", "m_pText_1");
    ui.click("m_pPutOn", [this] { onPutOn(); });
    ui.click("m_pPutOff", [this] { onPutOff(); });
    ui.click("m_pDestroy", [this] { askToDestroy(data.piece); });
    ui.click("m_pUpgrade", [this] { askToUpgradePiece(data.piece); });
    listen(equipment().putOnOrOff, whileThere([this] { closeUI(); }));
    listen(equipment().piecesChanged, [this] {
        // Gems or level may have changed, so a piece that still exists is redrawn. One that is
        // gone must close the dialog, because updateUI and slot() read it without a check.
        equipment().FindEquipment(data.piece) ? updateUI() : closeUI();
    });
    listen(equipment().editedSuitChanged, [this] { closeUI(); });
}

void LordEquipmentInfoUI::initData(const SLordPiece&)
{
    if (!equipment().FindEquipment(data.piece)) return closeUI();
    updateUI();
}

bool LordEquipmentInfoUI::isInUse() const
{
    if (equipment().isEditingSuit()) return equipment().GetEditSuitSlot(data.piece) >= 0;
    // While a suit is edited only its places count, so a piece that the lord wears can still be
    // offered for the suit.
    return equipment().FindUseEquipment(data.piece);
}

// Finds the place that a request is about. A piece in use gives its own place, in the suit or on
// the lord. Otherwise the place that the dialog was opened for is taken, and 0 is a valid one;
// only a negative value leads to the place that GetEquipSlot finds for the piece's part. Opened
// for place 3 with a free piece, it gives 3.
int LordEquipmentInfoUI::slot() const
{
    if (equipment().isEditingSuit() && isInUse()) return equipment().GetEditSuitSlot(data.piece);
    if (const auto* worn = equipment().FindUseEquipment(data.piece); worn && !equipment().isEditingSuit())
        return worn->slot;
    const auto* row = LogicLordEquipment::rowOf(equipment().FindEquipment(data.piece)->configId);
    return data.slot >= 0 || !row ? data.slot : equipment().GetEquipSlot(row->parts);
}

void LordEquipmentInfoUI::updateUI()
{
    const auto* row = LogicLordEquipment::rowOf(equipment().FindEquipment(data.piece)->configId);
    if (!row) return;
    showPiece(ui.find(Name<>("m_pPanelEquip")), data.piece);
    showName(ui, "m_pName", tr(row->Tid), row->quality);
    ui.text(
        "m_pNeedLv", LogicLordEquipment::isWearable(*row) ? "armory_forge_lv" : "armory_forge_lv_red",
        row->lv);
    ui.text("m_pTxtPower", "lord_equip_power_msg", getFormatCount(equipment().GetEquipPower(data.piece)));
    showEffects(m_effects, equipment().effectsOf(data.piece).values());
    m_sockets.fill<GemSocketInfoCell>(socketsOf(data.piece));
    ui.show("m_pPutOff", isInUse());
    ui.show("m_pPutOn", !isInUse());
    // Asks about the lord even while a suit is edited: what he wears cannot be destroyed.
    ui.allow("m_pDestroy", !equipment().FindUseEquipment(data.piece));
    showUpgrade(ui, "m_pUpgrade", data.piece);
}

void LordEquipmentInfoUI::onPutOn()
{
    if (tellWhyNotWear(data.piece)) return;
    if (equipment().isEditingSuit()) return equipment().requestSetSuitSlot(data.piece, slot());
    equipment().requestSetEquip(data.piece, slot());
}

void LordEquipmentInfoUI::onPutOff()
{
    // Piece 0 empties the place. The button shows only for a piece in use, so slot() gives the
    // place where it sits.
    if (equipment().isEditingSuit()) return equipment().requestSetSuitSlot(0, slot());
    equipment().requestSetEquip(0, slot());
}

// Another player's

namespace {
class OtherGemCell final : public CellTemplate {
public:
    OtherGemCell() : CellTemplate("ui/lord_gem_other.csb") {}
    void show(int gem)
    {
        const auto* item = ItemConfig::singleton().getItemInofByID(gem);
        ui.show("Icon", item);
        ui.show("Quality0", item);
        // An empty socket shows just this frame, and the return below leaves it without a click.
        ui.show("LightFrame", !item);
        if (!item) return;
        ui.image("Icon", item->IconFile);
        ui.image("Quality0", item->qualityBg);
        setClickFunction([gem](Widget&) { CItemViewUI::showItemViewUIByItemID(gem); });
    }
};
} // namespace

void LordEquipmentInfoOtherUI::initData(const LordEquipInfo& piece)
{
    const auto* row = LogicLordEquipment::rowOf(piece.configId);
    // Without a config row there is neither name nor level to show, so the dialog closes at once.
    if (!row) return closeUI();
    showKind(ui.find(Name<>("m_pPanelEquip")), piece.configId);
    showName(ui, "m_pName", tr(row->Tid), row->quality);
    // The level is never red here, as the viewer's own level has no bearing on another player's
    // piece.
    ui.text("m_pNeedLv", "armory_forge_lv", row->lv);
    // Starts from the effects of the kind and adds those of each gem. Sockets whose gem has no row
    // add nothing, yet still get a cell below.
    EffectSum effects = effectsOfKind(piece.configId);
    for (const int gem : piece.gems)
        if (const auto* gemRow = Lord_gemXml::singleton().getCellByKey(gem)) effects.addAll(gemRow->effects);
    showEffects(m_effects, effects.values());
    m_gems.fill<OtherGemCell>(piece.gems);
}
