#pragma once

#include "engine/object/Component.h"

#include <string>

namespace game {

// How a dragon looks. Its art may have to be loaded first: then the object of its kind's template is hung
// below the dragon later, and until then it is a silhouette. Art that comes soon never shows that.
class DragonVisual : public engine::Component {
    COMPONENT(DragonVisual, engine::Component)

public:
    engine::Ref<engine::Object> Silhouette; // as tall as the dragon, which is measured by it
    FIELDS(DragonVisual, Silhouette)

    void Load();   // nothing, if it is there or on its way
    void Unload(); // nobody sees the dragon
    bool IsSilhouette() const { return !m_visual; }

    void OnDestroyed() override;

private:
    engine::Routine ShowSilhouetteSoon();
    void Show();
    void ReleaseBundle();

    engine::Ref<engine::Object> m_visual;
    std::string m_bundle; // that holds its art, while it needs that; or ""
};

} // namespace game
