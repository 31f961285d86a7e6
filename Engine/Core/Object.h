#pragma once
#include <cstddef>
#include <functional>
#include <utility>

// Base of everything that is held by counted references: nodes, actions, textures. Main thread only.
class Object {
public:
    Object() { ++s_living; }
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object() { --s_living; }
    static size_t countLiving() { return s_living; }
    void retain() { ++m_refs; }
    void release()
    {
        if (--m_refs == 0) delete this;
    }
    int getRefs() const { return m_refs; }

private:
    static inline size_t s_living = 0;
    int m_refs = 1; // its maker's, so that a constructor may hand out references to itself
};

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* p) : m_p(p)
    {
        if (m_p) m_p->retain();
    }
    Ref(const Ref& other) : Ref(other.m_p) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(other.get()) {}
    Ref(Ref&& other) noexcept : m_p(std::exchange(other.m_p, nullptr)) {}
    Ref& operator=(Ref other) noexcept
    {
        std::swap(m_p, other.m_p);
        return *this;
    }
    ~Ref()
    {
        if (m_p) m_p->release();
    }
    static Ref adopt(T* made) // takes over the reference that the object was born with
    {
        Ref ref;
        ref.m_p = made;
        return ref;
    }
    T* get() const { return m_p; }
    T* operator->() const { return m_p; }
    T& operator*() const { return *m_p; }
    explicit operator bool() const { return m_p; }
    bool operator==(const Ref& other) const { return m_p == other.m_p; }
    bool operator==(const T* other) const { return m_p == other; }

private:
    T* m_p = nullptr;
};

// make<Sprite>("icons/chest.png")
template <class T, class... A>
[[nodiscard]] Ref<T> make(A&&... arguments)
{
    return Ref<T>::adopt(new T(std::forward<A>(arguments)...));
}

// Objects that must outlive the frame's callbacks although nobody holds them any more: a node taken out of the
// tree by its own handler, a replaced action. The director drains the pool once, at the end of each frame.
class ReleasePool {
public:
    static void keep(Ref<Object> object);
    static void drain();
};
