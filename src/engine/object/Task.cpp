/*
 * Settles a promise after a stretch of real time, using a persistent routine that needs no owning
 * component.
 */
#include "engine/object/Task.h"

namespace engine {
namespace {

Routine ResolveAfter(float seconds, Promise<void> done) {
    co_await RealSeconds{seconds};
    done.Resolve();
}

} // namespace

Promise<void> Delay(float seconds) {
    Promise<void> done;
    Routines::StartPersistent(ResolveAfter(seconds, done), "Delay");
    return done;
}

} // namespace engine
