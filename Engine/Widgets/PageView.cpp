/*
 * Lays widgets out in a row and turns them by moving the widgets themselves. Two values say where
 * everything stands: m_current, the index of the shown page, and m_shift, how far that page is
 * from its place. placePages() turns them into positions and has to run after either changes. A
 * drag alters m_shift; letting go starts settle(), a scheduled step that shrinks m_shift to 0.
 * turnTo() switches the index and tells the page function.
 */
#include "Engine/Widgets/PageView.h"

#include <algorithm>
#include <cmath>

static constexpr float kTurnSec = 0.3f;
static constexpr float kPagePull = 0.5f; // beyond the first and the last page

PageView::PageView() = default;

// Pages

void PageView::addChild(Ref<Node> child, int z)
{
    // Children that are no widgets are added too, but get no place in the row. m_pages holds plain
    // pointers, which onChildRemoved() takes out again.
    if (auto* page = dynamic_cast<Widget*>(child.get())) {
        page->setAnchorPoint({});
        page->setContentSize(getContentSize());
        m_pages.push_back(page);
    }
    DragView::addChild(std::move(child), z);
    placePages();
}

void PageView::removePage(Widget* page)
{
    if (page && page->getParent() == this) page->removeFromParent();
}

void PageView::removePageAt(size_t index)
{
    removePage(getPage(index));
}

void PageView::onChildRemoved(Node& child)
{
    const auto at = std::find(m_pages.begin(), m_pages.end(), &child);
    if (at == m_pages.end()) return;
    if (at - m_pages.begin() < m_current) --m_current; // the shown page stays
    m_pages.erase(at);
    // If the last page was the shown one, the index now points past the end and moves to the new
    // last page; an empty view gets 0.
    m_current = std::clamp(m_current, 0, std::max(0, int(m_pages.size()) - 1));
    placePages();
}

Widget* PageView::getPage(size_t index) const
{
    return index < m_pages.size() ? m_pages[index] : nullptr;
}

void PageView::setLooping(bool looping)
{
    m_isLooping = looping;
    placePages();
}

void PageView::placePages()
{
    const float width = getContentSize().w, round = width * float(m_pages.size());
    for (int i = 0; i < int(m_pages.size()); ++i) {
        float x = float(i - m_current) * width + m_shift;
        // A page more than half a round away is shown on the other side. With four pages of width
        // 100 and page 0 shown, page 3 would stand at 300; that is beyond 200, so it goes to -100,
        // just left of page 0.
        if (m_isLooping && x > round / 2) x -= round;
        if (m_isLooping && x < -round / 2) x += round;
        m_pages[size_t(i)]->setPosition({x, 0});
    }
}

void PageView::onSizeChanged()
{
    // The loop runs over a copy, so its iterators stay valid even if a resize changes m_pages.
    for (Widget* page : std::vector(m_pages))
        page->setContentSize(getContentSize());
    placePages();
}

// Turning

std::optional<int> PageView::existing(int index) const
{
    const int count = int(m_pages.size());
    if (count == 0 || (!m_isLooping && (index < 0 || index >= count))) return std::nullopt;
    // In C++ the remainder keeps the sign, hence the added count: with five pages -1 gives -1 + 5
    // = 4, and 5 gives 0.
    return ((index % count) + count) % count;
}

void PageView::turnTo(int index, float shift)
{
    const Ref<PageView> alive(this);
    const bool turns = index != m_current;
    m_current = index;
    m_shift = shift;
    placePages();
    // The function is copied before the call, so it may replace itself, and it runs after the
    // pages have been placed.
    if (const auto function = m_onPage; function && turns) function(*this);
}

void PageView::jumpToPage(int index)
{
    const auto page = existing(index);
    if (!page) return;
    stop();
    turnTo(*page, 0);
}

void PageView::scrollToPage(int index)
{
    const auto page = existing(index);
    if (!page) return;
    // The timer starts before the page function runs, so a jump made by that function can still
    // stop it.
    settle();
    // The shift makes up for the new index, so nothing moves at first. It uses the index before
    // wrapping, which keeps the direction: from page 0 of five, width 100, index -1 becomes page 4
    // with shift -100, so page 4 starts on the left and page 0 stays at 0.
    turnTo(*page, m_shift + float(index - m_current) * getContentSize().w);
}

void PageView::settle()
{
    m_isSettling = true;
    schedule("settle", [this, left = kTurnSec](float seconds) mutable {
        const float before = left;
        left = std::max(0.f, left - seconds);
        // The factors of successive steps multiply to (left / kTurnSec) cubed, whatever the frame
        // rate: after half the time an eighth of the shift remains. At left == 0 the factor is 0,
        // and the timer must stop, as the next step would divide by 0.
        m_shift *= std::pow(left / before, 3.f); // cubic easing, whatever turned the page meanwhile
        if (left == 0) stop();
        placePages();
    });
}

void PageView::stop()
{
    // The shift is kept, so a finger can catch the pages halfway.
    if (std::exchange(m_isSettling, false)) unschedule("settle");
}

void PageView::onExit()
{
    DragView::onExit();
    stop();
    m_shift = 0;
    placePages();
}

// Fingers

float PageView::along(Vec2 way) const
{
    return std::abs(way.x);
}

void PageView::onDragBegan()
{
    stop();
}

void PageView::onDragged(Vec2 way)
{
    const bool isFirst = m_current == 0, isLast = m_current + 1 >= int(m_pages.size());
    const float to = m_shift + way.x;
    // Only movement away from the row is slowed. On the first page a pull of 20 from rest shifts
    // by 10; the way back counts in full.
    const bool pulls = !m_isLooping && ((to > 0 && isFirst && way.x > 0) || (to < 0 && isLast && way.x < 0));
    m_shift += pulls ? way.x * kPagePull : way.x;
    placePages();
}

void PageView::onDragEnded(Vec2)
{
    const Ref<PageView> alive(this);
    const float width = getContentSize().w, threshold = m_threshold > 0 ? m_threshold : width / 2;
    if (m_shift == 0) return;
    // Started before the checks, so a swipe too short to turn the page still slides back.
    settle();
    if (!hasMoved() || std::abs(m_shift) < threshold) return;
    // A long swipe may pass several pages.
    const int pages = std::max(1, int(std::lround(std::abs(m_shift) / std::max(1.f, width))));
    // A negative shift means the pages went left, to a later one. At width 100 a shift of -170
    // rounds to 2 pages; -40 rounds to 0 but counts as 1 once it has passed the threshold.
    const int to = m_shift < 0 ? m_current + pages : m_current - pages;
    scrollToPage(m_isLooping ? to : std::clamp(to, 0, std::max(0, int(m_pages.size()) - 1)));
}

void PageView::interceptTouchEvent(TouchKind kind, Widget& sender, Touch* touch)
{
    const Ref<PageView> alive(this);
    DragView::interceptTouchEvent(kind, sender, touch);
    // Carousels follow the pages wherever the finger went down.
    if (const auto function = getTouchFunction(); function && kind == TouchKind::Moved && hasMoved())
        function(*this, kind);
}

// Cloning

Ref<Node> PageView::createCloneInstance() const
{
    return cloneInstance(*this);
}

void PageView::copyProperties(const Node& model)
{
    const auto& from = static_cast<const PageView&>(model);
    DragView::copyProperties(model);
    // The shift is not copied, so a turn under way in the model does not carry over.
    m_onPage = from.m_onPage;
    m_threshold = from.m_threshold;
    m_isLooping = from.m_isLooping;
    m_current = from.m_current;
}
