#pragma once

#include "tests/GameTest.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"

#include <map>
#include <string>
#include <vector>

// Boards drawn with letters. A map has a picture for each layer, the top row first:
//   Ground  # land          Death  1..9 dead level, c camera start
//   Entities  letters: objects named by Kind()             Fog  A, B: fog group
class BoardFixture : public GameTest {
protected:
    using Picture = std::vector<std::string>;
    using Layers = std::map<std::string, Picture>;

    BoardFixture();

    // A kind of object that the letter stands for on maps.
    game::MatchObjectDefinition& Kind(char letter, int width = 1, int height = 1);

    game::Board& Load(const Layers& layers);
    game::Board& Load(int width, int height); // all land
    // Writes the map's file, to be changed before it is read.
    std::string WriteMap(const Layers& layers);

    game::DrawnObject& Put(char kind, int x, int y);
};
