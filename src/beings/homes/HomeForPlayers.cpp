// What the player sees of a home and does with it.
#include "beings/homes/Component_MonsterHome.h"

#include "analytics/Track.h"
#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterDefinition.h"
#include "beings/homes/AMonsterBailiff.h"
#include "beings/homes/Component_DragonSleepControl.h"
#include "beings/homes/MonsterHomeManager.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/Component_ProgressMeterRider.h"
#include "config/HalcyraAppConfig.h"
#include "data/currencies/Currencies.h"
#include "data/time/TimeFormatUtils.h"
#include "engine/base/DateTime.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/InLevel_UIEventHandler.h"
#include "levels/Level.h"
#include "levels/WindLoot.h"
#include "presentation/BouncingArrow.h"
#include "presentation/FloatingText.h"
#include "presentation/TomeTipManager.h"
#include "presentation/hints/Calls.h"
#include "sound/AudioManager.h"
#include "sound/MusicManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalDialogDefinition.h"
#include "ui/popups/PopupManager.h"

#include <fmt/format.h>

#include <algorithm>

namespace game {

// --- Waking dragons for gems, or for a video ---

void Component_MonsterHome::Tapped() {
    // The order matters: gems come up only when nobody relaxes, and not at all where the manual
    // buttons are in use.
    if (!EjectARelaxer(true) && !HalcyraAppConfig::MANUAL_WAKE_SLEEP_ENABLED()) AskToWakeAllForGems();
}

// Half a gem for each minute that the first one still sleeps, a whole one for those of the others.
int Component_MonsterHome::GetSpeedUpCost() const {
    if (Sleepers.empty()) return 0;
    const float others = SleepSeconds() / 60 * float(Sleepers.size() - 1);
    // Three sleepers at 600 seconds with 200 left: the two others cost 20, the first has 3 full
    // minutes left and costs 1.5, which makes 21 after rounding down. At least 1, so that 0 can
    // mean that nobody sleeps.
    return std::max(int(others + 0.5f * float(SecondsLeft() / 60)), 1);
}

void Component_MonsterHome::AskToWakeAllForGems() {
    const int cost = GetSpeedUpCost();
    if (cost == 0) return;
    // Holds a Ref and not a bare pointer, as the home may be gone by the time the player answers.
    // The cost travels along as the most that was agreed to.
    const auto wake = [home = engine::Ref<Component_MonsterHome>(this), cost] {
        if (home) home->WakeAllForGems(cost);
    };
    PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
                           Localization::Translate("Script/Dialog_WakeAll_Title"),
                           Localization::Translate("Script/Dialog_WakeAll_Body"), CurrencyID::Premium, cost,
                           true, nullptr, false, wake),
                       PopupAdditionMode::STACK);
}

// The stronger for it, the fewer dragons there are.
static int BonusForPaying() {
    constexpr int k_bonusForAll = 100;
    // Eight dragons get 12 each; beyond a hundred the division would give 0, hence the lower
    // bound. There must be at least one dragon, which holds for WakeAllForGems(), since it gets
    // here only with somebody asleep.
    return std::max(k_bonusForAll / int(Monster::Monsters.size()), 1);
}
int Component_MonsterHome::GetNewPlayerBonusEnergyForSingleDragon() {
    constexpr int k_bonusForAll = 35, k_endsAtDragonPower = 10, k_most = 15;
    const int missingPower = k_endsAtDragonPower - DrawnObject::TotalDragonPower();
    // The bonus ends at a power of 10. The test for an empty list guards the division below.
    if (missingPower <= 0 || Monster::Monsters.empty()) return 0;
    // Multiplies first, so that whole numbers lose little. Power 4 and three dragons: 6 * 35 / 10
    // = 21, a third is 7, plus 1 makes 8. A single dragon at power 0 would get 36 and is held at
    // 15.
    const int share = missingPower * k_bonusForAll / k_endsAtDragonPower / int(Monster::Monsters.size());
    return std::min(share + 1, k_most);
}

