#include "game/UILoadingScreen.h"

#include "engine/anim/Tween.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "ui/UIUtils.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(UILoadingScreen)

static Ref<UILoadingScreen> s_instance;

void UILoadingScreen::CreateIfNotExists(Object* parent) {
    if (!s_instance) Template::Create("UILoadingScreen", parent);
}

void UILoadingScreen::SetUpOnCreate() {
    s_instance = this;
    if (!_containerRoot)
        _containerRoot = Owner()->Children().empty() ? Owner() : Owner()->Children()[0].Get();
    _containerRoot->SetActive(false);
}

void UILoadingScreen::Show(const std::string& loadingText, bool fadeIn) {
    if (!s_instance) return;
    UIUtils::SafeSetText(s_instance->_loadingText, loadingText);
    SetProgress(0, "");
    auto* group = s_instance->_containerRoot->GetOrAdd<CanvasGroup>();
    if (!s_instance->_containerRoot->IsActive() || !fadeIn) group->SetAlpha(fadeIn ? 0 : 1);
    s_instance->_containerRoot->SetActive(true);
    group->blocksTouches = true;
    s_instance->m_isShown = true;
    s_instance->Fade(1);
}

void UILoadingScreen::Fade(float to) {
    constexpr float kSeconds = 0.3f;
    auto* group = _containerRoot->GetOrAdd<CanvasGroup>();
    Tween::StopNamed(Owner(), "Fade");
    m_isFading = group->Alpha() != to;
    if (!m_isFading) return;
    Tween::Value(Owner(), group->Alpha(), to, kSeconds,
                 [group = Ref<CanvasGroup>(group)](float alpha) {
                     if (group) group->SetAlpha(alpha);
                 })
        .Named("Fade")
        .OnComplete([this, to] {
            m_isFading = false;
            if (to == 0) TakeAway();
        });
}

engine::Event<>& UILoadingScreen::Gone() {
    static Event<> gone;
    return gone;
}

void UILoadingScreen::TakeAway() {
    _containerRoot->SetActive(false);
    Gone()();
}

bool UILoadingScreen::IsFadingIn() {
    return s_instance && s_instance->m_isShown && s_instance->m_isFading;
}
bool UILoadingScreen::IsShown() {
    return s_instance && s_instance->m_isShown;
}

void UILoadingScreen::SetProgress(float share, const std::string& text) {
    if (!s_instance) return;
    const bool isSeen = share > 0 || !text.empty();
    UIUtils::SafeSetActive(s_instance->_progress, isSeen);
    UIUtils::SafeSetActive(s_instance->_progressText, isSeen);
    UIUtils::SafeSetSlider(s_instance->_progress, share);
    UIUtils::SafeSetText(s_instance->_progressText, text);
}

void UILoadingScreen::Hide(bool fadeOut, bool andDestroy) {
    if (!s_instance) return;
    s_instance->_waitingToDestroy = andDestroy;
    s_instance->m_isShown = false;
    if (!s_instance->_containerRoot->IsActive()) return;
    s_instance->_containerRoot->GetOrAdd<CanvasGroup>()->blocksTouches = false; // the place can be used at once
    if (fadeOut)
        s_instance->Fade(0);
    else
        s_instance->TakeAway();
}

void UILoadingScreen::AfterTick() {
    if (_waitingToDestroy && !_containerRoot->IsActive()) Destroy(Owner());
}

} // namespace game
