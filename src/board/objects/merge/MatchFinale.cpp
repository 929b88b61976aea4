/*
 * Turns the gathered inputs of a merge into its outputs. FinishMatch rolls the first set and
 * destroys the partners, then a Finale destroys the leader and makes the main output, the rest of
 * that set, the extra and bonus sets and the leftovers, all around the place where the leader
 * stood. Outputs are enrolled in the leader's chain and their power and mood points summed, so the
 * gains can be shown only when everything has been made. The chain must hear of the merge before
 * its outputs, and of the leader's retirement after them.
 */
#include "board/objects/merge/MatchFinale.h"

#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterAnim.h"
#include "board/GameActionHandler.h"
#include "board/PlaceRules.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/merge/ChainMatchInfo.h"
#include "board/objects/merge/MatchTally.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "presentation/FloatingText.h"
#include "presentation/VGCinematicController.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"
#include "ui/popups/PopupFactory.h"

#include <algorithm>

namespace game {
namespace {

using engine::Vec2;
using Names = std::vector<std::string>;

// A fresh roll. Empty when its main output names no kind.
Names RollOutputs(const MatchObjectDefinition& kind) {
    // Only the first name is checked, since the merge can't go on without a main output. The
    // recipe is rolled at each call, so extra sets may differ from the first.
    Names outputs = kind.GetMatchOutputList();
    if (!outputs.empty() && MatchObjectDefinition::Find(outputs.front())) return outputs;
    GuiManager::ErrorMessage("Merging " + kind.PrefabName + " gives nothing that exists.");
    return {};
}

// The object's own kind, or one that lies in it because the board was full.
template <class Test> const MatchObjectDefinition* FindKind(const DrawnObject& object, Test test) {
    if (test(*object.Definition)) return object.Definition;
    const auto* orb = object.Get<LootOrb>();
    for (const std::string& name : orb ? orb->Inside() : Names{})
        if (const MatchObjectDefinition* kind = MatchObjectDefinition::Find(name); kind && test(*kind))
            return kind;
    return nullptr;
}

void TryCelebrateSpecialObject(DrawnObject& object) {
    const MatchObjectDefinition* wonder =
        FindKind(object, [](const auto& kind) { return kind.HasCategory(CategoryID::Wonders); });
    const MatchObjectDefinition* nest = FindKind(
        object, [](const auto& kind) { return kind.HasCategory(CategoryID::Nests) && kind.ItemLevel == 6; });
    // Most merges stop here, having made neither a wonder nor a level 6 nest. If both are found,
    // the wonder decides the zoom and the text.
    if (!Game::InLevelOrHome() || (!wonder && !nest)) return;
    if (!wonder) object.SetLabel(nest->m_locKey_Name);
    CameraManager::Instance()->SetFollowTarget(&object, true, false);
    if (VGCinematicController::TryStartCinematicZoom(1, wonder ? 3.5f : 2))
        VGCinematicController::EndCinematic(1.5f, true);
    const std::string text = Localization::Translate(wonder ? "Script/MadeWonder" : "Script/MadeT2Nest");
    Globals::WaitThenDo(2.5f, [text] { PopupFactory::ShowVictoryAnimation(text); }, true);
    // The place is copied, so the later texts need no living object.
    const engine::Vec3 place = object.DrawnCenter();
    for (const float seconds : {5.f, 6.5f, 8.f})
        Globals::WaitThenDo(seconds, [place] { FloatingText::CreateCelebrationText(place); }, true);
    // Eight seconds on, the object may be gone, so it is held by a Ref and tested before use.
    Globals::WaitThenDo(
        8,
        [object = engine::Ref<DrawnObject>(&object)] {
            if (object)
                engine::Template::CreateAt("ParticleRoot_ShopBuyImpact", object->DrawnCenter(),
                                           object->Root());
        },
        true);
}

void ShowBonusLabel(const DrawnObject& object) {
    if (!BoardHooks::ShowsMergeBonuses()) return;
    FloatingText::CreateInfoText(Localization::Translate("Script/Bonus"), InfoTextColorID::Green, object);
}

// A dragon hides the tile over which it is born. What is left over lies in front of that, if there is room.
Vec2 PlaceInFrontOf(Vec2 newborn) {
    const Board& board = *Board::Instance();
    const std::vector<MetaCell> around =
        board.GetMetaCellRing(board.GetMetaCell_CenteredOn(newborn, 1, 1, false), 1, {});
    // The lowest y is the front: of cells centred at y 3, 4 and 5, one at 3 is taken. An empty
    // ring leaves the newborn's own place.
    const auto front =
        std::ranges::min_element(around, {}, [](const MetaCell& place) { return place.Center().y; });
    return front == around.end() ? newborn : front->Center();
}

class Finale {
public:
    // Only references to the leader, its kind and the tally are kept, so all three must outlive
    // Run(). The chain's key is copied now, so later changes to the leader's link don't affect it.
    Finale(DrawnObject& leader, const MatchTally& tally)
        : m_leader(leader),
          m_kind(*leader.Definition),
          m_tally(tally),
          m_chain(leader.MatchChainOriginatorGuid != 0 ? leader.MatchChainOriginatorGuid : leader.GUID()) {}

