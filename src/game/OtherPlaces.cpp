/*
 * Leads the player to a place that a feature builds itself. EnterOtherPlace claims the change
 * through IsChangingScenes, raises the cover and starts ChangeTo, which saves the old place, loads
 * the scene, lets the feature build it and then releases the claim.
 */
#include "game/OtherPlaces.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Log.h"
#include "engine/object/Routine.h"
#include "engine/object/Scene.h"
#include "game/UILoadingScreen.h"
#include "levels/ends/LastStars.h"
#include "sound/MusicManager.h"
#include "ui/UIPanelManager.h"

namespace game {

static void TellOfMemory(const OtherPlace& place, bool isBefore) {
    const bool isWithFriend = place.shown == GameStateID::InFriendCamp;
    VGAnalyticsHelper::SendMemoryStatsEvent(isWithFriend ? "scene_friend_load" : "scene_load", isBefore);
}

static engine::Routine ChangeTo(std::shared_ptr<OtherPlace> place) {
    const engine::Until isCovered{[] { return !UILoadingScreen::IsFadingIn(); }};
    co_await isCovered;
    // Comes before the save because it runs the Leaving tasks and counts the exit.
    TellOfLeaving();
    Game::SavePlace();
    if (!Game::Instance()->IsEnabled()) co_return; // it couldn't be saved
    engine::Scene::Load(place->scene);
    // The name alone wouldn't do if the old place used the same scene.
    const engine::Until isThere{
        [place] { return !engine::Scene::IsChanging() && engine::Scene::ActiveName() == place->scene; }};
    co_await isThere;
    try {
        place->open();
    } catch (const std::exception& error) {
        engine::Log::Error(place->scene + " can't be opened: " + error.what());
        // Must come first: the request for the map is refused while a change is under way.
        Game::IsChangingScenes = false;
        Game::Request_LoadWorldMap();
        co_return;
    }
    Game::SetGameState(place->shown);
    Game::IsChangingScenes = false;
    UIPanelManager::UpdateSceneTransition(place->shown);
    TellOfMemory(*place, false);
    MusicManager::StartTrack();
}

bool EnterOtherPlace(OtherPlace place) {
    if (!Game::Instance()->IsEnabled() || Game::IsChangingScenes || CelebratesBeforeLeaving()) return false;
    Game::IsChangingScenes = true;
    TellOfMemory(place, true);
    UIPanelManager::StartSceneTransition(place.loadingText);
    Game::SetGameState(place.loading);
    // The routine outlives this call, so it takes the place over; place is empty afterwards.
    Game::Instance()->StartRoutine(ChangeTo(std::make_shared<OtherPlace>(std::move(place))), k_changeOfPlace);
    return true;
}

} // namespace game
