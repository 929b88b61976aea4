#pragma once

namespace game {

// Keeps the copy of the camp that friends visit. It follows each save of the camp, and what didn't arrive is
// sent again after the next sign-in or save.
class VGNakamaCloudSave {
public:
    static void Start();
    static bool IsDirty(); // what lies on the server isn't the latest
    static void SetDirty(bool isDirty);
    static void RequestUpload(); // in a moment: several saves in a row go together
    static void Update();        // each frame
};

} // namespace game
