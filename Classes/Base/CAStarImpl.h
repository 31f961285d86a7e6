#pragma once
#include <list>
#include <map>

struct CAStarNode {
    CAStarNode* m_parent = nullptr;
    std::list<CAStarNode*> m_neighbours; // within one step
    int m_f = 0, m_g = 0, m_h = 0;       // score: cost so far and estimate of the rest
    int m_cost = 1;                      // of stepping here
    int m_state = 0;                     // 1 open, 2 closed; to be 0 before a search
};

// Finds a way through nodes that know their neighbours. Derived classes set other costs.
class CAStarImpl {
public:
    static constexpr int kImpossible = -1; // an estimate: nobody can step here
    virtual ~CAStarImpl() = default;
    virtual bool Search(CAStarNode* start, CAStarNode* goal); // false: no way, or nowhere to go
    virtual int Gn(const CAStarNode* from, const CAStarNode* to) { return from->m_g + to->m_cost; }
    virtual int Hn(const CAStarNode* /*node*/, const CAStarNode* /*from*/, const CAStarNode* /*goal*/)
    {
        return 0;
    }
    const std::list<CAStarNode*>& GetPath() const { return m_path; } // start and goal included
    void AddToOpen(CAStarNode* node);
    void AddToClose(CAStarNode* node) { node->m_state = 2; }
    bool IsInOpen(const CAStarNode* node) const { return node->m_state == 1; }
    bool IsInClose(const CAStarNode* node) const { return node->m_state == 2; }

private:
    void reach(CAStarNode* node, CAStarNode* from, int estimate);
    std::multimap<int, CAStarNode*> m_open; // by score; among equals the first to come
    std::list<CAStarNode*> m_path;
};
