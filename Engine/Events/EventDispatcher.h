#pragma once
#include "Engine/Core/Object.h"
#include "Engine/Core/Signal.h"
#include "Engine/Core/Single.h"
#include "Engine/Events/Touch.h"

#include <any>
#include <map>
#include <string>
#include <vector>

class Node;

// Listeners hear in this order: fixed priorities below 0, lowest first; those of nodes, the topmost drawn node
// first; fixed priorities above 0. A node's listener goes with its node, sleeps while the node is not shown in the
// running scene, and hears nothing more of a touch that it claimed before it slept.
class Listener : public Object {
public:
    Node* getNode() const { return m_node; }
    int getPriority() const { return m_priority; }
    unsigned getNumber() const { return m_number; } // no other one has had it
    bool isEnabled() const { return m_enabled; }
    void setEnabled(bool enabled) { m_enabled = enabled; }

private:
    friend class EventDispatcher;
    Node* m_node = nullptr;
    int m_priority = 0;
    bool m_enabled = true, m_registered = false;
    inline static unsigned s_made = 0;
    const unsigned m_number = ++s_made;
};

// Hears touches one by one. The callbacks may be replaced while it is registered.
class TouchListener final : public Listener {
public:
    std::function<bool(Touch&)> began; // true claims the touch: only then come the others
    std::function<void(Touch&)> moved, ended, cancelled;
    std::function<void(Touch&)> lost; // instead of these, once: it fell asleep since it claimed the touch
    bool swallow = false;             // a claimed touch goes to no later listener
};

// Every listener hears every released key; none can stop it.
class KeyListener final : public Listener {
public:
    std::function<void(int key)> pressed, released; // SDL's key codes; kBackKey from any platform
};
constexpr int kBackKey = 27;

struct Acceleration {
    float x = 0, y = 0, z = 0;
    double time = 0;
};
class MotionListener final : public Listener {
public:
    std::function<void(const Acceleration&)> moved;
};

// The one dispatcher of the game: input from the view, and custom events known by name that may carry a value.
// Dispatch is synchronous. Listeners may come and go meanwhile: who came is not called by it, who went neither.
class EventDispatcher final : public Single<EventDispatcher> {
public:
    void add(Ref<Listener> listener, Node& node);
    void add(Ref<Listener> listener, int priority); // not 0, and until it is removed
    void remove(Listener* listener);
    void removeListenersOf(Node& node);
    std::vector<Listener*> getListenersOf(const Node& node) const;

    // Custom events
    [[nodiscard]] Connection connect(
        const std::string& event, std::function<void(const std::any&)> function, int priority = 0);
    void dispatch(const std::string& event, const std::any& value = {});
    void removeByName(const std::string& event); // every owner's

    // Input, from the view or a test
    void touchBegan(Touch& touch);
    void touchMoved(Touch& touch);
    void touchEnded(Touch& touch);
    void touchCancelled(Touch& touch);
    void keyPressed(int key);
    void keyReleased(int key);
    void deviceMoved(const Acceleration& acceleration);

private:
    struct Custom {
        std::function<void(const std::any&)> function;
        int priority = 0;
        bool connected = true;
    };
    using Customs = std::vector<std::shared_ptr<Custom>>;
    void add(Ref<Listener>&& listener, Node* node, int priority);
    template <class L>
    std::vector<Ref<L>> awake() const; // in the order of hearing
    template <class Tell>
    void tellClaimers(Touch& touch, bool last, Tell tell);

    struct Claim {
        int touch = 0; // its id
        Ref<TouchListener> listener;
        bool operator==(const Claim&) const = default;
    };
    std::vector<Ref<Listener>> m_listeners; // in the order of registration
    std::vector<Claim> m_claims;
    std::map<std::string, std::shared_ptr<Customs>> m_customs;
};
