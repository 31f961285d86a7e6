#include "UI/Lord/Equipment/LordEquipmentSuitListUI.h"

#include "Base/Format.h"
#include "Config/Lord.h"
#include "Logic/PlayerUser.h"
#include "Net/Taps.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Inputs/InputBoxUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/League/LeagueTexts.h"
#include "UI/Lord/Equipment/LordEquipmentChangeUI.h"
#include "UI/Lord/RoleFacts.h"

// The list

static void addSuit()
{
    const size_t number = equipment().GetEquipSuit().size() + 1;
    const int64_t cost = LogicLordEquipment::costOfSuit(number);
    const auto add = [number] { equipment().requestAddSuit(tr("lord_equip_build_text9", number)); };
    if (cost < 1) return add();
    if (!canPayOrTell({kAttrGold, int(cost)})) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "lord_equip_check2",
         .stands = unchanged([] { return equipment().GetEquipSuit().size(); }),
         .cost = cost,
         .checkGold = true},
        add);
}

namespace {
class SuitCell final : public IBaseUIComponent {
public:
    SuitCell() : IBaseUIComponent("ui/lord_suit_cell.csb") {}
    void show(const LordEquipPackageInfo& suit, int index)
    {
        ui.localise("m_pBtnSetting", "m_pUseButton");
        ui.plain("Name", suit.name);
        ui.click("m_pBtnSetting", [index] { LordEquipmentSuitInfoUI::open(index); });
        ui.click("m_pUseButton", [index] { equipment().requestUseSuit(index); });
        for (int slot = 0; slot < LogicLordEquipment::kPlaces; ++slot)
            showPiece(ui.find(Name<>(numbered("m_pItem%d", slot + 1))), suit.equipIds[size_t(slot)]);
    }
};

class NewSuitCell final : public CellTemplate {
public:
    NewSuitCell() : CellTemplate("ui/lord_suit_new.csb") {}
    void show(int64_t cost)
    {
        ui.localise("m_pFreeName", "m_pGoldName");
        ui.show("m_pFreeName", !cost);
        ui.show("NewIGoldtem", cost);
        ui.text("Gold", own, getFormatCount(cost));
        setClickFunction([](Widget&) { Taps::singleton().during(addSuit); });
    }
};
} // namespace

template <class Cell>
static void fillSuits(List& list)
{
    list.fill<Cell>(equipment().GetEquipSuit());
    const int64_t cost = LogicLordEquipment::costOfSuit(equipment().GetEquipSuit().size() + 1);
    if (cost >= 0) list.add<NewSuitCell>(cost);
}

void LordEquipmentSuitListUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pTextTip");
    listen(equipment().suitsChanged, [this] { createCellList(); });
    listen(equipment().suitPutOn, [this] { closeUI(); });
}

void LordEquipmentSuitListUI::createCellList()
{
    fillSuits<SuitCell>(m_suits);
}

// One of them

void LordEquipmentSuitInfoUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pEquimentSave", "m_pEquimentClear");
    fitStage(ui);
    ui.click("m_pEquimentSave", [this] { onSaveSuit(); });
    ui.click("m_pEquimentClear", [] {
        for (int slot = 0; slot < LogicLordEquipment::kPlaces; ++slot)
            equipment().requestSetSuitSlot(0, slot);
    });
    ui.click("m_pEquimemtNameEdit", [this] { onEditClick(); });
    ui.click("m_pBtnClose", [this] { leave(); });
    for (int slot = 0; slot < LogicLordEquipment::kPlaces; ++slot)
        ui.click(numbered("Slot_%d", slot + 1), [this, slot] { onSlot(slot); });
    listen(equipment().suitsChanged, [this] {
        if (m_isChanged && !equipment().IsEditSuitInfoHasChange()) closeUI(); // it is saved
    });
}

void LordEquipmentSuitInfoUI::initData(const int& suit)
{
    equipment().requestEditSuit(suit);
    if (!equipment().isEditingSuit()) return closeUI();
    if (const auto* lord =
            CLordHeadConfig::singleton().getHeadInfo(int(GetMainPlayer()->getValue(kAttrFigure))))
        ui.image("m_pImgHero", lord->BigIcon);
    follow(*this, [this] { showEquipment(); });
}

void LordEquipmentSuitInfoUI::onClose()
{
    equipment().endEditSuit();
}

void LordEquipmentSuitInfoUI::showEquipment()
{
    const auto* suit = equipment().GetEquipEditSuitInfo();
    if (!suit) return;
    EffectSum sum;
    showPlaces(ui, suit->equipIds);
    for (const int piece : suit->equipIds)
        sum.add(equipment().effectsOf(piece));
    ui.plain("m_pEquimemtName", suit->name);
    m_isChanged = equipment().IsEditSuitInfoHasChange();
    ui.allow("m_pEquimentSave", m_isChanged);
    showEffects(m_effects, sum.values());
}

void LordEquipmentSuitInfoUI::onSlot(int slot)
{
    const auto* suit = equipment().GetEquipEditSuitInfo();
    if (!isPlaceLocked(slot) && suit)
        LordEquipmentChangeUI::open({.slot = slot, .worn = suit->equipIds[size_t(slot)]});
}

void LordEquipmentSuitInfoUI::onEditClick()
{
    const auto* suit = equipment().GetEquipEditSuitInfo();
    if (suit)
        InputBoxUI::open({.text = suit->name, .confirmed = [](const std::string& name) {
                              equipment().requestEditSuitName(cleanName(name));
                          }});
}

static void askToSave(std::function<void()> otherwise = {})
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "lord_equip_check3",
         .stands = [] { return equipment().IsEditSuitInfoHasChange(); },
         .buttonText = "lord_equip_build_btn2"},
        [otherwise = std::move(otherwise)](eMessageBoxEvent event) {
            if (event == kBoxConfirmed)
                equipment().requestSaveSuit();
            else if (otherwise)
                otherwise();
        });
}

void LordEquipmentSuitInfoUI::onSaveSuit()
{
    if (equipment().IsEditSuitInfoHasChange()) askToSave();
}

void LordEquipmentSuitInfoUI::leave()
{
    if (!equipment().IsEditSuitInfoHasChange() || equipment().isSavingSuit()) return closeUI();
    askToSave([] {
        if (auto* screen = _getDialog()) screen->closeUI();
    });
}

// For troops

namespace {
class TroopSuitCell final : public IBaseUIComponent {
public:
    TroopSuitCell() : IBaseUIComponent("ui/troop_suit_cell.csb") {}
    void show(const LordEquipPackageInfo& suit, int index)
    {
        ui.localise("m_pBtnSetting", "m_pUseButton");
        ui.plain("m_pTextName", suit.name);
        ui.text("m_pTextConfig", "troopset_ui8", suit.name);
        ui.click("m_pBtnSetting", [index] { LordEquipmentSuitInfoUI::open(index); });
        ui.click("m_pUseButton", [] {
            if (auto* screen = TroopEquimentSuitSetUI::_getDialog()) screen->closeUI();
        });
    }
};
} // namespace

void TroopEquimentSuitSetUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pTextTip");
    listen(equipment().suitsChanged, [this] { createCellList(); });
}

void TroopEquimentSuitSetUI::createCellList()
{
    fillSuits<TroopSuitCell>(m_suits);
}
