#pragma once

#include "assembly/StartUp.h"
#include "engine/draw/Screen.h"
#include "game/Game.h"
#include "tests/GameTest.h"
#include "ui/popups/PopupManager.h"

#include <sys/wait.h>

// Tests of what outlives the program.
class RestartTest : public GameTest {
protected:
    // In a program of its own, which is then killed.
    template <class Play> void PlayEarlier(Play play) {
        const pid_t program = fork();
        if (program == 0) {
            play();
            Kill();
        }
        int result = -1;
        waitpid(program, &result, 0);
        ASSERT_EQ(result, 0);
    }
    [[noreturn]] static void Kill() { _exit(HasFailure()); }

    void Start() {
        game::StartUp();
        Frames(5);
    }
    // Without tips and whatever greets a player there.
    void OpenCamp() {
        game::Game::TutorialOn = false;
        game::StartUp("Level_Home");
        Run(2);
        game::PopupManager::CloseAll();
        Run(0.5f);
    }
    // In both shapes of the screen.
    void Pictures(const std::string& name) {
        Picture(name + ".png");
        engine::Screen::SetSize(720, 1280);
        Run(0.5f);
        Picture(name + "_upright.png");
        engine::Screen::SetSize(1280, 720);
        Run(0.5f);
    }
};
