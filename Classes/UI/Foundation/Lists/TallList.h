#pragma once
#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/TableView.h"
#include "Logic/Pending.h"
#include "UI/Foundation/IBaseUIComponent.h"

#include <cmath>
#include <deque>
#include <map>

// A list as large as a panel whose cells differ in layout and height: chat lines, reports, members by rank. It begins
// with the rows at one end and takes more in as the player scrolls towards the other, so thousands cost no more than a
// few. Only rows in view have a cell; those of one layout share theirs. A row's height is that of its filled cell, and
// is asked for once.
template <class Cell>
class TallList final : ScrollViewDelegate {
public:
    enum class Start { Top, End }; // chats begin at their end
    struct Rows {
        std::function<size_t()> count;
        std::function<std::string(size_t row)> layout;
        std::function<void(Cell& cell, size_t row)> show; // sets everything that differs, its size included
        // the player is at the far end, and no row is left: others may be asked for
        std::function<void()> more = {};
        // where layouts have classes of their own
        std::function<Ref<Cell>(const std::string& layout)> make = {};
    };
    TallList(Controls& ui, Name<Layout> panel, Start start, Rows rows)
        : m_ui(ui),
          m_panel(panel),
          m_fromEnd(start == Start::End),
          m_rows(std::move(rows))
    {
        ui.whenBound([this] { m_ui.reader.reserve(m_ui.find(m_panel), {700, 700}); });
    }
    TallList(const TallList&) = delete;
    ~TallList()
    {
        if (m_view) m_view->setDelegate(nullptr);
    }

