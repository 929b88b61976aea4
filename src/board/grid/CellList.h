#pragma once

#include <cstddef>
#include <vector>

namespace game {

class Cell;

// Cells of a board in the order in which they came, each once.
class CellList {
public:
    explicit CellList(std::size_t squares = 0) : m_isMember(squares, false) {}

    void Add(Cell& cell);                                                  // nothing when it is there
    void Remove(Cell& cell);                                               // nothing when it isn't
    bool Contains(std::size_t square) const { return m_isMember[square]; } // by Cell::Square

    const std::vector<Cell*>& Cells() const { return m_cells; }

private:
    std::vector<Cell*> m_cells;
    std::vector<char> m_isMember;
};

} // namespace game
