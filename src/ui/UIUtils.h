#pragma once

#include "engine/draw/Sprite.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"
#include "engine/ui/RectTransform.h"

#include <string>
#include <vector>

namespace engine {
class Button;
class Graphic;
class Label;
class Picture;
class Slider;
class StateSwitch;
} // namespace engine

namespace game {

// Setters that do nothing when their target is missing, so that views may leave out widgets.
class UIUtils {
public:
    static void SafeSetActive(engine::Object* object, bool active);
    static void SafeSetActive(engine::Component* component, bool active); // its object
    template <class T> static void SafeSetActive(const std::vector<engine::Ref<T>>& all, bool active) {
        for (const engine::Ref<T>& one : all) SafeSetActive(one.Get(), active);
    }

    static void SafeSetText(engine::Label* label, const std::string& text);
    // Without a text the labels are hidden.
    static void SafeSetText(const std::vector<engine::Ref<engine::Label>>& labels, const std::string& text);
    static void SafeSetState(engine::StateSwitch* states, const std::string& state);
    static void SafeSetSprite(engine::Picture* picture, engine::SpritePtr sprite);
    // The picture of an object template; it may arrive later.
    static void SafeSetSprite(engine::Picture* picture, const std::string& prefabName);
    static void SafeSetColor(engine::Graphic* graphic, engine::Color color);
    static void SafeSetAlpha(engine::Graphic* graphic, float alpha);
    static void SafeSetEnabled(engine::Component* component, bool enabled);
    static void SafeSetInteractable(engine::Button* button, bool interactable);
    static void SafeSetSlider(engine::Slider* slider, float value);
    static void SafeSetFillAmount(engine::Picture* picture, float amount);

    static float NotchOffset(); // above 0 on screens with a notch
};

// Colour codes of the older toolkit, "[FFF858]text[-]", as marks of the canvas toolkit.
class UITextHelper {
public:
    static std::string ConvertColorCodesFromNguiToUgui(const std::string& text);
    static std::string GetLocalizationUGUI(const std::string& term);
};

using RectTransformPresets = engine::AnchorPreset;

struct RectTransformExtensions {
    static void SetWidth(engine::RectTransform* rectangle, float width) {
        if (rectangle) rectangle->SetWidth(width);
    }
};

} // namespace game
