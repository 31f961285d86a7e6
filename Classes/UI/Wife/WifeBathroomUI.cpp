#include "UI/Wife/WifeBathroomUI.h"

#include "App/AudioManager.h"
#include "Base/CSyncRandom.h"
#include "Config/Xml/Wife.h"
#include "Engine/Core/Random.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Wife/WifeDataManager.h"

static constexpr float kSizes[] = {150, 120, 100};
static constexpr Name<Layout> kAir{"m_pPanelContent"};

void WifeBathroomUI::begin()
{
    const auto* row = Wife_gameXml::singleton().getHeadByKey(game());
    const auto* play = Wife_gameXml::singleton().getCellByKey(game(), 1);
    if (!row || !play || play->maxmount <= 0) return;
    if (row->Game_Audio.size() > 1) AudioManager::singleton().PlayBackground(row->Game_Audio[1]);
    m_seed = WifeDataManager::singleton().getSeedID();
    m_blown = 0;
    blow();
    schedule(
        "blow", [this](float) { blow(); }, float(row->time) / play->maxmount);
}

void WifeBathroomUI::blow()
{
    const auto* play = Wife_gameXml::singleton().getCellByKey(game(), 1);
    Layout* air = ui.find(kAir);
    if (!air || m_blown >= play->maxmount || play->pop.size() < 2) return;
    const int draw = CSyncRandom::getRandLessThan(uint64_t(m_seed++), 100); // the server draws the same
    const int kind = draw < play->pop[0] ? 0 : draw < play->pop[0] + play->pop[1] ? 1 : 2;
    ++m_blown;
    const Size room = air->getContentSize();
    auto bubble = make<ImageView>(numbered("family/bubble_%d", kind + 1));
    bubble->setContentSize({kSizes[kind], kSizes[kind]});
    bubble->setAnchorPoint({0.5f, 0.5f});
    bubble->setPosition({randomFloat(100, room.w - 100), -40});
    bubble->setTouchEnabled(true);
    bubble->setTouchFunction([this, kind](Widget& sender, TouchKind touch) {
        if (touch == TouchKind::Began) pop(static_cast<ImageView&>(sender), kind);
    });
    const float sway = m_blown % 2 ? 40.f : -40.f;
    bubble->runAction(act::repeatForever(act::sequence(
        act::easeInOut(act::moveBy(0.7f, {sway, 0})), act::easeInOut(act::moveBy(0.7f, {-sway, 0})))));
    bubble->runAction(
        act::sequence(act::moveBy(4.5f - kind, {0, room.h}), act::fadeOut(0.2f), act::removeSelf()));
    air->addChild(bubble);
}

void WifeBathroomUI::pop(ImageView& bubble, int kind)
{
    if (!isPlaying()) return;
    bubble.setTouchEnabled(false);
    bubble.stopAllActions();
    bubble.runAction(
        act::sequence(act::together(act::scaleTo(0.18f, 1.5f), act::fadeOut(0.18f)), act::removeSelf()));
    const auto* play = Wife_gameXml::singleton().getCellByKey(game(), 1);
    if (play && size_t(kind) < play->Gamereward.size())
        addScore(play->Gamereward[kind], bubble.getPosition());
}

void WifeBathroomUI::end()
{
    constexpr int kMusicHome = 454;
    AudioManager::singleton().PlayBackground(kMusicHome);
    if (Layout* air = ui.find(kAir)) air->removeAllChildren();
}

void WifeBathroomUI::send(int score)
{
    WifeDataManager::singleton().requestPickBubble(wife(), score);
}
