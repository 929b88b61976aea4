/*
 * Shows an icon with a line of text, and turns the icon each tick while it stands for waiting.
 */
#include "ui/widgets/StateLine.h"

#include "engine/base/Time.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(StateLine)

void StateLine::ShowWaiting(const std::string& text) {
    Show("icon_refresh", text.empty() ? Localization::Translate("Events/Waiting_Title") : text);
    // Has to follow Show, which clears the flag.
    m_isWaiting = true;
}

void StateLine::Show(const char* icon, const std::string& text) {
    m_isWaiting = false;
    // An icon that follows the turning arrow would otherwise stay tilted at its last angle.
    Icon->Owner()->SetLocalRotation({});
    UIUtils::SafeSetSprite(Icon, engine::SpriteLibrary::Get(icon));
    UIUtils::SafeSetText(Text, text);
    UIUtils::SafeSetActive(this, true);
}

void StateLine::Tick() {
    // 180 degrees a second make a full turn in two seconds.
    constexpr float k_degreesPerSecond = -180;
    if (m_isWaiting)
        Icon->Owner()->SetLocalRotation({0, 0, float(engine::Time::RealNow()) * k_degreesPerSecond});
}

} // namespace game
