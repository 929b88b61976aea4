#pragma once

namespace engine {
class Object;
}

namespace game {

// The root of the components that live for the whole session.
class VellHandler {
public:
    static engine::Object* SystemRoot(); // "[game systems]"
};

} // namespace game
