#pragma once
#include "Engine/Layout/Timeline.h"
#include "UI/Foundation/Layouts/Placeholder.h"

#include <string_view>
#include <unordered_map>

// One loaded layout: its controls by name and its animations by key. The last control of a name is found. Whoever adds
// the root to the scene may rely on it living as long as the reader.
class SimpleCSReader {
public:
    SimpleCSReader() = default;
    SimpleCSReader(const SimpleCSReader&) = delete;
    ~SimpleCSReader() { Clear(); }

    enum class Missing { GivesNull, IsEmptyScreen, IsEmptyCell };                // when placeholders are on
    Node* Read(const std::string& file, Missing missing = Missing::IsEmptyCell); // null: it can't be read
    Node* ReadCopy(const SimpleCSReader& from, const Node* model); // another layout or a panel of it, copied
    void Clear();
    const std::string& file() const { return m_file; }
    Node* FindRoot() const { return m_root.get(); }

    Node* FindController(std::string_view name) const; // what the layout has; never creates
    Widget* FindWidget(std::string_view name) const { return dynamic_cast<Widget*>(FindController(name)); }
    template <class T>
    T* find(Name<T> name) // a placeholder makes it
    {
        Node* node = FindController(name.value);
        if (!node) node = createMissing(name.value, name.create);
        if (!node) return nullptr;
        addPressSound(*node);
        T* typed = dynamic_cast<T*>(node);
        if (!typed) reportKind(name.value, *node);
        return typed;
    }
    static void addPressSound(Node& node);  // to a button without a sound; `find` does it
    void reserve(Node* control, Size size); // of a placeholder; a designed control keeps its size
    void addCtrl(Node* control);
    void initFrom(Node* control);     // and all below it
    void forget(const Node* control); // the name is free again

    // Animations are named by a key, or by "key_suffix": a suffix that is the key itself loops, one that is another key
    // goes on with that. "autoplay" plays by itself.
    bool IsAnimationInfoExists(const std::string& key) const { return m_animations.count(key); }
    bool isLoop(const std::string& key) const; // played from this key, it never ends
    void PlayAnimation(const std::string& key, std::function<void()> atLastFrame = {}, float speed = 1);
    Timeline* getTimeline(); // ready to play; null without animations

private:
    Node* createMissing(const char* name, Ref<Node> (*create)(std::string_view));
    void reportKind(const char* name, const Node& node) const;
    void takeTimeline(Ref<Timeline> timeline);
    std::string m_file;
    Ref<Node> m_root;
    Ref<Timeline> m_timeline;
    std::unordered_map<std::string, Ref<Node>> m_index;        // held: a screen may have taken a control out
    std::unordered_map<std::string, std::string> m_animations; // the suffix by the key
};
