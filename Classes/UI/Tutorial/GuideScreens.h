#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// Somebody asks the player to decide in a story.
struct GuideChoiceParam {
    std::string npc, info, left, right; // text ids
    std::string picture;
    bool flipX = false;
    float scale = 1;
    Vec2 place = {}; // away from the middle
    std::string layout = "ui/guide_choice_1.csb";
    std::function<void(bool isRight)> chosen;
};
class CGuideChoiceUI final : public UniqueDialog<CGuideChoiceUI, GuideChoiceParam> {
public:
    CGuideChoiceUI()
        : UniqueDialog(
              {.layout = "ui/guide_choice_1.csb",
               .level = 40,
               .directClose = true,
               .autoClosable = false,
               .fullScreen = false})
    {
    }
    std::string getUIName() const override { return "GuideChoiceUI"; }
    const char* getUIFilePath() const override { return data.layout.c_str(); }
    void bindController() override;
    void initControls() override;
    void onKeyBackImplement() override {} // he has to decide

private:
    void choose(bool isRight);
};

// Five ranks of soldiers, and which building trains them.
class GuideSoldierInfoUI final : public UniqueDialog<GuideSoldierInfoUI> {
public:
    GuideSoldierInfoUI() : UniqueDialog({.layout = "ui/guide_soldierInfo.csb", .directClose = true}) {}
    void bindController() override;
};

// A new chapter of the story begins: its picture and its name, for a moment or until a tap.
class ChapterOpenningUI final : public UniqueDialog<ChapterOpenningUI, int> { // the chapter
public:
    ChapterOpenningUI()
        : UniqueDialog(
              {.layout = "effect/e_plot_transfer.csb",
               .level = 32,
               .directClose = true,
               .autoClosable = false})
    {
    }
    void bindController() override;
    void initControls() override;
    void onClose() override;
};
