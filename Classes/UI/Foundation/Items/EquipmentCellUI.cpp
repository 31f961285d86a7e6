#include "UI/Foundation/Items/EquipmentCellUI.h"

#include "Config/Item.h"
#include "Config/Text.h"
#include "Config/Xml/Lord.h"
#include "Logic/Bag/ItemManager.h"

#include <algorithm>

EquipmentCellUI::EquipmentCellUI(ECellStyle style)
    : IBaseUIComponent(style == ECellStyle::WithQuality ? "ui/equipmentitem2.csb" : "ui/equipmentitem.csb"),
      m_style(style)
{
}

void EquipmentCellUI::bindController()
{
    ui.show("Panel_3");
    ui.hide("Panel_3_1", "TypeBg");
    setSelected(false);
    showUse(false);
    setAnchorPoint({0.5f, 0.5f});
}

void EquipmentCellUI::showIfThere(const char* control, bool visible)
{
    if (m_style == ECellStyle::Plain) ui.show(control, visible);
}

bool EquipmentCellUI::isUse() const
{
    const Node* mark = ui.reader.FindController("Use");
    return mark && mark->isVisible();
}

// There is a picture for each of these types: 1, 2, 4, 8 and 16.
static std::string GetArmyTypeIcon(int type)
{
    const bool isKnown = type > 0 && type <= 16 && (type & (type - 1)) == 0;
    return isKnown ? fillText("pmrt_new/ui3/battle/battle_army_{1}.png", {type}) : "";
}

void EquipmentCellUI::setEquipmentType(int kind)
{
    setGemVisible(false);
    m_kind = kind;
    const auto* row = Lord_equipXml::singleton().getCellByKey(kind);
    if (!row) return;
    ui.image("Icon", row->icon);
    if (m_style == ECellStyle::Plain) {
        std::string frame;
        ItemConfig::getPieceQuality(row->quality, frame);
        if (!frame.empty()) setEquipFrameImgByPath(frame);
    } else if (const auto* quality = ItemConfig::singleton().getQualityImage(row->quality)) {
        setEquipBgImgByPath(quality->equipImage);
    }
    const int level = std::max(1, ItemAnswers::singleton().pieceClass(kind));
    ui.text("Level", own, level);
    ui.text("Level2", own, level);
    const bool isForSome = row->type_soldier;
    ui.show("Type", isForSome);
    ui.show("TypeBg", isForSome);
    ui.show("Panel_3", !isForSome);
    ui.show("Bg", !isForSome);
    if (isForSome) ui.image("m_pImgType", GetArmyTypeIcon(row->type_soldier));
}

// A piece with its gems

void EquipmentCellUI::setEquipmentInfo(const ItemAnswers::SPiece& piece)
{
    m_isUsed = false;
    showUse(false);
    showGems(piece.gems);
    setEquipmentType(piece.kind);
    setGemVisible(true);
}

void EquipmentCellUI::setEquipmentID(int piece, UsedMark mark)
{
    const auto found = ItemAnswers::singleton().findPiece(piece);
    showPiece(piece, found && found->isWorn, mark);
}

void EquipmentCellUI::setEquipmentOfSuit(int piece, UsedMark mark)
{
    showPiece(piece, ItemAnswers::singleton().isInEditedSuit(piece), mark);
}

void EquipmentCellUI::showPiece(int id, bool isUsed, UsedMark mark)
{
    const auto piece = ItemAnswers::singleton().findPiece(id);
    setEquipmentInfo(piece.value_or(ItemAnswers::SPiece{.kind = m_kind}));
    m_piece = id;
    m_isUsed = isUsed;
    showUse(isUsed && mark == UsedMark::Allowed);
}

void EquipmentCellUI::showGems(const std::array<int, 4>& gems)
{
    for (int slot = 0; slot < int(gems.size()); ++slot) {
        const Name<ImageView> icon{numbered("Gem%d", slot)}, frame{numbered("Quality%d", slot)};
        ui.show(icon, gems[slot]);
        ui.show(frame, gems[slot]);
        const ClientItem* gem = gems[slot] ? ItemManager::singleton().getItemByID(gems[slot]) : nullptr;
        if (!gem) continue;
        if (const auto* quality = ItemConfig::singleton().getQualityImage(gem->config->Quality))
            ui.image(frame, quality->equipImage2);
        ui.image(icon, gem->config->IconFile);
    }
}
