/*
 * Builds map figures from a layout file and puts soldiers into its named anchors. The base class
 * looks after the soldiers, with a body and perhaps a shadow for each part, and finds anchors
 * through getNodeByName. The derived class owns the layout's root, its timeline and the table of
 * names. That table holds plain pointers into the root's tree, so it has to be filled anew
 * whenever the root changes, and before setId is called.
 */
#include "Render/CModel.h"

#include "Base/LookUp.h"
#include "Engine/Layout/LayoutLoader.h"

#include <algorithm>

static constexpr char kIdle[] = "autoplay_autoplay"; // the layout's animation that goes on by itself

Ref<CModel> CModel::create(
    Node* parent, const std::string& file, int id, const std::string& face, float angle, FrameEvent event)
{
    // Looks at the last ending only and minds the case: "a.csb.bak" and "a.CSB" are both refused.
    // The test for npos comes first because substr would throw on it.
    const size_t dot = file.rfind('.');
    if (dot == file.npos || file.substr(dot) != ".csb") return {};
    return createArr(parent, file, {id}, face, angle, std::move(event));
}

Ref<CModel> CModel::createArr(
    Node* parent, const std::string& file, const std::vector<int>& ids, const std::string& face, float angle,
    FrameEvent event)
{
    auto model = make<CModelCSB>();
    // The layout has to come first: the listener is set on its timeline and setId needs its
    // anchors. Direction and face follow setId, as they reach only soldiers that exist.
    model->initFromFile(file);
    if (event) model->setFrameEventListener(std::move(event));
    if (parent) parent->addChild(model);
    model->setId(ids);
    model->setDirection(angle);
    model->changeFace(face);
    return model;
}

// Parts

void CModel::setId(const std::vector<int>& ids)
{
    const auto remove = [](Ref<CSoldier>& soldier) {
        if (soldier) soldier->removeFromParent();
        soldier = {};
    };
    m_ids = ids;
    // Runs to the larger of both sizes so that surplus parts are emptied too. Going from three ids
    // to one, parts 1 and 2 count as id 0 and their soldiers leave the layout; resize alone would
    // drop the references but leave them hanging on their anchors.
    for (size_t i = 0; i < std::max(m_parts.size(), ids.size()); ++i) {
        if (i == m_parts.size()) m_parts.emplace_back();
        auto& [body, shadow] = m_parts[i];
        const int id = i < ids.size() ? ids[i] : 0;
        if (id <= 0) {
            remove(body);
            remove(shadow);
        } else if (body) {
            body->setId(id);
            if (shadow) shadow->setId(id);
        } else {
            // The first part's anchors have no number: "new_body", then "new_body1", "new_body2".
            const std::string number = i ? std::to_string(i) : "";
            addSoldier(body, "new_body" + number, id);
            addSoldier(shadow, "new_shadow" + number, id + 1); // drawn as a kind of its own
        }
    }
    m_parts.resize(ids.size());
}

void CModel::addSoldier(Ref<CSoldier>& soldier, const std::string& anchor, int type) const
{
    // Happens when the layout has an anchor for the shadow but none for the body, so setId comes
    // this way again.
    if (soldier) return soldier->setId(type); // a shadow without a body
    Node* holder = getNodeByName(anchor);
    if (!holder) return;
    soldier = make<CSoldier>(type);
    holder->addChild(soldier);
}

CSoldier* CModel::getScoldierModel() const
{
    return m_parts.empty() ? nullptr : m_parts[0].body.get();
}

bool CModel::isEagle() const
{
    // A shadow exists only if the layout has an anchor for it, so the layout decides this, not the
    // soldier's type.
    return std::ranges::any_of(m_parts, [](const Part& part) { return bool(part.shadow); });
}

void CModel::setDirection(float radians)
{
    for (const auto& [body, shadow] : m_parts) {
        if (body) body->setAngle(radians);
        if (body && shadow) shadow->setAngle(radians);
    }
}

