/*
 * Lets the player choose a piece for one place and compares it with the one worn there.
 * createCellList sorts the pieces that suit the place and sees to it that one is chosen, and
 * updateSelectInfo draws both sides and decides which buttons show. Requests go either to the
 * lord's own equipment or to the edited suit. The dialog does not close on the click but on the
 * news that follows: piecesChanged sets m_isDone, which putOnOrOff reads, so the first has to come
 * before the second.
 */
#include "UI/Lord/Equipment/LordEquipmentChangeUI.h"

#include "Base/Format.h"
#include "Config/Text.h"
#include "UI/Foundation/Layouts/CentreRow.h"
#include "UI/Lord/Equipment/CLordEquipUniqueSuit.h"
#include "UI/Lord/Equipment/LordEquipForgeUI.h"
#include "UI/Lord/Equipment/LordEquipmentInfoUI.h"

void LordEquipmentChangeUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "m_pTextNoneItem", "m_pPutOn", "m_pPutOff", "m_pBtnResolve", "m_pBtnCheck",
        "m_pBtnJumpToForge", "m_pPanelCreateNewEquipTemp");
    ui.click("m_pPutOn", [this] { putOn(); });
    ui.click("m_pPutOff", [this] {
        // Piece 0 empties the place, both in a suit and on the lord.
        if (equipment().isEditingSuit()) return equipment().requestSetSuitSlot(0, data.slot);
        equipment().requestSetEquip(0, data.slot);
    });
    ui.click("m_pBtnResolve", [this] { askToDestroy(chosen()); });
    ui.click("m_pBtnUpgrade", [this] { askToUpgradePiece(chosen()); });
    ui.click("m_pBtnCheck", [this] { LordEquipmentInfoUI::open({.piece = chosen(), .slot = data.slot}); });
    ui.click("m_pPanelCreateNewEquipTemp", [this] { forge(); });
    ui.click("m_pBtnJumpToForge", [this] {
        closeUI();
        if (!needsSmithy()) showUniqueDialog<CLordEquipUniqueSuit>();
    });
    listen(m_pieces.chosen, [this](const SLordThing* thing) {
        // Without a choice nothing is marked as seen, but the panel is still redrawn, which hides
        // it.
        if (thing) equipment().SetEquipmentOld(thing->id);
        updateSelectInfo();
    });
    listen(equipment().putOnOrOff, [this] {
        if (m_isDone) closeUI(); // else the answer is late: about another place, or he looks at another piece
    });
    listen(equipment().piecesChanged, [this] {
        const int worn = equipment().isEditingSuit() ? data.worn : equipment().GetSlotEquipID(data.slot);
        const int before = std::exchange(data.worn, worn);
        // True when the place has changed and the chosen piece is the one put on or, if the place
        // is now empty, the one taken off. With 5 worn and 8 chosen, news of 8 gives true; with 9
        // chosen by then, false. This has to be settled before createCellList, which may choose
        // another piece. While a suit is edited worn does not change here, and editedSuitChanged
        // closes the dialog instead.
        m_isDone = before != worn && chosen() == (worn ? worn : before);
        createCellList();
    });
    listen(equipment().editedSuitChanged, [this] { closeUI(); });
}

void LordEquipmentChangeUI::initData(const SLordPlace&)
{
    // Drops a choice left from another place, so that createCellList begins with the worn piece.
    m_pieces.choose(0);
    createCellList();
}

int LordEquipmentChangeUI::chosen() const
{
    const SLordThing* thing = m_pieces.chosenItem();
    return thing ? thing->id : 0;
}

void LordEquipmentChangeUI::createCellList()
{
    auto pieces = equipment().GetEquipmentCountByType(LogicLordEquipment::partOf(data.slot), false);
    std::ranges::stable_sort(pieces, std::greater(), [](const LordEquipBase& piece) {
        const auto* row = LogicLordEquipment::rowOf(piece.configId);
        // Compared from left to right, greater first: pieces in use, then wearable ones, then by
        // level and quality. A worn piece of level 10 thus stands before a free one of level 30,
        // and a wearable one of level 20 before one of level 40 that he cannot wear yet.
        return std::tuple(
            equipment().FindUseEquipment(piece.equipId) != nullptr, LogicLordEquipment::isWearable(*row),
            row->lv, row->quality);
    });
    std::vector<SLordThing> things;
    for (const auto& piece : pieces)
        things.push_back({SLordThing::Piece, piece.equipId});
    const int first = things.empty() ? 0 : things.front().id;
    ui.show("m_pTextNoneItem", !first);
    m_pieces.fill(std::move(things), [](const SLordThing& thing) { return thing.id; });
    // A choice that outlived the fill stands. Otherwise the worn piece is tried, then the first of
    // the list, which is 0 when the list is empty.
    for (const int piece : {data.worn, first}) // what he wears may lie on the anvil
        if (!chosen()) m_pieces.choose(piece);
    // Needed even if the choice is the same, since the worn piece or the details may have changed.
    updateSelectInfo();
}

void LordEquipmentChangeUI::updateSelectInfo()
{
    const int piece = chosen();
    const auto* found = equipment().FindEquipment(piece);
    const auto* row = found ? LogicLordEquipment::rowOf(found->configId) : nullptr;
    showPiece(ui.find(Name<>("m_pItem1")), data.worn);
    // When the worn piece itself is chosen, the right side stays empty instead of showing it
    // twice.
    showPiece(ui.find(Name<>("m_pItem2")), piece == data.worn ? 0 : piece);
    ui.show("m_pPanelInfo", row);
    if (!row) return m_effects.clear();
    showKindTexts(ui, *row);
    ui.text("m_pTxtPower", "lord_equip_power_msg", getFormatCount(equipment().GetEquipPower(piece)));
    showPieceEffects(m_effects, piece, data.worn);
    m_sockets.fill<GemSocketCell>(socketsOf(piece));
    constexpr float kBetween = 8;
    const bool isWorn = equipment().FindUseEquipment(piece);
    // In use means in the edited suit while one is edited, and on the lord otherwise. isWorn keeps
    // asking about the lord, because a piece he wears is not offered for destruction even then.
    const bool isUsed = equipment().isEditingSuit() ? equipment().GetEditSuitSlot(piece) >= 0 : isWorn;
    ui.show("m_pPutOn", !isUsed);
    // A piece used in another place gets neither button: it is in use, but not here.
    ui.show("m_pPutOff", isUsed && piece == data.worn);
    ui.gray("m_pPutOn", !LogicLordEquipment::isWearable(*row));
    ui.show("m_pBtnResolve", !isWorn);
    centreRow(ui, {"m_pBtnResolve", "m_pBtnCheck", "m_pBtnUpgrade", "m_pPutOff", "m_pPutOn"}, kBetween);
    showUpgrade(ui, "m_pBtnUpgrade", piece);
}

void LordEquipmentChangeUI::putOn()
{
    const int piece = chosen();
    // Also covers an empty choice, whose id 0 finds no piece. tellWhyNotWear returns true when
    // something forbids wearing it, and then no request is sent.
    if (!equipment().FindEquipment(piece) || tellWhyNotWear(piece)) return;
    if (equipment().isEditingSuit()) return equipment().requestSetSuitSlot(piece, data.slot);
    equipment().requestSetEquip(piece, data.slot);
}

void LordEquipmentChangeUI::forge() // something new for this place
{
    const int part = LogicLordEquipment::partOf(data.slot);
    // The forge opens at the first piece of the part that belongs to this place.
    if (!needsSmithy()) LordEquipForgeUI::open({.config = LogicLordEquipment::GetFirstEquipByPart(part)});
}
