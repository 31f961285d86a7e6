/*
 * Keeps a list of plates, each with the model it belongs to and the point it stood at, and moves
 * them to where that point lies on the screen.
 */
#include "UI/Map/NodeTreeOrderDrawer.h"

#include "UI/Map/MapGround.h"

#include <algorithm>
#include <cmath>

void NodeTreeOrderDrawer::hook(Node& model, Ref<Node> plate)
{
    // Read before the plate changes its parent, as it is the point on the model to follow.
    const Vec2 at = plate->getPosition();
    plate->removeFromParent(Removal::Moved);
    addChild(plate);
    m_hooks.push_back({&model, std::move(plate), at});
    place(m_hooks.back());
}

void NodeTreeOrderDrawer::unhook(const Node& model)
{
    // The hook has a bare pointer to the model, so it must go before the model does.
    std::erase_if(m_hooks, [&](const Hook& hook) {
        if (hook.model != &model) return false;
        hook.plate->removeFromParent();
        return true;
    });
}

void NodeTreeOrderDrawer::drop(Node& plate)
{
    // Taken out of the layer first: the hook may hold the last reference, and plate may not be
    // used after it is erased.
    plate.removeFromParent();
    std::erase_if(m_hooks, [&](const Hook& hook) { return hook.plate.get() == &plate; });
}

void NodeTreeOrderDrawer::place(Hook& hook) const
{
    const bool isSeen = hook.model->isVisible();
    // Touched only when the model's visibility changes, so a plate that the model itself has
    // hidden stays hidden while the map moves.
    if (std::exchange(hook.isSeen, isSeen) != isSeen) hook.plate->setVisible(isSeen);
    if (!isSeen) return;
    const Vec2 at = MapGround::singleton().toScreen(*hook.model, hook.at);
    hook.plate->setPosition({std::round(at.x), std::round(at.y)}); // whole units: text stays sharp
}

void NodeTreeOrderDrawer::follow()
{
    for (Hook& hook : m_hooks)
        place(hook);
}

void NodeTreeOrderDrawer::follow(const Node& model)
{
    for (Hook& hook : m_hooks)
        if (hook.model == &model) place(hook);
}
