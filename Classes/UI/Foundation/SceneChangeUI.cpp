#include "UI/Foundation/SceneChangeUI.h"

#include "Base/SSTimer.h"
#include "Config/Hero.h"
#include "Config/Model.h"
#include "Config/Xml/WorldMap.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Random.h"
#include "Logic/CSpineModel.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/ProgressActions.h"
#include "UI/Foundation/UIManager.h"

static constexpr float kBarSec = 1.8f, kLeastSec = 1.6f, kStepSec = 0.05f;

void SceneChangeUI::bindController()
{
    ui.localise("m_pTextLoading");
    if (LoadingBar* bar = ui.find(Name<LoadingBar>("m_pLoadingBar")))
        bar->runAction(CLoadingBarProgressAction::create(0, 100, kBarSec));
    Node* background = ui.find(Name<>("m_pBgNode"));
    if (!background) return;
    if (data.map == EMapType::Battle)
        showBattle(*background);
    else
        showTravel(*background);
}

void SceneChangeUI::initControls() // the back key asks nothing meanwhile
{
    closeByBackKey(
        *this, [this] { return isOpen(); }, [] {});
}

static Ref<IEffect> playEffect(const char* layout, Node& parent)
{
    EffectConfig config;
    config.File = layout;
    config.Scale = config.FrameRate = 1;
    auto effect = IEffect::create(config, &parent);
    effect->autoPlay(config, nullptr, {});
    return effect;
}

static void addFigure(IEffect& effect, const char* holder, Ref<CSpineModel> figure)
{
    Node* node = effect.ui.reader.FindController(holder);
    if (node && figure) node->addChild(figure);
}

void SceneChangeUI::showBattle(Node& background)
{
    playEffect("effect/e_battle_fight.csb", background);
    addFigure(
        *playEffect("effect/e_battle_fight_up.csb", background), "m_pSpineNode",
        CSpineModel::createModel(
            "pmrt_new/spine/battle/battle_loading.json", "pmrt_new/spine/battle/battle_loading.atlas"));
}

void SceneChangeUI::showTravel(Node& background)
{
    const Ref<IEffect> effect = playEffect("effect/e_ui_transition_01.csb", background);
    const auto& heroes = HeroConfig::singleton().getAllHeroCfg();
    if (!heroes.empty()) {
        const auto hero = std::next(heroes.begin(), randomInt(0, int(heroes.size()) - 1));
        addFigure(
            *effect, "m_pNodeHero",
            CSpineModel::createModel(hero->second.IconBody, 1, "animation", CSpineModel::Scale::Given));
    }
    const int hints = std::atoi(tr("login_version_tip_max").c_str());
    if (hints > 0 && effect->ui.reader.FindController("m_pTextTip"))
        effect->ui.text("m_pTextTip", "login_version_tip_" + std::to_string(randomInt(1, hints)));
}

// What has to be there

void SceneChangeUI::initData(const SSceneChange&)
{
    m_startMs = SSTimer::getTimeCountMS();
    stopAllActions();
    load();
    scheduleUpdate();
}

static std::vector<std::string> picturesOf(EMapType map)
{
    const ClientLoadResXml& table = ClientLoadResXml::singleton();
    const int view = map == EMapType::Battle ? 20 : map == EMapType::MainCity ? 0 : 1;
    const auto* head = table.root.EnableLoad ? table.getHeadByKey(view) : nullptr;
    std::vector<std::string> pictures;
    if (head)
        for (const auto* cell : head->getDataArr())
            pictures.push_back(cell->AndroidPath);
    return pictures;
}

void SceneChangeUI::load()
{
    m_pictures.clear();
    m_loading = 0;
    const unsigned number = ++m_change;
    for (const std::string& picture : picturesOf(data.map)) {
        if (!Files::singleton().exists(picture)) continue;
        ++m_loading;
        TextureCache::singleton().load(picture, [number](Ref<Texture> loaded) {
            SceneChangeUI* screen = _getDialog();
            if (!screen || screen->m_change != number) return;
            --screen->m_loading;
            if (loaded) screen->m_pictures.push_back(loaded);
        });
    }
}

void SceneChangeUI::update(float)
{
    if (m_loading > 0 || (data.isReady && !data.isReady())) return;
    unscheduleUpdate();
    finish();
}

void SceneChangeUI::finish()
{
    const auto callIfSet = [](const std::function<void()>& function) {
        return act::call([function] {
            if (function) function();
        });
    };
    const float passedSec = float(SSTimer::getTimeCountMS() - m_startMs) / 1000;
    runAction(act::sequence(
        act::delay(std::max(kStepSec, kLeastSec - passedSec)), callIfSet(data.covered), act::delay(kStepSec),
        callIfSet(data.done), act::delay(kStepSec), act::call([this] { closeUI(); })));
}
