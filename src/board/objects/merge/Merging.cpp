/*
 * Finds like objects for one object to merge with, reserves them, and draws them together until
 * FinishMatch can take over. Every object has a Merging of its own and they call into each other:
 * a leader keeps its partners in m_partners, and each that joined points back through m_leader. A
 * search only reserves and highlights; TryBegin commits by putting all of them into the Matching
 * state. From then on Update has to run on leader and partners alike, since partners move
 * themselves and the leader only waits for them.
 */
#include "board/objects/merge/Merging.h"

#include "beings/dragons/Monster.h"
#include "board/GameActionHandler.h"
#include "board/PlaceRules.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/Movement.h"
#include "board/objects/PlayEvents.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/merge/ChainMatchInfo.h"
#include "board/objects/merge/MatchFinale.h"
#include "config/HalcyraAppConfig.h"
#include "config/switches/DEBUG.h"
#include "data/Rarity.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/LevelUtils.h"

#include <algorithm>

namespace game {

using engine::Ref;
using engine::Vec2;

// Those that were sold or died meanwhile.
void Merging::ForgetLostPartners() {
    std::erase_if(m_partners, [](const auto& partner) { return !partner; });
}

// Five dragons or eggs are worth waiting for, if the player says so.
bool Merging::HasEnoughPartners() {
    // Comes first because the front partner is dereferenced below.
    ForgetLostPartners();
    if (m_partners.empty()) return false;
    const DrawnObject& first = *m_partners.front();
    const bool waitsForFive = Game::PreferDragonMerge5 && PlaceRules::Here().hasMergeSettings &&
                              (first.HasCategory(CategoryID::Dragons) || first.HasCategory(CategoryID::Eggs));
    // The object itself isn't in the list, so 4 partners make five objects and 2 make three.
    // TryBegin asks only for 2; the wait for five works because the searches release a group that
    // is too small.
    return m_partners.size() >= (waitsForFive ? 4 : 2);
}

// --- Looking for partners ---

bool Merging::MayLook() const {
    // Where chains are forbidden, only an object at depth 0 may look, one that no chain has
    // brought forth.
    const bool mayChain = Game::CampAllowChainReactions || !PlaceRules::Here().hasMergeSettings ||
                          m_object.ChainReactionDepth == 0;
    return m_object.Definition->Matchable() && !DEBUG::DisableMatching && mayChain;
}

// In some areas the player merges only by dropping an object onto like ones.
bool Merging::MayBeginOn(const MetaCell& place) const {
    const bool mustOverlap =
        (Game::CampMergeRequiresOverlapToInitiate && PlaceRules::Here().hasMergeSettings) ||
        BoardHooks::MergesNeedOverlap();
    // A link of a chain isn't dropped by anybody, so it needs no overlap.
    if (!mustOverlap || m_object.ChainReactionDepth > 0) return true;
    const std::vector<DrawnObject*> occupants = place.GetOccupants();
    // all_of is true for an empty list, hence the separate check: an empty cell begins nothing.
    // One unlike occupant, or the object itself, is enough to refuse.
    return !occupants.empty() && std::ranges::all_of(occupants, [&](const DrawnObject* occupant) {
        return occupant != &m_object &&
               (occupant->Definition == m_object.Definition || m_object.IsValidInputCategoryMatch(*occupant));
    });
}

// Neither clears earlier partners nor counts the new ones; FindPartners does both around this
// call.
void Merging::FindPartnersAround(const MetaCell& place) {
    if (MayBeginOn(place))
        place.FindAvailableMatchesFor_Recursive(*m_object.Definition, m_partners, m_object);
}

void Merging::FindPartners() {
    if (!MayLook() || m_object.WasUnlockedWithGems()) return;
    ReleasePartners();
    // An object on its way looks around the cell it is heading for, one at rest around its own.
    const MetaCell& place = m_object.m_targetMetaCell ? m_object.m_targetMetaCell : m_object.m_metaCell;
    FindPartnersAround(place);
    // A group too small mustn't stay reserved, or its members would be kept from other merges for
    // nothing.
    if (!HasEnoughPartners()) return ReleasePartners();
    for (const auto& partner : m_partners) partner->m_merging->ShowAsPartner(place.Center());
    ObjectAnim::PlayPotentialMatch_OnOwner(m_object);
}

// Those off the grid move all the time. Partners that stay ones keep their looks.
void Merging::FindPartnersOffGrid() {
    const auto* dragon = dynamic_cast<const Monster*>(&m_object);
    if (!MayLook() || (dragon && !dragon->CanMergeMonster())) return;
    // The old list is set aside and its members change only their state, not their highlight. If
    // A, B, C were partners and the search now finds B, C, D, then A is released, D is
    // highlighted, and B and C go on without a flicker.
    const std::vector<Ref<DrawnObject>> former = std::exchange(m_partners, {});
    for (const auto& partner : former)
        if (partner) partner->SetMatchState(MatchStateID::ReservedForMatchRecheck);
    LookOffGrid();

    const auto isIn = [](const std::vector<Ref<DrawnObject>>& list, const DrawnObject* object) {
        return std::ranges::any_of(list, [&](const auto& other) { return other.Get() == object; });
    };
    for (const auto& partner : former)
        if (partner && !isIn(m_partners, partner)) partner->m_merging->BeReleased();
    if (!HasEnoughPartners()) return ReleasePartners();
    for (const auto& partner : m_partners)
        if (!isIn(former, partner)) partner->m_merging->ShowAsPartner(m_object.Position2D());
    ObjectAnim::PlayPotentialMatch_OnOwner(m_object);
}

void Merging::LookOffGrid() {
    const std::vector<DrawnObject*>& alike = DrawnObject::ObjectsOfKind(*m_object.Definition);
    // A merge takes the object and two partners, so with fewer than 3 of the kind the costlier
    // search is spared.
    if (alike.size() < 3) return;
    Board& board = *Board::Instance();
    // Has to precede the search, which would otherwise go by places the objects have already left.
    board.UpdateOffGridMatchLocations(alike);
    if (Cell* cell = board.GetCell(m_object.Position2D()))
        cell->FindAvailableMatchesFor_OffGrid(m_object, m_partners, m_object);
}

void Merging::ShowAsPartner(Vec2 mergeSpot) {
    m_object.HighlightGreen();
    ObjectAnim::PlayPotentialMatch(m_object, mergeSpot);
}

void Merging::ReleasePartners() {
    if (m_partners.empty()) return;
    // The list is emptied before the first partner is released, so HasPartners is already false
    // for whatever runs meanwhile.
    for (const auto& partner : std::exchange(m_partners, {}))
        if (partner) partner->m_merging->BeReleased();
    ObjectAnim::StopPotentialMatch_OnOwner(m_object);
}

void Merging::BeReleased() {
    if (m_object.IsDying()) return;
    m_object.RemoveHighlight();
    ObjectAnim::StopPotentialMatch(m_object);
    // One that was already gliding has left its place and must travel back. One that was merely
    // reserved hasn't moved and can be idle where it is.
    if (m_object.State() == MatchStateID::Matching)
        ReturnToItsCells(); // its leader is gone
    else
        m_object.SetMatchState(MatchStateID::Idle);
}

// --- The merge begins ---

static void TellAnalyticsOfMerge(const DrawnObject& leader, int inputs) {
    const MatchObjectDefinition& kind = *leader.Definition;
    // A kind without a rarity doesn't count as common, and neither do dragons and eggs, so these
    // are told of whatever the setting says.
    const bool isCommon = kind.ItemRarity && kind.ItemRarity->Rareness == RarityID::Common &&
                          !leader.IsAMonster() && !kind.IsEgg;
    if (isCommon && !HalcyraAppConfig::Settings.CommonItemReportingEnabled) return;
    const std::string zone = VGAnalyticsHelper::ZoneOf(leader);
    VGAnalyticsHelper::SendMergeEvent(zone, leader, inputs);
    VGAnalyticsHelper::SendMergeEvent_OLD(zone, leader, inputs);
    if (kind.HasMoodPoints()) BoardHooks::MergeBegan()(leader, inputs);
}

// The leader joins itself too, which is what makes IsLeader true. The arrival flag is reset
// because an earlier, failed merge may have set it.
void Merging::Join(DrawnObject& leader) {
    m_leader = &leader;
    m_reachedLeader = false;
    m_object.SetMatchState(MatchStateID::Matching);
    DrawnObject::OnMergeStart(&m_object);
}

bool Merging::TryBegin() {
    ForgetLostPartners();
    // Checked again here, since partners may have vanished since the search. On false no partner
    // is left reserved.
    if (!m_object.Definition->Matchable() || DEBUG::DisableMatching || m_partners.size() < 2) {
        ReleasePartners();
        return false;
    }
    Join(m_object);
    for (const auto& partner : m_partners) {
        ObjectAnim::StopPotentialMatch(*partner);
        partner->m_merging->Join(m_object);
    }

    const int inputs = int(m_partners.size()) + 1;
    m_tally = PlaceRules::Here().mergesGiveOneSet ? MatchTally{.inputs = inputs} : MatchTally::Of(inputs);
    // Counts whole groups of five: 5 to 9 inputs give 1, 12 give 2.
    if (inputs >= 5) GameActionHandler::RegisterAction(GameActionTypeID::Match5Groups, &m_object, inputs / 5);
    ++LevelUtils::levelStats.mergeCount;
    if (const int depth = m_object.ChainReactionDepth; depth > 0) {
        ++LevelUtils::levelStats.comboCount;
        GameActionHandler::RegisterAction(GameActionTypeID::MatchCombo, &m_object, depth);
    }
    TellAnalyticsOfMerge(m_object, inputs);
    return true;
}

// The given partners replace those found, and the rules of MayLook and MayBeginOn are not asked.
// The minimum of two still holds.
bool Merging::TryBeginWith(const std::vector<DrawnObject*>& partners) {
    ReleasePartners();
    m_partners.assign(partners.begin(), partners.end());
    return TryBegin();
}

// --- The inputs come together ---

void Merging::Update() {
    if (!IsLeader()) return MoveToLeader();
    // Needed before the test, which dereferences each partner. A merge goes on without those it
    // lost, while m_tally keeps the count from its beginning.
    ForgetLostPartners();
    const bool allHere = std::ranges::all_of(
        m_partners, [](const auto& partner) { return partner->m_merging->m_reachedLeader; });
    if (!allHere) return;
    if (FinishMatch(m_object, m_partners, m_tally)) return;
    // These partners are in the Matching state, so BeReleased sends each back to its cells; the
    // leader follows below.
    ReleasePartners();
    ReturnToItsCells();
}

void Merging::MoveToLeader() {
    constexpr float k_matchSwoopDistanceRatioToCoverPer60thSecond = 0.2f, k_tolerance = 0.01f;
    if (m_reachedLeader) return;
    if (!m_leader) return ReturnToItsCells();
    const Vec2 way = m_leader->Position2D() - m_object.Position2D();
    // Covers a fifth of the remaining way per sixtieth of a second: from a distance of 1, 0.8 is
    // left and then 0.64. At a twelfth of a second the factor is 1, and a longer frame counts as
    // arrival instead of overshooting.
    const Vec2 step = way * (engine::Time::Delta() * 60 * k_matchSwoopDistanceRatioToCoverPer60thSecond);
    // The way shrinks but never quite to zero, so the tolerance ends it: at 60 frames a second,
    // from about 0.0125 on.
    if (way.Length() <= step.Length() + k_tolerance)
        m_reachedLeader = true;
    else
        m_object.MoveRootPosition(step);
}

// From a merge that came to nothing.
void Merging::ReturnToItsCells() {
    // Without a leader IsLeader is false, so a failed leader doesn't try to finish again.
    m_leader = nullptr;
    const MetaCell& home = m_object.m_metaCell;
    // Objects off the grid have no home and stay where the merge left them.
    if (!home) return m_object.SetMatchState(MatchStateID::Idle);
    if (home.IsOverlapObject(&m_object)) return m_object.m_movement->FindNewPlaceNear(home);
    m_object.m_targetMetaCell = home;
    m_object.SetMatchState(MatchStateID::SwoopingToCell);
}

// --- Chain reactions ---

void Merging::TryToGoOnWithChain() {
    // The attempt is used up whatever comes of it. An object with no originator belongs to no
    // chain, so no failure is reported for it.
    if (std::exchange(m_triedToGoOn, true) || m_object.MatchChainOriginatorGuid == 0) return;
    const bool mayChain = m_object.MasterCreatedByMatch || m_object.IsLeftoverFromMatch;
    if (mayChain && m_object.State() == MatchStateID::Idle) {
        if (m_object.RequiresCellPlacement())
            FindPartners();
        else
            FindPartnersOffGrid();
        if (TryBegin()) return;
    }
    // The chain ends here. With depth 0 the object counts as a fresh one again in MayLook and
    // MayBeginOn.
    ChainMatchInfo::ObjectFailedToChain(m_object);
    m_object.ChainReactionDepth = 0;
}

} // namespace game
