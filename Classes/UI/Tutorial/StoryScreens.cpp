#include "UI/Tutorial/StoryScreens.h"

#include "App/AudioManager.h"
#include "Base/Format.h"
#include "Config/Model.h"
#include "Logic/CSpineModel.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Render/ShaderMgr.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Map/MapWays.h"

static void speak(int sound) // one voice at a time
{
    if (!sound) return;
    AudioManager::singleton().StopAllEffectAudio();
    AudioManager::singleton().PlayEffect(sound);
}

void showStoryTexts(Controls& ui, const ScriptStep& step)
{
    for (const auto* text : table::children(step.element, "SetText")) {
        const auto parts = table::split(table::text(text, "tid"), ',');
        const std::string control = table::text(text, "ctrl");
        if (parts.empty()) continue;
        const bool isPlain = parts.size() == 1;
        if (isPlain || parts[1] == "lordName") // with any other word it keeps what it says
            ui.text(Name<TextHolder>(control.c_str()), parts[0], isPlain ? "" : GetMainPlayer()->getName());
        ui.show(Name<>(control.c_str()));
    }
}

Ref<CSpineModel> makeSkeletonOf(const std::string& file, float scale)
{
    const std::string name = file.substr(0, file.rfind('.'));
    return file.ends_with(".png") ? nullptr
                                  : CSpineModel::createModel(name + ".json", name + ".atlas", scale);
}

void closeWithStory(IUniqueDialog* screen)
{
    constexpr float kNextBeginsSec = 0.2f;
    const auto close = [screen](float) {
        if (!CTutorialManager::singleton().isInTutorial()) screen->closeDirectly();
    };
    if (screen) screen->scheduleOnce("story", close, kNextBeginsSec);
}

// A chapter

void ChapterAnimationUI::bindController()
{
    ui.show("m_pLayerDark", !data.isTransparent);
    ui.click("m_pLayoutEffect", [this] { m_touched = m_playing; });
    Node* stage = ui.find(Name<>("m_pLayoutEffect"));
    const auto* config = EffectConfigManager::singleton().getEffectConfig(data.effect);
    if (!stage || !config) return closeDirectly();
    m_effect = IEffect::create(*config, stage).get();
    const Size size = stage->getContentSize();
    m_effect->setPosition({size.w / 2, size.h / 2});
    static constexpr const char* kReds[] = {"Sprite_10_hong", "qibingxia_hong",        "gongbingxia_hong",
                                            "Sprite_63_hong", "qibing_run_shang_hong", "Sprite_1_hong",
                                            "Sprite_8_hong",  "gongbing_gongji_hong"};
    for (const char* name : kReds)
        if (Node* soldiers = data.swapsSides ? m_effect->ui.find(Name<>(name)) : nullptr)
            ShaderMgr::singleton().setSwapRBShader(soldiers);
}

void ChapterAnimationUI::playFile(const ScriptStep& scene)
{
    if (!m_effect) return;
    m_playing = scene.element;
    m_touched = m_over = nullptr; // it may be done again
    showStoryTexts(m_effect->ui, scene);
    speak(scene.number("audioId"));
    m_effect->PlayAnimation(
        scene.text("timeline"), [this, element = m_playing] { m_over = element; }, 1);
}

// The beginning

void CGuideOpenningUI::bindController()
{
    ui.localise("Text_Skip");
    ui.click("m_pBtnSkip", [this] { onButtonSkip(); });
}

void CGuideOpenningUI::initControls()
{
    closeByBackKey(
        *this, [this] { return isOpen(); }, [this] { onKeyBackImplement(); });
    playNextEffect();
}

void CGuideOpenningUI::playNextEffect()
{
    if (m_next >= data.size()) return onButtonSkip();
    const SStoryPicture& picture = data[m_next++];
    Node* stage = ui.find(Name<>("m_pLayoutEffect"));
    IEffect* shown =
        stage ? IEffect::createFromID(picture.effect, stage, nullptr, [this] { playNextEffect(); }) : nullptr;
    if (!shown) return; // the player goes on himself
    const Size size = stage->getContentSize();
    shown->setPosition({size.w / 2, size.h / 2});
    if (picture.textIds.empty()) shown->ui.hide("Text_1");
    for (size_t i = 0; i < picture.textIds.size(); ++i)
        shown->ui.text(numbered("Text_%d", int(i) + 1), picture.textIds[i]);
    speak(picture.sound);
}

void CGuideOpenningUI::onButtonSkip()
{
    constexpr int kOpening = 10001, kFirstScene = 5;
    if (std::exchange(m_isOver, true)) return;
    AudioManager::singleton().StopAllEffectAudio();
    closeUI();
    CTutorialManager::singleton().requestCompleteTutorial(kOpening);
    enterScene(kFirstScene);
}

static void openStory(const ScriptStep& s)
{
    constexpr int kMusic = 61;
    std::vector<SStoryPicture> pictures;
    for (const auto* each : table::children(s.element, "SetEffect"))
        if (const int effect = table::number(each, "effId"); effect && each->Attribute("textId"))
            pictures.push_back(
                {effect, std::atoi(tr(table::text(each, "audioId")).c_str()), // numbers of voices are texts
                 table::split(table::text(each, "textId"), ',')});
    showUniqueDialog<CGuideOpenningUI>(pictures);
    AudioManager::singleton().PlayBackground(s.number("bgm", kMusic));
}

static const ScriptAction s_storyActions[] = {
    {"ShowGuideOpenningUI", openStory, [](auto&) { return waitForEnd(CGuideOpenningUI::_getDialog()); }},
    {"ShowChapterAnimationUI",
     [](auto& s) {
         if (const int music = s.number("backMusic")) AudioManager::singleton().PlayBackground(music);
         showUniqueDialog<ChapterAnimationUI>(
             {s.number("effId"), s.number("addTMXBg") > 0, s.number("transparent") > 0});
     }},
    {"PlayChapterAnimation",
     [](auto& s) {
         if (auto* screen = ChapterAnimationUI::_getDialog()) screen->playFile(s);
     },
     [](auto& s) {
         const auto* screen = ChapterAnimationUI::_getDialog();
         const bool untilEnd = s.number("wait_for_done"), untilTouch = s.number("wait_for_touch");
         return waitForEnd(
             screen && (untilEnd || untilTouch) && !(untilEnd && screen->isOver(s)) &&
             !(untilTouch && screen->wasTouched(s)));
     }},
    {"CloseChapterAnimationUI",
     [](auto&) {
         if (auto* screen = ChapterAnimationUI::_getDialog()) screen->closeUI();
     }},
};

static const Opener s_storyEnds([](ScreenOpeners& open) {
    open.listen(
        CTutorialManager::singleton().ended, [] { closeWithStory(ChapterAnimationUI::_getDialog()); });
    open.listen(CTutorialManager::singleton().skipped, [](bool) {
        if (auto* screen = ChapterAnimationUI::_getDialog()) screen->closeDirectly();
    });
});
