#pragma once

namespace game {

// Starts the second crash reporter and keeps the user id for it, so that it knows the player from the start
// of the next run.
class BugSnagAdapter {
public:
    static constexpr char UserIdKey[] = "_bugsnag_user_id"; // in the preferences

    static void Initialise();
    static void AssignUserId();     // once the user service runs
    static void ClearUserIdCache(); // and no report names the player any more
};

} // namespace game
