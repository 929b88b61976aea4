// What every event says of the player and the machine.
#include "analytics/PerformanceReportingService.h"
#include "analytics/VGAnalyticsHelper.h"
#include "beings/dragons/Monster.h"
#include "board/objects/DrawnObjectLists.h"
#include "config/HalcyraAppConfig.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Clock.h"
#include "engine/base/Time.h"
#include "engine/draw/gpu/TextureMemory.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "platform/device/Device.h"
#include "platform/device/Network.h"

#include <fstream>
#include <malloc.h>
#include <unistd.h>

namespace game {
namespace {

// --- The player ---

template <CurrencyID currency> std::optional<std::string> Amount() {
    // Each currency gives a plain function of its own, which a field can take without a capture.
    // The optional matches the fields that may have nothing to say.
    return std::to_string(Currencies::GetCurrencyAmount(currency));
}

const CommonEventField s_power("d_power",
                               [] { return std::to_string(DrawnObjectLists::GetCampDragonPower()); });
// In the home camp the stars are counted from the loaded level's data; anywhere else that level is
// another one, so the figure kept in HomeStats is used.
const CommonEventField s_campStars("q_stars", [] {
    return std::to_string(Game::InHomeCampArea() ? Game::CurrentLevel()->Data->GoalsCompleteInAllChains()
                                                 : LevelDataManager::HomeStats.m_starsEarned);
});
const CommonEventField s_stars("total_stars",
                               [] { return std::to_string(LevelDataManager::TotalStarsEarned()); });
const CommonEventField s_chalices("chalice_amount", Amount<CurrencyID::Energy>);
const CommonEventField s_gems("gem_amount", Amount<CurrencyID::Premium>);
const CommonEventField s_gold("gold_amount", Amount<CurrencyID::Emblems>);
const CommonEventField s_stone("stone_amount", Amount<CurrencyID::Stone>);
const CommonEventField s_dragons("active_dragons",
                                 [] { return std::to_string(Monster::ActiveValidMonsterCount()); });
// What the dragons of a camp can do before they sleep, and what is left of it.
template <int (*Sum)()> std::optional<std::string> InCamp() {
    // Outside a home area the sum isn't asked for and the field has no value, which is different
    // from a zero for dragons that are all tired out.
    return Game::InAHomeArea() ? std::optional(std::to_string(Sum())) : std::nullopt;
}
constexpr auto Stamina = InCamp<&Monster::GetTotalWorkCapacity>;
constexpr auto StaminaLeft = InCamp<&Monster::GetTotalRemainingWorkCapacity>;
// The same two functions serve three groups, told apart by the last argument.
const CommonEventField s_stamina[]{
    {"stamina_total", Stamina, "merge"},   {"stamina_left", StaminaLeft, "merge"},
    {"stamina_total", Stamina, "use"},     {"stamina_left", StaminaLeft, "use"},
    {"stamina_total", Stamina, "endgame"}, {"stamina_left", StaminaLeft, "endgame"}};
// Steps of 100 nanoseconds, whatever the name says.
const CommonEventField s_time("ms_timestamp", [] { return std::to_string(engine::Clock::UtcNow().Ticks()); });

// --- The machine: asking it takes a while, so events of the same seconds share the answer ---

struct MachineState {
    // Texts ready for sending. Heap and total are pairs of megabytes, the part in use before the
    // slash.
    std::string battery, connection, heap, total, textures;
    // Negative until the first reading, so the first call reads whatever the clock says.
    double readAt = -1;
};
// Whole megabytes of 1048576 bytes, rounded down: 3500000 bytes give "3".
std::string Megabytes(std::size_t bytes) {
    return std::to_string(bytes >> 20);
}
// What the program uses of that which it has got from the system.
std::string HeapMemory() {
    // Blocks that were mapped on their own aren't part of the arena, and they count as used in
    // full, so they are added on both sides. With 30 of 40 MB used in the arena and 10 MB mapped,
    // the text is "40/50".
    const struct mallinfo2 heap = mallinfo2();
    return Megabytes(heap.uordblks + heap.hblkhd) + "/" + Megabytes(heap.arena + heap.hblkhd);
}
std::string TotalMemory() {
    std::size_t reserved = 0, used = 0;
    // The first two numbers of this file are the program's whole address space and the part that
    // is in memory, both in pages. If it can't be read both stay 0 and the text is "0/0".
    std::ifstream("/proc/self/statm") >> reserved >> used;
    const auto page = std::size_t(sysconf(_SC_PAGESIZE));
    // Pages become bytes before the rounding: 51200 pages of 4096 bytes are exactly 200 MB.
    return Megabytes(used * page) + "/" + Megabytes(reserved * page);
}
// Hands out the one shared state, which a later reading overwrites; the fields below copy their
// text from it.
const MachineState& Machine() {
    constexpr double k_secondsValid = 5;
    static MachineState state;
    const double now = engine::Time::RealNow();
    // Read at 10.0, the state still serves at 14.9 and is read anew at 15.0. All parts are renewed
    // together, so the values of one event fit each other unless the time runs out between two
    // fields.
    if (state.readAt >= 0 && now - state.readAt < k_secondsValid) return state;
    state.readAt = now;
    state.battery = engine::ToText(platform::Device::BatteryLevel());
    state.connection = platform::Network::IsReachable() ? "wifi_or_cable_connection" : "not_connected";
    state.heap = HeapMemory();
    state.total = TotalMemory();
    state.textures = Megabytes(engine::TextureMemory());
    return state;
}
const CommonEventField s_battery("battery_level", [] { return Machine().battery; });
const CommonEventField s_connection("connection_type", [] { return Machine().connection; });
const CommonEventField s_heap("mono", [] { return Machine().heap; });
const CommonEventField s_total("total", [] { return Machine().total; });
const CommonEventField s_textures("tex", [] { return Machine().textures; });
const CommonEventField s_fps("fps", [] { return PerformanceReportingService::Instance().GetCurrentFPS(); });
// The settings are looked up on each call, so switching the average off takes effect with the next
// event, which then has no value for it.
const CommonEventField s_averageFps("average_fps", []() -> std::optional<std::string> {
    const auto& settings = HalcyraAppConfig::Settings;
    if (!settings.AverageFPSEnabled) return {};
    return PerformanceReportingService::Instance().GetAverageFPS(settings.SecondsOfFPSToRecord);
});

} // namespace
} // namespace game
