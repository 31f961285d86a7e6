/*
 * Shows a long column while keeping nodes only for the rows in view. `measure` asks the source for
 * the heights and sums them in `m_tops`, `fit` sizes the container and restores the distance from
 * the top, and `updateCells` then swaps cells; changes of rows or sizes need this order. Cells
 * that leave wait in `m_reusable` until `addCell` offers them to the source for another row. The
 * scroll place is handled as a distance from the top, the offset less its minimum, because offsets
 * themselves count from the bottom.
 */
#include "Engine/Widgets/TableView.h"

#include "Engine/App/Director.h"

#include <algorithm>

// Holds the cells and tells the table when one changes its size.
class TableView::Inner final : public Widget {
public:
    TableView* m_table = nullptr;

private:
    void onChildResized(Widget&) override
    {
        // Only a source that gives sizes by row needs a new layout. Resizing while cells are being
        // filled is expected and ignored.
        if (m_table && m_table->m_source.size && !m_table->m_isUpdating)
            Director::singleton().layOutBeforeDrawing(*m_table);
    }
};

TableView::TableView(Size view) : OffsetScrollView(view, make<Inner>())
{
    static_cast<Inner&>(getContainer()).m_table = this;
    setDirection(ScrollDirection::Vertical);
    setFingers(1);
    setHearingWidgets(true);
    setPropagateTouches(true);
}

TableView::~TableView()
{
    static_cast<Inner&>(getContainer()).m_table = nullptr; // someone may still hold it
}

void TableView::measure()
{
    const size_t rows = m_source.count ? m_source.count() : 0;
    m_tops.assign(1, 0);
    // Heights 50, 30 and 20 give 0, 50, 80, 100. A negative height counts as 0, which keeps the
    // sums ascending for the search in `rowAt`.
    for (size_t row = 0; row < rows; ++row)
        m_tops.push_back(m_tops.back() + std::max(0.f, (m_source.size ? m_source.size(row) : m_cellSize).h));
}

void TableView::fit(float fromTop)
{
    setInnerSize({getContentSize().w, m_tops.back()});
    // The least offset depends on the inner size set just before. With a minimum of -200 and 30
    // from the top, the container goes to -170.
    shiftContainer({0, getMinOffset().y + fromTop - getOffset().y});
    // Cells are placed from the bottom, so a new total height moves even rows that did not change.
    for (const Cell& cell : m_cells)
        place(cell);
}

void TableView::reload()
{
    const Ref<TableView> alive(this);
    // `addCell` takes from the back of the pool, so the lowest row must go in last to come out
    // first.
    std::ranges::sort(m_cells, std::greater(), &Cell::row); // a tapped row gets its own again
    for (const Cell& cell : std::exchange(m_cells, {})) {
        cell.node->removeFromParent();
        m_reusable.push_back(cell.node);
    }
    // A glide still running would carry the table away from the top again.
    stopScrolling();
    measure();
    fit(0);
    onScrolled();
}

void TableView::shiftRows(int before)
{
    const size_t gone = std::min(size_t(std::max(0, -before)), getRows());
    // Measured from the first row that stays, with the old sums, so before `measure`. With rows of
    // 50 and 120 scrolled, losing two rows leaves 20.
    const float fromTop = getOffset().y - getMinOffset().y - m_tops[gone];
    std::erase_if(m_cells, [&](const Cell& cell) {
        if (cell.row >= gone) return false;
        cell.node->removeFromParent();
        m_reusable.push_back(cell.node);
        return true;
    });
    for (Cell& cell : m_cells)
        cell.row += size_t(before);
    measure();
    // Rows added in front push the place down: 120 scrolled and three new rows of 50 give 270.
    fit(std::max(0.f, fromTop + m_tops[std::min(size_t(std::max(0, before)), getRows())]));
    updateCells();
}

void TableView::layOut()
{
    if (!isRunning()) { // whoever fills it may be gone
        m_isStale = true;
        return;
    }
    // Taken before measuring, while offset and inner size still belong together.
    const float fromTop = getOffset().y - getMinOffset().y;
    measure();
    fit(fromTop);
    updateCells();
}

void TableView::onEnter()
{
    OffsetScrollView::onEnter();
    if (std::exchange(m_isStale, false)) Director::singleton().layOutBeforeDrawing(*this);
}

void TableView::onExit()
{
    const Vec2 before = getOffset();
    OffsetScrollView::onExit();
    if (getOffset() != before) m_isStale = true; // pulled back, it shows other rows
}

// Rows and cells

size_t TableView::rowAt(float fromTop) const
{
    // The row is the last one that begins at or above the place: with 0, 50, 80, 100, a distance
    // of 60 gives row 1. Places above the top give row 0; from the whole height on the result is
    // `getRows()`, which has no cell.
    const auto after = std::upper_bound(m_tops.begin(), m_tops.end(), fromTop);
    return size_t(std::max<std::ptrdiff_t>(1, after - m_tops.begin())) - 1;
}

