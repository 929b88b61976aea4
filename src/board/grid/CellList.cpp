/*
 * Keeps cells in order of arrival, with a flag per square so that membership is known without a
 * search through the list.
 */
#include "board/grid/CellList.h"

#include "board/grid/Cell.h"

#include <algorithm>

namespace game {

void CellList::Add(Cell& cell) {
    if (m_isMember[cell.Square()]) return;
    m_isMember[cell.Square()] = true;
    m_cells.push_back(&cell);
}

void CellList::Remove(Cell& cell) {
    if (!m_isMember[cell.Square()]) return;
    m_isMember[cell.Square()] = false;
    m_cells.erase(std::find(m_cells.begin(), m_cells.end(), &cell));
}

} // namespace game