    void reload() // another list, from its beginning
    {
        Layout* panel = m_ui.find(m_panel);
        if (!panel) return;
        if (!m_view) makeView(*panel);
        m_view->setContentSize(panel->getContentSize());
        m_total = m_rows.count();
        const size_t shown = std::min(m_total, kPage);
        m_first = m_fromEnd ? m_total - shown : 0;
        m_heights.assign(shown, NAN);
        m_view->reload();
        if (m_fromEnd) jumpToEnd();
    }
    void refresh() // the same list, of which some rows are others: who reads stays where he is
    {
        if (!m_view || m_fromEnd) return reload();
        m_total = m_rows.count();
        m_heights.assign(std::min(m_total, std::max(kPage, m_heights.size())), NAN);
        fillAnew();
        if (const float end = m_view->getMaxOffset().y; m_view->getOffset().y > end)
            m_view->setOffset({0, end});
    }
    // Rows came or went, wherever they were. One in view stays in its place; it was `before`, and is `now`.
    void keepInPlace(size_t before, size_t now)
    {
        const auto placeOf = [this](size_t row) {
            return m_view->getOffset().y + m_view->getRowOffset(row - m_first).y;
        };
        const float place = placeOf(before);
        m_total = m_rows.count();
        const size_t added = std::max(before, now) - before;
        const size_t known = std::min(m_total, std::max(kPage, m_heights.size() + added));
        m_first = m_fromEnd ? m_total - known : 0;
        if (now < m_first) return reload();
        m_heights.assign(known, NAN);
        fillAnew();
        const float y = m_view->getOffset().y + place - placeOf(now);
        m_view->setOffset({0, std::clamp(y, m_view->getMinOffset().y, m_view->getMaxOffset().y)});
    }
    void resize() // the panel has another size
    {
        if (!m_view) return;
        const bool follows = m_fromEnd && isAtEnd();
        m_view->setContentSize(m_ui.find(m_panel)->getContentSize());
        if (follows) jumpToEnd();
    }
    // Rows were added at the end and removed at the beginning. Who was reading the newest goes on with them.
    void moved(size_t added, size_t removed)
    {
        if (!m_view) return;
        const bool follows = m_fromEnd && isAtEnd();
        const size_t before = std::exchange(m_total, m_rows.count());
        if (before + added != m_total + removed) return reload(); // emptied meanwhile, by another login
        const size_t unseen = std::min(removed, m_first), gone = std::min(removed - unseen, m_heights.size());
        m_first -= unseen;
        m_heights.erase(m_heights.begin(), m_heights.begin() + std::ptrdiff_t(gone));
        if (m_fromEnd || m_first + m_heights.size() + added == m_total)
            m_heights.insert(m_heights.end(), added, NAN);
        m_view->shiftRows(-int(gone));
        if (follows) m_view->setOffset({0, endOffset()}, 0.2f);
        m_isFollowing = follows;
        if (!m_fromEnd) scrollViewDidScroll(*m_view); // it may still not be full
    }
    // Older rows were added at the beginning, as an answer to `more`.
    void grew(size_t before)
    {
        if (!m_view || !before) return;
        if (!m_fromEnd || m_heights.empty() || m_total + before != m_rows.count()) return reload();
        m_total += before;
        m_first += before;
        const bool hasRoom = m_view->getMaxOffset().y <= m_view->getMinOffset().y; // so they are seen at once
        scrollViewDidScroll(*m_view);
        if (hasRoom) jumpToEnd();
    }
    void changed(size_t row) // another text or state
    {
        if (row < m_first || row - m_first >= m_heights.size()) return;
        const bool follows = m_fromEnd && isAtEnd();
        m_heights[row - m_first] = NAN;
        if (auto* slot = dynamic_cast<Slot*>(m_view->getCell(row - m_first))) fill(*slot, row);
        m_view->layOut();
        if (follows) jumpToEnd();
    }
    // Those in view shrink before they are taken out: what follows would jump under his eyes.
    void fold(const std::function<bool(size_t row)>& isGone, std::function<void()> takeOut)
    {
        constexpr float kFoldSec = 0.3f;
        constexpr int kFold = 1; // a later one takes out those of an earlier one, too
        std::map<size_t, float> whole;
        for (size_t i = 0; m_view && i < m_heights.size(); ++i)
            if (Node* slot = isGone(m_first + i) ? m_view->getCell(i) : nullptr) {
                whole[i] = heightOf(i);
                slot->setVisible(false);
            }
        if (whole.empty()) return takeOut();
        const auto shrink = [this, whole](Node&, float share) {
            for (const auto& [i, height] : whole)
                if (i < m_heights.size()) m_heights[i] = height * (1 - share);
            m_view->layOut();
        };
        m_view->stopActionByTag(kFold);
        m_view->runAction(act::sequence(act::custom(kFoldSec, shrink), act::call(std::move(takeOut))))
            ->setTag(kFold);
    }
    void showRow(size_t row) // of a list that starts at its top: up there, as far as the end allows
    {
        if (!m_view || m_fromEnd || row >= m_total) return;
        const size_t known = m_heights.size(), needed = std::min(m_total, row + kPage);
        if (known < needed) m_heights.insert(m_heights.end(), needed - known, NAN);
        m_view->shiftRows(0);
        const float y = m_view->getContentSize().h - m_view->getRowOffset(row).y - heightOf(row);
        m_view->setOffset({0, std::clamp(y, m_view->getMinOffset().y, m_view->getMaxOffset().y)});
    }
    void bringIntoView(size_t row) // of such a list: its lower edge, if that lies below the view
    {
        if (!m_view || m_fromEnd || row >= m_heights.size()) return;
        const float y = std::min(-m_view->getRowOffset(row).y, m_view->getMaxOffset().y);
        if (m_view->getOffset().y < y) m_view->setOffset({0, y});
    }
    void forEachCell(const std::function<void(Cell&, size_t row)>& function) // of those in view
    {
        for (size_t i = 0; m_view && i < m_heights.size(); ++i)
            if (auto* slot = dynamic_cast<Slot*>(m_view->getCell(i)); slot && slot->cell)
                function(*slot->cell, m_first + i);
    }
    bool isAtEnd() const // or on the way there by itself
    {
        return !m_view || (m_isFollowing && !m_view->isDragging()) ||
            m_view->getOffset().y >= endOffset() - 40;
    }
    void jumpToEnd()
    {
        if (m_view) m_view->setOffset({0, endOffset()});
    }
    TableView* view() const { return m_view.get(); }

private:
    static constexpr size_t kPage = 30;
    struct Slot final : Widget { // what the table moves: it holds a cell of any layout
        Ref<Cell> cell;
        std::string layout;
    };

