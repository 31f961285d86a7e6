#pragma once
#include <map>
#include <string>
#include <tuple>
#include <vector>

// What several buffs come to: one line for each kind of effect, in the order that a table gives them.
class EffectSum {
public:
    void add(int buff);
    void add(const EffectSum& other);
    template <class Buffs>
    void addAll(const Buffs& buffs)
    {
        for (const int buff : buffs)
            add(buff);
    }
    struct Line {
        std::string name, value; // "March speed", "+5 %"
        int change = 0;          // against another sum: above 0 is better
        int type = 0;            // of the effect
    };
    std::vector<Line> lines() const { return compare({}); } // each is a gain or a loss
    std::vector<Line> values() const;                       // none is: a thing that one has
    // These values, and how they differ from the others.
    std::vector<Line> compare(const EffectSum& worn) const;
    std::vector<Line> difference(const EffectSum& worn) const; // what is won and lost: "-10 %"
    std::vector<Line> changes(const EffectSum& worn) const; // only these; when there are none, these values

private:
    struct Kind {
        int type, target, range, isPercent;
        std::vector<std::pair<int, int>> limit; // to a kind of troops
        bool operator<(const Kind& other) const
        {
            return std::tie(type, target, range, isPercent, limit) <
                std::tie(other.type, other.target, other.range, other.isPercent, other.limit);
        }
    };
    struct Total {
        std::string nameTid;
        int order = 0, value = 0;
    };
    std::map<Kind, Total> m_totals;
};
