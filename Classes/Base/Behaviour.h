#pragma once
#include <algorithm>
#include <array>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

// Behaviour trees. A tree is a constant that the compiler checks and lays flat; all agents share it. An agent takes one
// step at a time and remembers which parts are running, so a step neither allocates nor looks anything up.
//
//     constexpr Value<&Dog::m_mood> mood;
//     constexpr auto kDog = forever(firstOf(
//         when(mood == Mood::Hungry, sequence(&Dog::eat, mood = Mood::Content)),
//         when(mood == Mood::Content, &Dog::sleep)));
//
// Leaves are methods without arguments: `void` ones succeed, others answer a Status.
namespace behaviour {

enum class Status : uint8_t { None, Success, Failure, Running };
enum class Kind : uint8_t { Act, Ask, Value, Sequence, FirstOf, Forever };

template <class Agent>
struct Node {
    constexpr Node(Kind which = Kind::Act) : kind(which), act(nullptr) {}
    constexpr Node(void (Agent::*method)()) : kind(Kind::Act), act(method) {}
    constexpr Node(Status (Agent::*method)()) : kind(Kind::Ask), ask(method) {}
    constexpr Node(bool (*function)(Agent&, int32_t), int32_t with)
        : kind(Kind::Value),
          constant(with),
          value(function)
    {
    }
    Kind kind;
    uint16_t size = 1;    // with all that is below it, which follows it
    int32_t constant = 0; // its bits
    union {
        void (Agent::*act)();
        Status (Agent::*ask)();
        bool (*value)(Agent&, int32_t constant); // compares or sets
    };
};

template <class Agent, size_t N>
struct Tree {
    std::array<Node<Agent>, N> nodes;
};

// Writing trees

template <class Agent>
constexpr Tree<Agent, 1> tree(void (Agent::*method)())
{
    return {{method}};
}
template <class Agent>
constexpr Tree<Agent, 1> tree(Status (Agent::*method)())
{
    return {{method}};
}
template <class Agent, size_t N>
constexpr const Tree<Agent, N>& tree(const Tree<Agent, N>& whole)
{
    return whole;
}

template <class Agent, size_t... N>
constexpr auto row(const Tree<Agent, N>&... parts)
{
    Tree<Agent, (N + ...)> all;
    size_t at = 0;
    const auto add = [&](const auto& part) {
        for (const auto& node : part.nodes)
            all.nodes[at++] = node;
    };
    (add(parts), ...);
    return all;
}
template <class Agent, size_t... N>
constexpr auto join(Kind kind, const Tree<Agent, N>&... parts)
{
    auto whole = row(Tree<Agent, 1>{{kind}}, parts...);
    whole.nodes[0].size = uint16_t(whole.nodes.size());
    return whole;
}

// One after the other. The first that fails ends it; one that runs is gone on with in the next step.
template <class... Parts>
constexpr auto sequence(const Parts&... parts)
{
    return join(Kind::Sequence, tree(parts)...);
}

// A branch of `firstOf`.
template <class Agent, size_t N>
struct Branch {
    Tree<Agent, N> conditionAndAction;
};
template <class Agent, size_t N>
constexpr Branch<Agent, N> branch(const Tree<Agent, N>& conditionAndAction)
{
    return {conditionAndAction};
}
template <class Condition, class Action>
constexpr auto when(const Condition& condition, const Action& action)
{
    return branch(row(tree(condition), tree(action)));
}

// In every step, the first branch whose condition succeeds. One that ran and is no longer the first is broken off; one
// that fails leaves the step to those after it.
template <class Agent, size_t... N>
constexpr auto firstOf(const Branch<Agent, N>&... branches)
{
    return join(Kind::FirstOf, branches.conditionAndAction...);
}

// Never ends: what has ended begins anew in the next step.
template <class Part>
constexpr auto forever(const Part& part)
{
    return join(Kind::Forever, tree(part));
}

// A member of the agent, to compare and to set.
template <auto Member>
struct Value;
template <class Agent, class T, T Agent::*Member>
struct Value<Member> {
    constexpr auto operator==(T with) const
    {
        return leaf(with, [](T& own, T value) { return own == value; });
    }
    constexpr auto operator!=(T with) const
    {
        return leaf(with, [](T& own, T value) { return own != value; });
    }
    constexpr auto operator<(T with) const
    {
        return leaf(with, [](T& own, T value) { return own < value; });
    }
    constexpr auto operator=(T to) const
    {
        return leaf(to, [](T& own, T value) { return own = value, true; });
    }

private:
    template <class F>
    static constexpr Tree<Agent, 1> leaf(T constant, F)
    {
        const auto call = [](Agent& agent, int32_t bits) {
            return F{}(agent.*Member, std::bit_cast<T>(bits));
        };
        return {{Node<Agent>(call, std::bit_cast<int32_t>(constant))}};
    }
};

// An agent's place in its tree. A tree that has ended begins anew in the next step.
template <class Agent>
class Progress {
public:
    template <size_t N>
    explicit Progress(const Tree<Agent, N>& tree) : m_nodes(tree.nodes.data()),
                                                    m_running(N)
    {
    }
    template <size_t N>
    explicit Progress(const Tree<Agent, N>&&) = delete; // it would be gone
    Status step(Agent& agent) { return step(agent, 0); }

private:
    Status step(Agent& agent, size_t at)
    {
        const Node<Agent>& node = m_nodes[at];
        if (node.kind == Kind::Value) // most are
            return node.value(agent, node.constant) ? Status::Success : Status::Failure;
        switch (node.kind) {
        case Kind::Value: break;
        case Kind::Act: (agent.*node.act)(); return Status::Success;
        case Kind::Ask: return (agent.*node.ask)();
        case Kind::Sequence: return sequence(agent, at);
        case Kind::FirstOf: return firstOf(agent, at);
        case Kind::Forever: step(agent, at + 1);
        }
        return Status::Running;
    }
    Status sequence(Agent& agent, size_t at)
    {
        const size_t end = behind(at);
        Status status = Status::Success;
        for (size_t part = m_running[at] ? m_running[at] : at + 1; part < end && status == Status::Success;
             part = behind(part)) {
            status = step(agent, part);
            m_running[at] = status == Status::Running ? uint16_t(part) : 0;
        }
        return status;
    }
    Status firstOf(Agent& agent, size_t at)
    {
        const size_t end = behind(at);
        for (size_t condition = at + 1, action; condition < end; condition = behind(action)) {
            action = behind(condition);
            if (step(agent, condition) != Status::Success) continue;
            if (m_running[at] && m_running[at] != action) breakOff(at);
            const Status status = step(agent, action);
            m_running[at] = status == Status::Running ? uint16_t(action) : 0;
            if (status == Status::Success || status == Status::Running) return status;
        }
        if (m_running[at]) breakOff(at);
        return Status::Failure;
    }
    void breakOff(size_t at) // the part that runs
    {
        const size_t part = std::exchange(m_running[at], uint16_t(0));
        std::fill(&m_running[part], &m_running[part] + m_nodes[part].size, uint16_t(0));
    }
    size_t behind(size_t at) const { return at + m_nodes[at].size; }

    const Node<Agent>* m_nodes;
    std::vector<uint16_t> m_running; // for each node the part below it that goes on, 0: none
};

} // namespace behaviour
