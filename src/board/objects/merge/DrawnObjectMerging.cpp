// Finding partners and merging with them.

#include "beings/Monster.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/merge/ChainMatchInfo.h"
#include "board/objects/merge/MatchFinale.h"
#include "board/objects/merge/MatchRecipe.h"
#include "board/objects/merge/MergeEvents.h"
#include "data/Rarity.h"
#include "engine/base/Time.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "game/DEBUG.h"
#include "game/Game.h"
#include "game/HalcyraAppConfig.h"
#include "levels/GameActionHandler.h"
#include "levels/Level.h"
#include "levels/LevelUtils.h"
#include "levels/PlaceRules.h"
#include "presentation/AudioManager.h"

#include <algorithm>

namespace game {

using engine::Ref;
using engine::Vec2;
using engine::Template::CreateAt;

// --- Who merges with whom ---

bool DrawnObject::IsValidInputCategoryMatch(const DrawnObject& occupant) const {
    const MatchRecipe* recipe = Definition->MatchRecipe.get();
    return recipe && recipe->HasInputCategory() && occupant.IsAlive() &&
           occupant.HasCategory(recipe->InputCategory());
}

bool DrawnObject::TryClaimForMatch(DrawnObject& requester) {
    constexpr float k_swoopForceCompleteTolerance = 0.15f;
    if (this == &requester) return false;
    // One that the player has just dropped may land first. It may merge itself then.
    if (m_matchState == MatchStateID::SwoopingToCell && m_userDirectedOnGridSwoop && m_targetMetaCell &&
        Distance(Position2D(), m_targetMetaCell.Center()) <= k_swoopForceCompleteTolerance) {
        const MetaCell foundAt = m_metaCell;
        SwoopToCell_ForceComplete();
        if (m_metaCell != foundAt) return false; // it was leaving
    }
    if (m_matchState != MatchStateID::Idle && m_matchState != MatchStateID::ReservedForMatchRecheck)
        return false;
    if (WasUnlockedWithGems()) return false;
    SetMatchState(MatchStateID::ReservedForMatch);
    return true;
}

// Those that were sold or died meanwhile.
void DrawnObject::ForgetLostMatchPartners() {
    std::erase_if(m_matchPartners, [](const auto& partner) { return !partner; });
}

// Five dragons or eggs are worth waiting for, if the player says so.
bool DrawnObject::EnoughMatchPartners() {
    ForgetLostMatchPartners();
    if (m_matchPartners.empty()) return false;
    const DrawnObject& first = *m_matchPartners.front();
    const bool waitsForFive = Game::PreferDragonMerge5 && PlaceRules::Here().hasMergeSettings &&
                              (first.HasCategory(CategoryID::Dragons) || first.HasCategory(CategoryID::Eggs));
    return m_matchPartners.size() >= (waitsForFive ? 4 : 2);
}

// --- Looking for partners ---

bool DrawnObject::CanSearchForMatchPartners() const {
    const bool mayChain =
        Game::CampAllowChainReactions || !PlaceRules::Here().hasMergeSettings || ChainReactionDepth == 0;
    return Definition->Matchable() && !DEBUG::DisableMatching && mayChain;
}

// In some areas the player merges only by dropping an object onto like ones.
bool DrawnObject::MayStartMergeOn(const MetaCell& place) const {
    const bool mustOverlap =
        (Game::CampMergeRequiresOverlapToInitiate && PlaceRules::Here().hasMergeSettings) ||
        BoardHooks::MergesNeedOverlap();
    if (!mustOverlap || ChainReactionDepth > 0) return true;
    const std::vector<DrawnObject*> occupants = place.GetOccupants();
    return !occupants.empty() && std::ranges::all_of(occupants, [&](const DrawnObject* occupant) {
        return occupant != this &&
               (occupant->Definition == Definition || IsValidInputCategoryMatch(*occupant));
    });
}

void DrawnObject::FindMatchPartnersAround(const MetaCell& place) {
    if (MayStartMergeOn(place)) place.FindAvailableMatchesFor_Recursive(*Definition, m_matchPartners, *this);
}

void DrawnObject::CheckForMatchPartners() {
    if (!CanSearchForMatchPartners() || WasUnlockedWithGems()) return;
    ClearMatchPartners();
    const MetaCell& place = m_targetMetaCell ? m_targetMetaCell : m_metaCell;
    FindMatchPartnersAround(place);
    if (!EnoughMatchPartners()) return ClearMatchPartners();
    for (const auto& partner : m_matchPartners) partner->AddVisualsAsAMatchPartner(place.Center());
    ObjectAnim::PlayPotentialMatch_OnOwner(*this);
}

// Those off the grid move all the time. Partners that stay ones keep their looks.
void DrawnObject::CheckForMatchPartners_OffGrid() {
    const auto* dragon = dynamic_cast<const Monster*>(this);
    if (!CanSearchForMatchPartners() || (dragon && !dragon->CanMergeMonster())) return;
    const std::vector<Ref<DrawnObject>> former = std::exchange(m_matchPartners, {});
    for (const auto& partner : former)
        if (partner) partner->SetMatchState(MatchStateID::ReservedForMatchRecheck);
    FindMatchPartnersOffGrid();

    const auto isIn = [](const std::vector<Ref<DrawnObject>>& list, const DrawnObject* object) {
        return std::ranges::any_of(list, [&](const auto& other) { return other.Get() == object; });
    };
    for (const auto& partner : former)
        if (partner && !isIn(m_matchPartners, partner)) partner->ReleaseMatchReservation();
    if (!EnoughMatchPartners()) return ClearMatchPartners();
    for (const auto& partner : m_matchPartners)
        if (!isIn(former, partner)) partner->AddVisualsAsAMatchPartner(Position2D());
    ObjectAnim::PlayPotentialMatch_OnOwner(*this);
}

void DrawnObject::FindMatchPartnersOffGrid() {
    const std::vector<DrawnObject*>& alike = ObjectsOfKind(*Definition);
    if (alike.size() < 3) return;
    Board& board = *Board::Instance();
    board.UpdateOffGridMatchLocations(alike);
    if (Cell* cell = board.GetCell(Position2D()))
        cell->FindAvailableMatchesFor_OffGrid(*this, m_matchPartners, *this);
}

void DrawnObject::AddVisualsAsAMatchPartner(Vec2 mergeSpot) {
    HighlightGreen();
    ObjectAnim::PlayPotentialMatch(*this, mergeSpot);
}

void DrawnObject::ClearMatchPartners() {
    if (m_matchPartners.empty()) return;
    for (const auto& partner : std::exchange(m_matchPartners, {}))
        if (partner) partner->ReleaseMatchReservation();
    ObjectAnim::StopPotentialMatch_OnOwner(*this);
}

void DrawnObject::ReleaseMatchReservation() {
    if (IsDying()) return;
    RemoveHighlight();
    ObjectAnim::StopPotentialMatch(*this);
    if (m_matchState == MatchStateID::Matching)
        ReturnToItsCells(); // its leader is gone
    else
        SetMatchState(MatchStateID::Idle);
}

// --- The merge begins ---

static void TellAnalytics(const DrawnObject& leader, int inputs) {
    const MatchObjectDefinition& kind = *leader.Definition;
    const bool isCommon = kind.ItemRarity && kind.ItemRarity->Rareness == RarityID::Common &&
                          !leader.IsAMonster() && !kind.IsEgg;
    if (isCommon && !HalcyraAppConfig::Settings.CommonItemReportingEnabled) return;
    std::string zone = BoardHooks::ZoneOf(leader.Position2D());
    if (zone.empty()) zone = Game::CurrentLevel()->ID;
    VGAnalyticsHelper::SendMergeEvent(zone, leader, inputs);
    VGAnalyticsHelper::SendMergeEvent_OLD(zone, leader, inputs);
    if (kind.HasMoodPoints()) BoardHooks::MergeBegan()(leader, inputs);
}

bool DrawnObject::TryActivateMatch() {
    if (!Definition->Matchable() || DEBUG::DisableMatching) return false;
    ForgetLostMatchPartners();
    if (m_matchPartners.size() < 2) {
        ClearMatchPartners();
        return false;
    }
    const auto join = [this](DrawnObject& object) {
        object.m_matchTarget = this;
        object.m_readyToBeDestroyedOnMatchComplete = false;
        object.SetMatchState(MatchStateID::Matching);
        OnMergeStart(&object);
    };
    join(*this);
    for (const auto& partner : m_matchPartners) {
        ObjectAnim::StopPotentialMatch(*partner);
        join(*partner);
    }

    const int inputs = int(m_matchPartners.size()) + 1;
    m_matchTally =
        PlaceRules::Here().mergesGiveOneSet ? MatchTally{.inputs = inputs} : MatchTally::Of(inputs);
    if (inputs >= 5) GameActionHandler::RegisterAction(GameActionTypeID::Match5Groups, this, inputs / 5);
    ++LevelUtils::levelStats.mergeCount;
    if (ChainReactionDepth > 0) {
        ++LevelUtils::levelStats.comboCount;
        GameActionHandler::RegisterAction(GameActionTypeID::MatchCombo, this, ChainReactionDepth);
    }
    TellAnalytics(*this, inputs);
    return true;
}

// --- The inputs come together ---

void DrawnObject::Update_Matching() {
    if (!IsMatchLeader()) return Update_Matching_MatchSlaveUpdate();
    ForgetLostMatchPartners();
    const bool allHere = std::ranges::all_of(
        m_matchPartners, [](const auto& partner) { return partner->m_readyToBeDestroyedOnMatchComplete; });
    if (!allHere) return;
    if (FinishMatch(*this, m_matchPartners, m_matchTally)) return;
    ClearMatchPartners();
    ReturnToItsCells();
}

void DrawnObject::Update_Matching_MatchSlaveUpdate() {
    constexpr float k_matchSwoopDistanceRatioToCoverPer60thSecond = 0.2f;
    if (m_readyToBeDestroyedOnMatchComplete) return;
    if (!m_matchTarget) return ReturnToItsCells();
    const Vec2 way = m_matchTarget->Position2D() - Position2D();
    const Vec2 step = way * (engine::Time::Delta() * 60 * k_matchSwoopDistanceRatioToCoverPer60thSecond);
    if (way.Length() <= step.Length() + k_swoopTolerance)
        m_readyToBeDestroyedOnMatchComplete = true;
    else
        MoveRootPosition(step);
}

// From a merge that came to nothing.
void DrawnObject::ReturnToItsCells() {
    m_matchTarget = nullptr;
    if (!m_metaCell) return SetMatchState(MatchStateID::Idle);
    if (m_metaCell.IsOverlapObject(this)) return FindNewPlaceNear(m_metaCell);
    m_targetMetaCell = m_metaCell;
    SetMatchState(MatchStateID::SwoopingToCell);
}

// --- Outputs appear ---

void DrawnObject::CreateMatchParticlesFor() const {
    const int level = Definition->ItemLevel;
    engine::Object* burst =
        CreateAt("ParticleRoot_MatchLow", DrawnObjectPosition() + engine::Vec3(0, 0, -0.5f));
    if (auto* particles = burst ? burst->GetInChildren<engine::ParticleSystem>() : nullptr) {
        if (m_spriteRenderer && m_spriteRenderer->sprite) {
            const std::vector<engine::Color>& own = m_spriteRenderer->sprite->colors;
            particles->colors.insert(particles->colors.end(), own.begin(), own.end());
        }
        particles->ScaleBy(1 + float(level - 1) * 0.2f);
        particles->Emit(level * level - 1);
    }
    if (IsAMonster() && PlaceRules::Here().celebratesNewDragons)
        CreateAt("ParticleRoot_ShopBuyImpact", DrawnObjectPosition(), m_localPositionAnimTarget);
}

void DrawnObject::PlayMatchCreatedSound() const {
    if (!Definition->SFX_UniqueAppearByMatchingSound.empty())
        AudioManager::PlayByName(Definition->SFX_UniqueAppearByMatchingSound, nullptr, DrawnObjectPosition());
    else
        AudioManager::PlayAt(SoundBundleId::SFX_Bundle_Match3_Object, SoundBundleMode::BasedOnItemLevel,
                             nullptr, DrawnObjectPosition(), Definition->ItemLevel);
}

// --- Chain reactions ---

// Once, when it first rests.
void DrawnObject::TryChainReactionMatch() {
    if (std::exchange(m_checkedForChainReactions, true) || MatchChainOriginatorGuid == 0) return;
    const bool mayChain = MasterCreatedByMatch || IsLeftoverFromMatch;
    if (mayChain && m_matchState == MatchStateID::Idle && TryFindAndTriggerAnyMerges()) return;
    ChainMatchInfo::ObjectFailedToChain(*this);
    ChainReactionDepth = 0;
}

bool DrawnObject::TryFindAndTriggerAnyMerges() {
    if (RequiresCellPlacement())
        CheckForMatchPartners();
    else
        CheckForMatchPartners_OffGrid();
    return TryActivateMatch();
}

} // namespace game
