#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// The castle has grown: the player may tell his friends of it.
class CFacebookShareReward final : public UniqueDialog<CFacebookShareReward> {
public:
    CFacebookShareReward()
        : UniqueDialog({.layout = "ui/fbsharereward.csb", .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initControls() override;

private:
    void onShareClicked();
};

// Quests that ask for a kind word about the game, on its page and in the store. They are opened with the quest's id.
class FacebookZanUI final : public UniqueDialog<FacebookZanUI, int> {
public:
    FacebookZanUI() : UniqueDialog({.layout = "ui/score_zan.csb", .fullScreen = false}) {}
    void bindController() override;
    void initData(const int& quest) override;
};
class Google5StarUI final : public UniqueDialog<Google5StarUI, int> {
public:
    Google5StarUI() : UniqueDialog({.layout = "ui/score_5star.csb", .fullScreen = false}) {}
    void bindController() override;
    void initData(const int& quest) override;
};
