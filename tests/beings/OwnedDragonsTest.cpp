/*
 * Checks which dragons a player owns and how they move between home, a level and a save. The
 * dragons' fixture opens a board, loads the breeds and starts the manager with no record; Guest
 * then puts in dragons whose home is another level, which a test sends home, calls by portals or
 * looks up. The naming test runs the started game instead and types into its popup. Flights and
 * popups need game time to pass before their effect can be read.
 */
#include "assembly/StartUp.h"
#include "beings/dragons/DragonBreed.h"
#include "beings/dragons/Modal_SetDragonName.h"
#include "beings/dragons/Monster.h"
#include "beings/dragons/OwnedMonsterManager.h"
#include "board/GameActionHandler.h"
#include "engine/input/Input.h"
#include "game/Game.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "tests/board/objects/ObjectFixture.h"
#include "ui/popups/PopupManager.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using enum DragonMissionDragonAttribute;

class OwnedDragons : public ObjectFixture {
protected:
    OwnedDragons() {
        // The board comes first: drawn maps can be written just while the content folder is the
        // data folder. The breeds are read from the shipped content after that.
        Open(6, 6);
        engine::Files::SetContentFolder({});
        GameData::LoadBreeds();
        OwnedMonsterManager::Init({});
    }
    // The home level isn't the open one, so the dragon is a visitor here. The two frames let it
    // start before a test uses it.
    Monster& Guest(const std::string& kind) {
        auto* dragon = DrawnObject::Create(kind, ItemSource::Untracked)->As<Monster>();
        dragon->m_homeLevelID = "Level_Home";
        dragon->SetRootPosition(Board::Instance()->Center());
        Frames(2);
        return *dragon;
    }
    static std::vector<std::string> Kinds(const std::vector<SaveData_DrawnObject>& dragons) {
        std::vector<std::string> kinds;
        for (const SaveData_DrawnObject& dragon : dragons) kinds.push_back(dragon.m_prefabName);
        return kinds;
    }
};

TEST_F(OwnedDragons, AreChosenByWhatTheyCanDoTheStrongestFirst) {
    for (const char* kind : {"Dragon_Crimson_1", "Dragon_Water_2", "Dragon_Crimson_3"}) Guest(kind);
    using testing::ElementsAre;
    EXPECT_THAT(Kinds(OwnedMonsterManager::GetDragonsByAttribute(Fire, 25)),
                ElementsAre("Dragon_Crimson_3", "Dragon_Crimson_1"));
    // The number is a limit: of three dragons that qualify, the weakest, Dragon_Crimson_1, is left
    // out.
    EXPECT_THAT(Kinds(OwnedMonsterManager::GetDragonsByAttribute(Any, 2)),
                ElementsAre("Dragon_Crimson_3", "Dragon_Water_2"));
    EXPECT_THAT(Kinds(OwnedMonsterManager::GetDragonsByAttribute(Earth, 25)), ElementsAre());
}

// In the shop's basket it was saved before it ever worked.
TEST_F(OwnedDragons, ComeRestedWhenTheyWereBought) {
    const MatchObjectDefinition& kind = *MatchObjectDefinition::Find("Dragon_Leaf_1");
    DrawnObject::LoadFromSave_Entity(DrawnObject::Create_SaveData(kind, ItemSource::Untracked), true);
    EXPECT_GT(Monster::GetTotalRemainingWorkCapacity(), 0);
}

// A site of which nobody knows any more what is built there.
TEST_F(OwnedDragons, AreNotLostWithWhatTheyCarried) {
    SaveData_DrawnObject dragon = Guest("Dragon_Leaf_2").GetSaveDataObject();
    dragon.m_monsterData->m_carryObject = std::make_shared<SaveData_DrawnObject>(
        DrawnObject::Create_SaveData(*MatchObjectDefinition::Find("Build_Site_1x1"), ItemSource::Untracked));
    ASSERT_TRUE(DrawnObject::LoadFromSave_Entity(dragon, false));
    Frames(2);
    // The guest is still on the board, so the one loaded from its save makes two.
    EXPECT_EQ(Count("Dragon_Leaf_2"), 2);
    EXPECT_EQ(Count("Loot_Orb_1_Root"), 1) << "the site waits";
}

TEST_F(OwnedDragons, FlyHomeFromALevelThatIsOver) {
    Monster& guest = Guest("Dragon_Leaf_2");
    guest.CarryAndDrop(*DrawnObject::Create("Dreamflower_1", ItemSource::Untracked));
    Frames(2);
    const auto atHome = [] {
        return OwnedMonsterManager::GetRandomMonstersOfTypeFromHomeArea(MonsterTypeID::RANDOM, false, 5);
    };
    // Nobody is at home while the guest is here. Once sent off it is listed at once, before the
    // six seconds in which it leaves the board.
    EXPECT_TRUE(atHome().empty());
    OwnedMonsterManager::UnSummonAll();
    EXPECT_THAT(Kinds(atHome()), testing::ElementsAre("Dragon_Leaf_2"));
    Run(6);
    EXPECT_TRUE(Monster::Monsters.empty());
    EXPECT_EQ(Count("Dreamflower_1"), 1) << "that stays here";
    EXPECT_EQ(atHome().size(), 1u);
}

