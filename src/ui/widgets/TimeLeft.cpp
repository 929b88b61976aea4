/*
 * Writes the remaining time into a label, asking a callback for it about once a second. Show
 * stores the callback and writes at once; Tick does nothing before that.
 */
#include "ui/widgets/TimeLeft.h"

#include "data/time/Timer.h"
#include "engine/anim/StateSwitch.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(TimeLeft)

void TimeLeft::Show(std::function<double()> secondsLeft, bool runs, const std::string& words) {
    const bool hasPlace = words.find("{0}") != std::string::npos;
    // "Ends in" becomes "Ends in {0}", while "{0} left" stays as it is.
    m_words = words.empty() ? "{0}" : hasPlace ? words : words + " {0}";
    m_secondsLeft = std::move(secondsLeft);
    m_runs = runs;
    Update();
}

void TimeLeft::Tick() {
    if (m_secondsLeft && engine::Time::Now() >= m_nextUpdate) Update();
}

void TimeLeft::Update() {
    constexpr double hour = 3600;
    m_nextUpdate = engine::Time::Now() + 1;
    const double left = std::max(0., m_secondsLeft());
    const bool isOver = left <= 0 && !Over.empty();
    // When brief, 25 hours give one unit, 2 hours give two and 30 minutes one; otherwise there are
    // two units throughout.
    const int units = IsBrief && (left < hour || left >= 24 * hour) ? 1 : 2;
    const std::string time =
        isOver ? Over : Timer::GetDisplayString(engine::TimeSpan::FromSeconds(left), units);
    UIUtils::SafeSetText(Text, engine::FormatText(m_words, time));
    // Waiting comes first: what hasn't begun is never "Late", even with ten minutes left.
    UIUtils::SafeSetState(Look, !m_runs ? "Waits" : left < hour ? "Late" : "Runs");
}

} // namespace game