void CModel::_changeFace(const std::string& animation, float angle, int repeat, std::function<void()> atEnd)
{
    m_atEnd = std::move(atEnd);
    for (const auto& [body, shadow] : m_parts) {
        if (!body) continue;
        // Only bodies get the callback, so a part with a shadow does not report its end twice.
        body->setAnimationName(animation, repeat, m_atEnd);
        if (shadow) shadow->setAnimationName(animation);
        // Any negative angle leaves the direction alone, not just kKeepsAngle; use setDirection to
        // turn by -0.5.
        if (angle < 0) continue;
        body->setAngle(angle);
        if (shadow) shadow->setAngle(angle);
    }
}

// The layout

CModelCSB::~CModelCSB()
{
    // The timeline runs as an action of the root, which can outlive the model if someone else
    // holds a reference to it.
    if (m_root) m_root->stopAllActions();
}

void CModelCSB::initFromFile(const std::string& file)
{
    if (m_root) m_root->removeFromParent();
    m_nodes.clear();
    m_file = file;
    LayoutCallbacks callbacks;
    callbacks.node = [this](Node& node) {
        if (!node.getName().empty()) m_nodes[node.getName()] = &node;
    };
    callbacks.nested = [](const std::string&, Timeline& timeline) {
        timeline.play(kIdle, Timeline::Loop::Forever);
    };
    m_root = loadLayout(file, callbacks);
    if (!m_root) {
        // A Widget, so that setClickEvent works without a layout too. The anchor is made by hand,
        // so index has to enter its name.
        m_root = make<Widget>();
        auto anchor = make<Node>();
        anchor->setName("new_body");
        m_root->addChild(anchor);
        index(*m_root);
    }
    startTimeline();
    addChild(m_root);
}

void CModelCSB::startTimeline()
{
    m_timeline = loadTimeline(m_file);
    // Without an idle animation the timeline is kept but not run; PlayAnimation attaches it on
    // first use.
    if (m_timeline && m_timeline->play(kIdle, Timeline::Loop::Forever)) m_root->runAction(m_timeline);
}

Node* CModelCSB::getNodeByName(const std::string& name) const
{
    Node* const* node = lookUp(m_nodes, name);
    return node ? *node : nullptr;
}

bool CModelCSB::PlayAnimation(const std::string& name, Timeline::Loop loop, std::function<void()> atEnd)
{
    if (name.empty()) return false;
    m_actionName = name;
    if (!m_root || !m_timeline) return false;
    if (!m_timeline->getTarget()) m_root->runAction(m_timeline);
    // Passing null for loops also clears the callback of an earlier animation, which would
    // otherwise fire at the end of the loop.
    m_timeline->setLastFrameCallback(loop == Timeline::Loop::Once ? std::move(atEnd) : nullptr);
    m_timeline->play(name, loop);
    // Undoes an earlier setTimeSpeed, so set the speed after starting the animation.
    m_timeline->setSpeed(1);
    return true;
}

void CModelCSB::setClickEvent(ClickFunction function)
{
    auto* root = dynamic_cast<Widget*>(m_root.get());
    if (!root) return;
    // Has to read the function before the next line moves it away; an empty one turns touch off.
    root->setTouchEnabled(bool(function));
    root->setClickFunction(std::move(function));
}

void CModelCSB::setTimeSpeed(float speed)
{
    if (m_timeline) m_timeline->setSpeed(speed);
}

void CModelCSB::setFrameEventListener(FrameEvent event)
{
    // Belongs to the present timeline only: after initFromFile, and on a copy, the listener must
    // be set again.
    if (m_timeline) m_timeline->setEventCallback(std::move(event));
}

// Copies

Ref<Node> CModelCSB::createCloneInstance() const
{
    return cloneInstance(*this);
}

void CModelCSB::index(Node& node)
{
    if (!node.getName().empty()) m_nodes[node.getName()] = &node;
    for (const auto& child : node.getChildren())
        index(*child);
}

void CModelCSB::copyProperties(const Node& model)
{
    CModel::copyProperties(model);
    const auto& from = static_cast<const CModelCSB&>(model);
    m_file = from.m_file;
    m_root = from.m_root ? from.m_root->clone() : Ref<Node>(); // soldiers are no part of a copy
    if (!m_root) return;
    // Must precede setId, which finds the anchors by name and makes new soldiers for the copy.
    index(*m_root);
    startTimeline();
    addChild(m_root);
    setId(from.getIds());
}
