/*
 * Loads a layout as a team, hangs further teams on its numbered places, runs actions at a shared
 * speed and draws nodes free of the scale above them. The places are gathered while the layout
 * loads and afterwards looked up by index. Actions run inside a wrapper that asks the singleton
 * for its ratio at each step, so a new ratio also reaches those already running.
 */
#include "Render/CModelTeam.h"

#include "Base/SSString.h"
#include "Engine/Layout/LayoutLoader.h"

#include <cmath>

static constexpr char kPlace[] = "p_";
static constexpr int kMostPlaces = 1000;

Ref<CModelTeam> CModelTeam::create(const std::string& file)
{
    auto team = make<CModelTeam>();
    LayoutCallbacks callbacks;
    callbacks.node = [&places = team->m_places](Node& node) {
        if (node.getName().rfind(kPlace, 0) != 0) return;
        const int index = SSString::toInteger(node.getName().substr(2));
        if (index < 0 || index >= kMostPlaces) return;
        // A gap in the numbers leaves a place without a node: "p_0" and "p_3" alone give four
        // places, and addSubTeam refuses 1 and 2.
        if (size_t(index) >= places.size()) places.resize(size_t(index) + 1);
        places[size_t(index)].node = &node;
    };
    auto root = loadLayout(file, callbacks);
    if (!root) return {};
    team->addChild(root);
    return team;
}

CModelTeam* CModelTeam::addSubTeam(size_t index, const std::string& file)
{
    if (index >= m_places.size() || !m_places[index].node) return nullptr;
    // Loaded before the former team goes, so a file that fails leaves that one where it is.
    auto team = create(file);
    if (!team) return nullptr;
    auto& [node, former] = m_places[index];
    if (former) former->removeFromParent();
    former = team.get();
    node->addChild(team);
    return former;
}

namespace {

class Speeded final : public Action {
public:
    explicit Speeded(Ref<Action> action) : m_action(std::move(action)) { setTag(m_action->getTag()); }
    void start(Node& target) override
    {
        Action::start(target);
        m_action->start(target);
    }
    void step(float seconds) override
    {
        const float ratio = CActionManagerForModel::singleton().getSpeedRatio();
        // At ratio 2 a step of 0.02 s counts as 0.04 s; at 0 the inner action gets no step at all.
        if (ratio > 0) m_action->step(seconds * ratio);
    }
    bool isDone() const override { return m_action->isDone(); }
    void stop() override
    {
        m_action->stop();
        Action::stop();
    }
    Ref<Action> clone() const override { return make<Speeded>(m_action->clone()); }

private:
    Ref<Action> m_action;
};

} // namespace

Action* CActionManagerForModel::run(Node& target, Ref<Action> action) const
{
    return action ? target.runAction(make<Speeded>(std::move(action))) : nullptr;
}

void CIgnoreScaleNode::setVirtualParentNode(const Node* parent, float factor)
{
    if (m_virtualParent == parent && m_factor == factor) return;
    m_virtualParent = parent;
    m_factor = factor;
    changed();
}

void CIgnoreScaleNode::visit(Renderer& renderer, const Mat4& parent, bool)
{
    const Mat4 scaled = m_virtualParent ? m_virtualParent->getNodeToWorld() : parent;
    const auto inverse = [this](float x, float y) {
        const float scale = std::hypot(x, y);
        // With factor 1 and a scale of 2 above, this gives 0.5; a scale near zero gives 0 instead
        // of a huge quotient.
        return scale > 0.0001f ? m_factor / scale : 0;
    };
    // Around its own place, which the nodes above move as ever.
    const Mat4 own = getNodeToParent();
    const Mat4 toPlace = Mat4::translation(own[12], own[13]), back = Mat4::translation(-own[12], -own[13]);
    const Mat4 unscale = Mat4::scale(inverse(scaled[0], scaled[1]), inverse(scaled[4], scaled[5]));
    // Passed as moved, since the virtual parent can change this matrix while the real parent
    // stands still.
    Node::visit(renderer, parent * toPlace * unscale * back, true);
}
