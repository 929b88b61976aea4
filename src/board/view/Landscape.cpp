/*
 * Dresses the scene for the land that a map's ground belongs to. The land's name is read from the
 * first ground prefab that carries one, and the names of templates and sprites are built from it.
 * ShowFor puts up the sky, the default background and a view at the camera; Clouds only looks up a
 * sprite.
 */
#include "board/view/Landscape.h"

#include "board/grid/TiledTile.h"
#include "board/view/CameraManager.h"
#include "board/view/LevelBackgroundRenderer.h"
#include "engine/base/Text.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "levels/data/MapData.h"

namespace game {

// "Start" for the ground "Ground_Start_C". Other grounds, such as land for sale, lie in any land.
static std::string LandOf(const MapData& map) {
    constexpr std::string_view k_ground = "Ground_";
    for (int x = 0; x < map.WidthInCells(); ++x)
        for (int y = 0; y < map.HeightInCells(); ++y) {
            const TiledTile* tile = map.GetTile(MapTileLayerID::Ground, x, y);
            if (!tile || !tile->Prefab.starts_with(k_ground)) continue;
            const std::string name = tile->Prefab.substr(k_ground.size());
            // A name such as "Ground_Sale" has no second underscore, so it tells no land and the
            // search goes on.
            if (const std::size_t end = name.find('_'); end != name.npos) return name.substr(0, end);
        }
    return {};
}

void Landscape::ShowFor(const MapData& map) {
    constexpr engine::Vec3 k_beforeCamera{0, 0, 5};
    const std::string land = LandOf(map);
    engine::Object* place = engine::Scene::Find("Landscape");
    if (!place || !engine::Template::Exists("Sky_" + land)) return;
    engine::Template::Create("Sky_" + land, place);
    // This replaces the default, so a later reset brings back this sky and not the scene's first
    // picture.
    LevelBackgroundRenderer::SetDefaultSprite(engine::SpriteLibrary::Get("sky_" + engine::ToLower(land)));
    if (const CameraManager* camera = CameraManager::Instance())
        if (engine::Object* view = engine::Template::Create("View_" + land, camera->Owner()))
            view->SetLocalPosition(k_beforeCamera);
}

engine::SpritePtr Landscape::Clouds(const MapData& map) {
    const std::string land = LandOf(map);
    return land.empty() ? nullptr : engine::SpriteLibrary::Get("tile_fog_" + engine::ToLower(land));
}

} // namespace game
