#pragma once
#include "Engine/Widgets/TableView.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Sight.h"

#include <algorithm>

// A grid of what the player owns, as large as a panel. One of the things may be chosen; its details open under its row,
// and a tap on the chosen one closes them. Where details stand elsewhere it stays chosen, and each tap is told. Cells say
// whether they are chosen by `setSelected`, where they have it.
template <class Cell, class Item>
class DetailGrid {
public:
    DetailGrid(Controls& ui, Name<Layout> panel, int columns)
        : m_ui(ui),
          m_panel(panel),
          m_columns(size_t(columns))
    {
        ui.whenBound([this] { m_ui.reader.reserve(m_ui.find(m_panel), {700, 500}); });
    }
    DetailGrid(const DetailGrid&) = delete;
    Signal<const Item*> chosen; // null: none. Cells are drawn afterwards, with what it has changed

    void showDetail(std::function<Ref<Widget>(const Item&)> detail) { m_detail = std::move(detail); }
    // Keeps the choice and the place. Where details open below, all stay where they are, under the finger: new things come
    // last, gone ones leave a gap while details are open. If the chosen one is gone, its details close, as a second tap must
    // not use another one, and all are in order again: what it has brought stands in its usual place. Where details stand
    // elsewhere the next one is chosen, at the end the last. For other things than before, call `fill({}, {})` first.
    void fill(std::vector<Item> items, std::function<int(const Item&)> idOf)
    {
        const int before = m_chosen;
        const float top = m_shown ? topOfChosen() : 0;
        const bool isChosenGone = before && !std::ranges::count(items, before, std::cref(idOf));
        if (m_detail && !isChosenGone && !m_items.empty() && !items.empty()) keepPlaces(items, idOf);
        const size_t place = indexOf(before);
        std::vector<int> later; // those behind the chosen one
        for (size_t i = place + 1; before && i < m_items.size(); ++i)
            later.push_back(m_idOf(m_items[i]));
        m_items = std::move(items);
        m_idOf = std::move(idOf);
        if (before && indexOf(before) == m_items.size()) {
            const auto next =
                std::ranges::find_if(later, [&](int id) { return indexOf(id) < m_items.size(); });
            const int neighbour = next != later.end() ? *next : m_items.empty() ? 0 : m_idOf(m_items.back());
            m_chosen = m_detail ? 0 : neighbour;
        }
        if (!m_chosen) closeGaps();
        if (m_chosen != before) chosen(chosenItem());
        rebuild();
        if (m_shown && m_chosen == before) moveTo(fromTop() + topOfChosen() - top);
    }
    void choose(int id) // 0: none
    {
        const bool closes = id == m_chosen && m_detail;
        if (closes && Sight::singleton().isDouble()) return;
        const int next = closes || indexOf(id) == m_items.size() ? 0 : id;
        if (next == m_chosen) return;
        m_chosen = next;
        if (!m_chosen) closeGaps();
        chosen(chosenItem());
        rebuild();
        if (m_chosen) showChosen();
    }
    const Item* chosenItem() const
    {
        const size_t index = m_chosen ? indexOf(m_chosen) : m_items.size();
        return index < m_items.size() ? &m_items[index] : nullptr;
    }
    int column() const { return int(indexOf(m_chosen) % m_columns); } // of the chosen one
    bool empty() const { return m_items.empty(); }
    Cell* cellOf(int id) const // null: out of view
    {
        const size_t index = indexOf(id), row = index / m_columns, column = index % m_columns;
        if (!m_view || index == m_items.size()) return nullptr;
        const auto* holder = dynamic_cast<Row*>(m_view->getCell(row >= detailRow() ? row + 1 : row));
        return holder && column < holder->cells.size() ? holder->cells[column].get() : nullptr;
    }
    TableView* view() const { return m_view.get(); }

private:
    struct Row final : Widget { // of things, or the details
        std::vector<Ref<Cell>> cells;
        Ref<Widget> detail;
    };

