/*
 * Lets tutorial scripts drive the province map: open it stripped to the land, fill in owners and
 * fights from "xml/storymap.xml", then pan, zoom, mark dominions and change their banners or
 * names. The table at the end ties the words of the scripts to functions that start a step and,
 * for some, to a second one that says whether the script must still wait. Both look the open
 * dialog up afresh, so a step does nothing to a map that has been closed. Panning reads the
 * current zoom, so the zoom has to be set first.
 */
#include "Config/Dominion.h"
#include "Config/XmlFile.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Tutorial/ScriptWords.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Map/Province/ProvinceMap.h"

// Stories on the province map, and the words of the tutorials for them.

static constexpr Name<> kArrowPlace{"m_pNodeEffect"};

// The story flag is set before the nodes are checked, so it holds even where the method returns
// early.
void ProvinceMap::initForTutorialStory(float zoom)
{
    m_isStory = true;
    const Node* land = ui.find(Name<>("m_pPanelFlag"));
    const Node* arrows = ui.find(kArrowPlace);
    if (!land || !m_league) return;
    bool isFrame = false; // what lies above the land
    // Goes by the order of the children: siblings after the land are hidden, apart from the arrow
    // node, which later steps hang effects on. The flag is raised after the test, so the land
    // itself and what comes before it keep their visibility.
    for (const auto& part : land->getParent()->getChildren()) {
        if (isFrame) part->setVisible(part.get() == arrows);
        isFrame |= part.get() == land;
    }
    ui.hide("m_pPosCursor", "m_pSelfCursor", "m_pPanelResLv"); // they lie on it
    m_league->setVisible(false);
    setZoomScale(zoom, 0);
    setNameVisible(false, 0);
}

ProvinceDominionCell* ProvinceMap::findDominion(int id) const
{
    const auto found = m_dominions.find(id);
    return found == m_dominions.end() ? nullptr : found->second.get();
}

// Cells keep what they showed if the scene has no entry for them. An entry is also skipped when
// its dominion has no cell or no config row, or when its "color" is empty; without a "banner" the
// owner gets -1, which means no flag.
void ProvinceMap::initDominionInfo(int scene)
{
    const table::XmlFile story("xml/storymap.xml");
    for (const auto* each : table::children(story.root(), "Scene")) {
        if (table::number(each, "id", -1) != scene) continue;
        for (const auto* place : table::children(each, "dom")) {
            const int id = table::number(place, "id");
            ProvinceDominionCell* cell = findDominion(id);
            const auto* row = CDominionConfig::singleton().getConfig(id);
            if (!cell || !row || table::text(place, "color").empty()) continue;
            cell->showOwner(
                tr(row->TID), table::text(place, "shortname"), table::number(place, "banner", -1));
            cell->showState(false, table::number(place, "fire"), table::number(place, "battle"));
        }
        return; // only the first scene of that number counts
    }
}

void ProvinceMap::moveDominionToCenter(int dominion, float seconds)
{
    const ProvinceDominionCell* cell = findDominion(dominion);
    if (!cell || !m_land.view()) return;
    const Vec2 at = cell->getPosition();
    const Size view = m_land.view()->getContentSize();
    const float zoom = m_land.node()->getScaleX();
    // The cell's position is in unscaled land units, so it is multiplied by the zoom before it is
    // taken from the middle of the view. In a view 1000 wide at zoom 2, a cell at x = 300 gives
    // 500 - 600 = -100, and the cell lies at -100 + 600 = 500.
    m_land.view()->setOffset({view.w / 2 - at.x * zoom, view.h / 2 - at.y * zoom}, seconds);
}

void ProvinceMap::setZoomScale(float zoom, float seconds)
{
    if (!m_land.view()) return;
    const float from = m_land.node()->getScaleX();
    if (seconds < 1e-5f) return m_land.view()->setZoom(zoom);
    // Goes in a straight line from the zoom at the start of the step: from 1 to 2, a share of 0.25
    // gives 1.25. The numbers are captured by value because the action runs on after this method
    // has returned.
    runAction(act::custom(
        seconds, [=, this](Node&, float share) { m_land.view()->setZoom(from + (zoom - from) * share); }));
}

// Works on the name and its plate in each cell. At 0 seconds both are switched at once with full
// opacity; otherwise they stay visible while the opacity runs from 0 up or from 255 down. After
// fading out they are still visible nodes, only transparent, which is why the opacity is set anew
// on each call.
void ProvinceMap::setNameVisible(bool visible, float seconds)
{
    for (const auto& [id, cell] : m_dominions)
        for (const char* part : {"m_pDominionName", "m_pDominionNameBg"}) {
            Node* name = cell->ui.find(Name<>(part));
            if (!name) continue;
            // A fade still running from an earlier step would go on changing the opacity set
            // below.
            name->stopAllActions();
            name->setVisible(visible || seconds > 0);
            name->setOpacity(visible && seconds > 0 ? 0 : 255);
            if (seconds > 0) name->runAction(visible ? act::fadeIn(seconds) : act::fadeOut(seconds));
        }
}

// The mark is a child of the cell, so the place is relative to the cell and the mark moves with
// the land. It stays for the given seconds and then removes itself.
void ProvinceMap::addEffectNodeToDominionIcon(int dominion, float seconds, Vec2 place, float scale)
{
    static constexpr char kName[] = "story mark";
    ProvinceDominionCell* cell = findDominion(dominion);
    if (!cell) return;
    // At most one mark per cell: the former one is found by its name and goes before its own time
    // is up.
    if (Node* former = cell->getChildByName(kName)) former->removeFromParent();
    IEffect* mark = IEffect::createFromID(kEffectFinger, cell);
    if (!mark) return;
    mark->setName(kName);
    mark->setPosition(place);
    mark->setScale(scale);
    mark->runAction(act::sequence(act::delay(seconds), act::removeSelf()));
}

