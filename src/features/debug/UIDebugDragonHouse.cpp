// The dragon house: its mood, its dust and its bunnies, and a field that sets each.

#include "data/currencies/Currencies.h"
#include "features/debug/DebugPanelBase.h"
#include "features/dragon_house/BunnyMayhem.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/DustBunnySpawnHandler.h"
#include "game/Game.h"
#include "save/engine/VGSaveLoad.h"

#include <fmt/format.h>

namespace game {
namespace {

using House = DragonHouseManager;

class UIDebugDragonHouse : public DebugPanelBase {
    void Fill() override {
        // The rows below read and write the data of the house, so without a loaded one they aren't
        // built.
        if (!House::IsLoaded()) return Line("There is no dragon house.");
        Button("Enter it", House::LoadDefaultHouseLevel);
        Line([] {
            return fmt::format("Mood now {}, highest {}", House::ActiveMoodPoints(),
                               House::MaximumMoodPoints());
        });
        // The field starts with the value at the time of Fill, while the line above it asks for
        // the current one.
        Number("Highest", House::MaximumMoodPoints(),
               Saving([](int mood) { House::SaveData.MaximumMoodPoints = mood; }));
        Line([] { return fmt::format("Dust {}", Currencies::GetCurrencyAmount(CurrencyID::Dust)); });
        Number("Dust", Currencies::GetCurrencyAmount(CurrencyID::Dust),
               Saving([](int dust) { Currencies::SetCurrencyAmount(CurrencyID::Dust, dust, true); }));
        Line([] {
            return fmt::format("Bunnies here: {} seen; the next in {} s",
                               DustBunnySpawnHandler::GetVisibleBunniesCount(),
                               DustBunnySpawnHandler::GetSecondsUntilNextSpawn());
        });
        // This doesn't go through Saving, as it sets no stored value. Outside a dragon house area
        // the number has no effect.
        Number("Bunnies for", 100, [](int dust) { // so much dust, all of them hidden in the house's things
            if (Game::InADragonHouseArea()) DustBunnySpawnHandler::SpawnHouseBunnies(dust);
        });
        Line([] {
            return fmt::format(
                "Mayhem: {}, {} left, {} found, {} s", BunnyMayhem::IsMayhemActive() ? "runs" : "none",
                BunnyMayhem::GetMayhemBunniesRemaining(), BunnyMayhem::GetMayhemBunniesCollected(),
                BunnyMayhem::GetMayhemSecondsRemaining());
        });
        // Whether it did start is not reported here; the line above shows it as "runs" or "none".
        Button("Start a mayhem", [] { BunnyMayhem::TryStartMayhem(); });
        Number("Stamps", House::SaveData.MayhemStampCount,
               Saving([](int stamps) { House::SaveData.MayhemStampCount = stamps; }));
    }

    // It wraps a setter for a number field: the value is raised to at least 0, so -5 is set as 0,
    // then set, and then saved. The parameter is a plain function pointer, so only lambdas without
    // captures fit, and the result has nothing that could go out of date.
    static std::function<void(int)> Saving(void (*set)(int)) {
        return [set](int value) {
            set(std::max(value, 0));
            // Saving has to follow the setter, or the old value would be stored.
            VGSaveLoad::SavePlayerData();
        };
    }
};
const DebugPanelBase::Entry<UIDebugDragonHouse> s_houseEntry(6, "House");

} // namespace
} // namespace game