    size_t indexOf(int id) const
    {
        const auto isIt = [&](const Item& item) { return m_idOf(item) == id; };
        return size_t(std::ranges::find_if(m_items, isIt) - m_items.begin());
    }
    void keepPlaces(std::vector<Item>& items, const std::function<int(const Item&)>& idOf) const
    {
        std::vector<Item> kept;
        for (const Item& old : m_items) {
            const auto now = std::ranges::find(items, m_idOf(old), std::cref(idOf));
            kept.push_back(now == items.end() ? Item() : *now);
            if (now != items.end()) items.erase(now);
        }
        items.insert(items.begin(), kept.begin(), kept.end());
    }
    void closeGaps()
    {
        std::erase_if(m_items, [this](const Item& item) { return !m_idOf(item); });
    }
    size_t detailRow() const { return m_shown ? indexOf(m_chosen) / m_columns + 1 : size_t(-1); }
    void rebuild()
    {
        Layout* panel = m_ui.find(m_panel);
        if (!panel) return;
        if (!m_view) makeView(*panel);
        if (!m_cellSize.h && !m_items.empty())
            if (const auto sample = makeCell<Cell>()) {
                showItem(*sample, m_items[0], 0);
                m_cellSize = sample->getContentSize();
            }
        const Item* item = chosenItem();
        m_shown = item && m_detail ? m_detail(*item) : Ref<Widget>();
        const float place = fromTop();
        m_view->setContentSize(panel->getContentSize());
        m_view->reload();
        moveTo(place);
    }
    float fromTop() const { return m_view->getOffset().y - m_view->getMinOffset().y; }
    float topOfChosen() const // its row's
    {
        const size_t row = indexOf(m_chosen) / m_columns;
        return m_view->getInnerSize().h - m_view->getRowOffset(row).y - m_cellSize.h;
    }
    void moveTo(float fromTop)
    {
        const float least = m_view->getMinOffset().y, most = std::max(least, m_view->getMaxOffset().y);
        m_view->setOffset({0, std::clamp(least + fromTop, least, most)});
    }
    void showChosen() // with its details
    {
        const size_t row = indexOf(m_chosen) / m_columns, last = m_shown ? row + 1 : row;
        const float height = m_view->getContentSize().h;
        const float bottom = m_view->getInnerSize().h - m_view->getRowOffset(last).y;
        if (bottom > fromTop() + height) moveTo(std::min(topOfChosen(), bottom - height));
    }
    void makeView(Layout& panel)
    {
        m_view = make<TableView>(panel.getContentSize());
        m_view->setMirrored(panel.isMirrored());
        m_view->setSource(
            {.count = [this] { return (m_items.size() + m_columns - 1) / m_columns + (m_shown ? 1 : 0); },
             .size =
                 [this](size_t row) {
                     const float height =
                         row == detailRow() ? m_shown->getContentSize().h : m_cellSize.h + kGap;
                     return Size{m_view->getContentSize().w, height};
                 },
             .cell =
                 [this](size_t row, Node* reusable) {
                     Ref<Row> holder(dynamic_cast<Row*>(reusable));
                     if (!holder) holder = make<Row>();
                     holder->setAnchorPoint({});
                     holder->setMirrored(m_view->isMirrored());
                     fillRow(*holder, row);
                     return Ref<Node>(holder);
                 }});
        panel.addChild(m_view);
    }
    void fillRow(Row& row, size_t index)
    {
        const float width = m_view->getContentSize().w;
        const bool isDetail = index == detailRow();
        if (row.detail) row.detail->removeFromParent();
        row.detail = isDetail ? m_shown : Ref<Widget>();
        row.setContentSize({width, isDetail ? m_shown->getContentSize().h : m_cellSize.h + kGap});
        if (isDetail) {
            m_shown->removeFromParent();
            m_shown->setAnchorPoint({});
            m_shown->setPosition({(width - m_shown->getContentSize().w) / 2, 0});
            row.addChild(Ref<Node>(m_shown));
        }
        const size_t first = (index > detailRow() ? index - 1 : index) * m_columns;
        const float pitch = width / float(m_columns);
        for (size_t i = 0; i < m_columns; ++i) {
            const bool isPlace = !isDetail && first + i < m_items.size();
            if (isPlace && row.cells.size() <= i) {
                auto cell = makeCell<Cell>();
                if (!cell) return;
                cell->setPosition({pitch * float(i) + (pitch - m_cellSize.w) / 2, kGap});
                row.addChild(Ref<Node>(cell));
                row.cells.push_back(cell);
            }
            if (i >= row.cells.size()) return;
            Cell& cell = *row.cells[i];
            const int id = isPlace ? m_idOf(m_items[first + i]) : 0; // or it is a gap
            cell.setVisible(id);
            if (!id) continue;
            showItem(cell, m_items[first + i], int(first + i));
            if constexpr (requires { cell.setSelected(true); }) cell.setSelected(id == m_chosen);
            cell.setTouchEnabled(true);
            cell.setClickFunction([this, id](Widget&) { tap(id); });
        }
    }
    void tap(int id)
    {
        if (id != m_chosen || m_detail) return choose(id);
        chosen(chosenItem());
        rebuild();
    }

    static constexpr float kGap = 8;
    Controls& m_ui;
    Name<Layout> m_panel;
    const size_t m_columns;
    std::vector<Item> m_items;
    std::function<int(const Item&)> m_idOf;
    std::function<Ref<Widget>(const Item&)> m_detail;
    Ref<TableView> m_view;
    Ref<Widget> m_shown; // the details, while they are open
    Size m_cellSize;
    int m_chosen = 0;
};
