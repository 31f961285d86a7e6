#pragma once
#include "Engine/Widgets/OffsetScrollView.h"

// A long column of cells, the first on top, which exist only for the rows in view. A cell that leaves the view is
// filled anew for a row that enters it; it keeps its children.
class TableView : public OffsetScrollView {
public:
    struct Source {
        std::function<size_t()> count;
        std::function<Size(size_t row)> size; // empty: every cell has the table's cell size
        // Fills the reusable cell, or makes one when that is null or of the wrong kind.
        std::function<Ref<Node>(size_t row, Node* reusable)> cell;
    };
    explicit TableView(Size view = {});
    ~TableView() override;
    void setSource(Source source) { m_source = std::move(source); } // shown by the next `reload`
    void setCellSize(Size size) { m_cellSize = size; }
    void reload(); // asks for everything again and goes back to the top
    // Rows came in before the first one, or left there when it is negative; others may have come behind the last. What
    // is in view stays in its place, and a drag or fling goes on.
    void shiftRows(int before);

    size_t getRows() const { return m_tops.size() - 1; }
    Node* getCell(size_t row) const; // null: the row is out of view
    std::optional<size_t> getRow(const Node* cell) const;
    Vec2 getRowOffset(size_t row) const; // its lower left corner in the container

    using CellFunction = std::function<void(size_t row, Node& cell)>;
    void setCellFunction(CellFunction function) { m_onCell = std::move(function); } // a tap on a cell

    void click() override;
    void layOut() override; // after a cell changed its size
    void onEnter() override;
    void onExit() override;

protected:
    void onScrolled() override;
    void onSizeChanged() override;
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;
    void copyChildren(const Node&) override {} // cells come from the source

private:
    class Inner;
    struct Cell {
        size_t row = 0;
        Ref<Node> node;
    };
    void measure();
    void fit(float fromTop); // after the sizes changed
    void updateCells();
    void addCell(size_t row);
    void place(const Cell& cell) const;
    size_t rowAt(float fromTop) const;

    Source m_source;
    CellFunction m_onCell;
    Size m_cellSize;
    std::vector<float> m_tops{0}; // where each row begins, from the top; at last the whole height
    std::vector<Cell> m_cells;    // those in the container
    std::vector<Ref<Node>> m_reusable;
    bool m_isUpdating = false;
    bool m_isStale = false; // something changed while it was out of the scene
};
