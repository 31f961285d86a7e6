#pragma once
#include "Logic/Tutorial/ScriptWords.h"
#include "UI/Foundation/IUniqueDialog.h"

class CSpineModel;
class IEffect;

void showStoryTexts(Controls& ui, const ScriptStep& step);             // of its `SetText` children
Ref<CSpineModel> makeSkeletonOf(const std::string& file, float scale); // null: somebody's picture
void closeWithStory(IUniqueDialog* screen); // of a tutorial that is over, unless the next one goes on with it

// A chapter is told in moving pictures: one effect, whose scenes a script plays one after the other.
struct SChapterAnimation {
    int effect = 0;
    bool swapsSides = false; // the red soldiers are blue
    bool isTransparent = false;
};
class ChapterAnimationUI final : public UniqueDialog<ChapterAnimationUI, SChapterAnimation> {
public:
    ChapterAnimationUI()
        : UniqueDialog(
              {.layout = "ui/plot_animation.csb",
               .level = 29, // people talk over it, and the player can skip it
               .directClose = true,
               .autoClosable = false,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void playFile(const ScriptStep& scene);
    bool isOver(const ScriptStep& scene) const { return m_over == scene.element; }
    bool wasTouched(const ScriptStep& scene) const { return m_touched == scene.element; }

private:
    IEffect* m_effect = nullptr;
    const table::Element *m_playing = nullptr, *m_over = nullptr, *m_touched = nullptr; // scenes
};

// How it all began, before the first day: pictures with a few words each. Then the first story on the map begins.
struct SStoryPicture {
    int effect = 0, sound = 0;
    std::vector<std::string> textIds;
};
class CGuideOpenningUI final : public UniqueDialog<CGuideOpenningUI, std::vector<SStoryPicture>> {
public:
    CGuideOpenningUI()
        : UniqueDialog(
              {.layout = "ui/guide_openning.csb", .level = 32, .directClose = true, .autoClosable = false})
    {
    }
    void bindController() override;
    void initControls() override;
    void onKeyBackImplement() override { onButtonSkip(); }

private:
    void playNextEffect();
    void onButtonSkip();
    size_t m_next = 0;
    bool m_isOver = false;
};
