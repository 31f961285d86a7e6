#pragma once
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Wife/SmallGame.h"

// A wife in the row below, to visit.
class PageNewWifeCell final : public CellTemplate {
public:
    PageNewWifeCell() : CellTemplate("ui/wife_icon_cell.csb") {}
    void show(int wife, bool isShown);
};

// At home: one wife where she is at this hour. She can be greeted, asked out and played with, and leads to all other
// screens of the family.
class WifeMainViewUI final : public UniqueDialog<WifeMainViewUI> {
public:
    WifeMainViewUI() : UniqueDialog({.layout = "ui/wife_mainview.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void onClose() override;
    void onKeyBackImplement() override;
    int getWifeId() const { return m_wife; }
    void showWife(int wife);
    void resetTextTouchDialog(const std::string& textId);
    bool play(int wife); // a game that was paid for; false: not while another one runs
    SmallGame* getGame() const { return m_game.get(); }
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;

private:
    void fitToHeight();
    void refresh();
    void updateFigure(bool isHere);
    void showDots();
    void updateRoom();
    void updateTouchPart(bool isHere);
    void showTouchDialog(WifeDataManager::Touch place);
    void onClickPlay();
    void payToPlay();
    void requestPlay(); // asks first when she has all the children that she wants
    void askToPlay();   // once
    // In a box, each time until the player wants no more of it; then the next step.
    static void tell(const char* what, FilledText text, const char* button, void (WifeMainViewUI::*next)());
    void playGame();
    void showGuide(bool visible); // what there is to do with her, at the first visit
    void playWifeAudio();
    void setVisibleButton(bool visible); // the buttons go aside for a game

    std::vector<int> m_wives; // those at home first
    std::vector<PageNewWifeCell*> m_cells;
    SimpleCSReader m_zones;
    Ref<SmallGame> m_game;
    std::pair<int, int> m_figure; // the wife and her dress; 0: she is not here
    int m_wife = 0;
    bool m_isGuided = false;
    int64_t m_restsUntilMs = 0; // after a touch
};
