#pragma once

#include "features/social/api/VGUserModel.h"
#include "features/social/friends/visit/VGFriendCamp.h"
#include "framework/infra/Singleton.h"

namespace game {

// Another player's camp, to look around in. Its land, clouds and things stand as he left them, some of his
// dragons fly about, and nothing can be touched.
class VGCamp : public Singleton<VGCamp> {
    COMPONENT(VGCamp, engine::Component)
public:
    // Leaves where the player is. False while another change of place is under way.
    static bool Visit(VGUserModel::Ref user, VGFriendCamp camp);

    const VGUserModel::Ref& User() const { return m_user; }

    void OnDestroyed() override;

private:
    void LoadCamp(VGUserModel::Ref user, const VGFriendCamp& camp);
    void ShowClouds();
    void ShowThing(const SaveData_DrawnObject& saved);
    void ShowDragons(const VGFriendCamp& camp);
    void LookAround();

    VGUserModel::Ref m_user;
};

} // namespace game
