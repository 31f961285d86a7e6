#include "UI/Map/Province/LandView.h"

#include "Engine/Scene/Actions.h"
#include "Logic/CGameLogic.h"
#include "Logic/League/LeagueDataManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Map/KingdomMapView.h"

#include <cmath>

static constexpr float kSide = 2400; // of the picture

namespace {
class ScrolledLand final : public OffsetScrollView { // a finger on a mark moves it, too
public:
    explicit ScrolledLand(Size size) : OffsetScrollView(size) { setHearingWidgets(true); }
};
} // namespace

LandView::~LandView()
{
    if (m_view) m_view->setDelegate(nullptr);
}

void LandView::build(Layout* holder)
{
    if (!holder) return;
    const Size size = holder->getContentSize();
    m_view = make<ScrolledLand>(size);
    m_view->setBounce(false);
    m_view->setDelegate(this);
    m_view->setInnerSize({kSide, kSide});
    auto area = make<ImageView>();
    area->setPicture(KingdomMapView::getOverview());
    area->setAnchorPoint({});
    area->setContentSize({kSide, kSide});
    area->setTouchEnabled(false);
    node()->addChild(area);
    m_view->setClickFunction([this](Widget&) {
        const Vec2 at = node()->toNodeSpace(m_view->getTouchEnd());
        focusPos(at.x / kSide, 1 - at.y / kSide);
    });
    holder->addChild(m_view);
}

void LandView::setZooms(float smallZoom, float largeZoom, float least, float most)
{
    if (!m_view) return;
    const Size size = m_view->getContentSize();
    const float fills = std::max(size.w, size.h) / kSide, usual = 1.5f * fills;
    m_view->setZoomLimits(std::max(fills, usual * least), usual * most);
    m_smallZoom = usual * smallZoom, m_largeZoom = usual * largeZoom;
}

Vec2 LandView::placeOf(Vec2 tile)
{
    constexpr float kTiles = KingdomMap::kSide;
    return {tile.x / kTiles * kSide, (1 - tile.y / kTiles) * kSide};
}

void LandView::put(Node* mark, Vec2 tile, int zOrder)
{
    const Ref<Node> kept(mark);
    if (!kept || !node()) return;
    kept->removeFromParent();
    kept->setPosition(placeOf(tile));
    node()->addChild(kept, zOrder);
}

Ref<ImageView> LandView::addPicture(Node& layer, const std::string& file, float size, Vec2 tile)
{
    auto picture = make<ImageView>();
    picture->setPicture(file);
    picture->setContentSize({size, size});
    picture->setPosition(placeOf(tile));
    picture->setScale(m_markScale);
    picture->setTouchEnabled(true);
    picture->setClickFunction([this, tile](Widget&) { focusTile(tile); });
    layer.addChild(picture);
    return picture;
}

void LandView::addMembers(Node& layer, bool areAtWar)
{
    constexpr auto kSeesMembers = LeagueRight(24);
    const auto& league = LeagueDataManager::singleton();
    if (!league.may(kSeesMembers)) return;
    for (const auto& [id, member] : league.getMembers()) {
        const bool isAtWar = member.inBattle && int64_t(member.inBattleEndTime) > SSTimer::getServerTime();
        const bool isMember = member.memberRank > LeagueDataManager::kApplicant;
        if (GetMainPlayer()->isSelf(id) || !isMember || isAtWar != areAtWar ||
            (!member.castleX && !member.castleY))
            continue;
        const bool leads = member.memberRank == LeagueDataManager::kLeader;
        addPicture(
            layer, leads ? "icons/crown.png" : "icons/user.png", leads ? 64 : 48,
            {float(member.castleX), float(member.castleY)});
    }
}

