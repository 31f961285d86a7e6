#pragma once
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
    void loadFile(const std::string& layout);
    void loadModel(const ScriptStep& model);
    void playFile(const ScriptStep& step); // its texts, and its animation if it has one
    bool wasTouched(const ScriptStep& step) const { return m_touchedFor == step.element; }

private:
    Ref<IBaseUIComponent> m_scene;
    const void *m_playing = nullptr, *m_touchedFor = nullptr; // steps
};
