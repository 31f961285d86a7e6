#include "Engine/Scene/Node.h"

#include "Engine/App/Scheduler.h"
#include "Engine/Events/EventDispatcher.h"
#include "Engine/Render/ProgramState.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Scene/Action.h"

#include <algorithm>
#include <cassert>
#include <numbers>
#include <typeinfo>

Node::Node() = default;

Node::~Node()
{
    if (m_hasActions) ActionManager::singleton().stopAll(*this);
    if (m_hasCalls) Scheduler::singleton().unscheduleAll(this);
    if (m_hasListeners) EventDispatcher::singleton().removeListenersOf(*this);
    for (const auto& child : m_children)
        child->m_parent = nullptr;
}

// Tree

void Node::addChild(Ref<Node> child)
{
    if (!child) return;
    const int z = child->m_localZ;
    addChild(std::move(child), z);
}

void Node::addChild(Ref<Node> child, int z, int tag)
{
    if (!child) return;
    child->m_tag = tag;
    addChild(std::move(child), z);
}

void Node::addChild(Ref<Node> child, int z)
{
    if (!child) return;
    assert(!child->m_parent && child != this);
    if (child->m_parent) child->removeFromParent(Removal::Moved);
    Node& added = *child;
    added.m_localZ = z;
    added.m_parent = this;
    m_unsorted = m_unsorted || (!m_children.empty() && m_children.back()->m_localZ > z);
    m_children.push_back(std::move(child));
    added.refreshDisplayedColor();
    added.moved();
    if (m_running) added.enter();
}

void Node::removeFromParent(Removal removal)
{
    if (!m_parent) return;
    const Ref<Node> alive(this);
    ReleasePool::keep(alive); // its own handler may be running
    if (m_running) exit(removal);
    if (removal == Removal::ForGood) cleanUp();
    if (!m_parent) return; // its exit callback took it out
    Node& parent = *m_parent;
    parent.m_children.erase(std::find(parent.m_children.begin(), parent.m_children.end(), this));
    m_parent = nullptr;
    changed();
    parent.onChildRemoved(*this);
}

void Node::removeAllChildren()
{
    for (const auto& child : std::vector(m_children))
        if (child->m_parent == this) child->removeFromParent();
}

const std::vector<Ref<Node>>& Node::getChildren() const
{
    sortChildren();
    return m_children;
}

void Node::sortChildren() const
{
    if (!m_unsorted) return;
    std::stable_sort(m_children.begin(), m_children.end(), [](const auto& a, const auto& b) {
        return a->m_localZ < b->m_localZ;
    });
    m_unsorted = false;
}

Node* Node::getChildByTag(int tag) const
{
    for (const auto& child : m_children)
        if (child->m_tag == tag) return child.get();
    return nullptr;
}

Node* Node::getChildByName(std::string_view name) const
{
    for (const auto& child : m_children)
        if (child->m_name == name) return child.get();
    return nullptr;
}

Node* Node::findByName(std::string_view name) const
{
    for (const auto& child : m_children) {
        if (child->m_name == name) return child.get();
        if (Node* below = child->findByName(name)) return below;
    }
    return nullptr;
}

void Node::setLocalZOrder(int z)
{
    if (m_localZ == z) return;
    m_localZ = z;
    toFront();
}

void Node::toFront()
{
    changed();
    if (!m_parent) return;
    auto& siblings = m_parent->m_children;
    const auto at = std::find(siblings.begin(), siblings.end(), this);
    std::rotate(at, at + 1, siblings.end());
    m_parent->m_unsorted = true;
}

void Node::setGlobalZOrder(float z)
{
    m_globalZ = z;
    changed();
}

// Place and look

void Node::moved()
{
    m_localDirty = m_worldDirty = true;
    changed();
}

void Node::setPosition(Vec2 position)
{
    if (m_position == position) return;
    m_position = position;
    moved();
}

void Node::setPositionZ(float z)
{
    m_positionZ = z;
    moved();
}

void Node::setAnchorPoint(Vec2 anchor)
{
    if (m_anchor == anchor) return;
    m_anchor = anchor;
    moved();
}

void Node::setIgnoreAnchorForPosition(bool ignore)
{
    m_ignoreAnchor = ignore;
    moved();
}

void Node::setContentSize(Size size)
{
    if (m_size == size) return;
    m_size = size;
    moved();
}

void Node::setScale(float x, float y)
{
    if (m_scale == Vec2{x, y}) return;
    m_scale = {x, y};
    moved();
}

void Node::setRotation(float degrees)
{
    if (m_rotation.z == degrees) return;
    m_rotation.z = degrees;
    moved();
}

void Node::setRotation3D(Vec3 degrees)
{
    m_rotation = degrees;
    moved();
}

void Node::setSkew(float xDegrees, float yDegrees)
{
    m_skew = {xDegrees, yDegrees};
    moved();
}

void Node::setAdditionalTransform(const Mat4* transform)
{
    m_additional = transform ? std::make_unique<Mat4>(*transform) : nullptr;
    moved();
}

