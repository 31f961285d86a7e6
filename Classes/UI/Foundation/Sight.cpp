#include "UI/Foundation/Sight.h"

#include "Base/SSTimer.h"
#include "Engine/Widgets/Button.h"
#include "Engine/Widgets/ListView.h"
#include "Engine/Widgets/TableView.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/UIManager.h"

#include <algorithm>
#include <array>

static constexpr int64_t kAimMs = 200;       // from the eye to the finger
static constexpr int64_t kDoubleTapMs = 250; // both taps were meant for the same
static constexpr int64_t kReadMs = 800;      // what costs real money, or decides a story

// But for numbers: those go on by themselves.
static size_t lettersOf(const std::string& text)
{
    size_t hash = 0;
    for (const unsigned char letter : text)
        if (letter > 127 || std::isalpha(letter)) hash = (hash ^ letter) * 1099511628211u;
    return hash;
}

static size_t mix(size_t hash, size_t more)
{
    return more ? (hash ^ more) * 1099511628211u : hash; // what says nothing changes nothing
}

static Rect areaOf(const Node& node)
{
    const Size size = node.getContentSize();
    return transformed({0, 0, size.w, size.h}, node.getNodeToWorld());
}

namespace {
// All that a finger can press. One walk over the screens: it is made for each frame.
class Things {
public:
    std::vector<Sight::Thing> all; // in drawing order
    void addScreen(const Node& screen)
    {
        const auto* widget = dynamic_cast<const Widget*>(&screen);
        if (widget && !widget->isEnabled()) return; // it closes
        const size_t first = all.size(), words = add(screen, {-10'000, -10'000, 20'000, 20'000}, false);
        const auto* touches = widget ? widget->getTouchListener() : nullptr;
        for (size_t i = first; i < all.size(); ++i)
            all[i].words = words, all[i].screen = touches ? touches->getNumber() : 0;
    }

private:
    size_t add(const Node& node, Rect clip, bool isInRow) // what it says
    {
        if (!node.isVisible()) return 0;
        const auto* widget = dynamic_cast<const Widget*>(&node);
        const auto* touches = widget ? widget->getTouchListener() : nullptr;
        const bool isThing = touches && touches->swallow;
        const size_t index = all.size();
        if (isThing || (widget && widget->isClipping())) {
            const Rect place = clip.intersection(areaOf(*widget));
            if (isThing) all.push_back({place});
            if (widget->isClipping()) clip = place;
        }
        const auto* text = widget ? dynamic_cast<const TextHolder*>(widget) : nullptr;
        size_t words = text ? lettersOf(text->getText()) : 0;
        if (const auto* item = isInRow ? dynamic_cast<const ItemCellUI*>(widget) : nullptr)
            words = mix(words, size_t(item->getItemID())); // "5 min" is no "60 min"
        if (const auto* list = widget ? dynamic_cast<const ScrollBase*>(widget) : nullptr;
            list && hasRows(*list))
            addRows(*list, clip);
        else
            for (const auto& child : node.getChildren())
                words = mix(words, add(*child, clip, isInRow));
        if (isThing)
            all[index].what =
                mix(lettersOf(widget->getName()), isInRow || dynamic_cast<const Button*>(widget) ? words : 0);
        if (isInRow && dynamic_cast<const IBaseUIComponent*>(widget)) belongTo(words, index);
        return words;
    }
    void belongTo(size_t cell, size_t first) // those that belong to none within it: a row may have several
    {
        for (size_t i = first; i < all.size(); ++i)
            if (!all[i].cell) all[i].cell = cell;
    }
    static bool hasRows(const ScrollBase& view) // or it shows a city, or a map
    {
        return dynamic_cast<const ListView*>(&view) || dynamic_cast<const TableView*>(&view);
    }
    void addRows(const ScrollBase& list, const Rect& clip) // they speak for themselves
    {
        for (const auto& row : list.getContainer().getChildren()) {
            if (const Rect place = areaOf(*row); place.w > 0 && !place.intersects(clip)) continue;
            const size_t first = all.size();
            belongTo(add(*row, clip, true), first);
        }
    }
};
} // namespace

static std::vector<Sight::Thing> findThings()
{
    Things things;
    for (const auto& screen : UIManager::singleton().getMainLayer()->getChildren())
        things.addScreen(*screen);
    return std::move(things.all);
}

static Sight::Thing findAt(const std::vector<Sight::Thing>& things, Vec2 at)
{
    const auto top = std::find_if(
        things.rbegin(), things.rend(), [=](const Sight::Thing& thing) { return thing.place.contains(at); });
    return top == things.rend() ? Sight::Thing() : *top;
}

void Sight::look()
{
    const int64_t neededMs = std::min(whenAimed(), SSTimer::getTimeCountMS() - kReadMs);
    while (m_looks.size() > 1 && m_looks[1].sinceMs <= neededMs)
        m_looks.pop_front();
    m_looks.push_back({SSTimer::getTimeCountMS(), findThings()});
}

int64_t Sight::whenAimed() const
{
    const int64_t nowMs = SSTimer::getTimeCountMS();
    return nowMs - m_tappedMs < kDoubleTapMs ? m_aimedMs : nowMs - kAimMs;
}

bool Sight::isAimed(Vec2 at)
{
    constexpr float kSameSpot = 40;
    m_aimedMs = whenAimed();
    const int64_t nowMs = SSTimer::getTimeCountMS(), passedMs = nowMs - std::exchange(m_tappedMs, nowMs);
    const Thing thing = findAt(findThings(), at), aimed = m_looks.empty() ? thing : whatWas(at, m_aimedMs),
                before = m_looks.empty() ? thing : whatWas(at, nowMs - kReadMs);
    const bool isSameSpot = at.distance(std::exchange(m_spot, at)) < kSameSpot;
    const auto isSame = [&thing](const Thing& other) {
        return thing.what == other.what && thing.cell == other.cell && thing.screen == other.screen;
    };
    m_isDouble = passedMs < kDoubleTapMs && isSameSpot;
    if (passedMs >= kReadMs || !isSameSpot) m_first = thing;
    m_isRead = std::ranges::all_of(std::array{m_first, before}, [&](const Thing& other) {
        return isSame(other) && thing.words == other.words;
    });
    // Who taps on for longer than a double tap closes one screen after the other, but answers no question below them.
    static const size_t s_close = lettersOf("m_pBtnClose");
    const bool goesOn = nowMs - m_aimedMs >= kAimMs + kDoubleTapMs && thing.screen < aimed.screen;
    return isSame(aimed) || (goesOn && aimed.what == s_close && thing.what == s_close);
}

Sight::Thing Sight::whatWas(Vec2 at, int64_t whenMs) const
{
    const auto later = std::ranges::upper_bound(m_looks, whenMs, {}, &Look::sinceMs);
    return later == m_looks.begin() ? Thing() : findAt(std::prev(later)->things, at);
}
