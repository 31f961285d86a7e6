#include "Engine/Events/EventDispatcher.h"

#include "Engine/Scene/Node.h"

#include <algorithm>
#include <cassert>
#include <functional>
#include <unordered_map>

// They stand in the order of their nodes' addresses, and those of one node in the order of registration: a list of a
// thousand cells that goes need not look through all of them for each.
static auto findListenersOf(const std::vector<Ref<Listener>>& listeners, const Node* node)
{
    return std::ranges::equal_range(
        listeners, node, std::less(), [](auto& listener) -> const Node* { return listener->getNode(); });
}

void EventDispatcher::add(Ref<Listener> listener, Node& node)
{
    node.m_hasListeners = true;
    add(std::move(listener), &node, 0);
}

void EventDispatcher::add(Ref<Listener> listener, int priority)
{
    assert(priority != 0); // 0 belongs to the nodes
    add(std::move(listener), nullptr, priority);
}

void EventDispatcher::add(Ref<Listener>&& listener, Node* node, int priority)
{
    assert(listener && !listener->m_registered);
    listener->m_node = node;
    listener->m_priority = priority;
    listener->m_registered = true;
    m_listeners.insert(findListenersOf(m_listeners, node).end(), std::move(listener));
}

void EventDispatcher::remove(Listener* listener)
{
    if (!listener) return;
    const auto own = findListenersOf(m_listeners, listener->m_node);
    const auto at = std::ranges::find(own, listener, &Ref<Listener>::get);
    if (at == own.end()) return;
    (*at)->m_registered = false;
    (*at)->m_node = nullptr;
    ReleasePool::keep(*at); // its own callback may be running
    std::erase_if(m_claims, [&](const Claim& claim) { return claim.listener.get() == listener; });
    m_listeners.erase(at);
}

void EventDispatcher::removeListenersOf(Node& node)
{
    for (Listener* listener : getListenersOf(node))
        remove(listener);
}

std::vector<Listener*> EventDispatcher::getListenersOf(const Node& node) const
{
    std::vector<Listener*> found;
    for (const auto& listener : findListenersOf(m_listeners, &node))
        found.push_back(listener.get());
    return found;
}

static bool isAwake(const Listener& listener)
{
    const Node* node = listener.getNode();
    return listener.isEnabled() && (!node || (node->isRunning() && node->isShown()));
}

// Where a node is drawn among the others that listen: one walk over the scene serves them all.
static void numberInDrawingOrder(const Node& node, std::unordered_map<const Node*, int>& places, int& next)
{
    size_t i = 0;
    const auto& children = node.getChildren();
    for (; i < children.size() && children[i]->getLocalZOrder() < 0; ++i)
        numberInDrawingOrder(*children[i], places, next);
    if (const auto place = places.find(&node); place != places.end()) place->second = next++;
    for (; i < children.size(); ++i)
        numberInDrawingOrder(*children[i], places, next);
}

template <class L>
std::vector<Ref<L>> EventDispatcher::awake() const
{
    struct Place {
        int priority = 0;
        float globalZ = 0;
        int order = 0;
        Ref<L> listener;
    };
    std::vector<Place> found;
    std::unordered_map<const Node*, int> places;
    const Node* root = nullptr;
    for (const auto& listener : m_listeners) {
        auto* typed = dynamic_cast<L*>(listener.get());
        if (!typed || !isAwake(*typed)) continue;
        found.push_back({typed->getPriority(), 0, 0, Ref<L>(typed)});
        if (const Node* node = typed->getNode()) {
            places[node] = 0;
            for (root = node; root->getParent();)
                root = root->getParent();
        }
    }
    int next = 0;
    if (places.size() > 1) numberInDrawingOrder(*root, places, next);
    for (Place& place : found)
        if (const Node* node = place.listener->getNode()) {
            place.globalZ = node->getGlobalZOrder();
            place.order = places[node];
        }
    std::stable_sort(found.begin(), found.end(), [](const Place& a, const Place& b) {
        if (a.priority != b.priority) return a.priority < b.priority;
        if (a.globalZ != b.globalZ) return a.globalZ > b.globalZ;
        return a.order > b.order;
    });
    std::vector<Ref<L>> listeners;
    for (Place& place : found)
        listeners.push_back(std::move(place.listener));
    return listeners;
}

void EventDispatcher::touchBegan(Touch& touch)
{
    // Whoever claimed a touch while it was cancelled never heard its end.
    std::erase_if(m_claims, [&](const Claim& claim) { return claim.touch == touch.getId(); });
    for (const auto& listener : awake<TouchListener>()) {
        if (!listener->m_registered || !isAwake(*listener)) continue;
        const auto began = listener->began;
        if (!began || !began(touch)) continue;
        if (listener->m_registered) m_claims.push_back({touch.getId(), listener});
        if (listener->swallow) return;
    }
}

template <class Tell>
void EventDispatcher::tellClaimers(Touch& touch, bool last, Tell tell)
{
    for (const Claim& claim : std::vector(m_claims)) {
        const auto at = std::find(m_claims.begin(), m_claims.end(), claim);
        if (claim.touch != touch.getId() || at == m_claims.end()) continue;
        const bool sleeps = !isAwake(*claim.listener);
        if (last || sleeps) m_claims.erase(at);
        if (const auto callback = sleeps ? claim.listener->lost : tell(*claim.listener)) callback(touch);
    }
}

void EventDispatcher::touchMoved(Touch& touch)
{
    tellClaimers(touch, false, [](TouchListener& listener) { return listener.moved; });
}

void EventDispatcher::touchEnded(Touch& touch)
{
    tellClaimers(touch, true, [](TouchListener& listener) { return listener.ended; });
}

void EventDispatcher::touchCancelled(Touch& touch)
{
    tellClaimers(touch, true, [](TouchListener& listener) { return listener.cancelled; });
}

void EventDispatcher::keyPressed(int key)
{
    for (const auto& listener : awake<KeyListener>())
        if (const auto pressed = listener->pressed; pressed && listener->m_registered) pressed(key);
}

void EventDispatcher::keyReleased(int key)
{
    for (const auto& listener : awake<KeyListener>())
        if (const auto released = listener->released; released && listener->m_registered) released(key);
}

void EventDispatcher::deviceMoved(const Acceleration& acceleration)
{
    for (const auto& listener : awake<MotionListener>())
        if (const auto moved = listener->moved; moved && listener->m_registered) moved(acceleration);
}

Connection EventDispatcher::connect(
    const std::string& event, std::function<void(const std::any&)> function, int priority)
{
    auto& customs = m_customs[event];
    if (!customs) customs = std::make_shared<Customs>();
    const auto custom = std::make_shared<Custom>(Custom{std::move(function), priority});
    const auto after =
        std::upper_bound(customs->begin(), customs->end(), priority, [](int value, const auto& other) {
            return value < other->priority;
        });
    customs->insert(after, custom);
    return {[customs, custom] {
        custom->connected = false;
        std::erase(*customs, custom);
    }};
}

void EventDispatcher::dispatch(const std::string& event, const std::any& value)
{
    const auto found = m_customs.find(event);
    if (found == m_customs.end()) return;
    for (const auto& custom : Customs(*found->second))
        if (custom->connected) custom->function(value);
}

void EventDispatcher::removeByName(const std::string& event)
{
    const auto found = m_customs.find(event);
    if (found == m_customs.end()) return;
    for (const auto& custom : *found->second)
        custom->connected = false;
    found->second->clear();
}
