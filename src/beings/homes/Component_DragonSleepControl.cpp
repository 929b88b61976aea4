/*
 * Runs two buttons that float over one home. CreateFor() builds them from a template and ties them
 * to the home; after each tick they move to the top of its drawing, light up or go grey by who is
 * asleep or awake, and remove themselves once the home is gone. Waking concerns the dragons of
 * this home, sending to sleep those of the whole board. Both handlers end with a sound, a tip and
 * an analytics event.
 */
#include "beings/homes/Component_DragonSleepControl.h"

#include "analytics/VGAnalyticsHelper.h"
#include "beings/dragons/Monster.h"
#include "beings/homes/AMonsterBailiff.h"
#include "beings/homes/Component_MonsterHome.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/grid/Board.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Button.h"
#include "presentation/TomeTipManager.h"
#include "sound/AudioManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_DragonSleepControl)

Component_DragonSleepControl* Component_DragonSleepControl::CreateFor(Component_MonsterHome& home) {
    constexpr float k_scale = Component_ProgressMeter::k_NGUItoWorldProgressMeterScale;
    engine::Object* buttons = engine::Template::Create("NGUI_DragonSleepControl", Board::InWorldUIRoot());
    auto* control = buttons ? buttons->Get<Component_DragonSleepControl>() : nullptr;
    if (!control) return nullptr;
    control->m_home = &home;
    buttons->SetLocalScale({k_scale, k_scale, 1});
    return control;
}

static std::vector<Monster*> GetNonSleepers() {
    // Filters a copy, so that the list of all dragons stays whole.
    std::vector<Monster*> dragons = Monster::Monsters;
    std::erase_if(dragons,
                  [](const Monster* dragon) { return dragon->MonsterState() == MonsterStateID::Sleep; });
    return dragons;
}

void Component_DragonSleepControl::AfterTick() {
    // Must come first, as all that follows goes through the home.
    if (!m_home) return Destroy(Owner());
    const DrawnObject& home = *m_home->Get<DrawnObject>();
    Owner()->SetPosition({home.X(), engine::BoundsOf(*home.Root()).max.y, home.Z() - 1});
    ButtonWake->SetInteractable(!m_home->Sleepers.empty() || !m_home->Relaxers.empty());
    ButtonForceSleeping->SetInteractable(!GetNonSleepers().empty());
}

void Component_DragonSleepControl::OnWake() {
    const DrawnObject* home = m_home->Get<DrawnObject>();
    for (Monster* dragon : std::vector(Monster::Monsters)) // those on their way turn back
        if (dragon->InAHome() && !dragon->HomeCurrentlyInside && dragon->ActionTarget() == home)
            dragon->SetToIdle();
    // Taken before the waking, because Leave() resets the timer with the first sleeper. Of 600
    // seconds with 200 left, 400 were slept.
    const int slept = m_home->Sleepers.empty() ? 0 : int(m_home->SleepSeconds()) - m_home->SecondsLeft();
    const int count = m_home->WakeAllSleepers();
    AudioManager::Play(SoundClipId::SFX_ForceDragonsWakeUp);
    TomeTipManager::ShowGameTip(GameTipTypeID::Tip_WakeTest_WakeButton);
    VGAnalyticsHelper::SendEvent(
        "wake_dragons",
        {{"type", "wake"}, {"total_dragons", std::to_string(count)}, {"duration", std::to_string(slept)}});
}

void Component_DragonSleepControl::OnForceSleeping() {
    const std::vector<Monster*> dragons = GetNonSleepers();
    // Those who are inside already only change from relaxing to sleeping, without a walk. Those
    // outside must first drop what they do; who can't be interrupted stays awake.
    for (Monster* dragon : dragons)
        if (Component_MonsterHome* home = dragon->HomeCurrentlyInside)
            home->EnterHome(*dragon, HomeEnterReasonID::Sleep);
        else if (dragon->SetToIdleIfInterruptible(true))
            AMonsterBailiff::TrySendToSleep(*dragon);
    AudioManager::Play(SoundClipId::SFX_ForceDragonsGoToSleep);
    TomeTipManager::ShowGameTip(GameTipTypeID::Tip_WakeTest_SendToSleepButton);
    VGAnalyticsHelper::SendEvent("wake_dragons",
                                 {{"type", "sleep"}, {"total_dragons", std::to_string(dragons.size())}});
}

} // namespace game
