#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <vector>

namespace engine {
class Label;
class Object;
} // namespace engine

namespace game {

// Whoever invites four people gets a friend dragon's egg, up to nine times.
class Component_NGUI_SocialDragonProgress : public engine::Component {
    COMPONENT(Component_NGUI_SocialDragonProgress, engine::Component)
public:
    static constexpr int SocialDragonClaimLimit = 9;

    engine::Ref<engine::Label> ProgressLabel, DragonsLeft;
    std::vector<engine::Ref<engine::Object>> Steps; // each shows once so many are invited
    FIELDS(Component_NGUI_SocialDragonProgress, ProgressLabel, DragonsLeft, Steps)

    void OnSendInviteClicked();
    void OnFacebookClicked();
    void OnFacebookInfoClicked();
    void OnSocialDragonClicked();
    METHODS(Component_NGUI_SocialDragonProgress, OnSendInviteClicked, OnFacebookClicked,
            OnFacebookInfoClicked, OnSocialDragonClicked)

    void OnEnabled() override;
    void Tick() override;

private:
    void UpdateUI();
    void TryClaimDragon();

    double m_nextUpdate = 0, m_copiedUntil = 0;
    bool m_isClaiming = false;
};

} // namespace game
