/*
 * Gives tests a board from a letter picture by handing the work to drawn_map. The constructor
 * prepares the tileset and the Game, which must exist before Load is called; Put needs the loaded
 * board.
 */
#pragma once

#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "tests/GameTest.h"
#include "tests/board/DrawnMap.h"

// Boards from drawn maps.
class BoardFixture : public GameTest {
protected:
    BoardFixture() { drawn_map::Begin(DataFolder()); }

    game::Board& Load(const drawn_map::Layers& layers) { return drawn_map::Load(layers); }
    game::Board& Load(int width, int height) { return Load({{"Ground", drawn_map::AllLand(width, height)}}); }

    game::DrawnObject& Put(const game::MatchObjectDefinition& kind, int x, int y) {
        return *kind.CreateInMetaCell(game::MetaCell(x, y, kind), true, game::ItemSource::Untracked, false);
    }
};
