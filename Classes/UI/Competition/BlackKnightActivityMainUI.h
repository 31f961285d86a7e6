#pragma once
#include "Engine/Widgets/PageView.h"
#include "UI/Foundation/IUniqueDialog.h"

// One part of a time that is chosen by swiping: days, hours or minutes.
class TimePicker {
public:
    TimePicker(Controls& controls, Name<PageView> pages, const char* text)
        : ui(controls),
          m_pages(pages),
          m_text(text)
    {
    }
    // Without anything to choose it is hidden.
    void fill(int first, int last, int chosen, std::function<void()> changed);
    int getValue() const;
    Node* getFrame() const; // around the pages

private:
    Controls& ui;
    Name<PageView> m_pages;
    const char* m_text; // with the number
    int m_first = 0;
};

// The black knights: where the round stands, when the attack on the league begins, and who chooses that.
class BlackKnightActivityMainUI final : public UniqueDialog<BlackKnightActivityMainUI> {
public:
    BlackKnightActivityMainUI() : UniqueDialog({.layout = "ui/black_knight_ui.csb", .directClose = true}) {}
    void bindController() override;
    void onKeyBackImplement() override { closeUpper("PanelTimeSetting"); }
    void initControls() override;
    static void jumpToSpecPage(int page); // 1: points, 2: rewards, 3: the best

private:
    void refresh();
    void showStart();
    void openPicker();
    void centrePickers();
    void showChoice();
    void chooseStart();
    int64_t getChoice() const; // seconds from now
    TimePicker m_days{ui, "m_pPageView_day", "activity_220_ui_main_text12"};
    TimePicker m_hours{ui, "m_pPageView_hour", "activity_220_ui_main_text13"};
    TimePicker m_minutes{ui, "m_pPageView_mins", "activity_220_ui_main_text14"};
};
