#include "UI/Tutorial/CTutorialOverlay.h"

#include "Engine/Scene/Actions.h"
#include "UI/Tutorial/CTutorialUI.h"
#include "UI/Tutorial/StoryScreens.h"

void CTutorialOverlay::bindController()
{
    ui.hide("m_pPanelFocus");
    bindSkipButton(ui);
    ui.show("m_pBtnNext");
    ui.show("m_pLayerDark");
    setClickFunction([this](Widget&) { m_touchedFor = m_playing; });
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

void CTutorialOverlay::loadModel(const ScriptStep& model)
{
    Node* place = m_scene ? m_scene->ui.find(Name<>(model.text("parent").c_str())) : nullptr;
    if (!place) return;
    place->removeAllChildren();
    auto picture = make<ImageView>();
    picture->setPicture(model.text("file"));
    const Size size = place->getContentSize();
    picture->setContentSize(size);
    picture->setPosition({size.w / 2, size.h / 2});
    if (model.number("flipX")) picture->setScale(-1, 1);
    place->addChild(picture);
    const Vec2 at = picture->getPosition();
    picture->setPosition(at - Vec2{size.w, 0});
    picture->runAction(act::easeOut(act::moveTo(0.3f, at), 3));
}

void CTutorialOverlay::playFile(const ScriptStep& step)
{
    m_playing = step.element;
    if (!m_scene) return;
    showStoryTexts(m_scene->ui, step);
    if (const std::string animation = step.text("timeline"); !animation.empty())
        m_scene->ui.reader.PlayAnimation(animation);
}
