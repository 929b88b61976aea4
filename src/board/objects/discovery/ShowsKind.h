#pragma once

namespace game {

class MatchObjectDefinition;

// A piece of a screen that says something about a kind of objects.
class ShowsKind {
public:
    virtual void ShowKind(const MatchObjectDefinition* kind) = 0;

protected:
    ~ShowsKind() = default;
};

} // namespace game
