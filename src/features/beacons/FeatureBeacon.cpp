/*
 * Puts the beacons into the camp and takes each from locked to open. PlaceAll creates an object
 * for a beacon that BeaconData knows; SetData enters it in s_beaconsInCamp, the list that Of
 * searches, and starts WaitForDragonPower while it is locked or ShowStatus when it is open. The
 * first leads to the second through Celebrate, whose callback sets m_isUnlocked midway. ShowStatus
 * then repaints about once a second and celebrates a higher level. Both celebrations wait until
 * the player is free, because they move the camera.
 */
#include "features/beacons/FeatureBeacon.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/InputManager.h"
#include "board/view/CameraManager.h"
#include "config/VGExperimentState.h"
#include "engine/anim/Tween.h"
#include "engine/base/TextFormat.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/text/TextRenderer.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "features/beacons/BeaconEvents.h"
#include "features/beacons/BeaconMissionManager.h"
#include "features/beacons/Modal_BeaconUpgrade.h"
#include "framework/events/SystemEventManager.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/ends/Component_VictoryPopup.h"
#include "presentation/FloatingText.h"
#include "presentation/VGCinematicController.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/Modal_UnlockDPFeature.h"
#include "ui/popups/PopupFactory.h"

#include <algorithm>

namespace game {

using engine::Ease;
using engine::Routine;
using engine::Seconds;
using engine::Tween;
using engine::Vec2;
using engine::Vec3;

REGISTER_COMPONENT(FeatureBeacon)

static std::vector<FeatureBeacon*> s_beaconsInCamp;

// The constant exists for its initialiser, which registers the handler under its name at program
// start. A touched sign leads to the mission window, the rest of the beacon to its own OnTap.
static const bool s_beaconTap =
    CustomCalls::OnObject("CustomCall_OnTapFeatureBeacon", [](DrawnObject* object) {
        object->Deselect();
        auto* beacon = object->Get<FeatureBeacon>();
        if (!beacon || beacon->Type() == FeatureBeaconType::None) return;
        if (!beacon->IsSignTouched()) return beacon->OnTap();
        VGAnalyticsHelper::SendUIEvent("Camp", "mission_" + engine::EnumName(beacon->Type()));
        Modal_BeaconUpgrade::Show(beacon->Type());
    });

// Compares addresses. The test of touched comes first, since a sign that isn't set is null too and
// would match an empty touch.
bool FeatureBeacon::IsSignTouched() const {
    const engine::Object* touched = InputManager::SceneObjectUnderCursor();
    return touched && (touched == missionAvailable.Get() || touched == missionRuns.Get());
}

// --- In the camp ---

FeatureBeacon* FeatureBeacon::Of(FeatureBeaconType type) {
    const auto found = std::ranges::find(s_beaconsInCamp, type, &FeatureBeacon::Type);
    return found == s_beaconsInCamp.end() ? nullptr : *found;
}
// The list holds plain pointers, so without this Of would hand out a destroyed beacon.
void FeatureBeacon::OnDestroyed() {
    std::erase(s_beaconsInCamp, this);
}

// A local static is built at first use, so even a subscriber that runs during static
// initialisation finds it ready.
engine::News<FeatureBeacon&>& FeatureBeacon::Placed() {
    static engine::News<FeatureBeacon&> s_placed("a beacon stands in the camp");
    return s_placed;
}

// Nobody can come for them to a beacon that the answers have taken away.
static void GiveRewardsOfGoneBeacons() {
    for (const FeatureBeaconType type : {FeatureBeaconType::GrindingEvent, FeatureBeaconType::Season})
        if (!BeaconData::Of(type)) BeaconMissionManager::ClaimReward(type);
}

// May run again at any time in the camp. A beacon that already stands only gets the new data; its
// place and its running routine stay, and the routine reads the new thresholds and levels in its
// next round.
void FeatureBeacon::PlaceAll() {
    if (!Game::InHomeCampArea()) return;
    GiveRewardsOfGoneBeacons();
    const std::vector<BeaconPtr> beacons = BeaconData::All(); // an answer may change them meanwhile
    for (const BeaconPtr& beacon : beacons) {
        if (FeatureBeacon* there = Of(beacon->Type())) {
            there->m_data = beacon; // it may have got levels
            continue;
        }
        // Two thresholds apply. Total dragon power decides here whether the object appears at all;
        // the camp's dragon power decides later, by default against DpThreshold, whether it is
        // open.
        if (beacon->Type() == FeatureBeaconType::None ||
            DrawnObject::TotalDragonPower() < beacon->VisibilityThreshold)
            continue;
        // A prefab without a definition is reported and skipped, so that the other beacons still
        // get placed.
        if (!DrawnObject::GetDefinition(beacon->Prefab)) {
            ErrorReporting::RecordException("Missing Prefab",
                                            "Supplied prefab " + beacon->Prefab + " has no definition");
            continue;
        }
        const DrawnObject* object = DrawnObject::Create(beacon->Prefab, ItemSource::Untracked);
        auto* placed = object ? object->Get<FeatureBeacon>() : nullptr;
        if (!placed) continue;
        // The data must be in before the news goes out: until then Type() is None and Of can't
        // find the beacon.
        placed->SetData(beacon);
        Placed()(*placed);
    }
}
// On a first start the answer comes after the player, and more dragons bring more beacons.
static void PlaceNew() {
    // Either trigger can come while no level is there or it still loads; then nothing is placed
    // here.
    const Level* level = Game::CurrentLevel();
    if (level && level->LoadComplete) FeatureBeacon::PlaceAll();
}
static const bool s_beaconsArrive = [] {
    VGExperimentState::DataRegenerated += [] {
        // Has to come before PlaceNew, which reads BeaconData::All() straight away.
        BeaconData::SourceChanged(); // whoever hears of it first
        PlaceNew();
    };
    SystemEventManager::Instance().Subscribe(SystemEventType::DragonPowerIncreased,
                                             [](const SystemEvent&) { PlaceNew(); });
    return true;
}();

DrawnObject& FeatureBeacon::Object() const {
    return *Get<DrawnObject>();
}

// Meant to run once for a beacon, since each call adds a list entry and starts a routine. That's
// why PlaceAll sets m_data directly on one that already stands.
void FeatureBeacon::SetData(BeaconPtr data) {
    m_data = std::move(data);
    s_beaconsInCamp.push_back(this);
    // Both must hold. A beacon that has the power but wasn't open before starts locked;
    // WaitForDragonPower then finds nothing to wait for and goes straight to the celebration.
    m_isUnlocked = WasOpenBefore() && IsFeatureUnlocked();
    const Vec3 place = m_isUnlocked ? m_data->UnlockedPosition : m_data->InitialPosition;
    PlaceAt({place.x, place.y});
    UpdateLook();
    if (m_isUnlocked)
        StartRoutine(ShowStatus());
    else
        StartRoutine(WaitForDragonPower());
    OnPlaced();
}
void FeatureBeacon::PlaceAt(Vec2 place) {
    Object().SetRootPosition(place);
    Object().UpdateZ(true);
}

bool FeatureBeacon::IsFeatureUnlocked() const {
    return DrawnObject::GetCampDragonPower() >= FeatureDPThreshold();
}

// With three sprites, level 5 is clamped to index 2. The check for an empty list also keeps the
// upper bound from becoming -1.
std::string FeatureBeacon::Look() const {
    if (!m_isUnlocked || levelSprites.empty()) return lockedSprite;
    const int level = std::clamp(BeaconMissionManager::LevelOf(Type()), 0, int(levelSprites.size()) - 1);
    return levelSprites[std::size_t(level)];
}
void FeatureBeacon::UpdateLook() {
    if (auto* picture = Get<engine::SpriteRenderer>()) picture->sprite = engine::SpriteLibrary::Get(Look());
    const bool isLive = m_isUnlocked && IsFeatureLive(), hasLevels = m_isUnlocked && !m_data->Levels.empty();
    // The badge needs a picture out of levelSprites, so a beacon whose Look returns some other
    // sprite shows no number.
    const bool showsLevel = hasLevels && std::ranges::count(levelSprites, Look()) > 0;
    const bool hasMissions = hasLevels && BeaconMissionManager::MissionsLoaded(Type());
    const bool isBusy = BeaconMissionManager::MissionInProgress(Type());
    UIUtils::SafeSetActive(liveVFX.Get(), isLive);
    UIUtils::SafeSetActive(upgradeVFX.Get(), m_isUnlocked && BeaconMissionManager::IsUpgradeReady(Type()));
    UIUtils::SafeSetActive(missionAvailable.Get(), hasMissions && !isBusy);
    UIUtils::SafeSetActive(missionRuns.Get(), hasMissions && isBusy);
    UIUtils::SafeSetActive(levelBadge.Get(), showsLevel);
    // Levels count from 0 in the data and from 1 for the player: level 0 reads "1".
    if (auto* number = levelBadge ? levelBadge->GetInChildren<engine::TextRenderer>(true) : nullptr)
        number->text = std::to_string(BeaconMissionManager::LevelOf(Type()) + 1);
}

// --- Opening ---

Routine FeatureBeacon::WaitForDragonPower() {
    while (!IsFeatureUnlocked()) {
        const int power = DrawnObject::GetCampDragonPower(), needed = FeatureDPThreshold();
        Component_ProgressMeter* meter = Object().GetProgressBar();
        if (!meter) meter = Object().AttachProgressBar("NGUI_InWorld_ProgressMeter_DenUnlock", true, 0);
        if (meter) {
            // A power of 30 with 120 needed gives 0.25. The max avoids a division by zero, which a
            // subclass with its own IsFeatureUnlocked could otherwise reach.
            meter->SetProgress(float(power) / float(std::max(needed, 1)));
            meter->SetText(Component_NGUI_DragonPowerUnlockMeter::WordsFor(needed));
        }
        co_await Seconds{1};
    }
    BeaconEvents::SendFunnelEvent(Type(), "unlocked");
    // Celebrate calls this once the beacon has shrunk to nothing, so the picture changes unseen.
    // m_shownLevel is still -1 here, so ShowStatus takes the present level as known and doesn't
    // celebrate it as well.
    const std::function<void()> open = [this] {
        Object().DetachProgressBar();
        m_isUnlocked = true;
        UpdateLook();
        StartRoutine(ShowStatus());
    };
    co_await Celebrate(UnlockTerm(), open);
}

// A cinematic takes the view at once, so it doesn't begin between two taps, nor below a banner about
// something else.
static bool IsPlayerFree() {
    // Without a camera manager only the other three conditions count.
    const CameraManager* camera = CameraManager::Instance();
    return !Game::IsSimulationPaused() && !VGCinematicController::IsInCinematic() &&
           !Component_VictoryPopup::IsAnyShowing() && (!camera || camera->PlayerRests());
}

// Besides the wait for the player this takes 7 seconds: 0.5 before it, 1 to shrink, 1 to move, 2
// to grow and 2.5 for the banner. Each wait matches the length of the tween started before it.
Routine FeatureBeacon::Celebrate(const char* term, std::function<void()> change) {
    co_await Seconds{0.5f};
    const engine::Until isFree{IsPlayerFree};
    co_await isFree;
    CameraManager* camera = CameraManager::Instance();
    engine::Object* root = Object().Root();
    // Kept before the shrinking starts, because the scale is 0 afterwards and the last tween needs
    // the old size.
    const Vec3 size = root->LocalScale();
    if (camera) camera->SetFollowTarget(&Object(), true, true);
    // The start can be refused. The rest runs all the same, but then there is no cinematic of ours
    // to end.
    const bool isCinematic = VGCinematicController::TryStartCinematicZoom(1, 3.5f);
    Tween::ScaleTo(root, Vec2{0, 0}, 1).With(Ease::OutCubic);
    co_await Seconds{1};
    change();
    Tween::MoveTo(root, Vec2{m_data->UnlockedPosition.x, m_data->UnlockedPosition.y}, 1,
                  engine::Space::World);
    co_await Seconds{1};
    Tween::ScaleTo(root, size, 2).With(Ease::OutCubic);
    co_await Seconds{2};
    if (isCinematic) VGCinematicController::EndCinematic(0.5f, false);
    PopupFactory::ShowVictoryAnimation(Localization::Translate(term));
    co_await Seconds{2.5f};
    if (camera) camera->ClearFollowTarget();
    // The tween moved only the root; this sets the final place through the object and updates its
    // Z.
    PlaceAt({m_data->UnlockedPosition.x, m_data->UnlockedPosition.y});
}

// --- Open ---

Routine FeatureBeacon::ShowStatus() {
    while (true) {
        const int level = BeaconMissionManager::LevelOf(Type());
        // -1 means that nothing was shown yet, so the first round only notes the level. Later a
        // step from 1 to 2 counts as higher, and a jump from 1 to 3 is celebrated once, not twice.
        const bool isHigher = m_shownLevel >= 0 && m_shownLevel < level;
        m_shownLevel = level;
        UpdateLook();
        if (isHigher && levelSprites.size() > 1) co_await CelebrateLevelUp();
        co_await Seconds{1};
    }
}

// ShowStatus waits for this, so its next round comes after OnLevelUp. The new picture is already
// up while the player is still busy; only the effects wait. The three words come 1.5 seconds
// apart, which puts OnLevelUp 4.5 seconds after OnLevelUpBegins.
Routine FeatureBeacon::CelebrateLevelUp() {
    const engine::Until isFree{IsPlayerFree};
    co_await isFree;
    const Vec3 place = Object().DrawnCenter();
    if (CameraManager* camera = CameraManager::Instance()) camera->SwoopTo({place.x, place.y});
    const bool isCinematic = VGCinematicController::TryStartCinematicZoom(1, 3.5f);
    OnLevelUpBegins();
    ObjectAnim::PlayNewObjectAppear(Object());
    Object().CreateMatchParticlesFor();
    Object().PlayMatchCreatedSound();
    for (const char* effect : {"ParticleRoot_OpenChest2", "ParticleRoot_EarthImpact"})
        engine::Template::CreateAt(effect, place);
    AudioManager::PlayAt(SoundClipId::SFX_StarImpact, Object().Root(), place);
    ObjectAnim::ShakeCamera_VerticalImpact();
    for (const char* word : {"Wow", "Fantastic", "Awesome"}) {
        co_await Seconds{1.5f};
        FloatingText::CreateInfoText(
            Localization::Translate(std::string("Script/Beacon_LevelUp_Celebration_") + word),
            InfoTextColorID::Green, Object());
    }
    engine::Template::CreateAt("ParticleRoot_ShopBuyImpact", place);
    if (isCinematic) VGCinematicController::EndCinematic(0, true);
    OnLevelUp();
}

} // namespace game
