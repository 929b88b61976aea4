#pragma once

#include "board/objects/merge/MatchTally.h"
#include "engine/base/Math.h"
#include "engine/object/Ref.h"

#include <vector>

namespace game {

class DrawnObject;
class MetaCell;

// The merging of one board object: it looks for partners and reserves them, leads a merge, or takes part in
// one.
class Merging {
public:
    explicit Merging(DrawnObject& object) : m_object(object) {}

    // --- Partners: reserved for the merge that would begin now ---

    void FindPartners(); // where it is going
    void FindPartnersOffGrid();
    void FindPartnersAround(const MetaCell& place);
    bool HasPartners() const { return !m_partners.empty(); }
    bool HasEnoughPartners();
    void ReleasePartners();

    // --- The merge ---

    bool TryBegin();
    bool TryBeginWith(const std::vector<DrawnObject*>& partners);
    void Update();
    bool IsLeader() const { return m_leader.Get() == &m_object; }
    void TryToGoOnWithChain(); // once, when it first rests

private:
    bool MayLook() const;
    bool MayBeginOn(const MetaCell& place) const;
    void LookOffGrid();
    void ForgetLostPartners();
    void ShowAsPartner(engine::Vec2 mergeSpot);
    void BeReleased();
    void Join(DrawnObject& leader);
    void MoveToLeader();
    void ReturnToItsCells();

    DrawnObject& m_object;
    std::vector<engine::Ref<DrawnObject>> m_partners;
    engine::Ref<DrawnObject> m_leader; // of the merge that it takes part in
    MatchTally m_tally;                // of the merge that it leads
    bool m_reachedLeader = false;
    bool m_triedToGoOn = false;
};

} // namespace game
