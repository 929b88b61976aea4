#pragma once

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <random>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

// Runs `work` in a process of its own, again and again, and kills it after a random time of up to `longest`.
// Every second process finishes it once before that time begins, however busy the machine is. `check` looks
// at what each kill has left.
template <class Work, class Check>
void KillAtRandom(int kills, std::chrono::microseconds longest, Work work, Check check) {
    std::mt19937 random(7);
    for (int i = 0; i < kills; ++i) {
        int done[2];
        if (pipe(done) != 0) std::abort();
        const pid_t child = fork();
        if (child == 0) {
            work();
            if (write(done[1], "", 1) != 1) _exit(1);
            while (true) work();
        }
        close(done[1]);
        char signal;
        if (i % 2 == 0 && read(done[0], &signal, 1) < 0) std::abort();
        std::this_thread::sleep_for(longest * (random() % 1000) / 1000);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        close(done[0]);
        check();
    }
}