void Node::setPlacement(const Placement& placement)
{
    m_placement = placement.any() ? std::make_unique<Placement>(placement) : nullptr;
}

const Placement& Node::getPlacement() const
{
    static const Placement s_none;
    return m_placement ? *m_placement : s_none;
}

void Node::setVisible(bool visible)
{
    if (m_visible == visible) return;
    m_visible = visible;
    changed();
}

bool Node::isShown() const
{
    for (const Node* node = this; node; node = node->m_parent)
        if (!node->m_visible) return false;
    return true;
}

void Node::setColor(Color color)
{
    if (m_color == color) return;
    m_color = color;
    refreshDisplayedColor();
}

void Node::setOpacity(uint8_t opacity)
{
    if (m_opacity == opacity) return;
    m_opacity = opacity;
    refreshDisplayedColor();
}

void Node::setCascadeColor(bool cascade)
{
    m_cascadeColor = cascade;
    for (const auto& child : m_children)
        child->refreshDisplayedColor();
}

void Node::setCascadeOpacity(bool cascade)
{
    m_cascadeOpacity = cascade;
    for (const auto& child : m_children)
        child->refreshDisplayedColor();
}

static Color cascading(const Node& from)
{
    Color color = from.getDisplayedColor();
    if (!from.isCascadingColor()) color.r = color.g = color.b = 255;
    if (!from.isCascadingOpacity()) color.a = 255;
    return color;
}

void Node::refreshDisplayedColor()
{
    updateDisplayedColor(m_parent ? cascading(*m_parent) : Color{});
    changed();
}

void Node::updateDisplayedColor(Color parent)
{
    const auto mixed = [](int a, int b) { return uint8_t(a * b / 255); };
    const Color before = m_displayed;
    m_displayed = {
        mixed(m_color.r, parent.r), mixed(m_color.g, parent.g), mixed(m_color.b, parent.b),
        mixed(m_opacity, parent.a)};
    if (m_displayed == before && !m_cascadeColor && !m_cascadeOpacity) return;
    for (const auto& child : m_children)
        child->updateDisplayedColor(cascading(*this));
}

void Node::setCameraMask(unsigned mask, bool children)
{
    m_cameraMask = static_cast<unsigned short>(mask);
    changed();
    if (children)
        for (const auto& child : m_children)
            child->setCameraMask(mask);
}

void Node::setProgramState(Ref<ProgramState> state)
{
    m_programState = std::move(state);
    changed();
}

// Coordinates

const Mat4& Node::getNodeToParent() const
{
    if (!m_localDirty) return m_nodeToParent;
    m_localDirty = false;
    const Vec2 anchor{m_anchor.x * m_size.w, m_anchor.y * m_size.h};
    const Vec2 place = m_ignoreAnchor ? m_position + anchor : m_position;
    Mat4& t = m_nodeToParent;
    if (m_rotation == Vec3{} && m_skew == Vec2{}) { // most nodes
        const float x = place.x - m_scale.x * anchor.x, y = place.y - m_scale.y * anchor.y;
        t = {{m_scale.x, 0, 0, 0, 0, m_scale.y, 0, 0, 0, 0, 1, 0, x, y, m_positionZ, 1}};
        if (m_additional) t = t * *m_additional;
        return t;
    }
    t = Mat4::rotationZ(-m_rotation.z);
    if (m_rotation.x != 0 || m_rotation.y != 0)
        t = t * Mat4::rotationY(m_rotation.y) * Mat4::rotationX(m_rotation.x);
    for (int row = 0; row < 3; ++row)
        t.m[row] *= m_scale.x, t.m[4 + row] *= m_scale.y;
    if (m_skew != Vec2{}) {
        const auto tangent = [](float degrees) {
            return std::tan(degrees * std::numbers::pi_v<float> / 180);
        };
        Mat4 skew;
        skew.m[4] = tangent(m_skew.x), skew.m[1] = tangent(m_skew.y);
        t = t * skew;
    }
    for (int row = 0; row < 3; ++row) // turns around the anchor
        t.m[12 + row] = -(t.m[row] * anchor.x + t.m[4 + row] * anchor.y);
    t.m[12] += place.x, t.m[13] += place.y, t.m[14] += m_positionZ;
    if (m_additional) t = t * *m_additional;
    return t;
}

Mat4 Node::getNodeToWorld() const
{
    Mat4 t = getNodeToParent();
    for (const Node* node = m_parent; node; node = node->m_parent)
        t = node->getNodeToParent() * t;
    return t;
}

Vec2 Node::toNodeSpace(Vec2 world) const
{
    return getNodeToWorld().inverted().transform(world);
}

Vec2 Node::toWorldSpace(Vec2 point) const
{
    return getNodeToWorld().transform(point);
}

Rect Node::getBoundingBox() const
{
    return transformed({0, 0, m_size.w, m_size.h}, getNodeToParent());
}

// Scene membership

void Node::enter()
{
    m_leavingForGood = false;
    m_running = true;
    onEnter();
    for (const auto& child : std::vector(m_children)) // one may take this node out again
        if (m_running && child->m_parent == this && !child->m_running) child->enter();
}

