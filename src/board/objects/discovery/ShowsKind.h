#pragma once

#include "engine/object/Object.h"

namespace game {

class MatchObjectDefinition;

// A piece of a screen that says something about a kind of objects.
class ShowsKind {
public:
    virtual void ShowKind(const MatchObjectDefinition* kind) = 0;
    static void ShowIn(const engine::Object& widget, const MatchObjectDefinition* kind) { // in all its pieces
        for (ShowsKind* piece : widget.GetAllInChildren<ShowsKind>(true)) piece->ShowKind(kind);
    }

protected:
    ~ShowsKind() = default;
};

} // namespace game
