#include "UI/City/CBuildingModel.h"

#include "App/AudioManager.h"
#include "Config/Client.h"
#include "Engine/Core/Random.h"
#include "Engine/Scene/Actions.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Net/Taps.h"
#include "UI/City/BuildingLook.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Nodes/CUIWipeNode.h"
#include "UI/Foundation/SlowAnswer.h"
#include "UI/Foundation/Tips/CSystemTip.h"

// One tap takes from all fields of a kind: a finger on its way to the next one's bubble must not open a ring.
static void fadeAway(IBaseUIComponent& bubble)
{
    if (Widget* button = bubble.ui.reader.FindWidget("m_pBtnCollect_2")) {
        button->setClickFunction({});
        button->removeAllChildren(); // what feels swipes
    }
    constexpr float kFadeSec = 0.7f;
    applyFadeOutTraverse(&bubble, kFadeSec);
    bubble.runAction(act::sequence(act::delay(kFadeSec), act::removeSelf()));
}

bool CBuildingModel::show(const CMainCityBuilding& building)
{
    const BuildingLook look = lookOf(building);
    if (look.layout.empty()) return false;
    if (look.layout != m_layoutName) { // another one at this level
        m_layoutName = look.layout;
        playAround(0);
        if (!load(m_layoutName)) return false;
        placeEffects(building.getBuildTpye());
        if (Widget* touched = ui.reader.FindWidget("Panel_touch")) touched->setTouchEnabled(true);
        ui.click("Panel_touch", [this] { onClick(m_position); });
    }
    const bool isEmptied = std::exchange(m_isFull, look.tip == BuildingLook::Collect) && !m_isFull;
    if (isEmptied && look.tip == BuildingLook::None && m_tip) fadeAway(*std::exchange(m_tip, {}));
    clear();
    const int64_t endSec = look.job.totalSec ? look.job.endSec : 0;
    const bool isOther = std::exchange(m_jobEndSec, endSec) != endSec;
    if (isOther && endSec && look.job.totalSec - look.job.secondsLeft() < 2)
        AudioManager::singleton().PlayEffect(look.beginSound);
    showFences(look);
    showBar(look);
    showTip(look);
    playAround(look.around);
    onLook(m_position);
    if ((!std::exchange(m_isBoosted, look.isBoosted) || isEmptied) && look.isBoosted) showBoost();
    lookAgainIn(look.changesInMs ? look.changesInMs : look.job.totalSec ? look.job.secondsLeft() * 1000 : 0);
    return true;
}

void CBuildingModel::placeEffects(int kind) // where the table says, in the measure of the layout
{
    const Size drawn = getContentSize();
    setContentSize(m_size);
    const auto* own = CClientBuildingConfigManager::singleton().getBuildingMenuInfo(kind);
    Node* place = ui.find(Name<>("m_pNodeEff"));
    const auto at = own ? own->uplv_offset : decltype(own->uplv_offset)();
    if (!place || (!at.first && !at.second)) return; // the layout has a place, too
    place->setPosition({float(at.first) * m_size.w / drawn.w, float(at.second) * m_size.h / drawn.h});
}

void CBuildingModel::playAround(int effect)
{
    if (effect == std::exchange(m_aroundId, effect)) return; // it plays on
    if (m_around) m_around->removeFromParent();
    m_around = effect ? Ref<Node>(IEffect::adorn(effect, ui.find(Name<>("m_pNodeEff")))) : nullptr;
}

void CBuildingModel::lookAgainIn(int64_t milliseconds)
{
    m_lookAgain.reset();
    if (milliseconds <= 0) return;
    m_lookAgain = DelayCaller::create([this] {
        if (const auto* building = CBuildingDataManager::singleton().getBuilding(m_position)) show(*building);
    });
    m_lookAgain->start(milliseconds);
}

void CBuildingModel::clear()
{
    for (auto* part : {&m_fences, &m_timeBar, &m_tip}) {
        if (*part) (*part)->removeFromParent();
        *part = nullptr;
    }
}

void CBuildingModel::place(Node& node, const char* control, Vec2 anchor, float height)
{
    const Node* there = ui.reader.FindController(control);
    if (!there) return;
    const Size size = there->getContentSize();
    node.setAnchorPoint(anchor);
    node.setPosition(m_overlay.toNodeSpace(there->toWorldSpace({size.w / 2, size.h * height})));
    m_overlay.addChild(&node);
}

void CBuildingModel::showBoost() // not all fields at the same time
{
    constexpr int kEffectMore = 1043, kLatestSec = 4;
    runAction(act::sequence(act::delay(float(randomInt(0, kLatestSec))), act::callWith([this](Node&) {
                                if (Node* node = ui.find(Name<>("m_pNodeEff")))
                                    IEffect::createFromID(kEffectMore, node);
                            })));
}

void CBuildingModel::showFences(const BuildingLook& look)
{
    Node* around = ui.find(Name<>("m_pLayerFences"));
    if (look.fences.empty() || !around) return;
    m_fences = makeCell<IBaseUIComponent>(look.fences.c_str());
    if (!m_fences) return;
    m_fences->setContentSize(around->getContentSize());
    around->addChild(m_fences);
}

static constexpr const char* kBar = "ui/buildtime.csb";

static void fillBar(IBaseUIComponent& bar, const RunningJob& job, const std::string& icon)
{
    if (!icon.empty()) bar.ui.image("m_pImgBuildType", icon);
    showJob(bar.ui, "LoadingBar_1", "m_pTextBuildtime", "build_up_time", job);
}

