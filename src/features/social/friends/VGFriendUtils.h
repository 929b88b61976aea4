#pragma once

namespace game {

// What several screens about friends share.
class VGFriendUtils {
public:
    // The camp's name and picture, as friends see them.
    static void ShowEditProfilePopup(bool canClose, bool andAuthenticate);
};

} // namespace game
