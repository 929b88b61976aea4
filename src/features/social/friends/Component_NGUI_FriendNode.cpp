/*
 * Puts the portraits of friends on the world map, at the level each has reached. ShowAll fetches
 * the friends and starts ShowFaces on the map, which groups them by level and creates one node for
 * each level that has a location. Init fills a node with portraits, and PlaceOf gives their
 * positions for both the collapsed and the spread state, so a tap only has to flip the state and
 * move them.
 */
#include "features/social/friends/Component_NGUI_FriendNode.h"

#include "engine/anim/Tween.h"
#include "engine/object/Register.h"
#include "engine/object/Routine.h"
#include "engine/object/Template.h"
#include "engine/ui/RectTransform.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/map/WorldMapLocation.h"
#include "levels/map/WorldMapManager.h"
#include "sound/AudioManager.h"
#include "ui/widgets/Portrait.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_FriendNode)

static engine::Routine ShowFaces(std::vector<ISocialModuleFriendService::Friend> friends) {
    co_await engine::NextFrame{}; // the map knows its levels
    engine::OrderedMap<std::string, std::vector<std::string>> picturesByLevel;
    for (const auto& user : friends)
        if (user->ShouldAppear(false)) picturesByLevel[user->BestLevelId].push_back(user->ProfilePicUrl);
    for (const auto& [level, pictures] : picturesByLevel) {
        const WorldMapLocation* location = WorldMapManager::Instance()->GetLocationForLevelID(level);
        engine::Object* node =
            location ? engine::Template::Create("map/Friends", location->Owner()) : nullptr;
        if (node) node->Get<Component_NGUI_FriendNode>()->Init(pictures);
    }
}

void Component_NGUI_FriendNode::ShowAll() {
    ISocialModuleFriendService* service = VGServices::GetFriendService();
    if (!service || !service->IsSocialModuleEnabled() || !service->HasCampProfileBeenSet()) return;
    service->GetFriendLists()
        .Then([map = engine::Ref<WorldMapManager>(WorldMapManager::Instance())](const auto& friends) {
            if (map && friends) map->StartRoutine(ShowFaces(*friends)); // else the player has left it
        })
        .Forget();
}

void Component_NGUI_FriendNode::Init(const std::vector<std::string>& pictures) {
    // Further friends at the same level get no portrait.
    constexpr std::size_t k_most = 3;
    for (std::size_t i = 0; i < std::min(pictures.size(), k_most); ++i) {
        engine::Object* frame = engine::Template::Create(framePrefab, Owner());
        engine::RectTransform::Of(frame)->SetSize({size, size});
        m_faces.emplace_back(frame->Get<Portrait>())->Show(pictures[i]);
    }
    // A second loop, because PlaceOf depends on the final number of faces.
    for (std::size_t i = 0; i < m_faces.size(); ++i)
        engine::RectTransform::Of(m_faces[i]->Owner())->SetAnchoredPosition(PlaceOf(i));
}

// They lie about the middle.
engine::Vec2 Component_NGUI_FriendNode::PlaceOf(std::size_t face) const {
    // With three faces and the default distances they lie at -8, 0 and 8, and spread at -43, 0 and
    // 43. Two collapsed faces lie at -4 and 4. There has to be at least one face.
    const float distance = collapsedDistance + (m_isExpanded ? expandedDistance : 0);
    return {distance * (float(face) - float(m_faces.size() - 1) / 2), 0};
}

void Component_NGUI_FriendNode::OnNodeTapped() {
    constexpr float k_seconds = 0.3f;
    // A single face lies in the middle in both states, so there is nothing to spread.
    if (m_faces.size() < 2) return;
    m_isExpanded = !m_isExpanded;
    for (std::size_t i = 0; i < m_faces.size(); ++i)
        engine::Tween::MoveTo(m_faces[i]->Owner(), PlaceOf(i), k_seconds).With(engine::Ease::OutBack);
    AudioManager::Play(SoundClipId::SFX_Friend_MapToggleGroupExpand);
}

} // namespace game
