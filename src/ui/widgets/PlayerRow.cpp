/*
 * Fills one row of a player list from plain values; the portrait gets the picture without a
 * callback, so clicks on it do nothing here.
 */
#include "ui/widgets/PlayerRow.h"

#include "engine/base/NumberText.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/widgets/Portrait.h"

namespace game {

REGISTER_COMPONENT(PlayerRow)

void PlayerRow::Show(const std::string& name, const std::string& picture, int dragonPower, int stars) {
    UIUtils::SafeSetText(PlayerName, name);
    UIUtils::SafeSetText(DragonPower, Localization::Number(dragonPower));
    UIUtils::SafeSetText(StarCount, std::to_string(stars));
    if (Face) Face->Show(picture);
}

} // namespace game
