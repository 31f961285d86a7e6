#pragma once
#include "Engine/Core/Object.h"
#include "Engine/Core/Single.h"

#include <memory>
#include <unordered_map>
#include <vector>

class Node;

// Something that a node does over time. It knows its target without owning it and runs once at a time; run a
// `clone` to use it again elsewhere.
class Action : public Object {
public:
    virtual void start(Node& target) { m_target = &target; } // at once, when a node runs it
    virtual void step(float seconds) = 0; // every frame from the next one on; the first with 0
    virtual bool isDone() const = 0;
    virtual void stop() { m_target = nullptr; }
    virtual Ref<Action> clone() const = 0;
    virtual Ref<Action> reverse() const { return {}; } // null: it has no reverse
    Node* getTarget() const { return m_target; }
    int getTag() const { return m_tag; }
    void setTag(int tag) { m_tag = tag; }
    // On the first frame after a pause a real-time action advances by the wall-clock gap.
    bool isRealTime() const { return m_realTime; }
    void setRealTime(bool realTime) { m_realTime = realTime; }

protected:
    void copyBase(const Action& from) { m_tag = from.m_tag, m_realTime = from.m_realTime; }

private:
    Node* m_target = nullptr;
    int m_tag = -1;
    bool m_realTime = false;
    bool m_stepped = false;
    unsigned m_update = 0; // the manager's last one that it needs no step in
    friend class ActionManager;
};

// An action with a duration; `update` gets the share of it that has passed and always ends with exactly 1.
class IntervalAction : public Action {
public:
    explicit IntervalAction(float seconds) : m_duration(seconds) {}
    void start(Node& target) override
    {
        Action::start(target);
        m_elapsed = 0;
    }
    void step(float seconds) override;
    bool isDone() const override { return m_elapsed >= m_duration; }
    virtual void update(float share) = 0;
    float getDuration() const { return m_duration; }
    float getElapsed() const { return m_elapsed; }

protected:
    float m_duration = 0;

private:
    float m_elapsed = 0;
};

// Steps the actions of all nodes, those of one node in the order in which they were started. Nodes outside the
// running scene and paused ones stand still.
class ActionManager final : public Single<ActionManager> {
public:
    Action* run(Node& target, Ref<Action> action);
    void stop(Action* action);
    void stopAll(Node& target);
    const std::vector<Ref<Action>>& of(const Node& target) const;
    void update(float seconds, float pauseGap, float timeScale = 1);
    void setCatchUpLimit(float seconds) { m_catchUpLimit = seconds; } // longer pauses are not caught up

private:
    struct Entry {
        Node* node = nullptr; // null: all stopped, the entry goes with the next update
        std::vector<Ref<Action>> actions;
    };
    std::vector<std::unique_ptr<Entry>> m_entries;
    std::unordered_map<const Node*, Entry*> m_byNode;
    float m_catchUpLimit = 1e9f;
    unsigned m_updates = 0;
};
