#pragma once
#include "Engine/Scene/Action.h"
#include "Engine/Scene/Node.h"

#include <set>

// A layout with numbered places ("p_0", "p_1" ...), each of which may hold a team of its own.
class CModelTeam final : public Node {
public:
    static Ref<CModelTeam> create(const std::string& file);        // null: there is none
    CModelTeam* addSubTeam(size_t index, const std::string& file); // null: it has no such place
    size_t getPlaces() const { return m_places.size(); }

private:
    struct Place {
        Node* node = nullptr;
        CModelTeam* team = nullptr; // its child
    };
    std::vector<Place> m_places;
};

// Runs actions of models at a speed of their own; 0 stops them.
class CActionManagerForModel final : public Single<CActionManagerForModel> {
public:
    Action* run(Node& target, Ref<Action> action) const;
    void setSpeedRatio(float ratio) { m_ratio = ratio < 0.001f ? 0 : ratio; }
    float getSpeedRatio() const { return m_ratio; }

private:
    float m_ratio = 1;
};

// Keeps its size whatever the scale of the nodes above it. With a virtual parent only that one's scale counts, times a
// factor.
class CIgnoreScaleNode final : public Node {
public:
    static inline std::set<CIgnoreScaleNode*> g_allIgnoreScaleNodes;
    CIgnoreScaleNode() { g_allIgnoreScaleNodes.insert(this); }
    ~CIgnoreScaleNode() override { g_allIgnoreScaleNodes.erase(this); }
    void setVirtualParentNode(const Node* parent, float factor = 1); // it must live as long
    void visit(Renderer& renderer, const Mat4& parent, bool parentMoved) override;

private:
    const Node* m_virtualParent = nullptr;
    float m_factor = 1;
};