void Node::exit(Removal removal)
{
    m_running = false; // first: a handler that removes it once more, or adds to it, changes nothing here
    m_leavingForGood = removal == Removal::ForGood;
    for (const auto& child : std::vector(m_children))
        if (child->m_parent == this && child->m_running) child->exit(removal);
    onExit();
    if (const auto callback = m_onExit) callback();
}

void Node::onEnter() {}

void Node::onExit() {}

void Node::cleanUp()
{
    stopAllActions();
    unscheduleAll();
    for (const auto& child : std::vector(m_children))
        child->cleanUp();
}

// Actions and scheduled calls

Action* Node::runAction(Ref<Action> action)
{
    return ActionManager::singleton().run(*this, std::move(action));
}

void Node::stopAction(Action* action)
{
    ActionManager::singleton().stop(action);
}

void Node::stopActionByTag(int tag)
{
    if (Action* action = getActionByTag(tag)) stopAction(action);
}

void Node::stopAllActions()
{
    if (m_hasActions) ActionManager::singleton().stopAll(*this);
}

Action* Node::getActionByTag(int tag) const
{
    if (!m_hasActions) return nullptr;
    for (const auto& action : ActionManager::singleton().of(*this))
        if (action->getTag() == tag) return action.get();
    return nullptr;
}

size_t Node::getRunningActions() const
{
    return m_hasActions ? ActionManager::singleton().of(*this).size() : 0;
}

void Node::scheduleUpdate(int priority)
{
    Scheduler::singleton().scheduleUpdate(*this, priority);
}

void Node::unscheduleUpdate()
{
    if (m_hasCalls) Scheduler::singleton().unscheduleUpdate(this);
}

void Node::schedule(std::string key, std::function<void(float)> call, float interval)
{
    Scheduler::singleton().schedule(*this, std::move(key), {.interval = interval}, std::move(call));
}

void Node::scheduleOnce(std::string key, std::function<void(float)> call, float delay)
{
    Scheduler::singleton().schedule(*this, std::move(key), {.repeat = 0, .delay = delay}, std::move(call));
}

void Node::unschedule(const std::string& key)
{
    if (m_hasCalls) Scheduler::singleton().unschedule(this, key);
}

void Node::unscheduleAll()
{
    if (m_hasCalls) Scheduler::singleton().unscheduleAll(this);
}

// Cloning

Ref<Node> Node::clone() const
{
    auto copy = createCloneInstance();
    if (!copy) return {};
    copy->copyProperties(*this);
    copy->copyChildren(*this);
    return copy;
}

Ref<Node> Node::createCloneInstance() const
{
    return typeid(*this) == typeid(Node) ? make<Node>() : Ref<Node>(); // a class that did not override it
}

void Node::copyProperties(const Node& model)
{
    m_name = model.m_name;
    m_tag = model.m_tag;
    m_localZ = model.m_localZ;
    m_globalZ = model.m_globalZ;
    m_userObject = model.m_userObject;
    m_cameraMask = model.m_cameraMask;
    m_programState = model.m_programState;
    m_ignoreAnchor = model.m_ignoreAnchor;
    m_positionZ = model.m_positionZ;
    m_rotation = model.m_rotation;
    m_skew = model.m_skew;
    m_cascadeColor = model.m_cascadeColor;
    m_cascadeOpacity = model.m_cascadeOpacity;
    setAnchorPoint(model.m_anchor);
    setContentSize(model.m_size);
    setPosition(model.m_position);
    setScale(model.m_scale.x, model.m_scale.y);
    setAdditionalTransform(model.m_additional.get());
    setPlacement(model.getPlacement());
    setColor(model.m_color);
    setOpacity(model.m_opacity);
    setVisible(model.m_visible);
    moved();
}

void Node::copyChildren(const Node& model)
{
    for (const auto& child : model.getChildren())
        if (auto copy = child->clone()) addChild(copy);
}

// Drawing

void Node::visit(Renderer& renderer, const Mat4& parent, bool parentMoved)
{
    if (!m_visible) {
        m_worldDirty |= parentMoved;
        return;
    }
    const bool moves = std::exchange(m_worldDirty, false) || parentMoved;
    if (moves) m_nodeToWorld = parent * getNodeToParent();
    const bool drawn = m_cameraMask & renderer.getCameraMask();
    if (m_children.empty()) {
        if (drawn) draw(renderer, m_nodeToWorld);
        return;
    }
    sortChildren();
    size_t i = 0;
    for (; i < m_children.size() && m_children[i]->m_localZ < 0; ++i)
        m_children[i]->visit(renderer, m_nodeToWorld, moves);
    if (drawn) draw(renderer, m_nodeToWorld);
    for (; i < m_children.size(); ++i)
        m_children[i]->visit(renderer, m_nodeToWorld, moves);
}

void Node::drawAsPart(Renderer& renderer, const Mat4& ownerToWorld, Color ownerColor)
{
    if (!m_visible) return;
    updateDisplayedColor(ownerColor);
    draw(renderer, ownerToWorld * getNodeToParent());
}
