#pragma once
#include "Logic/Lord/LogicLordEquipment.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"

// What the screens of the lord's equipment share.

// On paper; the colour tells the quality.
void showName(Controls& ui, Name<TextHolder> label, const std::string& name, int quality);
void showKindTexts(Controls& ui, const LogicLordEquipment::Row& kind); // its name, and the level it asks for
void showPiece(Node* holder, int piece); // as large as it, in place of what it held
void showKind(Node* holder, int config); // one that nobody has yet
enum class ItemCounts { Hidden, Shown };
void showItem(Node* holder, int item, ItemCounts counts = ItemCounts::Hidden); // a gem or a material

void adornChosen(Widget& cell, bool isChosen, float margin = 0); // a light runs round what lies on the anvil

// The eight places of a lord: "Slot_%d" with what may stand in them. Free ones say whether there is something for them.
void showPlaces(Controls& ui, const std::array<int, LogicLordEquipment::kPlaces>& pieces);
std::array<int, LogicLordEquipment::kPlaces> wornPieces();
bool isPlaceLocked(int slot); // and he knows what opens it

// Effects, with the name of their group above each.
std::vector<EffectSum::Line> inGroups(const std::vector<EffectSum::Line>& lines); // without unknown ones
inline constexpr char kGroupTitle[] = "lord_equip_build_text_type";
void showEffects(List& list, const std::vector<EffectSum::Line>& lines, const char* title = kGroupTitle);
void showPieceEffects(List& list, int piece, int worn); // what it would change in the place of the worn one
EffectSum effectsOfKind(int config);
EffectSum effectsOfGem(int gem);

const char* upgradeTitle(int piece); // forge, awaken, awaken again
void showUpgrade(
    Controls& ui, Name<Button> button, int piece); // what comes next; off: it is the best there is
void upgradePiece(int piece);                      // on the right anvil
void askToUpgradePiece(int piece);                 // one that the lord may be wearing
void openForge(const char* then = nullptr);        // for the piece that lies there; a screen may follow
void askToDestroy(int piece);
bool tellWhyNotWear(int piece); // true: he can't, and knows why
bool needsSmithy();             // true: there is none, and he is led to where it can be built

// Something of the lord's in a grid: a piece, a gem, a material.
struct SLordThing {
    enum Kind { Piece, Gem, Material } kind = Piece;
    int id = 0; // of a piece that is only being forged: kOnAnvil
    static constexpr int kOnAnvil = -1;
};
class LordPieceCell final : public CellTemplate {
public:
    LordPieceCell() : CellTemplate("ui/lord_piece_cell.csb") {}
    void bindController() override { ui.localise("m_pTxtForging0"); }
    void show(const SLordThing& thing);
    void setSelected(bool selected) { ui.show("m_pImgHighlightFrame", selected); }
};

// A socket of a piece. A tap on an empty one chooses a gem, on another shows it; the mark below takes it out.
struct SSocket {
    int piece = 0, socket = 0;
};
class GemSocketCell : public IBaseUIComponent {
public:
    explicit GemSocketCell(const char* layout = "ui/lord_gem_socket.csb") : IBaseUIComponent(layout) {}
    void show(const SSocket& socket);
};
class GemSocketInfoCell final : public GemSocketCell { // larger, and it says so
public:
    GemSocketInfoCell() : GemSocketCell("ui/lord_gem_socket_info.csb") {}
};
std::vector<SSocket> socketsOf(int piece);

// The button of a filter by effect and its menu: "m_pPopMenuBg", "m_pTxtCondition", "m_pMenuNode".
class ConditionFilter {
public:
    enum Kind { OfPieces, OfGems };
    ConditionFilter(Controls& ui, std::function<void()> changed);
    ConditionFilter(const ConditionFilter&) = delete;
    void follow(Kind kind, int& condition); // keeps the choice there
    int condition() const { return m_condition ? *m_condition : 0; }
    static std::string nameOf(int condition);
    static const std::vector<int>& conditions(Kind kind);

private:
    void toggle();
    void update();
    Controls& m_ui;
    const std::function<void()> m_changed;
    Kind m_kind = OfPieces;
    int* m_condition = nullptr;
};

// Buttons of which one is chosen, with its mark: "m_pBtnQuality%d" and "m_pImgQuality%d".
class MarkedButtons {
public:
    MarkedButtons(
        Controls& ui, const char* button, const char* mark, int count, std::function<void(int)> chosen);
    MarkedButtons(const MarkedButtons&) = delete;
    void mark(int button);

private:
    Controls& m_ui;
    const char* const m_mark;
    const int m_count;
    int m_marked = -1;
};
