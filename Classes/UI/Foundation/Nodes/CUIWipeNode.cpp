#include "UI/Foundation/Nodes/CUIWipeNode.h"

#include "Base/Listening.h"

#include <algorithm>

static std::vector<CUIWipeNode*>& liveNodes()
{
    static std::vector<CUIWipeNode*> nodes;
    return nodes;
}

static std::vector<Ref<CUIWipeNode>>& wipedNodes() // by the present touch
{
    static std::vector<Ref<CUIWipeNode>> nodes;
    return nodes;
}

CUIWipeNode::CUIWipeNode(std::function<void()> wiped, Size size, int buildingKind)
    : m_wiped(std::move(wiped)),
      m_kind(buildingKind)
{
    setAnchorPoint({0, 0});
    setContentSize(size);
    setPropagateTouches(false);
    liveNodes().push_back(this);
}

CUIWipeNode::~CUIWipeNode()
{
    std::erase(liveNodes(), this);
}

Ref<CUIWipeNode> CUIWipeNode::create(std::function<void()> wiped, Node& host, int buildingKind)
{
    auto node = make<CUIWipeNode>(std::move(wiped), host.getContentSize(), buildingKind);
    host.addChild(node);
    return node;
}

bool CUIWipeNode::fireWipe(const Touch& touch)
{
    if (!m_wiped || !acceptsTouchAt(touch.getLocation())) return false;
    const Ref<CUIWipeNode> alive(this);
    const Vec2 from = toWorldSpace({0, 0}), to = toWorldSpace({getContentSize().w, getContentSize().h});
    m_wipedArea = {from.x, from.y, to.x - from.x, to.y - from.y};
    const auto wiped = m_wiped; // it may take this node away
    wiped();
    return true;
}

bool CUIWipeNode::fireWipeSecond(const Touch& touch)
{
    const bool isResourceBuilding = m_kind >= 51 && m_kind <= 54;
    const Vec2 place = touch.getLocation();
    const bool isThere =
        isRunning() ? acceptsTouchAt(place) : m_wipedArea.contains(place); // its icon may be gone
    if (!isResourceBuilding || !isThere) return false;
    raise("COLLECT_SAME_TYPE_RES", m_kind);
    return true;
}

bool CUIWipeNode::wipeNext(const Touch& touch)
{
    for (CUIWipeNode* node : std::vector(liveNodes())) {
        const bool isLive = std::ranges::count(liveNodes(), node) > 0;
        if (!isLive || std::ranges::count(wipedNodes(), node) > 0) continue;
        const Ref<CUIWipeNode> alive(node);
        if (!node->fireWipe(touch)) continue;
        wipedNodes().push_back(alive);
        return true;
    }
    return false;
}

void CUIWipeNode::listenTouchOn(Node* node)
{
    static Ref<TouchListener> s_touches;
    if (!node) return;
    if (s_touches) EventDispatcher::singleton().remove(s_touches.get());
    s_touches = make<TouchListener>();
    s_touches->swallow = true;
    s_touches->began = [](Touch& touch) {
        wipedNodes().clear();
        return wipeNext(touch);
    };
    s_touches->moved = [](Touch& touch) { wipeNext(touch); };
    s_touches->ended = [](Touch& touch) {
        const auto wiped = std::exchange(wipedNodes(), {});
        if (wiped.size() == 1) wiped[0]->fireWipeSecond(touch);
    };
    EventDispatcher::singleton().add(s_touches, *node);
}
