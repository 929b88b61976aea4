#pragma once

#include "engine/object/Component.h"
#include "features/social/friends/hub/Component_NGUI_FriendScrollItem.h"
#include "ui/lists/VGScrollView.h"
#include "ui/widgets/EmptyNote.h"

#include <vector>

namespace game {

// One page of the friend hub: a list of players, and what stands there without any.
class FriendTab : public engine::Component {
    COMPONENT(FriendTab, engine::Component)
public:
    engine::Ref<VGScrollView> List;
    engine::Ref<EmptyNote> Note;
    engine::Ref<engine::Object> Waiting; // pale rows, while nothing is known yet
    FIELDS(FriendTab, List, Note, Waiting)

    void SetUpOnCreate() override;

protected:
    using Row = std::shared_ptr<FriendRowData>;

    void ShowWaiting();                   // what is there already stays
    void ShowRows(std::vector<Row> rows); // keeps what the player looks at
    void ShowNote(const std::string& why, EmptyNote::Way on = {}, const std::string& dragon = "dare_happy");
    void RemoveRow(Component_NGUI_FriendScrollItem& row, std::function<void()> then = {});

    // A list that is filled anew would take the row from under a finger, so it waits until that has lifted.
    bool IsHeld() const;
    void PutOffWhileHeld(double& renewal) const; // in RealNow's seconds

    // What can be done for players on more than one page.
    void Act(FriendDeed deed, Component_NGUI_FriendScrollItem& row);
    void Visit(const VGUserModel::Ref& user);
    void Report(const VGUserModel::Ref& user);

private:
    bool m_wasShown = false, m_isVisitPending = false;
};

} // namespace game
