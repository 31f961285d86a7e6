#include "Engine/Scene/Node.h"

#include "Engine/App/Scheduler.h"
#include "Engine/Events/EventDispatcher.h"
#include "Engine/Render/ProgramState.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Scene/Action.h"

#include <algorithm>
#include <cassert>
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
    if (!m_running) return;
    added.enter();
    added.changed();
}

void Node::removeFromParent(Removal removal)
{
    if (!m_parent) return;
    const Ref<Node> alive(this);
    ReleasePool::keep(alive); // its own handler may be running
    changed();
    if (m_running) exit(removal);
    if (removal == Removal::ForGood) cleanUp();
    if (!m_parent) return; // its exit callback took it out
    Node& parent = *m_parent;
    parent.m_children.erase(std::find(parent.m_children.begin(), parent.m_children.end(), this));
    m_parent = nullptr;
    moved();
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
    setMirrored(model.m_mirrored);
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

void Node::changed() const
{
    if (s_changed) return;
    if (m_shower) return m_shower->changed();
    if (!m_visible || !m_running) return;
    if (m_parent)
        m_parent->changed();
    else
        s_changed = true;
}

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
