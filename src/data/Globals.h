#pragma once

#include "board/behaviours/LootOrbSource.h"
#include "data/Range.h"
#include "data/containers/UberDictionary.h"
#include "data/currencies/CurrencyID.h"
#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/base/Random.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class DateTime;
class Material;
class Object;
} // namespace engine

namespace game {

class DrawnObject;
class MatchObjectDefinition;
class MetaCell;

ENUM(ObjectPlacementMoveTypeID, int, Swoop = 0, Jump)
ENUM(VisibilityID, int, Visible = 0, Invisible)
ENUM(SortOrderTransferTypeID, int, LeaveAlone = 0,
     RemapTo1AsMinimum, // the lowest order becomes 1, if it was less
     CollapseToZ)       // orders become depths
ENUM(MaterialTypeID, int, SharedMaterial = 0, InstancedMaterial)

// The tuning values of the whole game, and helpers that all its folders share.
class Globals {
public:
    // --- Tuning values, read once from the table _Data_Globals ---

    // Throws NullReference when a number or flag is missing.
    static void Init();

    static inline UberDictionary<CurrencyID, int> CurrencyBaseStorageAmounts{"CurrencyBaseStorageAmounts",
                                                                             "Globals"};
    static inline bool DropBonusPoints_InHomeLevels = false;
    static inline bool DropBonusPoints_InAwayLevels = false;
    static inline int DropBonusPoints_MinStars = 0;
    static inline float k_chanceToGetFreeItemOnLevelRecomplete = 0;
    static inline float k_rareEggChance = 0;
    static inline float k_pickAndChoose_EliteNestChance = 0;
    static inline float k_pickAndChoose_ExaltedNestChance = 0;
    static inline float k_pickAndChoose_BasicEggIsFreeChance = 0;
    static inline float k_pickAndChoose_BasicEggIsFreeChance_VictoryChest = 0;
    static inline float k_pickAndChoose_ChanceOfBasicEggIfNotFree = 0;

    static constexpr const char* k_homeLevelID = "Level_Home";
    static constexpr const char* k_firstLevelID = "Level_Start_1";
    static constexpr const char* k_LEVEL_EGG = "LEVEL_EGG"; // stands for an egg of the current level
    static constexpr const char* k_DEFAULT_EGG = "Dragon_Crimson_0";
    static constexpr int k_minFreeLivingTiles = 2;
    static constexpr int k_minFreeLivingTilesToInitiateHarvests = 3;
    static constexpr int k_minFreeLivingTilesForBeingToCreateObjects = 5;
    static constexpr float k_chanceOfTier2HomeEggProxyChest = 0.2f;
    static float k_minDragonPowerMultiplierToDropT2ProxyChest();
    static constexpr float k_FloatPrecision = 0.00000001f;
    static constexpr float k_DegreesToRadians = 0.017453292f;
    static constexpr float k_RadiansToDegrees = 57.29578f;

    // --- Randomness ---

    static float RandomFloat() { return float(engine::Random::Shared().Unit()); } // [0, 1)
    static float Random(float min, float max) { return min + (max - min) * RandomFloat(); }
    static float Random(float max) { return Random(0, max); }
    static int RandomInt(int min, int max) { // both ends can come
        return min < max ? engine::Random::Shared().IntInclusive(min, max) : max;
    }
    static bool Chance(float chanceOfSuccess) { return RandomFloat() <= chanceOfSuccess; }
    static bool CoinFlip() { return Random(0, 1) > 0.5f; }
    static float RandomSignFlip(float f) { return CoinFlip() ? f : -f; }

    // Of an empty list: the element type's default, such as null.
    template <class T> static T RandomElement(const std::vector<T>& list) {
        return list.empty() ? T{} : list[RandomInt(0, int(list.size()) - 1)];
    }
    template <class T> static T RemoveRandomElement(std::vector<T>& list) {
        if (list.empty()) return T{};
        const auto chosen = list.begin() + RandomInt(0, int(list.size()) - 1);
        T element = std::move(*chosen);
        list.erase(chosen);
        return element;
    }
    template <class T> static std::vector<T> RandomizedListCopy(std::vector<T> list) {
        engine::Random::Shared().Shuffle(list);
        return list;
    }
    // Chooses with a probability in proportion to the weights, which need not add up to 1. The end of the
    // list when it is empty.
    template <class List, class WeightOf> static auto PickWeighted(const List& list, WeightOf weightOf) {
        float sum = 0;
        for (const auto& element : list) sum += weightOf(element);
        const float drawn = Random(sum);
        float total = 0;
        auto chosen = list.end();
        for (auto element = list.begin(); element != list.end(); ++element) {
            chosen = element;
            total += weightOf(*element);
            if (drawn <= total) break;
        }
        return chosen;
    }
    // From a map of elements to their weights.
    template <class WeightedElements> static auto RandomElementWeighted(const WeightedElements& elements) {
        const auto chosen = PickWeighted(elements, [](const auto& entry) { return entry.second; });
        return chosen == elements.end() ? std::remove_cvref_t<decltype(chosen->first)>{} : chosen->first;
    }

