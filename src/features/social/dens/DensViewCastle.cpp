/*
 * Places the castle of the dens in the home camp, answers taps on it and draws its state. Changes
 * of experiments or dragon power lead to PlaceInCamp, and each castle enters itself in s_castles
 * while it lives. Changes of den, ban or chest go through RefreshAll to ShowLook. Progress towards
 * the unlock moves the meter until the unlock removes it and starts the celebration.
 */
#include "features/social/dens/DensViewCastle.h"

#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "board/view/CameraManager.h"
#include "config/HalcyraAppConfig.h"
#include "config/VGExperimentState.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "features/social/dens/DensEmblem.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/VGDenAnalyticsHelper.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/friends/VGFriendUtils.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "framework/events/SystemEventManager.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "presentation/FloatingText.h"
#include "presentation/VGCinematicController.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/Modal_UnlockDPFeature.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

namespace game {

using Dens = VGNakamaGroupService;
using engine::Seconds;

REGISTER_COMPONENT(DensViewCastle)

static std::vector<DensViewCastle*> s_castles; // one, once the player has seen the camp

// --- Its place ---

void DensViewCastle::PlaceInCamp() {
    constexpr int k_seenFrom = 120; // dragon power
    constexpr engine::Vec2 k_place{10.4f, 4.8f};
    const int power = DrawnObject::GetCampDragonPower();
    if (!Game::InHomeCampArea() || !HalcyraAppConfig::DEN_FEATURE_ENABLED() ||
        HalcyraAppConfig::CHILD_MODE_ON())
        return;
    if (s_castles.empty()) VGDenUtils::OnDragonPowerChanged(power); // what was open stays so, without a party
    // This runs again at each rise of dragon power, so a castle that stands already must end it.
    // With 119 none is placed, with 120 it is.
    if (!s_castles.empty() || power < k_seenFrom) return;
    DrawnObject* castle = DrawnObject::Create("Dens_Castle", ItemSource::Untracked);
    if (!castle) return;
    castle->SetRootPosition(k_place);
    castle->UpdateZ(true);
}
static void PlaceCastleLater() {
    const Level* level = Game::CurrentLevel();
    // Both events may come while a level is still loading, when there is no finished camp to place
    // anything in.
    if (level && level->LoadComplete) DensViewCastle::PlaceInCamp();
}
static const bool s_castleComes = [] {
    VGExperimentState::DataRegenerated += PlaceCastleLater;
    SystemEventManager::Instance().Subscribe(SystemEventType::DragonPowerIncreased,
                                             [](const SystemEvent&) { PlaceCastleLater(); });
    return true;
}();

// --- The tap ---

// The drawer stays closed while anything covers the screen.
static engine::Routine EnterDens() {
    co_await Seconds{0.3f};
    // OpenMainPanel does nothing without a drawer, so the drawer is asked for first.
    DensUI::CreateInstanceIfNotExists();
    DensUI::OpenMainPanel();
}

static void OnCastleTapped(DrawnObject* castle) {
    castle->Deselect();
    if (!HalcyraAppConfig::DEN_FEATURE_ENABLED())
        return ErrorReporting::RecordException(
            "DensCastleNotEnabled",
            "The player can interact with the Dens castle, but dens feature is disabled!");
    if (!VGDenUtils::IsDensFeatureUnlocked()) {
        VGDenAnalyticsHelper::TrackDenCastleClick("locked");
        // The stored unlock may lag behind the camp's dragon power, so it is brought up to date
        // before the player is told what is lacking. If that opens the dens, the popup is left
        // out.
        VGDenUtils::OnDragonPowerChanged(DrawnObject::GetCampDragonPower());
        if (!VGDenUtils::IsDensFeatureUnlocked())
            PopupManager::Show(std::make_shared<UnlockDPFeatureDefinition>(
                                   "Canvas-DensUnlock", VGDenUtils::DensUnlockDragonPower()),
                               PopupAdditionMode::STACK);
    } else if (VGDenUtils::HasCampProfile()) {
        VGDenAnalyticsHelper::TrackDenCastleClick("unlocked");
        DensUI::CreateInstanceIfNotExists();
        DensUI::ToggleMainPanel();
    } else {
        VGDenAnalyticsHelper::TrackDenCastleClick("no_profile");
        // The player may take long over the profile, and the castle may be gone by then. The Ref
        // is therefore checked before the routine is started on it.
        VGFriendUtils::ShowEditProfilePopup(true, false, [castle = engine::Ref<DrawnObject>(castle)] {
            if (castle) castle->StartRoutine(EnterDens());
        });
    }
}
static const bool s_castleTap = CustomCalls::OnObject("CustomCall_OnTapDensCastle", OnCastleTapped);

// --- Its look ---

void DensViewCastle::SetUpOnCreate() {
    s_castles.push_back(this);
    // The event keeps a pointer to this castle, so OnDestroyed must take out the same pair.
    VGDenUtils::OnDensUnlockProgress() += {this, &DensViewCastle::OnUnlockProgress};
    ShowLook();
    if (!VGDenUtils::IsDensFeatureUnlocked()) ShowProgress(VGDenUtils::GetDensUnlockProgress());
}
void DensViewCastle::OnDestroyed() {
    std::erase(s_castles, this);
    VGDenUtils::OnDensUnlockProgress() -= {this, &DensViewCastle::OnUnlockProgress};
}

void DensViewCastle::RefreshAll() {
    // Goes over a copy, so a castle added or removed on the way doesn't upset the loop.
    for (DensViewCastle* castle : std::vector(s_castles)) castle->ShowLook();
}
// These handlers ignore the answer's code, since ShowLook reads the present state itself and a
// needless call just draws the same again.
static const bool s_castleListens = [] {
    const auto onDen = [](RpcResponseCode, const Dens::Group*) { DensViewCastle::RefreshAll(); };
    Dens::Event_LoadedService += onDen;
    Dens::Event_CreatedGroup += onDen;
    Dens::Event_JoinedGroup += onDen;
    Dens::Event_UpdatedGroupProfile += onDen;
    Dens::Event_LeftGroup += [](RpcResponseCode, const std::string&) { DensViewCastle::RefreshAll(); };
    KestrinReportManager::OnUserStateChange += &DensViewCastle::RefreshAll;
    SystemEventManager::Instance().Subscribe(SystemEventType::ClaimableDenChestChanged,
                                             [](const SystemEvent&) { DensViewCastle::RefreshAll(); });
    return true;
}();

// A hook for whoever knows the chests. Until it is set it is empty, which ShowLook checks before
// calling it.
std::function<engine::SpritePtr()>& DensViewCastle::ReadyChest() {
    static std::function<engine::SpritePtr()> tell;
    return tell;
}

void DensViewCastle::ShowLook() {
    const bool isOpen = VGDenUtils::IsDensFeatureUnlocked();
    if (auto* picture = Get<engine::SpriteRenderer>()) picture->sprite = isOpen ? openSprite : lockedSprite;
    const Dens::Group* den = isOpen ? Dens::MyGroup() : nullptr;
    // Without a den, or while locked, the layers keep their default values, and writing them out
    // replaces the emblem of a den that was left.
    std::array<DensEmblemDefinition::Layer, 4> layers;
    if (den) layers = DensEmblemDefinition::Layers(DensEmblemDefinition::Read(den->GetMetadata().Emblem));
    // Bounded by both sizes, so neither a castle with fewer parts than the four layers nor one
    // with more is overrun.
    for (std::size_t i = 0; i < emblem.size() && i < layers.size(); ++i) {
        emblem[i]->sprite = layers[i].sprite;
        emblem[i]->color = layers[i].color;
    }
    if (!chest) return;
    const bool mayHaveOne = isOpen && ReadyChest() && !KestrinReportManager::IsBanned();
    chest->sprite = mayHaveOne ? ReadyChest()() : nullptr;
}

// --- Opening ---

void DensViewCastle::ShowProgress(float share) {
    auto* object = Get<DrawnObject>();
    Component_ProgressMeter* meter = object->GetProgressBar();
    // The bar is attached at the first progress and used again for later ones.
    if (!meter) meter = object->AttachProgressBar("NGUI_InWorld_ProgressMeter_DenUnlock", true, 0);
    if (!meter) return;
    meter->SetProgress(share);
    meter->SetText(Component_NGUI_DragonPowerUnlockMeter::WordsFor(VGDenUtils::DensUnlockDragonPower()));
}

void DensViewCastle::OnUnlockProgress(float share, bool didUnlock) {
    // Until the unlock just the meter moves. Then the meter goes and the open castle shows at
    // once, while the celebration waits for a quiet moment.
    if (!didUnlock) return ShowProgress(share);
    Get<DrawnObject>()->DetachProgressBar();
    ShowLook();
    StartRoutine(Celebrate());
}

engine::Routine DensViewCastle::Celebrate() {
    const engine::Until isFree{[] { // also between two taps the view stays
        const CameraManager* camera = CameraManager::Instance();
        return !Game::IsSimulationPaused() && (!camera || camera->PlayerRests());
    }};
    // The unlock can come while the game is paused or the player moves the view; swooping then
    // would pull the camera out of his hands.
    co_await isFree;
    DrawnObject& castle = *Get<DrawnObject>();
    const engine::Vec3 place = castle.Root()->Position();
    if (CameraManager* camera = CameraManager::Instance()) camera->SwoopTo({place.x, place.y + 0.2f});
    // The zoom may be refused, and then there is no cinematic to end.
    if (VGCinematicController::TryStartCinematicZoom(1, 3.5f))
        VGCinematicController::EndCinematic(1.5f, false);
    // The waits set the pace: the announcement after 1 second, the first reason 3 later, the
    // second 1.5 after that. The closing effects come 7 seconds after the swoop.
    co_await Seconds{1};
    PopupFactory::ShowVictoryAnimation(
        Localization::Translate("Script/Info_ObjectDiscovered", Localization::Translate("Script/Dens")));
    co_await Seconds{3};
    for (const char* reason : {"Script/Den_UnlockDialog_Why1", "Script/Den_UnlockDialog_Why2"}) {
        FloatingText::CreateInfoText(Localization::Translate(reason), InfoTextColorID::Green, castle);
        co_await Seconds{1.5f};
    }
    FloatingText::CreateCelebrationText(FloatingText::PlaceOver(castle));
    engine::Template::CreateAt("ParticleRoot_ShopBuyImpact", {place.x, place.y, 1.5f}, castle.Root());
}

} // namespace game