void CBuildingModel::showBar(const BuildingLook& look)
{
    if (!look.job.totalSec || !(m_timeBar = makeCell<IBaseUIComponent>(kBar))) return;
    place(*m_timeBar, "m_pTimeBar", {0.5f, 0.5f});
    fillBar(*m_timeBar, look.job, look.jobIcon);
}

Ref<IBaseUIComponent> CBuildingModel::makeTip(const BuildingLook& look)
{
    static constexpr const char* layouts[] = {"",
                                              "ui/building_sign.csb",
                                              "ui/b_r_01_3.csb",
                                              "ui/b_r_01_3.csb",
                                              "ui/collect2.csb",
                                              "ui/b_r_01_4.csb",
                                              kBar};
    const auto tip = makeCell<IBaseUIComponent>(layouts[look.tip]);
    if (!tip) return tip;
    switch (look.tip) {
    case BuildingLook::Help: tip->ui.text("m_pText", "guild_help_btn_help"); break;
    case BuildingLook::Free: tip->ui.text("m_pText", "build_res_collect_btn_free"); break;
    case BuildingLook::Count: tip->ui.text("m_pText", look.text.get()); break;
    case BuildingLook::Cycle: fillBar(*tip, look.cycle, look.icon); break;
    case BuildingLook::Collect:
        tip->ui.show("m_pimgCollect", !look.icon.empty());
        if (!look.icon.empty()) tip->ui.image("m_pimgCollect", look.icon);
        break;
    case BuildingLook::Idle: // as the roof below it
        tip->setTouchEnabled(true);
        tip->setClickFunction([this](Widget&) { onClick(m_position); });
        break;
    case BuildingLook::None: break;
    }
    for (const char* button : {"m_playerFree", "m_pBtnCollect_2"})
        if (look.tap && tip->ui.reader.FindWidget(button)) tip->ui.click(button, look.tap);
    Node* bubble = look.tip == BuildingLook::Collect ? tip->ui.find(Name<>("m_pBtnCollect_2")) : nullptr;
    const auto* building = CBuildingDataManager::singleton().getBuilding(m_position);
    if (bubble && building)
        CUIWipeNode::create(
            [this, wiped = look.swipe ? look.swipe : look.tap] { act(wiped); }, *bubble,
            building->getBuildTpye());
    if (Node* holder = look.effect ? tip->ui.find(Name<>("m_pLayerCollect_2")) : nullptr)
        IEffect::adorn(look.effect, holder);
    return tip;
}

void CBuildingModel::act(const std::function<void()>& tap)
{
    const auto* building = CBuildingDataManager::singleton().getBuilding(m_position);
    const bool isHarvest = building && building->getResourceFunction(); // which flies at once
    isHarvest ? void(Taps::singleton().during(tap)) : tapped(*this, tap);
}

void CBuildingModel::showTip(const BuildingLook& look)
{
    m_isSign = look.tip == BuildingLook::Idle;
    m_isLine = look.tip == BuildingLook::Count;
    if (look.tip == BuildingLook::None || !(m_tip = makeTip(look))) return;
    m_tip->setInterceptScrollView(getView());
    const bool hasBar = bool(m_timeBar); // which stands in its place
    place(*m_tip, hasBar ? "m_pTimeBar" : "m_pLayerTipIcon", {0.5f, hasBar ? 0 : 0.25f}, hasBar ? 1 : 0);
}

void CBuildingModel::showSign(bool visible)
{
    if (m_tip && m_isSign) m_tip->setVisible(visible);
}

void CBuildingModel::showLine(bool visible)
{
    if (m_tip && m_isLine) m_tip->setVisible(visible);
}

Widget* CBuildingModel::getSign() const
{
    for (const char* button : {"m_playerFree", "m_pBtnCollect_2"})
        if (Widget* found = m_tip ? m_tip->ui.reader.FindWidget(button) : nullptr) return found;
    return m_tip.get();
}

static void tellFinished(const CMainCityBuilding& building)
{
    const ClientBuildingInfo* info = building.getClientInfo();
    if (!info || building.getBuildTpye() == kCastle) return; // which has a screen for that
    const int level = building.getLevel();
    const bool hasStar = level > kHonourLevel;
    CSystemTip::showInfo(
        {.text =
             {hasStar ? "build_note_complete_star_text" : "build_note_complete_text", tr(info->name_tid),
              hasStar ? level - kHonourLevel : level},
         .title = "build_note_complete_title",
         .icon = info->small_icon});
}

void CBuildingModel::playFinish()
{
    constexpr int kDone = 24;
    AudioManager::singleton().PlayEffect(kDone);
    if (const auto* building = CBuildingDataManager::singleton().getBuilding(m_position))
        tellFinished(*building);
    hop();
}

void CBuildingModel::choose()
{
    const auto* building = CBuildingDataManager::singleton().getBuilding(m_position);
    if (building && building->getClientInfo()) playAround(building->getClientInfo()->pitch_effect_id);
    hop();
}

void CBuildingModel::play(int effect)
{
    Node* node = ui.find(Name<>("m_pNodeEff"));
    if (!node || node->getChildByTag(effect)) return; // told twice, it goes on
    if (auto* played = IEffect::createFromID(effect, node)) played->setTag(effect);
}

void CBuildingModel::hop()
{
    constexpr int kRises = 1005;
    play(kRises);
    setAnchorPoint({0.5f, 0});
    setPosition({getContentSize().w / 2, 0});
    runAction(act::sequence(
        act::scaleTo(0.12f, 1.08f, 0.9f), act::scaleTo(0.12f, 0.95f, 1.1f), act::scaleTo(0.1f, 1)));
}