// Some may have woken up while the player thought.
void Component_MonsterHome::WakeAllForGems(int agreedCost) {
    constexpr int k_bonusCapPerDragon = 15;
    // Never more than was agreed, even if others have gone to sleep since, and less if some have
    // woken. At 0 all are awake, and nothing is paid.
    const int cost = std::min(agreedCost, GetSpeedUpCost());
    const DrawnObject& object = *Get<DrawnObject>();
    const Price price{CurrencyID::Premium, cost, EnumEconSpendType::WAKE_UP, object.Definition,
                      std::int64_t(object.GUID())};
    if (cost == 0 || !price.TryPay()) return;
    Track::SpendGems_SpeedUpSleep(cost);

    // The cap covers both bonuses together: with four dragons paying alone would give 25, so each
    // gets 15.
    const int bonus =
        std::min(BonusForPaying() + GetNewPlayerBonusEnergyForSingleDragon(), k_bonusCapPerDragon);
    // All become relaxers first, then the bailiff makes room, and only as many as it allows go
    // out. The rest stay inside, rested, and come out through Tick(). The loop relies on
    // MakeRoomFor() returning no more than it was given.
    const std::vector<Monster*> woken = Wake_N_Sleepers(int(Sleepers.size()), bonus);
    const int leaving = MonsterHomeManager::Bailiff().MakeRoomFor(int(woken.size()));
    for (int i = 0; i < leaving; ++i)
        ExitHome(*woken[std::size_t(i)], ExitHomeMovementTypeID::SwoopToAnywhere, false);

    engine::Template::CreateAt("ParticleRoot_SpeedUp", object.DrawnObjectPosition());
    AudioManager::PlayAt(SoundClipId::SFX_WakeDragons, nullptr, object.DrawnObjectPosition());
    FloatingText::CreateInfoText(Localization::Translate("Script/Info_BonusEnergy"), InfoTextColorID::Green,
                                 object);
}

Monster* Component_MonsterHome::GetBestMonster() const {
    constexpr int k_worthAVideo = 60; // seconds; the next one sleeps longer anyway
    // With a minute or less to go, the first sleeper is chosen whatever it can do. Above that the
    // highest WorkCapacity wins, and among equals the one that lay down first.
    if (Sleepers.empty() || SecondsLeft() <= k_worthAVideo)
        return Sleepers.empty() ? nullptr : Sleepers.front();
    return *std::ranges::max_element(
        Sleepers, {}, [](const Monster* dragon) { return dragon->MonsterDef()->WorkCapacity; });
}

void Component_MonsterHome::WakeDragonAfterVideoReward(Monster& dragon) {
    // Gives no bonus energy. If there is no room outside, the dragon relaxes in the home instead
    // of swooping out.
    Wake(dragon, 0, ExitHomeMovementTypeID::SwoopToAnywhere, false);
    // A dragon without a name of its own goes by that of its kind.
    const std::string name = dragon.FirstName.empty() ? dragon.Definition->Name() : dragon.FirstName;
    FloatingText::CreateInfoText(Localization::Translate("Script/Rewarded_Woke_Dragon_Name", name),
                                 InfoTextColorID::Blue, *Get<DrawnObject>());
}

// --- What it shows ---

// How long dragons sleep in it now, in place of the coloured time in its description.
void Component_MonsterHome::Describe(std::string& text) const {
    // The first closing and the last opening bracket enclose the time: in "[c]20m[-]" just 20m is
    // replaced. With a single tag, as in "[c]20m", the last opening bracket lies before the
    // closing one; the text then stays as it is, and the case is recorded.
    const std::size_t colorSet = text.find(']'), colorReset = text.rfind('[');
    if (colorSet == std::string::npos || colorReset == std::string::npos || colorReset < colorSet)
        return ErrorReporting::RecordException("MonsterHomeDescHack",
                                               "Failed to hack the description of a monster home",
                                               {{"hcrg-7077", Get<DrawnObject>()->Definition->PrefabName}});
    const auto sleep = engine::TimeSpan::FromSeconds(SleepSeconds());
    // Whole minutes below an hour get the worded form: 1200 seconds do, while 1230 seconds or a
    // full hour go to InTwoUnits().
    const bool isInMinutes = sleep.TotalHours() < 1 && sleep.Minutes() > 0 && sleep.Seconds() == 0;
    text.replace(colorSet + 1, colorReset - colorSet - 1,
                 isInMinutes ? Localization::Translate("Script/Time_Minute_Plural", sleep.Minutes())
                             : TimeFormatUtils::InTwoUnits(sleep));
}

void Component_MonsterHome::OnSelected() {
    MonsterHomeManager::FocusedHome = this;
}

// The guide will say what sleep is good for. Nothing is sold beside that. Where there are many dragons, never
// all sleep, and he says nothing.
static bool IsFirstNight() {
    constexpr int k_knowsSleep = 5; // stars
    return Calls::IsCampBelow(k_knowsSleep) && !HalcyraAppConfig::MANUAL_WAKE_SLEEP_ENABLED() &&
           !TomeTipManager::EverShown(GameTipTypeID::Tip_AllAsleep);
}

