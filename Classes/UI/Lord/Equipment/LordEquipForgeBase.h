#pragma once
#include "Logic/Lord/LogicLordEquipment.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/IBaseUIComponent.h"

// The anvil of the two forges: the materials around it, what a piece costs, and the work on it. Both screens hold
// "ui/lord_forge_bench.csb".
class LordEquipForgeBase {
public:
    struct Answers {
        std::function<void()> choosePiece; // another one to be made from
        std::function<void()> makePiece;   // there is none
        std::function<void()> refresh;     // the work has ended
    };
    LordEquipForgeBase(Controls& ui, Answers answers);
    LordEquipForgeBase(const LordEquipForgeBase&) = delete;
    void show(const LogicLordEquipment::Recipe& recipe);
    // The materials fly there and become a piece.
    void playFinishForgeEffect(Node& screen, const Node& anvil) const;
    static bool tellAtWork(); // what is made stays in view

private:
    struct Need {
        int item = 0, piece = 0; // one of them; a kind of piece
        int has = 0, needed = 0;
    };
    std::vector<Need> needs() const;
    void showMaterials();
    void showWork();
    void showLasting(Name<> holder, int effect); // 0: none
    void onClickMaterial(size_t slot);
    void onNormalForge();
    void onQuickForge();
    void onGoldSpeedUpForge();
    void takeByItself();
    bool tellObstacle() const;

    Controls& m_ui;
    const Answers m_answers;
    LogicLordEquipment::Recipe m_recipe;
    JobView m_job;
    DelayCallerPtr m_taking; // the finished piece
};

// A step on the way to a better piece, gem or material.
class ForgeStepCell final : public CellTemplate {
public:
    ForgeStepCell() : CellTemplate("ui/lord_forge_step.csb") {}
    void show(const struct SLordThing& step); // of a piece: its kind
    void setSelected(bool selected);
    void setTip(bool canBeMade) { ui.show("m_pImgTip0", canBeMade); }
    int id() const { return m_id; }

private:
    int m_id = 0;
};
