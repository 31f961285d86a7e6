#pragma once
#include "Engine/Core/Single.h"

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

// A question that a feature answers. As long as none does, the answer is none, no or 0.
template <class Signature>
class Answer;
template <class R, class... A>
class Answer<R(A...)> {
public:
    template <class F>
    Answer& operator=(F answer)
    {
        m_answer = std::move(answer);
        return *this;
    }
    R operator()(A... values) const { return m_answer ? m_answer(values...) : R(); }

private:
    std::function<R(A...)> m_answer;
};

// What the widgets and rules of items ask the features that lie above them. Each puts in its answers with its openers:
//   static const Opener s_souls([](ScreenOpeners&) { ItemAnswers::singleton().soulCount = [] { ... }; });
struct ItemAnswers final : Single<ItemAnswers> {
    // Heroes
    struct SSoul {
        int itemId = 0, level = 0;
        int64_t exp = 0;
        bool isUsed = false;
    };
    Answer<std::optional<SSoul>(int soul)> findSoul;
    Answer<int()> soulCount;           // of all kinds
    Answer<int(int soul)> soulCountOf; // of one kind
    struct SHero {
        int id = 0, power = 0; // power: 0 to 6 marks
        bool isOwned = false;
        std::string name = {};
    };
    Answer<std::optional<SHero>(int hero)> findHero;
    Answer<bool()> isExpeditionOut, isHeroAway;

    // The lord's equipment
    struct SPiece {
        int kind = 0;
        std::array<int, 4> gems{}; // item ids; 0: free
        bool isWorn = false;
    };
    Answer<std::optional<SPiece>(int piece)> findPiece;
    Answer<bool(int piece)> isInEditedSuit;
    Answer<int(int kind)> pieceClass; // counted from 1
    Answer<std::string(int gem)> gemText;
    Answer<bool()> isEquipmentStoreFull;

    // City, map and league
    Answer<int(int building)> buildingLevel;       // the highest of that kind
    Answer<bool(int buff)> isCityBuffRunning;      // one of its class
    Answer<bool(int attribute)> isAttributeLocked; // and says so
    Answer<bool()> isCityAttacked;
    Answer<bool()> isShieldRefused; // and says why
    // True: the player is asked first, and `use` follows if he agrees.
    Answer<bool(std::function<void()> use)> asksBeforeShield;
    Answer<void(int bonus, int item, int count)> useOnCity; // a row of the bonus table
    Answer<bool()> isInLeague, isLeagueClosed;              // closed: in a war between servers
    Answer<int()> redEnvelopes;                             // those that are under way
    Answer<bool(int bubble)> isBubbleUnlocked;
    Answer<bool(int item)> isSkinForEver; // of the castle: his already, and that will not end
};
