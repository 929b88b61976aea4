#pragma once

#include "engine/base/Event.h"
#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <string>

namespace engine {
class Label;
class Slider;
} // namespace engine

namespace game {

// The cover behind which scenes change: it fades in over the old place and out over the new one, and outlives
// both. Without one, the static operations do nothing.
class UILoadingScreen : public engine::Component {
    COMPONENT(UILoadingScreen, engine::Component)
public:
    static void CreateIfNotExists(engine::Object* parent);

    static void Show(const std::string& loadingText, bool fadeIn);
    static void SetText(const std::string& loadingText);
    static void SetProgress(float share, const std::string& text); // hidden at 0 without a text
    static float Progress();
    static bool IsFadingIn();
    static bool IsShown(); // from Show until a Hide begins
    static void Hide(bool fadeOut, bool andDestroy);
    static engine::Event<>& Gone(); // when it no longer covers anything

    engine::Ref<engine::Object> _containerRoot;
    engine::Ref<engine::Label> _loadingText;
    engine::Ref<engine::Slider> _progress;
    engine::Ref<engine::Label> _progressText;
    FIELDS(UILoadingScreen, _containerRoot, _loadingText, _progress, _progressText)

    void SetUpOnCreate() override;
    void AfterTick() override;

private:
    void Fade(float to);
    void TakeAway();

    bool _waitingToDestroy = false;
    bool m_isShown = false, m_isFading = false;
};

} // namespace game
