#pragma once

#include "game/StartUp.h"
#include "tests/GameTest.h"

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
};