void Component_MonsterHome::UpdateProgressMeter() {
    DrawnObject& home = *Get<DrawnObject>();
    // The bar lasts as long as the timer, so it goes when nobody sleeps.
    if (!m_sleepEnds) {
        if (m_sleepBar) home.DetachProgressBar();
        return;
    }
    // Tried again each tick until a bar with a rider is there.
    if (!m_sleepBar) {
        auto* meter = home.AttachProgressBar("NGUI_InWorld_ProgressMeter_Sleep", false, 0);
        m_sleepBar =
            meter->ProgressBar() ? meter->ProgressBar()->Get<Component_ProgressMeterRider>() : nullptr;
        if (!m_sleepBar) return; // another bar is there
        meter->ShrinkFromAfar(); // neighbours' signs would lie over each other
        // Asked only when the bar is made; an offer left out then does not turn up halfway
        // through.
        if (!IsFirstNight()) m_sleepBar->OfferSpeedUp([this] { AskToWakeAllForGems(); });
    }
    constexpr float k_secondsPerDot = 1.4f;
    static constexpr const char* k_ellipses[] = {"", ".", "..", "..."};
    const std::string count = Sleepers.size() > 1 ? fmt::format("({}) ", Sleepers.size()) : "";
    // Each step lasts 1.4 seconds and the fourth is followed by the first: at second 3 the index
    // is 2, two dots.
    const char* dots = k_ellipses[int(engine::Time::Now() / k_secondsPerDot) % 4];
    UIUtils::SafeSetText(m_sleepBar->OptionalLabel_1,
                         count + Localization::Translate("Script/Sleeping") + dots);
    UIUtils::SafeSetText(m_sleepBar->OptionalLabel_2, Timer::GetDisplayString(float(SecondsLeft()), false));
    // Fills up as the sleep goes by: with 200 of 600 seconds left it stands at two thirds.
    home.GetProgressBar()->SetProgress(1 - float(SecondsLeft()) / SleepSeconds());
}

static void Show(engine::Ref<engine::ParticleSystem>& particles, bool on, const char* effect,
                 engine::Object* place) {
    if (!on) {
        if (particles) particles->Stop();
        return;
    }
    // Made when first needed, as a child of the place, and kept through the reference for later.
    // Without a Door or Chimney to hang it on, nothing is shown.
    if (!particles && place)
        if (engine::Object* created = engine::Template::CreateAt(effect, place->Position(), place))
            particles = created->GetInChildren<engine::ParticleSystem>();
    if (particles) particles->Play();
}
void Component_MonsterHome::UpdateParticles() {
    Show(m_zzzParticles, !Sleepers.empty(), "ParticleRoot_Zzz", Door);
    Show(m_chimneySmoke, !Relaxers.empty(), "ParticleRoot_ChimneySmoke", Chimney);
}

void Component_MonsterHome::UpdateSleepControl() {
    if (!m_sleepControl) return;
    // Each home has its own buttons, but only the focused one shows them. If no home has the
    // focus, the manager is asked to set one before the comparison.
    if (!MonsterHomeManager::FocusedHome) MonsterHomeManager::SetHomeFocus();
    m_sleepControl->Owner()->SetActive(MonsterHomeManager::FocusedHome == this);
}

// Many at once sound like one.
void Component_MonsterHome::PlayDoorSound(SoundClipId clip) {
    // The exchange stores the present time and hands back the last one. If both are equal, a door
    // has sounded in this frame already. The initial -1 lets the first sound through.
    if (std::exchange(m_lastDoorSound, engine::Time::Now()) != engine::Time::Now())
        AudioManager::PlayAt(clip, nullptr, Owner()->Position());
}

// When the last one has gone to bed.
void Component_MonsterHome::ShowSleepGameTips() const {
    // EnterHome() calls this after Admit() has made the dragon inactive, so the one that has just
    // gone in does not count as awake.
    if (std::ranges::any_of(Monster::Monsters, &Monster::IsActive)) return;
    // The level can be used without a test, as EnterHome() returns early when there is none.
    if (WindLoot* wind = Game::CurrentLevel()->Wind()) wind->AllCampMonstersAsleep();
    const auto show = [this](std::size_t sleepers, GameTipTypeID tip) {
        return Sleepers.size() >= sleepers && TomeTipManager::ShowGameTip(tip);
    };
    // Stops at the first tip that is shown, and then leaves out the banner, the arrow and the
    // fading music. With 2 to 4 sleepers in this home only Tip_AllAsleep can come up, and from 5
    // on Tip_ManySleep gets its turn if that one was not shown.
    if (HalcyraAppConfig::MANUAL_WAKE_SLEEP_ENABLED()
            ? show(5, GameTipTypeID::Tip_WakeTest_AllAsleep)
            : show(2, GameTipTypeID::Tip_AllAsleep) || show(5, GameTipTypeID::Tip_ManySleep))
        return;
    InLevel_UIEventHandler::ShowBanner("Script/Headline_DragonsAsleep");
    BouncingArrow::Enable(HelpArrowTypeID::ExitLevel);
    MusicManager::FadeOutAndPause(5);
}

} // namespace game