Vec2 TableView::getRowOffset(size_t row) const
{
    // With sums 0, 50, 80, 100, row 0 lies at 50 and row 2 at 0. Rows past the end also give 0.
    return {0, m_tops.back() - m_tops[std::min(row + 1, getRows())]};
}

Node* TableView::getCell(size_t row) const
{
    for (const Cell& cell : m_cells)
        if (cell.row == row) return cell.node.get();
    return nullptr;
}

std::optional<size_t> TableView::getRow(const Node* node) const
{
    for (const Cell& cell : m_cells)
        if (cell.node == node) return cell.row;
    return {};
}

void TableView::place(const Cell& cell) const
{
    const Node& node = *cell.node;
    const Vec2 anchor = node.isIgnoringAnchorForPosition() ? Vec2{} : node.getAnchorPoint();
    const Size size = node.getContentSize();
    // A position refers to the anchor: a cell of 200 by 50 anchored in its middle, in a row at y
    // 50, is set to 100, 75.
    cell.node->setPosition(getRowOffset(cell.row) + Vec2{anchor.x * size.w, anchor.y * size.h});
}

void TableView::addCell(size_t row)
{
    Ref<Node> reusable;
    if (!m_reusable.empty()) {
        reusable = std::move(m_reusable.back());
        m_reusable.pop_back();
    }
    const Ref<Node> node = m_source.cell ? m_source.cell(row, reusable.get()) : Ref<Node>();
    // The source made another cell or none, so the one offered goes back to the pool.
    if (reusable && node != reusable) m_reusable.push_back(reusable);
    // A node that already has a parent can't be added, so the row stays without a cell.
    if (!node || node->getParent()) return;
    // Listed and placed before it is added, so that code run by entering the container finds it
    // through `getCell`.
    m_cells.push_back({row, node});
    place(m_cells.back());
    getContainer().addChild(node);
}

static bool holdsTouch(const Node& node)
{
    const auto* widget = dynamic_cast<const Widget*>(&node);
    const auto& children = node.getChildren();
    // The whole tree is searched, since the touched widget may sit deep inside a cell, below nodes
    // that are not widgets.
    return (widget && widget->isTouched()) ||
        std::any_of(children.begin(), children.end(), [](const auto& child) { return holdsTouch(*child); });
}

void TableView::updateCells()
{
    if (m_isUpdating) return; // the source scrolls the table that asks it
    m_isUpdating = true;
    const float top = getOffset().y - getMinOffset().y, bottom = top + getContentSize().h;
    const size_t first = rowAt(top);
    size_t last = first; // behind the last one
    while (last < getRows() && m_tops[last] < bottom)
        ++last;
    // A cell stays while a finger holds something in it: taking it out would end the drag.
    std::vector<Cell> leaving;
    // First the list is put in order, then the nodes are taken out, so that code run by a removal
    // sees only cells that stay. This comes before the filling below, which can use the freed
    // cells at once.
    std::erase_if(m_cells, [&](const Cell& cell) {
        const bool leaves =
            (cell.row < first || cell.row >= last) && !(isDragging() && holdsTouch(*cell.node));
        if (leaves) leaving.push_back(cell);
        return leaves;
    });
    for (const Cell& cell : leaving) {
        cell.node->removeFromParent();
        m_reusable.push_back(cell.node);
    }
    // The number of rows is read again at each step, because the source may change it while it
    // fills a cell.
    for (size_t row = first; row < std::min(last, getRows()); ++row)
        if (!getCell(row)) addCell(row);
    m_isUpdating = false;
}

void TableView::onScrolled()
{
    // Cells come first, so that whoever is told of the scrolling finds those of the rows now in
    // view.
    updateCells();
    OffsetScrollView::onScrolled();
}

void TableView::onSizeChanged()
{
    OffsetScrollView::onSizeChanged();
    fit(std::max(0.f, getOffset().y - getMinOffset().y));
    updateCells();
}

void TableView::click()
{
    const Ref<TableView> alive(this);
    const Vec2 at = getContainer().toNodeSpace(getTouchEnd());
    // The container counts from the bottom, the sums from the top. A tap below the last row finds
    // no cell and calls no function.
    const size_t row = rowAt(m_tops.back() - at.y);
    const Ref<Node> cell = getCell(row);
    if (const auto function = m_onCell; function && cell) function(row, *cell);
    OffsetScrollView::click();
}

// Cloning

Ref<Node> TableView::createCloneInstance() const
{
    return cloneInstance(*this);
}

void TableView::copyProperties(const Node& model)
{
    const auto& from = static_cast<const TableView&>(model);
    // The functions are shared with the model, but not its rows: the clone has none until it
    // measures for itself.
    m_source = from.m_source;
    m_cellSize = from.m_cellSize;
    m_onCell = from.m_onCell;
    OffsetScrollView::copyProperties(model);
}
