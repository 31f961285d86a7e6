#include "UI/Lord/Equipment/CLordEquipUniqueSuit.h"

#include "Base/Format.h"
#include "Config/Global.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Follow.h"
#include "UI/Lord/Equipment/LordEquipForgeUI.h"
#include "UI/Lord/Equipment/LordEquipItemInfo.h"
#include "UI/Lord/Equipment/LordEquipmentChangeUI.h"
#include "UI/Lord/RoleFacts.h"

void CLordEquipUniqueSuit::bindController()
{
    fitStage(ui);
    ui.localise(
        "m_pTextInfo", "m_pTextPowerDesc", "m_pTextNoHonourTip", "m_pTxtPage0", "m_pTxtPage1", "m_pTextUse",
        "m_pTextTip");
    ui.click("m_pEquimentSuit", [] { ScreenClasses::open("LordEquipmentSuitListUI"); });
    for (int slot = 0; slot < LogicLordEquipment::kPlaces; ++slot)
        ui.click(numbered("Slot_%d", slot + 1), [this, slot] { onSlot(slot); });
}

void CLordEquipUniqueSuit::initControls()
{
    const int unlock = CGlobalConfig::singleton().LordEquipHonor.unlock;
    ui.show("m_pPanelEquipTab", GetMainPlayer()->getValue(kAttrLordLevel) >= unlock);
    m_pages.choose(0);
    follow(*this, [this] { m_pages.current() ? showHonourPanel() : showEquipment(); });
}

void CLordEquipUniqueSuit::showEquipment()
{
    const auto pieces = wornPieces();
    int64_t power = 0;
    for (const int piece : pieces)
        power += equipment().GetEquipPower(piece);
    showPlaces(ui, pieces);
    showLord(ui.find(Name<>("m_pImgHero")), int(GetMainPlayer()->getValue(kAttrFigure)), 440);
    ui.text("m_pTextPowerValue", own, getFormatCount(power));
}

void CLordEquipUniqueSuit::onSlot(int slot)
{
    if (isPlaceLocked(slot)) return;
    if (const int worn = equipment().GetSlotEquipID(slot)) return upgradePiece(worn);
    const int part = LogicLordEquipment::partOf(slot);
    if (!equipment().GetEquipmentCountByType(part, true).empty())
        return LordEquipmentChangeUI::open({.slot = slot});
    if (!needsSmithy()) LordEquipForgeUI::open({.config = LogicLordEquipment::GetFirstEquipByPart(part)});
}

void CLordEquipUniqueSuit::showHonourPanel()
{
    int firstPart = 0;
    for (int part = 6; part > 0; --part)
        if (!equipment().getHonourEquipsByPart(part).empty()) firstPart = part;
    ui.show("m_pPanelNoEquipLv20", !firstPart);
    ui.show("m_pPanelHaveEquipLv20", firstPart);
    Node* holder = ui.find(Name<>("m_pPanelHaveEquipLv20"));
    if (!firstPart || !holder || m_honour) return;
    m_honour = makeCell<LordEquipUniqueSuit_WakeUp>();
    if (!m_honour) return;
    m_honour->setAnchorPoint({});
    m_honour->setContentSize(holder->getContentSize());
    holder->addChild(m_honour);
    m_honour->onClickPart(firstPart);
}

// Awakening

void LordEquipUniqueSuit_WakeUp::bindController()
{
    ui.localise("m_pTxtEmpty");
    m_pieces.showDetail(
        [this](const SLordThing& thing) { return LordEquipItemInfo::create(thing, m_pieces.column()); });
    listen(m_pieces.chosen, [this](const SLordThing* thing) {
        if (!thing) return;
        if (thing->id != SLordThing::kOnAnvil) return equipment().SetEquipmentOld(thing->id);
        m_pieces.choose(0);
        openForge();
    });
    listen(equipment().piecesChanged, [this] { refreshEquips(); });
}

void LordEquipUniqueSuit_WakeUp::onClickPart(int part)
{
    m_part = part;
    m_parts.mark(part - 1);
    m_pieces.fill({}, {});
    refreshEquips();
}

void LordEquipUniqueSuit_WakeUp::refreshEquips()
{
    std::vector<SLordThing> things;
    for (const auto& piece : equipment().getHonourEquipsByPart(m_part))
        things.push_back(
            {SLordThing::Piece, equipment().IsForging(piece.equipId) ? SLordThing::kOnAnvil : piece.equipId});
    ui.show("m_pTxtEmpty", things.empty());
    m_pieces.fill(std::move(things), [](const SLordThing& thing) { return thing.id; });
}
