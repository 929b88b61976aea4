#include "game/UILoadingScreen.h"

#include "engine/anim/Tween.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Slider.h"
#include "ui/UIUtils.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(UILoadingScreen)

static Ref<UILoadingScreen> s_loadingScreen;

void UILoadingScreen::CreateIfNotExists(Object* parent) {
    if (!s_loadingScreen) Template::Create("UILoadingScreen", parent);
}

void UILoadingScreen::SetUpOnCreate() {
    s_loadingScreen = this;
    if (!_containerRoot)
        _containerRoot = Owner()->Children().empty() ? Owner() : Owner()->Children()[0].Get();
    _containerRoot->SetActive(false);
}

void UILoadingScreen::Show(const std::string& loadingText, bool fadeIn) {
    if (!s_loadingScreen) return;
    UIUtils::SafeSetText(s_loadingScreen->_loadingText, loadingText);
    SetProgress(0, "");
    auto* group = s_loadingScreen->_containerRoot->GetOrAdd<CanvasGroup>();
    if (!s_loadingScreen->_containerRoot->IsActive() || !fadeIn) group->SetAlpha(fadeIn ? 0 : 1);
    s_loadingScreen->_containerRoot->SetActive(true);
    group->blocksTouches = true;
    s_loadingScreen->m_isShown = true;
    s_loadingScreen->Fade(1);
}

void UILoadingScreen::Fade(float to) {
    constexpr float k_seconds = 0.3f;
    auto* group = _containerRoot->GetOrAdd<CanvasGroup>();
    Tween::StopNamed(Owner(), "Fade");
    m_isFading = group->Alpha() != to;
    if (!m_isFading) return;
    Tween::Value(Owner(), group->Alpha(), to, k_seconds,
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
    return s_loadingScreen && s_loadingScreen->m_isShown && s_loadingScreen->m_isFading;
}
bool UILoadingScreen::IsShown() {
    return s_loadingScreen && s_loadingScreen->m_isShown;
}

void UILoadingScreen::SetProgress(float share, const std::string& text) {
    if (!s_loadingScreen) return;
    const bool isSeen = share > 0 || !text.empty();
    UIUtils::SafeSetActive(s_loadingScreen->_progress, isSeen);
    UIUtils::SafeSetActive(s_loadingScreen->_progressText, isSeen);
    UIUtils::SafeSetSlider(s_loadingScreen->_progress, share);
    UIUtils::SafeSetText(s_loadingScreen->_progressText, text);
}
float UILoadingScreen::Progress() {
    return s_loadingScreen && s_loadingScreen->_progress ? s_loadingScreen->_progress->Value() : 0;
}
void UILoadingScreen::SetText(const std::string& loadingText) {
    if (s_loadingScreen) UIUtils::SafeSetText(s_loadingScreen->_loadingText, loadingText);
}

void UILoadingScreen::Hide(bool fadeOut, bool andDestroy) {
    if (!s_loadingScreen) return;
    s_loadingScreen->_waitingToDestroy = andDestroy;
    s_loadingScreen->m_isShown = false;
    if (!s_loadingScreen->_containerRoot->IsActive()) return;
    s_loadingScreen->_containerRoot->GetOrAdd<CanvasGroup>()->blocksTouches =
        false; // the place can be used at once
    if (fadeOut)
        s_loadingScreen->Fade(0);
    else
        s_loadingScreen->TakeAway();
}

void UILoadingScreen::AfterTick() {
    if (_waitingToDestroy && !_containerRoot->IsActive()) Destroy(Owner());
}

} // namespace game
