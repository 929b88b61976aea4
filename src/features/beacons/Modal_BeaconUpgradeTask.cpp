/*
 * Fills one row of a beacon's mission from its saved task: the words, the picture, the progress
 * and what the camp could give towards it. SetData does all of this and also keeps the popup, the
 * task's index and the kind with a chain, and the two button handlers work from these. Giving is
 * left to the popup, which gets only the index.
 */
#include "features/beacons/Modal_BeaconUpgradeTask.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/discovery/Menu_ItemsDiscovered.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Register.h"
#include "features/beacons/ItemCounter.h"
#include "features/beacons/Modal_BeaconUpgrade.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Modal_BeaconUpgradeTask)

using Manager = BeaconMissionManager;

// The verb ends a text key. An action goes by its enum name unless the table has another, so Match
// asks for "Dialogs/Request_Action_Merge". The task's type is looked at last and so wins: a task
// to give says "Give" whatever its action is.
static std::string VerbFor(const SaveData_BeaconMissionTask& task) {
    static constexpr std::pair<GameActionTypeID, const char*> k_verbs[] = {
        {GameActionTypeID::Match, "Merge"},
        {GameActionTypeID::Activate, "Tap"},
        {GameActionTypeID::HarvestFrom, "Harvest"},
        {GameActionTypeID::DestroyFromNoHP, "Destroy"}};
    const auto action = GameActionTypeID(task.Action);
    std::string verb = engine::EnumName(action);
    for (const auto& [each, name] : k_verbs)
        if (each == action) verb = name;
    if (BeaconTaskType(task.Type) == BeaconTaskType::Give) verb = "Give";
    return Localization::Translate("Dialogs/Request_Action_" + verb);
}
// For a category the family of the object in the picture.
static std::string NameOfTarget(const SaveData_BeaconMissionTask& task) {
    if (const auto* kind = MatchObjectDefinition::Find(task.Target)) return kind->Name();
    // With no kind of that name the picture decides: its chain's name, or its plural when the
    // chain has none. The name stays empty if that isn't found either.
    const auto* shown = MatchObjectDefinition::Find(task.Render);
    return !shown ? "" : shown->ChainName().empty() ? shown->NamePlural() : shown->ChainName();
}

// What is asked for, when it grows from something or into something; of a category the first that does.
static const MatchObjectDefinition* InChain(const std::string& target) {
    // A target that is itself a kind settles it here, even without a chain; categories are tried
    // only when no kind has that name.
    if (const auto* kind = MatchObjectDefinition::Find(target)) return kind->HasChain ? kind : nullptr;
    for (const MatchObjectDefinition* kind : MatchObjectDefinition::GetDefinitionsForCategories({target}))
        if (kind->HasChain) return kind;
    return nullptr;
}

void Modal_BeaconUpgradeTask::SetData(Modal_BeaconUpgrade& popup, int index,
                                      const SaveData_BeaconMissionTask& task, const std::string& joiner) {
    m_popup = &popup;
    m_index = index;
    UIUtils::SafeSetText(Words, VerbFor(task) + ": <b>" + NameOfTarget(task) + "</b>");
    if (TargetIcon) TargetIcon->CreateLayeredObject(task.Render, true);
    // A task that asks for nothing counts as full, which also avoids a division by zero. 3 of 4
    // fills 0.75.
    UIUtils::SafeSetSlider(ProgressSlider, task.Amount > 0 ? float(task.Progress) / float(task.Amount) : 1);
    UIUtils::SafeSetText(ProgressLabel, std::to_string(std::min(task.Progress, task.Amount)) + " / " +
                                            std::to_string(task.Amount));
    const int available = int(Manager::AvailableInCamp(task).size());
    // Never more than is still missing: with 4 in the camp and 3 of 5 done it takes 2.
    const int takes = std::min(available, task.Amount - task.Progress);
    UIUtils::SafeSetState(End, task.IsComplete() ? "Done" : takes > 0 ? "Give" : "Nothing");
    if (GiveNumber) GiveNumber->SetCount(takes);
    // The hint is for a task to which nothing can be given but which can be worked on now.
    if (Hint) Hint->SetText(takes == 0 && ItemCounter::CanBeDoneNow(task) ? "!" : "");
    m_inChain = InChain(task.Target);
    UIUtils::SafeSetActive(InfoBtn.Get(), m_inChain != nullptr);
    UIUtils::SafeSetActive(Joiner, !joiner.empty());
    if (!joiner.empty()) UIUtils::SafeSetText(Joiner, Localization::Translate(joiner));
}
void Modal_BeaconUpgradeTask::GivePressed() {
    if (m_popup) m_popup->Give(m_index);
}
void Modal_BeaconUpgradeTask::ShowInfo() {
    if (m_inChain)
        PopupManager::Show(
            std::make_shared<DiscoveryMenuDefinition>(*m_inChain, DiscoveryMenuTypeID::ChainInfo),
            PopupAdditionMode::STACK);
}

} // namespace game
