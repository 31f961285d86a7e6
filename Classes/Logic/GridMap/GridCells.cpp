#include "Logic/GridMap/GridCells.h"

#include "Engine/Core/Files.h"

#include <algorithm>
#include <cstring>

void GridCells::resize(int newColumns, int newRows)
{
    columns = newColumns, rows = newRows;
    values.assign(size_t(columns * rows), 0);
}

// The file: columns, rows, then a byte for each cell.
void GridCells::load(const std::string& file)
{
    if (!Files::singleton().exists(file)) return;
    const auto bytes = Files::singleton().readBytes(file);
    int32_t has[2] = {};
    if (bytes.size() <= sizeof has) return;
    std::memcpy(has, bytes.data(), sizeof has);
    for (int y = 0; y < std::min(has[1], rows); ++y)
        for (int x = 0; x < std::min(has[0], columns); ++x)
            if (const size_t from = sizeof has + size_t(y) * size_t(has[0]) + size_t(x); from < bytes.size())
                at({x, y}) = uint8_t(bytes[from]);
}
