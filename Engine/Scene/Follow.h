#pragma once
#include "Engine/Core/Geometry.h"
#include "Engine/Scene/Action.h"

// Keeps a followed node in the middle of the view by moving its target, which holds them both: a map, say. With a
// boundary the view never leaves it. A game class may follow differently.
class Follow : public Action {
public:
    explicit Follow(Ref<Node> followed, Rect boundary = {});
    void step(float seconds) override;
    bool isDone() const override;
    Ref<Action> clone() const override;

protected:
    Ref<Node> m_followed;
    Rect m_boundary;
};
