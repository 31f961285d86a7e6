#include "UI/Lord/Equipment/LordEquipItemInfo.h"

#include "Base/Format.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "UI/Foundation/Texts/WrappedText.h"
#include "UI/Lord/Equipment/LordEquipmentInfoUI.h"
#include "UI/Lord/Equipment/LordMaterialForgeUI.h"

Ref<Widget> LordEquipItemInfo::create(const SLordThing& thing, int column)
{
    const bool isPiece = thing.kind == SLordThing::Piece;
    if (isPiece && !equipment().FindEquipment(thing.id)) return {}; // on the anvil
    auto info =
        makeCell<LordEquipItemInfo>(isPiece ? "ui/lord_equip_equip_info.csb" : "ui/lord_equip_item_info.csb");
    if (info) info->show(thing, column);
    return Ref<Widget>(info);
}

void LordEquipItemInfo::bindController()
{
    ui.localise("m_pBtnCheck", "m_pBtnPutOn", "m_pBtnPutOff", "m_pBtnResolve", "m_pBtnMerge");
    ui.click("m_pBtnUpgrade", [this] { upgradePiece(m_thing.id); });
    ui.click("m_pBtnCheck", [this] { LordEquipmentInfoUI::open({.piece = m_thing.id}); });
    ui.click("m_pBtnPutOn", [this] { onPutOn(); });
    ui.click("m_pBtnPutOff", [this] {
        if (const auto* worn = equipment().FindUseEquipment(m_thing.id))
            equipment().requestSetEquip(0, worn->slot);
    });
    ui.click("m_pBtnResolve", [this] {
        if (m_thing.kind == SLordThing::Piece) return askToDestroy(m_thing.id);
        LordMaterialForgeUI::open({.thing = m_thing, .isDecomposing = true});
    });
    ui.click("m_pBtnMerge", [this] {
        const int next = m_thing.kind == SLordThing::Gem
            ? LogicLordEquipment::GetNextForgeGemID(m_thing.id)
            : LogicLordEquipment::GetNextForgeMaterialID(m_thing.id);
        LordMaterialForgeUI::open({.thing = {m_thing.kind, next ? next : m_thing.id}});
    });
}

void LordEquipItemInfo::show(const SLordThing& thing, int column)
{
    m_thing = thing;
    for (int i = 0; i < 4; ++i)
        ui.show(numbered("m_pImgArrow%d", i), i == column);
    thing.kind == SLordThing::Piece ? showPieceInfo() : showItemInfo();
}

void LordEquipItemInfo::showPieceInfo()
{
    const int piece = m_thing.id;
    const auto* row = LogicLordEquipment::rowOf(equipment().FindEquipment(piece)->configId);
    if (!row) return;
    showKindTexts(ui, *row);
    ui.text("m_pTxtPower", "lord_equip_power_msg", getFormatCount(equipment().GetEquipPower(piece)));
    const bool isWorn = equipment().FindUseEquipment(piece);
    const int worn = equipment().GetSlotEquipID(equipment().GetEquipSlot(row->parts));
    showPieceEffects(m_effects, piece, isWorn ? piece : worn);
    m_sockets.fill<GemSocketCell>(socketsOf(piece));
    ui.show("m_pBtnPutOn", !isWorn);
    ui.show("m_pBtnPutOff", isWorn);
    ui.allow("m_pBtnResolve", !isWorn);
    showUpgrade(ui, "m_pBtnUpgrade", piece);
}

void LordEquipItemInfo::showItemInfo()
{
    const auto* row = ItemConfig::singleton().getItemInofByID(m_thing.id);
    if (!row) return;
    const bool isGem = m_thing.kind == SLordThing::Gem;
    showName(ui, "m_pTxtItemName", tr(row->NameID), row->Quality);
    ui.show("m_pDescListView", isGem);
    if (isGem) showEffects(m_effects, effectsOfGem(m_thing.id).values());
    ui.show("m_pTxtDescribe", !isGem);
    if (Text* text = ui.find(Name<Text>("m_pTxtDescribe")); text && !isGem)
        showText(*text, ItemManager::getItemDes(m_thing.id));
    ui.show("m_pBtnResolve", LogicLordEquipment::madeFrom(m_thing.id).id);
}

void LordEquipItemInfo::onPutOn()
{
    const auto* found = equipment().FindEquipment(m_thing.id);
    if (!found || tellWhyNotWear(m_thing.id)) return;
    const auto* row = LogicLordEquipment::rowOf(found->configId);
    if (!row) return;
    const int slot = equipment().GetEquipSlot(row->parts);
    if (equipment().GetSlotEquipID(slot) > 0)
        equipment().requestSetEquip(0, slot); // what is there comes off first
    equipment().requestSetEquip(m_thing.id, slot);
}
