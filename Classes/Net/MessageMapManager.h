#pragma once
#include <algorithm>
#include <map>
#include <vector>

// Answers true when it has dealt with the event: then nobody after it hears of it.
class MessageObserverBase {
public:
    virtual ~MessageObserverBase() = default;
    virtual bool onSystemEvent(unsigned /*type*/, unsigned /*value1*/, unsigned /*value2*/) { return false; }
};

// Who watches which type of message.
class MessageMapManager {
public:
    using Observers = std::vector<MessageObserverBase*>;
    void regMap(unsigned type, MessageObserverBase* observer)
    {
        if (!checkObserver(type, observer)) m_observers[type].push_back(observer);
    }
    void delMap(unsigned type, MessageObserverBase* observer) { std::erase(m_observers[type], observer); }
    void delMap(MessageObserverBase* observer)
    {
        for (auto& [type, observers] : m_observers)
            std::erase(observers, observer);
    }
    const Observers& getObservers(unsigned type) { return m_observers[type]; }
    bool checkObserver(unsigned type, MessageObserverBase* observer)
    {
        return std::ranges::count(m_observers[type], observer);
    }
    bool checkMessageType(unsigned type) { return !m_observers[type].empty(); }
    void clear(unsigned type) { m_observers.erase(type); }
    void clear() { m_observers.clear(); }

private:
    std::map<unsigned, Observers> m_observers;
};
