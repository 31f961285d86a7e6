#pragma once
#include "App/AudioManager.h"
#include "Logic/Tutorial/ScriptWords.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"

// The story of a tutorial: a layout with people in it, who talk. A tap leads on.
class CTutorialOverlay final : public UniqueDialog<CTutorialOverlay> {
public:
    CTutorialOverlay()
        : UniqueDialog(
              {.layout = "ui/tutorial.csb",
               .level = 31,
               .directClose = true,
               .autoClosable = false,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void onClose() override;
    void loadFile(const std::string& layout);
    void loadModel(const ScriptStep& model);
    void playFile(const ScriptStep& step); // its texts and rewards, and its animation if it has one
    void setTakesTaps(bool on);            // off: a step wants one on a screen below
    void closeAfter(const std::string& animation);
    // A control of the story flies there; then the story ends. False: there is no such control.
    bool flyTo(
        Node& target, const std::string& control, float scale, float seconds, std::function<void()> there);
    bool wasTouched(const ScriptStep& step) const { return m_touchedFor == step.element; }
    bool isOver(const ScriptStep& step) const { return m_over == step.element; } // its animation

private:
    Ref<IBaseUIComponent> m_scene;
    const table::Element *m_playing = nullptr, *m_touchedFor = nullptr, *m_over = nullptr; // steps
    AudioManager::Handle m_voice = AudioManager::kNotPlayed;
};