// Without "wait" the step is done at once, unless the caller makes waiting the default. With it, a
// step of 1.5 seconds waits until 1500 ms have passed.
static StepState onceOver( // a step that may wait for what it began
    const ScriptStep& s, float seconds, bool usuallyWaits = false)
{
    return !s.number("wait", usuallyWaits) || float(s.passedMs) >= seconds * 1000 ? StepState::Done
                                                                                  : StepState::Waits;
}

static constexpr char kArrow[] = "story arrow";

template <class Use>
static void onMap(Use use)
{
    if (auto* map = ProvinceMap::_getDialog()) use(*map);
}

static void setBanner(const ScriptStep& s) // in place of the league's flag
{
    const float seconds = s.real("fade");
    onMap([&](ProvinceMap& map) {
        ProvinceDominionCell* cell = map.findDominion(s.number("id"));
        Node* holder = cell ? cell->ui.find(Name<>("m_pDominionDirFlag")) : nullptr;
        if (!holder) return;
        // With no fade the old flag goes at once, and the loop below finds nothing left to do.
        if (seconds <= 0) holder->removeAllChildren();
        for (const auto& former : holder->getChildren()) {
            // Opacity must cascade through the whole subtree, or the children of the old flag
            // would stay solid while it fades.
            CUIWalkForNodes(former.get(), [](Node& part) { part.setCascadeOpacity(true); });
            former->runAction(act::sequence(act::fadeOut(seconds), act::removeSelf()));
        }
        holder->setVisible(true);
        const auto banner = make<ImageView>();
        banner->setPicture(s.text("banner"));
        banner->setAnchorPoint({});
        banner->setContentSize(holder->getContentSize());
        // Added only after the loop, so the new banner is not faded out together with the old
        // ones. During a fade both lie in the holder.
        holder->addChild(banner);
        if (seconds <= 0) return;
        banner->setOpacity(0);
        banner->runAction(act::fadeIn(seconds));
    });
}

static void setName(const ScriptStep& s)
{
    onMap([&](ProvinceMap& map) {
        const auto* row = CDominionConfig::singleton().getConfig(s.number("id"));
        ProvinceDominionCell* cell = map.findDominion(s.number("id"));
        // Without an id or a short name the step is about all names: it shows or hides them, by
        // default showing them over half a second.
        if (!s.has("id") || !s.has("shortname"))
            return map.setNameVisible(s.number("visible", 1), s.real("fade", 0.5f));
        if (!cell || !row) return;
        cell->ui.plain("m_pDominionName", getNameWithLeague(s.text("shortname"), tr(row->TID)));
        // The plate is as wide as the name, so it is fitted after the new text is set.
        cell->fitName();
    });
}

static const ScriptEvent s_camels("CamelGuide", "CheckProvinceMapNeedGuide");

static const ScriptAction s_actions[] = {
    {"StoryShowProvinceMap",
     [](auto& s) {
         auto* map = ProvinceMap::_getDialog();
         // Only a map opened by this step is stripped and zoomed. One that is already open keeps
         // its zoom and merely gets the scene and the new centre.
         if (!map && (map = showUniqueDialog<ProvinceMap>())) map->initForTutorialStory(s.real("scale", 1));
         if (!map) return;
         map->initDominionInfo(s.number("scene"));
         map->moveDominionToCenter(s.number("id"), 0);
     }},
    {"StoryMoveProvinceMap",
     [](auto& s) {
         onMap([&](ProvinceMap& map) { map.moveDominionToCenter(s.number("id"), s.real("duration", 1)); });
     },
     [](auto& s) { return onceOver(s, s.real("duration", 1)); }},
    {"StoryZoomProvinceMap",
     [](auto& s) {
         onMap([&](ProvinceMap& map) { map.setZoomScale(s.real("scale", 1), s.real("duration", 1)); });
     },
     [](auto& s) { return onceOver(s, s.real("duration", 1)); }},
    {"ProviceMapAddDominionEffect",
     [](auto& s) {
         onMap([&](ProvinceMap& map) {
             map.addEffectNodeToDominionIcon(
                 s.number("dominionID"), s.real("duration", 1), {s.real("posX"), s.real("posY")},
                 s.real("scale", 1));
         });
     }},
    {"ProviceMapAddArrowEffect",
     [](auto& s) {
         onMap([&](ProvinceMap& map) {
             Node* middle = map.ui.find(kArrowPlace);
             IEffect* arrow = middle ? IEffect::createFromID(s.number("effectID"), middle) : nullptr;
             // The name is what the waiting function below looks for.
             if (arrow) arrow->setName(kArrow);
         });
     },
     [](auto&) {
         auto* map = ProvinceMap::_getDialog();
         const Node* middle = map ? map->ui.find(kArrowPlace) : nullptr;
         // A closed map counts as done too, so the script does not hang on an arrow that can no
         // longer be found.
         return middle && middle->getChildByName(kArrow) ? StepState::Waits
                                                         : StepState::Done; // it goes when it is over
     }},
    {"StorySetProvinceMapBanner", setBanner,
     [](auto& s) { return onceOver(s, s.real("fade") > 0 ? 0.5f : 0); }},
    {"StorySetProvinceMapName", setName,
     [](auto& s) { return onceOver(s, s.real("fade", 0.5f) > 0 ? 0.5f : 0, true); }},
};
