#include "features/daily_quest/Component_NGUI_DailyQuest_Progress.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Badge.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Slider.h"
#include "features/daily_quest/DailyQuestManager.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_DailyQuest_Progress)

void Component_NGUI_DailyQuest_Progress::SetItemIcon(const std::string& kind) {
    if (itemIcon) itemIcon->CreateLayeredObject(kind, {.removeParticleSystems = true, .killTweens = true});
}

void Component_NGUI_DailyQuest_Progress::SetProgress(int current, int requested) {
    UIUtils::SafeSetSlider(progress, requested > 0 ? float(current) / float(requested) : 1);
    const bool isDone = current >= requested;
    Get<engine::Picture>()->touchable = isDone; // until then the land behind it can be moved there
    if (isDone) return ShowCheckmark("Script/Daily_Quest_Complete");
    UIUtils::SafeSetText(progressLabel, std::to_string(current) + " / " + std::to_string(requested));
    UIUtils::SafeSetActive(doneCheckmark.Get(), false);
    UIUtils::SafeSetActive(itemIcon.Get(), true);
}

void Component_NGUI_DailyQuest_Progress::ToggleGiveButton(int count) {
    UIUtils::SafeSetActive(giveNowButton.Get(), count > 0);
    if (pipCount) pipCount->SetCount(count);
}

void Component_NGUI_DailyQuest_Progress::ShowCheckmark(const char* term) {
    UIUtils::SafeSetActive(itemIcon.Get(), false);
    UIUtils::SafeSetActive(doneCheckmark.Get(), true);
    UIUtils::SafeSetText(progressLabel, Localization::Translate(term));
}
void Component_NGUI_DailyQuest_Progress::ShowCompletedState() {
    ToggleGiveButton(0);
    ShowCheckmark("Script/Daily_Quest_Complete");
}
void Component_NGUI_DailyQuest_Progress::ShowCollectState() {
    ToggleGiveButton(0);
    ShowCheckmark("Script/Cloud_Isle_Collect_Rewards_Tooltip");
}

void Component_NGUI_DailyQuest_Progress::OnClickGiveNow() {
    AudioManager::Play(SoundClipId::SFX_Zazo_TapGiveButton);
    DailyQuestManager::CollectAvailableItemsFromCamp();
}
void Component_NGUI_DailyQuest_Progress::OnClickSign() {
    DailyQuestManager::OnTap();
}

} // namespace game