    // --- New objects find their place on the board ---

    // To the nearest free place: it flies there or stands there at once. Objects that keep their birth point
    // stay.
    static void MoveDropToFreeMetaCell(DrawnObject& object, ObjectPlacementMoveTypeID moveType,
                                       bool allowStickyCells = true);
    // On a full board a loot orb takes the object in and drops in its stead. Returns what was dropped.
    static DrawnObject* MoveDropToFreeMetaCell_OrShoveIntoOrb(DrawnObject& object,
                                                              bool wasObjectCreatedThisFrame,
                                                              ObjectPlacementMoveTypeID moveType);
    static DrawnObject* JumpDropToFreeMetaCell_OrShoveIntoOrb(DrawnObject& object,
                                                              bool wasObjectCreatedThisFrame,
                                                              const std::string& particles,
                                                              bool parentParticles,
                                                              bool shakeCameraVerticalImpact);
    static void SwoopDropToMetaCell(DrawnObject& object, const MetaCell& target,
                                    engine::Vec2 startingPosition);
    static void SwoopOffGridObjectToLocationInCellRadius(DrawnObject& object, float cellRadius,
                                                         engine::Vec2 startingPosition);

    // Onto the board or, where there is none that suits, into the rewards that wait in the camp. Returns what
    // is now on the board. On a full board without an orb nothing happens.
    static DrawnObject* GiveItemToPlayer(DrawnObject* item, bool onlyDropInCamp, bool canDropLootOrb,
                                         LootOrbSource orbSource = LootOrbSource::Player);
    // What didn't fit into the wallet comes back as an item that holds it, from the currency's bar or a
    // point.
    static DrawnObject* HandleCurrencyRemainderCreation(CurrencyID currency, float remainder,
                                                        bool onlyDropInCamp);
    static DrawnObject* HandleCurrencyRemainderCreation(engine::Vec2 from, const std::string& itemKind,
                                                        float remainder, bool onlyDropInCamp);

    // A position that no object of this kind can have, because data were damaged, becomes a random one inside
    // the board.
    static engine::Vec3 WideLevelBoundsCheck(const MatchObjectDefinition& definition, engine::Vec3 position);
    // Numbers that aren't finite become 0.
    static engine::Vec3 InfinityAndNaNCheck(engine::Vec3 position);

    // --- Texts ---

    // Exactly so many digits after the point; further ones are cut, not rounded.
    static std::string TruncateFloatString(float number, int decimals);
    static void SendFeedbackEmail_General(const std::string& emailSubject);
    static void SendFeedbackEmail_Negative();
    static void LogEngineMessage(const std::string& message);
    static void SetHasCloudSaveCrashlyticsKey(bool value);

    // --- Time ---

    // These outlive scenes; with abortIfSceneChanges the action doesn't.
    static void WaitThenDo(float seconds, std::function<void()> action, bool abortIfSceneChanges);
    static void WaitThenDo(std::function<bool()> condition, std::function<void()> action,
                           bool abortIfSceneChanges);
    static bool IsToday(const engine::DateTime& date); // in UTC, like the next
    static int DaysAgo(const engine::DateTime& dateInPast);

    // --- What can be seen ---

    // One at the place, further ones scattered over the upper half of the screen, until the scene changes.
    static void PlayFireworks(int amount); // from the middle of the upper edge
    static void PlayFireworksAt(int amount, engine::Vec3 worldPosition);

    // What a home or the dragon house has gained by the object, a little after the object has appeared.
    static void Specific_ThrowDragonPowerFloatingText(DrawnObject& owner, int deltaToShow,
                                                      const std::string& textKind);

    // The nearest first.
    static std::vector<DrawnObject*> GetObjectsUnderWorldPoint(float worldX, float worldY);
    static float DistanceBetween(const DrawnObject& a, const DrawnObject& b);
    // The box around all that shows of the object; the unit box while it is inactive.
    static engine::Bounds GetTotalBounds(const engine::Object& object);
    static void SetLocalScaleToXOnLargestSide(engine::Object& object, float largestSideTargetSize);
    static void SetVisibility(engine::Object& object, VisibilityID visibility);
    static void SetSortingLayerOnAll(engine::Object& root, const std::string& sortingLayerName,
                                     SortOrderTransferTypeID orders);
    // Returns the first material that it replaced; null when there was nothing to replace.
    static std::shared_ptr<engine::Material>
    SetMaterialOnAll(engine::Object& replaceOn, const std::shared_ptr<engine::Material>& material,
                     MaterialTypeID materialTypeToSet);
    static void RemoveAllParticleSystemsFrom(engine::Object& object);
    static void RemoveShadows(engine::Object& object);                    // of icons
    static const std::shared_ptr<engine::Material>& HSV_BLACK_Material(); // shared: turns everything black
};

} // namespace game
