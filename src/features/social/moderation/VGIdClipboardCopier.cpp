/*
 * Puts the game's version and the player's ids on the clipboard as one text, for a settings entry
 * and for a component that is tapped. IdText builds it from what is known at that moment and never
 * waits. An id that isn't known shows as "--", so the text keeps the same lines for everybody.
 */
#include "features/social/moderation/VGIdClipboardCopier.h"

#include "assets/AssetMap.h"
#include "config/experiments/IKVDService.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/session/VGNakamaSessionApi.h"
#include "framework/infra/Clipboard.h"
#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/settings/Setting.h"

#include <fmt/format.h>

namespace game {

REGISTER_COMPONENT(VGIdClipboardCopier)

constexpr char k_noId[] = "--";

// Calls the static IdText and so needs no VGIdClipboardCopier on the screen.
static const Setting s_copyIdsSetting({.name = "Ids",
                                       .text = "Settings/Ids",
                                       .icon = "icon_copy",
                                       .order = 80,
                                       .pressed = [] { Clipboard::SetText(VGIdClipboardCopier::IdText()); },
                                       .actsAtOnce = true});

static std::string SocialId() {
    // The session may be absent, or there without an account; both give the placeholder.
    const auto& session = VGServices::nakamaSession;
    return session && session->account ? session->account->user.id : k_noId;
}
// Only one that is known already: the copy is made at once.
static std::string ParentCompanyId() {
    ServiceLocator& services = ServiceLocator::Instance();
    // Checked first, so the text can also be made before this service is registered.
    if (!services.HasService<IKVDService>()) return k_noId;
    const engine::Promise<std::string> id = services.GetService<IKVDService>().GetKVD();
    // The order matters: Value is read only once the promise is settled and not rejected. One
    // still on its way, a failed one and an empty id all give the placeholder.
    return id.IsSettled() && !id.IsRejected() && !id.Value().empty() ? id.Value() : k_noId;
}

std::string VGIdClipboardCopier::IdText() {
    ServiceLocator& services = ServiceLocator::Instance();
    // Version 1.2 with build 34 starts the text with "Halcyra! v1.2(34)", followed by the source
    // and version of the assets; then comes a line for each id.
    return fmt::format(
        "Halcyra! v{}({}) {}_{}\nuId: {}\nnId: {}\nkVd: {}\n", platform::Device::ApplicationVersion(),
        platform::Device::BuildNumber(), engine::EnumName(AssetMap::VersionSource), AssetMap::GetVersion(),
        services.HasService<IUserService>() ? services.GetService<IUserService>().GetUserId() : k_noId,
        SocialId(), ParentCompanyId());
}

void VGIdClipboardCopier::OnTap() {
    Clipboard::SetText(IdText());
    // The new label text answers the tap, as the copying itself can't be seen. It isn't set back
    // here.
    UIUtils::SafeSetText(Owner()->GetInChildren<engine::Label>(),
                         Localization::Translate("Script/Settings_HoldtoCopy"));
}

} // namespace game
