#include "UI/Tutorial/CTutorialOverlay.h"

#include "Engine/Scene/Actions.h"
#include "Logic/CSpineModel.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Flight.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Tutorial/CTutorialUI.h"
#include "UI/Tutorial/StoryScreens.h"

void CTutorialOverlay::bindController()
{
    ui.hide("m_pPanelFocus");
    bindSkipButton(ui);
    ui.show("m_pBtnNext");
    ui.show("m_pLayerDark", !ChapterAnimationUI::_getDialog()); // that one is the ground then
    setClickFunction([this](Widget&) { m_touchedFor = m_playing; });
}

void CTutorialOverlay::onClose()
{
    AudioManager::singleton().StopEffect(m_voice);
}

void CTutorialOverlay::loadFile(const std::string& layout)
{
    if (m_scene) m_scene->removeFromParent();
    m_scene = make<IBaseUIComponent>(nullptr);
    if (!m_scene->load(layout)) return m_scene = {}, void();
    m_scene->ui.localise("m_pTextGoOn");
    m_scene->setAnchorPoint({});
    m_scene->setTouchEnabled(false); // the tap is the overlay's
    m_scene->setContentSize(getContentSize());
    addChild(m_scene);
}

static Ref<Node> makeModel(const ScriptStep& model, Size place)
{
    const int own = int(GetMainPlayer()->getValue(kAttrFigure));
    if (model.number("useHead")) {
        auto lord = make<Node>();
        lord->setContentSize(place);
        showLord(lord.get(), model.number("headID") ? model.number("headID") : own, place.h);
        if (!lord->getChildren().empty()) lord->getChildren().front()->setPosition({place.w / 2, 0});
        lord->setAnchorPoint({0.5f, 0.5f});
        return lord;
    }
    auto picture = make<ImageView>();
    picture->setPicture(model.text("file"));
    picture->setContentSize(place);
    return picture;
}

static Ref<Node> makeSkeleton(const ScriptStep& model) // null: a picture
{
    if (model.number("useHead")) return nullptr;
    const auto skeleton = makeSkeletonOf(model.text("file"), model.real("scale", 1));
    if (!skeleton) return nullptr;
    if (model.has("skin")) skeleton->setSkin(model.text("skin"));
    skeleton->setTimeScale(model.real("timescale", 1));
    std::vector<std::string> acts; // one after the other, without end
    for (const auto* act : table::children(model.element, "Timeline"))
        acts.push_back(table::text(act, "name"));
    if (acts.empty()) return skeleton;
    skeleton->setAnimation(acts[0], Skeleton::Loop::Once);
    skeleton->setCompleteFunction([figure = skeleton.get(), acts, now = std::make_shared<size_t>(0)] {
        *now = (*now + 1) % acts.size();
        figure->setAnimation(acts[*now], Skeleton::Loop::Once);
    });
    return skeleton;
}

void CTutorialOverlay::loadModel(const ScriptStep& model)
{
    Node* place = m_scene ? m_scene->ui.find(Name<>(model.text("parent").c_str())) : nullptr;
    if (!place) return;
    const Size size = place->getContentSize();
    const Ref<Node> skeleton = makeSkeleton(model), figure = skeleton ? skeleton : makeModel(model, size);
    const float scale = model.real("scale", 1);
    if (!skeleton)
        figure->setScale(
            model.real("scaleX", scale) * (model.number("flipX") ? -1.f : 1.f), model.real("scaleY", scale));
    place->addChild(figure);
    Vec2 at{size.w / 2, skeleton ? 0 : size.h / 2}; // a skeleton stands on its feet
    if (model.has("x") && model.has("y")) at = {model.real("x"), model.real("y")};
    figure->setPosition(at - Vec2{size.w, 0});
    figure->runAction(act::easeOut(act::moveTo(0.3f, at), 3));
    const auto* name = table::child(model.element, "SetText");
    if (!name || !name->Attribute("name")) return;
    const std::string id = table::text(name, "name");
    m_scene->ui.text(
        Name<TextHolder>(table::text(name, "ctrl").c_str()), own,
        id.empty() ? GetMainPlayer()->getName() : tr(id));
}

static void play(SimpleCSReader& scene, const std::string& animation, std::function<void()> atEnd)
{
    const bool ends = scene.IsAnimationInfoExists(animation) && !scene.isLoop(animation);
    if (!animation.empty()) scene.PlayAnimation(animation, ends ? atEnd : nullptr);
    if (!ends) atEnd();
}

void CTutorialOverlay::playFile(const ScriptStep& step)
{
    m_playing = step.element;
    m_touchedFor = m_over = nullptr; // it may be done again
    setTakesTaps(true);
    if (!m_scene) return void(m_over = m_playing);
    showStoryTexts(m_scene->ui, step);
    int voice = step.number("audioId");
    for (const auto* text : table::children(step.element, "SetText"))
        if (const int spoken = getAudioIDByTextID(table::text(text, "audio"))) voice = spoken;
    if (voice) {
        AudioManager::singleton().StopEffect(m_voice);
        m_voice = AudioManager::singleton().PlayEffect(voice);
    }
    if (const auto* reward = table::child(step.element, "SetReward"))
        showRewards(
            m_scene->ui.find(Name<>(table::text(reward, "ctrl").c_str())),
            toRewards(
                table::pairs(table::text(reward, "items")), table::pairs(table::text(reward, "nature"))),
            {.perLine = 4, .centred = true});
    play(m_scene->ui.reader, step.text("timeline"), [this, element = m_playing] { m_over = element; });
}

void CTutorialOverlay::setTakesTaps(bool on)
{
    setTouchEnabled(on);
    setSwallowTouches(on);
}

void CTutorialOverlay::closeAfter(const std::string& animation)
{
    if (!m_scene) return closeUI();
    play(m_scene->ui.reader, animation, [this] { closeUI(); });
}

bool CTutorialOverlay::flyTo(
    Node& target, const std::string& control, float scale, float seconds, std::function<void()> there)
{
    Node* flies = m_scene ? m_scene->ui.find(Name<>(control.c_str())) : nullptr;
    if (!flies || !flies->getParent()) return false;
    const Vec2 place = middleIn(*flies->getParent(), target);
    ui.hide("m_pLayerDark");
    flies->setAnchorPoint({});
    flies->runAction(act::moveTo(seconds, place));
    flies->runAction(act::sequence(act::scaleTo(seconds, scale), act::call([this, there] {
                                       closeUI();
                                       there();
                                   })));
    return true;
}
