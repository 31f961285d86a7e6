#include "UI/Lord/LordEquipmentChangeUI.h"

#include "Base/Format.h"
#include "Config/Text.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Foundation/Items/EquipmentCellUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static LogicLordEquipment& equipment()
{
    return LogicLordEquipment::singleton();
}

static const LogicLordEquipment::Row* rowOf(int piece)
{
    const auto* found = equipment().FindEquipment(piece);
    return found ? LogicLordEquipment::rowOf(found->configId) : nullptr;
}

void showPiece(Node* holder, int id)
{
    if (!holder) return;
    holder->removeAllChildren();
    const auto* piece = equipment().FindEquipment(id);
    const auto cell = piece ? EquipmentCellUI::createItemCell() : Ref<EquipmentCellUI>();
    if (!cell) return;
    cell->setEquipmentInfo({piece->configId, piece->gems});
    cell->setAnchorPoint({});
    cell->setTouchEnabled(false);
    cell->setScale(holder->getContentSize().w / std::max(1.f, cell->getContentSize().w));
    holder->addChild(cell);
}

void LordPieceCell::show(int piece)
{
    showPiece(ui.find(Name<>("m_pItemRootNd")), piece);
    const auto* row = rowOf(piece);
    ui.gray("m_pItemRootNd", row && !LogicLordEquipment::isWearable(*row));
    ui.show("m_pImageTip", equipment().IsNewEquipment(piece));
}

void LordEquipmentChangeUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextNoneItem", "m_pText_1", "m_pText_2", "m_pText_3");
    ui.click("m_pPutOn", [this] { putOn(); });
    ui.click("m_pPutOff", [this] {
        if (m_request.begin()) equipment().requestSetEquip(0, data.slot);
    });
    ui.click("m_pBtnResolve", [this] { resolve(); });
    listen(m_pieces.chosen, [this](const int* piece) {
        if (piece) equipment().SetEquipmentOld(*piece);
        updateSelectInfo();
    });
    listen(equipment().piecesChanged, [this] {
        m_request.end();
        data.worn = equipment().GetSlotEquipID(data.slot);
        createCellList();
    });
}

void LordEquipmentChangeUI::initData(const SLordPlace& place)
{
    data = place;
    m_request.end();
    m_pieces.choose(0);
    createCellList();
    if (data.worn) m_pieces.choose(data.worn);
}

void LordEquipmentChangeUI::createCellList()
{
    auto pieces = equipment().GetEquipmentCountByType(LogicLordEquipment::partOf(data.slot), false);
    std::ranges::stable_sort(pieces, std::greater(), [](const LordEquipBase& piece) {
        const auto* row = LogicLordEquipment::rowOf(piece.configId);
        return std::tuple(equipment().FindUseEquipment(piece.equipId) != nullptr, LogicLordEquipment::isWearable(*row), row->lv, row->quality);
    });
    std::vector<int> ids;
    for (const auto& piece : pieces)
        ids.push_back(piece.equipId);
    ui.show("m_pTextNoneItem", ids.empty());
    m_pieces.fill(std::move(ids), [](int id) { return id; });
    updateSelectInfo();
}

void LordEquipmentChangeUI::updateSelectInfo()
{
    const int* chosen = m_pieces.chosenItem();
    const int piece = chosen ? *chosen : data.worn;
    const auto* row = rowOf(piece);
    showPiece(ui.find(Name<>("m_pItem1")), data.worn);
    showPiece(ui.find(Name<>("m_pItem2")), piece == data.worn ? 0 : piece);
    ui.show("m_pPanelInfo", row);
    if (!row) return m_effects.clear();
    const bool isWorn = equipment().FindUseEquipment(piece);
    ui.text("m_pTxtEquipName", own, tr(row->Tid));
    ui.text("m_pTxtEquipLv", own, row->lv);
    ui.text("m_pTxtPower", own, getFormatCount(equipment().GetEquipPower(piece)));
    const EffectSum now = equipment().effectsOf(piece);
    m_effects.fill<EffectLineCell>(
        piece == data.worn || !data.worn ? now.lines() : now.compare(equipment().effectsOf(data.worn)));
    ui.show("m_pPutOn", !isWorn);
    ui.show("m_pPutOff", piece == data.worn);
    ui.gray("m_pPutOn", !LogicLordEquipment::isWearable(*row));
    ui.show("m_pBtnResolve", !isWorn);
}

void LordEquipmentChangeUI::putOn()
{
    const int* piece = m_pieces.chosenItem();
    const auto* row = piece ? rowOf(*piece) : nullptr;
    if (!row) return;
    if (!LogicLordEquipment::isWearable(*row))
        return CSystemTip::showTid("lord_equip_build_tiaojian_shuxing4", row->lv, GetMainPlayer()->getValue(kAttrLordLevel));
    if (m_request.begin()) equipment().requestSetEquip(*piece, data.slot);
}

void LordEquipmentChangeUI::resolve()
{
    const int* piece = m_pieces.chosenItem();
    const auto* row = piece ? rowOf(*piece) : nullptr;
    if (!row) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = row->forging.empty() ? "lord_equip_check5" : "lord_equip_check1", .buttonText = "lord_equip_build_btn19"},
        [piece = *piece](eMessageBoxEvent event) {
            if (event == kBoxConfirmed && !equipment().FindUseEquipment(piece)) equipment().requestDestroyEquip(piece);
        });
}
