#include "platform/ads/LocalRewardedVideos.h"

#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"

#include <cmath>

namespace platform {

REGISTER_COMPONENT(LocalVideoScreen)

static std::unique_ptr<RewardedVideos> s_videos;

RewardedVideos& RewardedVideos::Instance() {
    if (!s_videos) s_videos = std::make_unique<LocalRewardedVideos>();
    return *s_videos;
}
void RewardedVideos::Use(std::unique_ptr<RewardedVideos> videos) {
    s_videos = std::move(videos);
}

void LocalRewardedVideos::Show(const std::string&, std::function<void(bool earned)> closed) {
    engine::Object* screen = engine::Template::Create("LocalVideoScreen");
    auto* video = screen ? screen->Get<LocalVideoScreen>() : nullptr;
    if (!video) return closed(false);
    engine::Scene::KeepAcrossLoads(screen);
    video->Videos = this;
    m_closed = std::move(closed);
}

void LocalRewardedVideos::Closed(bool earned) {
    if (const auto closed = std::exchange(m_closed, nullptr)) closed(earned); // a tap may come with its end
}

void LocalVideoScreen::Tick() {
    m_secondsLeft -= engine::Time::UnscaledDelta();
    constexpr float k_giftSeconds = 0.8f;
    const bool isOver = m_secondsLeft <= 0;
    if (Ring) Ring->fillAmount = isOver ? 1 : m_secondsLeft / k_seconds;
    if (SecondsLeft) SecondsLeft->SetText(isOver ? "" : std::to_string(int(std::ceil(m_secondsLeft))));
    if (m_secondsLeft <= -k_giftSeconds) Close();
}

void LocalVideoScreen::Close() {
    Destroy(Owner());
    Videos->Closed(m_secondsLeft <= 0);
}

} // namespace platform
