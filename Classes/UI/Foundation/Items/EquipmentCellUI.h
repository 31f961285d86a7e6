#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Items/ItemAnswers.h"

// A piece of the lord's equipment: its picture and quality, its class, the soldiers it is for, and the gems in it.
class EquipmentCellUI final : public IBaseUIComponent {
public:
    enum class ECellStyle { Plain, WithQuality };
    enum class UsedMark { Allowed, Never };
    explicit EquipmentCellUI(ECellStyle style = ECellStyle::Plain);
    static Ref<EquipmentCellUI> createItemCell(ECellStyle style = ECellStyle::Plain)
    {
        return makeCell<EquipmentCellUI>(style);
    }
    void bindController() override;

    void setEquipmentType(int kind);                                   // of the equipment table, without gems
    void setEquipmentInfo(const ItemAnswers::SPiece& piece);           // any piece, such as another player's
    void setEquipmentID(int piece, UsedMark mark = UsedMark::Allowed); // one that the player owns
    // used: it is in the suit being edited
    void setEquipmentOfSuit(int piece, UsedMark mark = UsedMark::Allowed);
    int getEquipID() const { return m_piece; }
    bool isUsed() const { return m_isUsed; }

    void setSelected(bool selected) { showIfThere("Selected", selected); }
    void showUse(bool used) { showIfThere("Use", used); }
    bool isUse() const; // the mark shows
    void setGemVisible(bool visible) { ui.show("Gem", visible); }
    void setEquipFrameImgByPath(const std::string& picture) { ui.image("Bg", picture); }
    void setEquipFrameVisible(bool visible) { ui.show("Bg", visible); }
    void setEquipBgImgByPath(const std::string& picture) { ui.image("EquiQualityImg", picture); }
    void setEquipQualityVisible(bool visible) { ui.show("EquiQualityImg", visible); }

private:
    void showPiece(int piece, bool isUsed, UsedMark mark);
    void showGems(const std::array<int, 4>& gems);
    void showIfThere(const char* control, bool visible); // the styles differ in these
    const ECellStyle m_style;
    int m_piece = 0, m_kind = 0;
    bool m_isUsed = false;
};