TEST_F(OwnedDragons, AreCalledByAMergedPortal) {
    OwnedMonsterManager::UnSummon(Guest("Dragon_Leaf_2"));
    Run(6);
    // Static, so the handler needs no capture and holds no reference to a local of this test.
    static std::string s_counted;
    GameActionHandler::OnAction() += [](GameActionTypeID action, DrawnObject* object, int) {
        if (action == GameActionTypeID::Create) s_counted += object->ToString() + " ";
    };
    DrawnObject* portal = Put("Portal", 3, 3);
    // Set before the next frame, as the portal calls somebody in the frames that follow and not
    // while it is being created.
    portal->CreatedByMatch = true;
    Frames(3);
    EXPECT_EQ(s_counted, "Portal Dragon_Leaf_2 ") << "for the level's goals";
    ASSERT_EQ(Monster::Monsters.size(), 1u);
    EXPECT_TRUE(Monster::Monsters.front()->AwayFromHome());
    Put("Portal", 1, 1); // one that was there before calls nobody
    Frames(3);
    EXPECT_EQ(Monster::Monsters.size(), 1u);
}

TEST_F(OwnedDragons, ComeToThePortalOfTheirKindOrAnybodyDoes) {
    for (const char* kind : {"Dragon_Leaf_2", "Dragon_Mushroom_1", "Dragon_Sun_1", "Dragon_Star_1"})
        OwnedMonsterManager::UnSummon(Guest(kind));
    Run(6);
    // The order matters: by the time Portal_Defender is put down, the other three dragons have
    // been called, and Dragon_Leaf_2 is the one still at home.
    for (const auto& [portal, dragon] : {std::pair("Portal_Harvester", "Dragon_Mushroom_1"),
                                         {"Portal_Trophy", "Dragon_Sun_1"},
                                         {"Portal_Zoomer", "Dragon_Star_1"},
                                         {"Portal_Defender", "Dragon_Leaf_2"}}) {
        Put(portal, 3, 3)->CreatedByMatch = true;
        Frames(3);
        EXPECT_EQ(Count(dragon), 1) << portal;
        Run(10); // it is gone by then
    }
}

TEST_F(OwnedDragons, WalkAboutAsSceneryWithoutBelongingToTheBoard) {
    const Vec2 from{1, 1}, to{3, 2};
    const auto show = [&](const char* kind) {
        // The callback gives the same goal whatever number it is asked with, so the end position
        // is known.
        return OwnedMonsterManager::SpawnHeadlessDragon(kind, from, nullptr, [&](int) { return to; }, 0);
    };
    EXPECT_EQ(show("Dragon_Nobody_1"), nullptr);
    const engine::Object* dragon = show("Dragon_Leaf_2");
    Run(2);
    EXPECT_EQ(dragon->Position().XY(), from) << "first it looks about";
    Run(8);
    EXPECT_EQ(dragon->Position().XY(), to);
    EXPECT_TRUE(DrawnObject::All().empty());
}

class DragonName : public GameTest {};

TEST_F(DragonName, IsPutInQuotationMarksUnlessItCannotBeRead) {
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(3);
    auto* dragon = DrawnObject::CreateInFreeCell("Dragon_Sun_1", ItemSource::Untracked, {})->As<Monster>();
    Run(2);
    // Plain text gets straight quotation marks. A name in its own pair keeps it, a closing mark
    // alone isn't enough, and an empty name stays empty. The euro sign and the emoji are refused.
    const struct {
        std::string typed, name;
    } cases[] = {{"Dr. Ember-Fly!", "\"Dr. Ember-Fly!\""},
                 {"\u201EGlut\u201C", "\u201EGlut\u201C"},
                 {"Ends\u201D", "\"Ends\u201D"},
                 {"", ""},
                 {"Rich \u20AC", "refused"},
                 {"\U0001F409", "refused"}};
    for (const auto& [typed, name] : cases) {
        // Cleared so that the name of the case before can't pass for this one.
        dragon->FirstName.clear();
        // A callback without a value and no callback at all both end as refused.
        std::string told = "refused";
        PopupManager::Show(std::make_shared<SetDragonNamePopupDefinition>(
            false, *dragon,
            [&](const std::optional<std::string>& chosen) { told = chosen.value_or("refused"); }));
        Run(1);
        Type(typed); // the field waits for it
        if (typed.empty())
            Press("Okay");
        else
            PressKey(engine::Key::Return);
        Run(1);
        if (name == "refused") {
            EXPECT_TRUE(IsSeen("BT_ConfirmButtonPressed")); // it says why
            // The message is closed first and then the name popup, so that the next case starts
            // with a fresh one.
            Press("BT_ConfirmButtonPressed");
            Run(1);
            Press("ClosePlace");
            Run(1);
        }
        EXPECT_EQ(told, name) << typed;
        EXPECT_EQ(dragon->FirstName, name == "refused" ? "" : name);
    }
}

} // namespace
} // namespace game
