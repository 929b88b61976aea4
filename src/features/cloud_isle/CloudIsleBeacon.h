#pragma once

#include "engine/anim/StateSwitch.h"
#include "features/beacons/FeatureBeacon.h"
#include "ui/popups/DoubleTapGuard.h"

namespace engine {
class SpriteRenderer;
}

namespace game {

// The cloud isle beside the camp. It shows the shadow of what it wants; that is dragged onto it, and a tap
// brings what the lock gave.
class CloudIsleBeacon final : public FeatureBeacon {
    COMPONENT(CloudIsleBeacon, FeatureBeacon)
public:
    // "Locked", "Silhouette", "Reward", "Complete", "Vortex".
    engine::Ref<engine::StateSwitch> ActiveStateSwitch;
    engine::Ref<engine::SpriteRenderer> Silhouette; // of the wanted thing
    engine::Ref<engine::Object> Clouds;             // over the rewards, until they part
    std::vector<engine::Ref<engine::SpriteRenderer>> Rewards;
    std::vector<engine::Ref<engine::StateSwitch>> Torches; // "Lit", "Unlit": one for each lock
    FIELDS_WITH_BASE(CloudIsleBeacon, FeatureBeacon, ActiveStateSwitch, Silhouette, Clouds, Rewards, Torches)

    void OnTap() override;
    void AfterTick() override;

    engine::Vec2 LockPosition() const; // where the wanted thing belongs

protected:
    bool IsFeatureUnlocked() const override;
    int FeatureDPThreshold() const override;
    const char* UnlockTerm() const override { return "Dialogs/CloudIsle_Unlocked_Celebration"; }
    std::string Look() const override;
    void OnPlaced() override;

private:
    enum class Hover { None, Right, Wrong };

    void Show();
    void ShowTorches();
    void ShowRewards();
    void AskForFirstTap();
    void ShowHover(Hover hover);
    Hover HoverOf(const DrawnObject* dragged) const;
    void TakeIn(DrawnObject& thing);
    engine::Routine PartClouds(bool isLast);
    engine::Routine KeepTime();

    engine::Ref<DrawnObject> m_hovering;
    Hover m_hover = Hover::None;
    engine::Ref<engine::Object> m_sparks; // while the right thing is held over it
    std::string m_shown;                  // what the looks depend on
    bool m_isOpening = false;
    DoubleTapGuard m_guard; // since a gift was taken
};

} // namespace game
