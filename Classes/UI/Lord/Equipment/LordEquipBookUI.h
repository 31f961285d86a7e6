#pragma once
#include "Config/Client.h"
#include "Logic/PerPlayer.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/TallList.h"
#include "UI/Lord/Equipment/LordPieces.h"

// A kind of piece in a book: what it gives, what it takes, and the way to get it.
class LordEquipBluePrint final : public IBaseUIComponent {
public:
    LordEquipBluePrint() : IBaseUIComponent("ui/lord_equip_blueprint.csb") {}
    void show(int config, bool hasButton);
    Widget* getButton() { return ui.find(Name<Widget>("m_pBtnForge")); }

private:
    void showMaterials(const LogicLordEquipment::Row& row);
    void showForgeButton(const LogicLordEquipment::Row& row);
    void onForge(const LogicLordEquipment::Row& row);
    List m_effects{ui, "m_pListBonus"};
};

// The kinds that a book lists, and its filters: quality, the lord's level, an effect.
class LordBlueprints : Listening {
public:
    // Each book keeps its own.
    struct Filter {
        int quality = -1, condition = 0; // -1: all
        bool onlyWearable = false;
    };
    using Belongs = std::function<bool(const LogicLordEquipment::Row& row)>;
    LordBlueprints(Controls& ui, Name<Layout> panel, Filter& filter, std::function<void()> changed = {});
    void show(Belongs belongs, bool hasButtons = true); // with the filters as they are
    void refresh();
    LordEquipBluePrint* first();
    void resize() { m_list.resize(); } // its panel has another size

private:
    Controls& m_ui;
    Filter& m_filter;
    const std::function<void()> m_changed;
    Belongs m_belongs;
    bool m_hasButtons = true;
    std::vector<int> m_kinds;
    MarkedButtons m_qualities;
    ConditionFilter m_condition;
    TallList<LordEquipBluePrint> m_list;
};

// All pieces that a lord can wear, part by part.
class LordEquipBookUI final : public UniqueDialog<LordEquipBookUI, int> { // a type of pieces; 0: all
public:
    LordEquipBookUI() : UniqueDialog({.layout = "ui/lord_equip_book.csb", .directClose = true}) {}
    void initData(const int& type) override;

private:
    void showPart();
    static inline PerPlayer<LordBlueprints::Filter> s_filter;
    static inline PerPlayer<int> s_part; // from 0
    LordBlueprints m_prints{ui, "m_pPanelList", *s_filter};
    MarkedButtons m_parts{ui, "m_pPanelPart%d", "m_pImgPartSel%d", 6, [this](int part) {
                              *s_part = part;
                              showPart();
                          }};
};

// The suits of the smithy.
class LordEquipSuitUI final : public UniqueDialog<LordEquipSuitUI> {
public:
    LordEquipSuitUI() : UniqueDialog({.layout = "ui/lord_equip_suit.csb", .directClose = true}) {}
    void bindController() override { ui.localise("m_pTextInfo"); }
    void initControls() override;
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;

private:
    List m_suits{ui, "m_pListView"};
};

// One of them: its pieces, and what they give together.
class LordEquipSuitBookUI final : public UniqueDialog<LordEquipSuitBookUI, int> { // the suit
public:
    LordEquipSuitBookUI() : UniqueDialog({.layout = "ui/lord_equip_suit_book.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& suit) override;
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;
    static EffectSum bonusOf(int suit, int quality); // one piece of each part, three rings

private:
    void calAttribute();
    void makeRoom();
    static inline PerPlayer<LordBlueprints::Filter> s_filter;
    LordBlueprints m_prints{ui, "m_pPanelList", *s_filter, [this] { calAttribute(); }};
    List m_bonus{ui, "m_pListAttribute"};
    bool m_isBonusShown = false;
};

// Asks for an effect that a list is to be filtered by.
struct SLordFilter {
    ConditionFilter::Kind kind = ConditionFilter::OfPieces;
    int condition = 0;
    std::function<void(int condition)> confirmed = {};
};
class LordEquipFilterUI final : public UniqueDialog<LordEquipFilterUI, SLordFilter> {
public:
    LordEquipFilterUI()
        : UniqueDialog({.layout = "ui/lord_equip_filter.csb", .level = 20, .directClose = true})
    {
    }
    void bindController() override;
    void initData(const SLordFilter& filter) override;

private:
    void choose(int condition);
    List m_conditions{ui, "m_pListView"};
};
