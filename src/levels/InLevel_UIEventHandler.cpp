#include "levels/InLevel_UIEventHandler.h"

#include "engine/base/Pending.h"
#include "engine/object/Template.h"
#include "engine/ui/Label.h"
#include "presentation/Localization.h"
#include "ui/Component_NGUI_UITransition.h"
#include "ui/PopupFactory.h"
#include "ui/UIPanelManager.h"
#include "ui/UIUtils.h"

namespace game {

using namespace engine;

void InLevel_UIEventHandler::ShowBanner(const std::string& textKey) {
    static Ref<Component_NGUI_UITransition> headline;
    Object* display = UIPanelManager::GetRootTransform(UIPanelType::NGUI_HUD);
    if (!display) return;
    if (!headline)
        if (const Object* made = Template::Create("hud/Headline", display))
            headline = made->Get<Component_NGUI_UITransition>();
    if (!headline) return;
    UIUtils::SafeSetText(headline->Owner()->GetInChildren<Label>(true), Localization::Translate(textKey));
    headline->Show();
}

void InLevel_UIEventHandler::ShowEggBank() {
    PENDING("there is no egg bank");
    PopupFactory::ShowStillBeingBuilt();
}

} // namespace game
