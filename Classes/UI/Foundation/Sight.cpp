#include "UI/Foundation/Sight.h"

#include "Base/SSTimer.h"
#include "Engine/Widgets/Button.h"
#include "Engine/Widgets/ScrollBase.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/UIManager.h"

#include <algorithm>

static constexpr int64_t kAimMs = 200; // from the eye to the finger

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
        const auto* window = dynamic_cast<const Widget*>(&screen); // others say something new at any time
        const size_t words = add(screen, {-10'000, -10'000, 20'000, 20'000}, false);
        for (const size_t button : std::exchange(m_buttons, {}))
            if (window && window->isTouchEnabled()) all[button].what = mix(all[button].what, words);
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
        if (const auto* list = widget ? dynamic_cast<const ScrollBase*>(widget) : nullptr)
            addRows(*list, clip);
        else
            for (const auto& child : node.getChildren())
                words = mix(words, add(*child, clip, isInRow));
        if (!isThing) return words;
        const bool isButton = !isInRow && dynamic_cast<const Button*>(widget);
        if (isButton) m_buttons.push_back(index);
        all[index].what = mix(lettersOf(widget->getName()), isInRow || isButton ? words : 0);
        return words;
    }
    void addRows(const ScrollBase& list, const Rect& clip) // they speak for themselves
    {
        for (const auto& row : list.getContainer().getChildren()) {
            if (const Rect place = areaOf(*row); place.w > 0 && !place.intersects(clip)) continue;
            const size_t first = all.size(), words = add(*row, clip, true);
            for (size_t i = first; i < all.size(); ++i)
                all[i].what = mix(all[i].what, words);
        }
    }
    std::vector<size_t> m_buttons; // of the window, in no row: what they do depends on all that it says
};
} // namespace

static std::vector<Sight::Thing> findThings()
{
    Things things;
    for (const auto& screen : UIManager::singleton().getMainLayer()->getChildren())
        things.addScreen(*screen);
    return std::move(things.all);
}

static size_t findAt(const std::vector<Sight::Thing>& things, Vec2 at)
{
    const auto top = std::find_if(
        things.rbegin(), things.rend(), [=](const Sight::Thing& thing) { return thing.place.contains(at); });
    return top == things.rend() ? 0 : top->what;
}

void Sight::look()
{
    while (m_looks.size() > 1 && m_looks[1].sinceMs <= whenAimed())
        m_looks.pop_front();
    m_looks.push_back({SSTimer::getTimeCountMS(), findThings()});
}

int64_t Sight::whenAimed() const
{
    const int64_t nowMs = SSTimer::getTimeCountMS();
    return nowMs - m_tappedMs < kAimMs ? m_aimedMs : nowMs - kAimMs;
}

bool Sight::isAimed(Vec2 at)
{
    constexpr int64_t kReadMs = 800;
    constexpr float kSameSpot = 40;
    m_aimedMs = whenAimed();
    const int64_t nowMs = SSTimer::getTimeCountMS(), passedMs = nowMs - std::exchange(m_tappedMs, nowMs);
    const size_t what = findAt(findThings(), at);
    const bool isSameSpot = at.distance(std::exchange(m_spot, at)) < kSameSpot;
    if (passedMs >= kReadMs || !isSameSpot) m_first = what;
    m_isRead = what == m_first;
    return what == whatWas(at, m_aimedMs);
}

size_t Sight::whatWas(Vec2 at, int64_t whenMs) const
{
    if (m_looks.empty()) return findAt(findThings(), at);
    const auto later = std::ranges::upper_bound(m_looks, whenMs, {}, &Look::sinceMs);
    return later == m_looks.begin() ? 0 : findAt(std::prev(later)->things, at);
}
