#pragma once
#include "Engine/Scene/Node.h"

// A node that belongs to another without being its child, such as the title of a button. The owner draws it, with
// `drawAsPart`, and is seen to change with it.
template <class T>
class Part {
public:
    explicit Part(const Node& owner, Ref<T> node = make<T>()) : m_owner(owner) { *this = std::move(node); }
    Part(const Part&) = delete;
    ~Part() { *this = Ref<T>(); } // somebody may still hold the node
    Part& operator=(Ref<T> node)
    {
        if (m_node) m_node->setShownBy(nullptr);
        m_node = std::move(node);
        if (m_node) m_node->setShownBy(&m_owner);
        return *this;
    }
    T* get() const { return m_node.get(); }
    T* operator->() const { return m_node.get(); }
    T& operator*() const { return *m_node; }
    explicit operator bool() const { return bool(m_node); }

private:
    const Node& m_owner;
    Ref<T> m_node;
};
