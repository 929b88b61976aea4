#include "features/daily_quest/Modal_DailyQuest.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/discovery/Menu_ItemsDiscovered.h"
#include "board/objects/discovery/ShowsKind.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/anim/StateSwitch.h"
#include "engine/base/TextFormat.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Slider.h"
#include "features/daily_quest/DailyQuestManager.h"
#include "framework/logging/ErrorReporting.h"
#include "save/records/features/SaveData_DailyQuest.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/TimeLeft.h"

#include <cmath>

namespace game {

REGISTER_COMPONENT(Modal_DailyQuest)

static std::string NameAndLevel(const MatchObjectDefinition& kind) {
    return kind.Name() + " " + kind.GetVisibleLevelTextShortParenthetical();
}

void Modal_DailyQuest::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    const SaveData_DailyQuest& quest = DailyQuestManager::Quest();
    const auto *wanted = MatchObjectDefinition::Find(quest.requestedItemId),
               *given = MatchObjectDefinition::Find(quest.rewardedItemId);
    if (!quest.hasActiveQuest || !wanted || !given) {
        ErrorReporting::RecordException("ZazoItemException", "Zazo's trying to show an object with no data");
        return Refuse();
    }
    m_guard.Begin();
    const bool isDone = DailyQuestManager::IsCompleted();
    UIUtils::SafeSetText(questText, Localization::Translate("Script/" + quest.questTextKey));
    UIUtils::SafeSetSprite(zazo, engine::SpriteLibrary::Get(isDone ? "zazo_happy" : "zazo_normal"));
    UIUtils::SafeSetText(helpCount, Localization::Translate("Script/Daily_Quest _Giver_UI_YourHelp",
                                                            quest.numOfQuestsCompleted));

    UIUtils::SafeSetText(requestedItemName, NameAndLevel(*wanted));
    if (requestedItemIcon) requestedItemIcon->CreateLayeredObject(wanted->PrefabName, true);
    UIUtils::SafeSetText(requestedItemProgress, isDone
                                                    ? Localization::Translate("Script/Daily_Quest_Complete")
                                                    : std::to_string(quest.collectedItemCount) + " / " +
                                                          std::to_string(quest.requestedItemCount));
    UIUtils::SafeSetSlider(requestedItemProgressBar,
                           float(quest.collectedItemCount) / float(std::max(quest.requestedItemCount, 1)));

    UIUtils::SafeSetText(rewardItemName, NameAndLevel(*given));
    if (rewardItemIcon) rewardItemIcon->CreateLayeredObject(given->PrefabName, true);
    ShowsKind::ShowIn(*Owner(), given);
    UIUtils::SafeSetText(rewardItemCount, "x" + std::to_string(quest.rewardItemCount));
    UIUtils::SafeSetText(bonusChance,
                         Localization::Translate("Format/Percent", int(std::nearbyint(quest.bonusChance))));

    UIUtils::SafeSetState(nextStep, isDone                                 ? "Claim"
                                    : DailyQuestManager::CountToGive() > 0 ? "Give"
                                                                           : "Wait");
    if (timeRemaining)
        timeRemaining->Show([] { return double(DailyQuestManager::GetTimeRemaining().TotalSeconds()); },
                            true);
    DailyQuestManager::OnQuestPopupOpen();
}

// Both close first: what they set going is seen on the board.
void Modal_DailyQuest::OnGiveNow() {
    if (m_guard.IsOn()) return;
    Hide();
    AudioManager::Play(SoundClipId::SFX_Zazo_TapGiveButton);
    DailyQuestManager::CollectAvailableItemsFromCamp();
}
void Modal_DailyQuest::OnCollectReward() {
    Hide();
    DailyQuestManager::CompleteQuest();
}
void Modal_DailyQuest::OnAskHow() {
    if (const auto* wanted = MatchObjectDefinition::Find(DailyQuestManager::Quest().requestedItemId))
        PopupManager::Show(std::make_shared<DiscoveryMenuDefinition>(*wanted, DiscoveryMenuTypeID::ChainInfo),
                           PopupAdditionMode::STACK);
}

} // namespace game
