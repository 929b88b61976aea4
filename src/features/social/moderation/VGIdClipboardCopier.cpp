#include "features/social/moderation/VGIdClipboardCopier.h"

#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "framework/infra/Clipboard.h"
#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/settings/Setting.h"

#include <fmt/format.h>

namespace game {

REGISTER_COMPONENT(VGIdClipboardCopier)

static const Setting s_copyIdsSetting({.name = "Ids",
                                       .text = "Settings/Ids",
                                       .icon = "icon_copy",
                                       .order = 80,
                                       .pressed = [] { Clipboard::SetText(VGIdClipboardCopier::IdText()); },
                                       .actsAtOnce = true});

// The ids of the friends' and the parent company's services stay empty while the player has none.
std::string VGIdClipboardCopier::IdText() {
    ServiceLocator& services = ServiceLocator::Instance();
    return fmt::format("Halcyra! v{}({})\nuId: {}\nnId: --\nkVd: --\n",
                       platform::Device::ApplicationVersion(), platform::Device::BuildNumber(),
                       services.HasService<IUserService>() ? services.GetService<IUserService>().GetUserId()
                                                           : "--");
}

void VGIdClipboardCopier::OnTap() {
    Clipboard::SetText(IdText());
    UIUtils::SafeSetText(Owner()->GetInChildren<engine::Label>(),
                         Localization::Translate("Script/Settings_HoldtoCopy"));
}

} // namespace game