    void Run(Names outputs) {
        const Vec2 place = m_leader.Position2D();
        GameActionHandler::RegisterAction(GameActionTypeID::Match, &m_leader, 1);
        // Comes before any output is made, so the chain's entry already has its name and count
        // when they are listed in it.
        ChainMatchInfo::MasterCreatedAMatch(m_leader);
        // This frees its cells. Its data can still be read.
        m_leader.DestroyDrawnObject(DeathReasonID::MasterMatched);

        DrawnObject* master = CreateMaster(outputs.front(), place);
        // The main output has been made, so only the lesser ones of this roll remain for
        // CreateSet.
        outputs.erase(outputs.begin());
        if (m_tally.bonusSets > 0)
            engine::Template::CreateAt("ParticleRoot_MatchFive", engine::Vec3(place, place.y));
        if (!PlaceRules::Here().mergesGiveOneSet) CreateSet(outputs, place);
        // Leftovers move to the front only for a main output that needs no cell. Without a main
        // output they gather where the leader stood.
        CreateExcess(master ? master->Position2D() : place, master && !master->RequiresCellPlacement());
        // Done once the new outputs are listed, so the leader leaves the chain's list after its
        // successors have joined it.
        ChainMatchInfo::MatchLeaderRetired(m_leader);
        // Extra sets and leftovers have been made by now even without a main output. Only the
        // gains, the celebration and the hook are skipped.
        if (!master) return;
        ShowGains(*master);
        TryCelebrateSpecialObject(*master);
        BoardHooks::Merged()(*master);
    }

private:
    DrawnObject* CreateMaster(const std::string& name, Vec2 place) {
        // The main output inherits the leader's source, marked as merged. The other outputs get a
        // fixed source instead.
        ItemSource source = m_leader.Source();
        source.Merged = true;
        DrawnObject* master = DrawnObject::CreateAtPointAndSwoopToFreeCell(name, place, source);
        if (!master) return nullptr;
        // A dragon needs no cell: it is born where they merged, in the middle of the feast.
        if (master->IsAMonster() && !master->RequiresCellPlacement())
            master->SwoopOffGridTo(place.x, place.y, false, false);
        master->WasTheMasterMatchOutput = master->MasterCreatedByMatch = true;
        Enrol(*master);
        master->CreateMatchParticlesFor(); // a second burst for the main one
        master->PlayMatchCreatedSound();
        auto* dragon = dynamic_cast<Monster*>(master);
        const auto* named = dynamic_cast<const Monster*>(&m_leader);
        // A name passes on only from the leader, and only if both are dragons. Names of partners
        // aren't looked at.
        if (dragon && named && !named->FirstName.empty()) dragon->FirstName = named->FirstName;
        return master;
    }

    // Ties an output to the chain, one step deeper than the leader: a leader at depth 2 gives
    // outputs at depth 3. The originator must be set before MatchOutputCreated, which finds the
    // chain by it.
    void Enrol(DrawnObject& output) {
        output.CreatedByMatch = true;
        output.ChainReactionDepth = m_leader.ChainReactionDepth + 1;
        output.MatchChainOriginatorGuid = m_chain;
        ChainMatchInfo::MatchOutputCreated(output);
        if (auto* dragon = dynamic_cast<Monster*>(&output)) MonsterAnim::PlayBirth(*dragon);
        m_dragonPower += output.Definition->DragonPower;
        m_moodPoints += output.Definition->MoodPoints;
    }

