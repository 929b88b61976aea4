#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <functional>
#include <string>

namespace engine {
class Button;
class Label;
class Picture;
} // namespace engine

namespace game {

// Where a list is empty a baby dragon says why, and one button leads on.
class EmptyNote : public engine::Component {
    COMPONENT(EmptyNote, engine::Component)
public:
    engine::Ref<engine::Picture> Dragon;
    engine::Ref<engine::Label> Text;
    engine::Ref<engine::Button> Button;
    FIELDS(EmptyNote, Dragon, Text, Button)

    struct Way {
        std::string text;
        std::function<void()> pressed;
    };
    // Texts are terms, or stand as they are. Without a way on there is no button.
    void Show(const std::string& why, Way on = {}, const std::string& dragon = "dare_happy");
    void Hide();

    void OnPressed();
    METHODS(EmptyNote, OnPressed)

private:
    std::function<void()> m_pressed;
};

} // namespace game