void LandView::scrollViewDidZoom(OffsetScrollView& view)
{
    m_markScale = std::min(1 / view.getZoom(), 1.5f); // names stay readable
    for (const auto& child : node()->getChildren()) {
        if (child->getLocalZOrder() <= 0) continue;
        if (child->getContentSize().w > 0)
            child->setScale(m_markScale);
        else // a layer: what lies on it stays at its tile
            for (const auto& picture : child->getChildren())
                picture->setScale(m_markScale);
    }
    if (zoomed) zoomed();
}

void LandView::openAt(float zoom)
{
    if (!m_view) return;
    m_view->setZoom(zoom);
    zoom = m_view->getZoom(); // the land always fills the view
    const Vec2 at = placeOf(KingdomMapView::singleton().getCenterPos());
    const Size size = m_view->getContentSize();
    m_view->setOffset({size.w / 2 - at.x * zoom, size.h / 2 - at.y * zoom});
    if (!CGameLogic::singleton().isInTutorial()) rise(); // which points at what is on it
}

// Flights

static constexpr float kFlightSec = 1.5f, kFromNear = 10; // so much larger

static Vec2 fromLeft(const Node& screen, Vec2 at) // in Arabic its places count from the right
{
    return {screen.isMirrored() ? screen.getContentSize().w - at.x : at.x, at.y};
}

static void growAround(Node& screen, Vec2 place) // of the world: it stays where it is
{
    const Size size = screen.getContentSize();
    const Vec2 at = fromLeft(screen, screen.toNodeSpace(place)), in = screen.getParent()->toNodeSpace(place);
    screen.setAnchorPoint({at.x / size.w, at.y / size.h});
    screen.setPosition(in);
}

static void fadeTogether(Node& node) // with what is still hidden
{
    node.setCascadeOpacity(true);
    for (const auto& child : node.getChildren())
        fadeTogether(*child);
}

static void fly(Node& screen, act::Interval size, act::Interval fade, std::function<void()> atEnd)
{
    screen.runAction(
        act::together(std::move(size), act::sequence(std::move(fade), act::call(std::move(atEnd)))));
}

void LandView::rise()
{
    fadeTogether(m_screen);
    growAround(m_screen, node()->toWorldSpace(placeOf(KingdomMapView::singleton().getCenterPos())));
    m_screen.setScale(kFromNear);
    m_screen.setOpacity(1);
    m_view->setTouchEnabled(false);
    m_screen.info.fullScreen = false; // the map is still seen
    UIManager::singleton().refreshOrderVisible();
    const auto begin = [this](float) {
        fly(m_screen, act::easeOut(act::scaleTo(kFlightSec, 1)), act::easeOut(act::fadeIn(kFlightSec)),
            [this] { arrive(); });
    };
    // The first picture of it may take long, which is no time of the flight.
    m_screen.scheduleOnce("rise", [this, begin](float) { m_screen.scheduleOnce("rises", begin); });
}

void LandView::arrive()
{
    growAround(m_screen, m_screen.toWorldSpace(fromLeft(m_screen, {})));
    m_view->setTouchEnabled(true);
    m_screen.info.fullScreen = true;
    UIManager::singleton().refreshOrderVisible();
}

void LandView::sinkTo(Vec2 tile)
{
    m_screen.info.directClose = false;
    m_screen.closeUI(); // only its picture is left
    m_screen.stopAllActions();
    growAround(m_screen, node()->toWorldSpace(placeOf(tile)));
    fly(m_screen, act::easeIn(act::scaleTo(kFlightSec, kFromNear)), act::easeOut(act::fadeOut(kFlightSec)),
        [&screen = m_screen] {
            const Ref<Node> alive(&screen);
            screen.removeFromParent();
            UIManager::singleton().purge();
            UIManager::singleton().refreshOrderVisible();
        });
}

void LandView::focusPos(float x, float y)
{
    const auto tile = [](float share) { return std::clamp(share, 0.f, 1.f) * (KingdomMap::kSide - 1); };
    focusTile({std::round(tile(x)), std::round(tile(y))});
}

void LandView::focusTile(Vec2 tile)
{
    KingdomMapView::singleton().focusPos(tile);
    sinkTo(tile);
}