    // The first one made. What finds no room goes into one loot orb.
    DrawnObject* CreateSet(const Names& names, Vec2 place) {
        static const ItemSource source = ItemSource::Custom(ItemSource::CustomSourceChanceDrop);
        DrawnObject* first = nullptr;
        LootOrb* orb = nullptr;
        for (const std::string& name : names) {
            DrawnObject* output = DrawnObject::CreateAtPointAndSwoopToFreeCell(name, place, source, orb);
            // Once an orb exists it is handed to every later call, and may come back as the
            // result. It was enrolled when it first appeared, so it is skipped here, or its points
            // would count twice.
            if (!output || (orb && output == orb->Get<DrawnObject>())) continue;
            Enrol(*output);
            if (!first) first = output;
            if (!orb) orb = output->Get<LootOrb>();
        }
        return first;
    }

    void CreateExcess(Vec2 place, bool isBelowDragon) {
        // The tally leaves out the first set, which Run() has made. Eight inputs split into 5 and
        // 3, giving one extra and one bonus set, so three in all.
        for (int i = 0; i < m_tally.extraSets; ++i) CreateSet(RollOutputs(m_kind), place);
        for (int i = 0; i < m_tally.bonusSets; ++i)
            if (DrawnObject* first = CreateSet(RollOutputs(m_kind), place)) {
                ShowBonusLabel(*first);
                BoardHooks::Merged()(*first);
            }
        static const ItemSource source = ItemSource::Custom(ItemSource::CustomSourceMergeExcess);
        if (isBelowDragon) place = PlaceInFrontOf(place);
        for (int i = 0; i < m_tally.leftovers; ++i)
            if (DrawnObject* leftover =
                    DrawnObject::CreateAtPointAndSwoopToFreeCell(m_kind.PrefabName, place, source)) {
                // Leftovers stay in the chain and may merge on, but they skip Enrol: they are
                // inputs handed back, so they count neither as gains nor as made by the merge.
                leftover->IsLeftoverFromMatch = true;
                leftover->MatchChainOriginatorGuid = m_chain;
                ChainMatchInfo::MatchOutputCreated(*leftover);
            }
        // Whole fives among the consumed inputs: 10 register two, while 4 inputs consume 3 and
        // register one Match3.
        if (const int fives = m_tally.Consumed() / 5; fives > 0)
            GameActionHandler::RegisterAction(GameActionTypeID::Match5Plus, &m_leader, fives);
        else
            GameActionHandler::RegisterAction(GameActionTypeID::Match3, &m_leader, 1);
    }

    void ShowGains(DrawnObject& master) const {
        // What the outputs are worth less what was used up, at the value of the leader's kind.
        // With 4 inputs of power 2, 3 are consumed; an output of 10 then shows 10 - 6 = 4.
        const int power = m_dragonPower - m_tally.Consumed() * m_kind.DragonPower;
        const int mood = m_moodPoints - m_tally.Consumed() * m_kind.MoodPoints;
        Globals::Specific_ThrowDragonPowerFloatingText(master, power, "FloatingTextPro_DragonPower_Up");
        Globals::Specific_ThrowDragonPowerFloatingText(master, mood, "FloatingTextPro_MoodPoints_Up");
    }

    DrawnObject& m_leader;
    const MatchObjectDefinition& m_kind;
    const MatchTally& m_tally;
    const std::uint64_t m_chain;
    int m_dragonPower = 0, m_moodPoints = 0; // of all outputs
};

} // namespace

bool FinishMatch(DrawnObject& leader, const std::vector<engine::Ref<DrawnObject>>& partners,
                 const MatchTally& tally) {
    // Rolled before anything is destroyed, so a failed roll can return false with all inputs
    // intact.
    Names outputs = RollOutputs(*leader.Definition);
    if (outputs.empty()) return false;
    // Each partner is used without a test, so the caller must pass only references that are still
    // set.
    for (const auto& partner : partners) partner->DestroyDrawnObject(DeathReasonID::SlaveMatched);
    Finale(leader, tally).Run(std::move(outputs));
    return true;
}

} // namespace game