    float endOffset() const { return m_view->getMaxOffset().y; }
    float heightOf(size_t index)
    {
        float& height = m_heights[index];
        if (!std::isnan(height)) return height;
        const std::string layout = m_rows.layout(m_first + index);
        Ref<Cell>& sample = m_samples[layout];
        if (!sample) sample = makeFor(layout);
        if (!sample) return height = 0;
        m_rows.show(*sample, m_first + index);
        return height = sample->getContentSize().h;
    }
    Ref<Cell> makeFor(const std::string& layout) const
    {
        Ref<Cell> cell;
        if constexpr (std::is_abstract_v<Cell>)
            cell = m_rows.make(layout);
        else
            cell = m_rows.make ? m_rows.make(layout) : make<Cell>();
        return cell && cell->load(layout) ? cell : Ref<Cell>();
    }
    void fill(Slot& slot, size_t row)
    {
        const std::string layout = m_rows.layout(row);
        if (!slot.cell || slot.layout != layout) {
            if (slot.cell) {
                slot.cell->removeFromParent();
                m_spare[slot.layout].push_back(slot.cell);
            }
            auto& spare = m_spare[layout];
            slot.cell = spare.empty() ? makeFor(layout) : spare.back();
            if (!spare.empty()) spare.pop_back();
            slot.layout = layout;
            if (!slot.cell) return;
            slot.addChild(Ref<Node>(slot.cell));
        }
        m_rows.show(*slot.cell, row);
        slot.setVisible(true);
        slot.setContentSize(slot.cell->getContentSize());
    }
    void fillAnew() // the rows in view
    {
        for (size_t i = 0; i < m_heights.size(); ++i)
            if (auto* slot = dynamic_cast<Slot*>(m_view->getCell(i))) fill(*slot, m_first + i);
        m_view->shiftRows(0);
    }
    void makeView(Layout& panel)
    {
        m_view = make<TableView>(panel.getContentSize());
        m_view->setMirrored(panel.isMirrored());
        m_view->setDelegate(this);
        m_view->setSource(
            {.count = [this] { return m_heights.size(); },
             .size =
                 [this](size_t index) {
                     return Size{m_view->getContentSize().w, heightOf(index)};
                 },
             .cell =
                 [this](size_t index, Node* reusable) {
                     Ref<Slot> slot(dynamic_cast<Slot*>(reusable));
                     if (!slot) {
                         slot = make<Slot>();
                         slot->setAnchorPoint({});
                     }
                     fill(*slot, m_first + index);
                     return Ref<Node>(slot);
                 }});
        panel.addChild(m_view);
    }
    void scrollViewDidScroll(OffsetScrollView& view) override
    {
        const float ahead = view.getContentSize().h; // a page before it is needed
        const bool isNear = m_fromEnd ? view.getOffset().y - view.getMinOffset().y < ahead
                                      : view.getMaxOffset().y - view.getOffset().y < ahead;
        if (!isNear || m_isGrowing) return;
        const size_t left = m_fromEnd ? m_first : m_total - m_heights.size(), more = std::min(left, kPage);
        if (more == 0) {
            if (m_askedAt != m_total) m_asked.end();
            if (!m_rows.more || !m_asked.begin()) return;
            m_askedAt = m_total;
            return m_rows.more();
        }
        m_isGrowing = true;
        if (m_fromEnd) m_first -= more;
        m_heights.insert(m_fromEnd ? m_heights.begin() : m_heights.end(), more, NAN);
        m_view->shiftRows(m_fromEnd ? int(more) : 0);
        m_isGrowing = false;
    }

    void onDeaccelerateScrolling(OffsetScrollView&) override { m_isFollowing = false; } // by a finger
    void onScrollEnd(OffsetScrollView&) override { m_isFollowing = false; }

    Controls& m_ui;
    Name<Layout> m_panel;
    const bool m_fromEnd;
    Rows m_rows;
    Ref<TableView> m_view;
    size_t m_total = 0, m_first = 0; // of all rows: how many, and the first that the view has
    size_t m_askedAt = size_t(-1);
    Pending m_asked;
    std::deque<float> m_heights;                          // of the view's rows; not a number: unknown yet
    std::unordered_map<std::string, Ref<Cell>> m_samples; // measure, and are never seen
    std::unordered_map<std::string, std::vector<Ref<Cell>>> m_spare; // by layout
    bool m_isGrowing = false, m_isFollowing = false;
};
