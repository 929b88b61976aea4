#pragma once

#include <chrono>
#include <csignal>
#include <random>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

// Runs `work` in a process of its own, again and again, and kills it after a random time of up to `longest`.
// `check` looks at what each kill has left.
template <class Work, class Check>
void KillAtRandom(int kills, std::chrono::microseconds longest, Work work, Check check) {
    std::mt19937 random(7);
    for (int i = 0; i < kills; ++i) {
        const pid_t child = fork();
        if (child == 0) {
            while (true) work();
        }
        std::this_thread::sleep_for(longest * (random() % 1000) / 1000);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        check();
    }
}
