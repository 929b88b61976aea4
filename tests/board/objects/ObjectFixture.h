/*
 * Gives tests a board with a camera and a finger, so that they move objects by touches on the
 * screen as a player does. Open has to come first, because OnScreen asks the camera for the place
 * of a cell, and Hover and DragTo build on OnScreen. Put and Count go straight to the game's
 * objects and need no touch.
 */
#pragma once

#include "board/view/CameraManager.h"
#include "engine/draw/Camera.h"
#include "engine/object/Object.h"
#include "tests/board/BoardFixture.h"
#include "tests/board/objects/ShippedKinds.h"

// The shipped kinds of objects on boards that the tests draw, and a finger that moves them.
class ObjectFixture : public BoardFixture {
protected:
    ObjectFixture() {
        LoadShippedKinds();
        game::Game::ScrollLock_SavedState = false;
        game::Globals::DropBonusPoints_InAwayLevels = false; // tests count what merges make
    }

    // A board of that size, seen whole.
    game::Board& Open(int width, int height) {
        // The camera and its manager exist before the board is loaded, while the steps that fit
        // the view to the level follow the loading, as they need the board's centre.
        engine::Object* camera = engine::Object::Create("Camera");
        camera->Add<engine::Camera>();
        auto* manager = camera->Add<game::CameraManager>();
        game::Board& board = Load(width, height);
        manager->SetUpForLevel();
        manager->SetZoom(6);
        manager->CenterAt(board.Center());
        Frames(2);
        return board;
    }

    game::DrawnObject* Put(const std::string& kind, int x, int y) {
        // What Find returns is dereferenced at once, so the kind has to be among those that are
        // loaded. No frame passes here: callers that need the object settled run some themselves.
        const auto& definition = *game::MatchObjectDefinition::Find(kind);
        return definition.CreateInMetaCell(game::MetaCell(x, y, definition), false,
                                           game::ItemSource::Untracked, false);
    }
    static int Count(const std::string& kind) {
        return game::DrawnObject::GetObjectCountOfType(*game::MatchObjectDefinition::Find(kind));
    }

    static void ExpectAtRestOnItsCell(const game::DrawnObject& object) {
        EXPECT_EQ(object.State(), game::MatchStateID::Idle) << object.ToString();
        EXPECT_EQ(object.Position2D(), object.m_metaCell.Center()) << object.ToString();
        EXPECT_EQ(object.m_metaCell.Anchor()->Occupant(), &object) << object.ToString();
        EXPECT_LT(Distance(object.DrawnObjectPosition2D(), object.Position2D()), 1e-4f) << object.ToString();
    }

    static Vec2 OnScreen(Vec2 board) {
        return game::CameraManager::Camera()->WorldToScreen(engine::Vec3(board));
    }
    static Vec2 OnScreen(int x, int y) { return OnScreen(game::MetaCell(x, y, 1, 1).Center()); }
    // Holds it over a cell.
    void Hover(const game::DrawnObject& object, int x, int y) {
        // Both ends are worked out once, before the touch. The finger then goes in 15 equal steps,
        // the first at 1/15 of the way and the last right on the target, and stays down until the
        // caller lifts it.
        const Vec2 from = OnScreen(object.Position2D()), to = OnScreen(x, y);
        TouchDown(from);
        for (int step = 1; step <= 15; ++step) TouchMove(Lerp(from, to, float(step) / 15));
        Run(0.7f);
    }
    void DragTo(const game::DrawnObject& object, int x, int y) {
        Hover(object, x, y);
        TouchUp();
        Run(2);
    }
};
