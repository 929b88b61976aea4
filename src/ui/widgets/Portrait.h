#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <functional>
#include <string>

namespace engine {
class Object;
class Picture;
} // namespace engine

namespace game {

// The round picture of a player.
class Portrait : public engine::Component {
    COMPONENT(Portrait, engine::Component)
public:
    static constexpr int k_count = 10;     // pictures that players may choose
    static std::string NameOf(int number); // from 1
    static bool IsBuiltIn(const std::string& picture);
    static constexpr char k_guide[] = "Profile_picture_zazo";

    engine::Ref<engine::Picture> Picture;
    engine::Ref<engine::Object> Highlight, Crown, Online;
    engine::Ref<engine::Object> FbFrame; // around what was loaded from an address
    FIELDS(Portrait, Picture, Highlight, Crown, Online, FbFrame)

    // One of those, or an address. Whatever else another player sent shows as somebody without a picture.
    void Show(const std::string& picture, std::function<void(const std::string&)> pressed = {});
    void SetIsActive(bool isChosen);

    void OnPictureClicked();
    METHODS(Portrait, OnPictureClicked)

private:
    std::string m_picture;
    std::function<void(const std::string&)> m_pressed;
};

} // namespace game
