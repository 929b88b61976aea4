/*
 * Plays through the alarm offer on the home level: an alarm object on the board carries an offer
 * that runs out, a purchase replaces it with the next kind, and the effect shows in
 * MonsterHomeManager::SleepReduction. The fixture starts the level, and each test makes its own
 * object and lets the game run before it looks at the result. SleepReduction and the engine clock
 * are shared by the whole game, so a test has to reset or step them itself.
 */
#include "assembly/StartUp.h"
#include "beings/homes/MonsterHomeManager.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Clock.h"
#include "features/alarm_clocks/Component_AlarmBonus.h"
#include "features/alarm_clocks/Modal_TimedBonus.h"
#include "features/alarm_clocks/VGAlarmClockManager.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "game/Game.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "tests/GameTest.h"

namespace game {
namespace {

class AlarmClock : public GameTest {
protected:
    AlarmClock() {
        Game::TutorialOn = false;
        StartUp("Level_Home");
        Run(3);
    }
    static int Count(const char* kind) {
        return DrawnObject::GetObjectCountOfType(*MatchObjectDefinition::Find(kind));
    }
};

TEST_F(AlarmClock, IsOfferedForAWhileAndShortensAllSleepOnceBought) {
    DrawnObject* clock = DrawnObject::CreateInFreeCell("Alarm_Bonus_0", ItemSource::Untracked, {});
    Run(2);
    const auto* bonus = clock->Get<Component_AlarmBonus>();
    ASSERT_EQ(bonus->Clock(), VGAlarmClockManager::GetAlarmClockWithId("alarm_bonus_1"));
    // The tolerance covers the part of the 1800 seconds that has passed since the object was made.
    EXPECT_NEAR(bonus->GetTimeRemaining(), 1800, 5);
    EXPECT_EQ(clock->GetSaveDataObject().m_alarmBonusId, "alarm_bonus_1");
    EXPECT_STREQ(VGAlarmClockManager::GetNextAlarmClock()->id, "alarm_bonus_2");

    Modal_TimedBonus::Show(*bonus->Clock(), bonus->GetTimeRemaining());
    Run(1);
    Picture("alarm_clock.png");
    Press("Buy");
    Run(4);
    EXPECT_EQ(MonsterHomeManager::SleepReduction, 15);
    EXPECT_EQ(Count("Alarm_Bonus_0"), 0);
    EXPECT_EQ(Count("Alarm_Bonus_1"), 1);

    // This time no offer is on the board, so the purchase has to add an object instead of
    // replacing one: the count goes from 1 to 2.
    Billing::TryMakePurchase(*PremiumCurrencyPackDefinition::GetDefinitionById("alarm_bonus_1"));
    Run(4);
    EXPECT_EQ(Count("Alarm_Bonus_1"), 2) << "who paid once more, on another device, gets another one";
}

TEST_F(AlarmClock, GoesInTimeAlsoWhenTheMachinesClockWasAhead) {
    DrawnObject::CreateInFreeCell("Alarm_Bonus_0", ItemSource::Untracked, {});
    Run(2);
    // The check at the top of the second round shows that the offer survived the step back by a
    // day. Then 1801 seconds must end it, one more than its 1800. An end time kept from the
    // earlier clock would still be almost a day away.
    for (const int seconds : {-86400, 1801}) {
        EXPECT_EQ(Count("Alarm_Bonus_0"), 1);
        engine::Clock::Advance(engine::TimeSpan::FromSeconds(seconds));
        Run(1);
    }
    EXPECT_EQ(Count("Alarm_Bonus_0"), 0);
}

TEST_F(AlarmClock, WorksBetterWhenItIsMergedAndNotWhenItIsLoaded) {
    DrawnObject* merged = DrawnObject::CreateInFreeCell("Alarm_Bonus_2", ItemSource::Untracked, {});
    Frames(2);
    EXPECT_EQ(MonsterHomeManager::SleepReduction, 50);
    // Cleared so that a value other than 0 at the end can only come from the loading or the icon
    // below.
    MonsterHomeManager::SleepReduction = 0;
    const SaveData_DrawnObject saved = merged->GetSaveDataObject();
    merged->DestroyDrawnObject(DeathReasonID::CheatUsed);
    DrawnObject::LoadFromSave_Entity(saved, false);
    DrawnObject::CreateIcon_ForInWorld("Alarm_Bonus_2", {});
    Frames(2);
    EXPECT_EQ(MonsterHomeManager::SleepReduction, 0);
}

} // namespace
} // namespace game
