#include "assembly/StartUp.h"
#include "data/currencies/Currencies.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/input/Input.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "game/OtherPlaces.h"
#include "levels/Level.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/board/SaveData_Level.h"
#include "sound/Component_PlayingAudio.h"
#include "tests/GameTest.h"

namespace game {
namespace {

class SceneChangeTest : public GameTest {
protected:
    static int ObjectsBelow(const engine::Object& object) {
        int count = 1;
        for (const auto& child : object.Children()) count += ObjectsBelow(*child);
        return count;
    }
    static int AllObjects() {
        int count = 0;
        for (const engine::Object* root : engine::Scene::Roots()) count += ObjectsBelow(*root);
        return count;
    }
    static int ObjectsSavedIn(const std::string& level) {
        const auto saved = VGSaveLoad::LoadLevelData(level);
        return saved ? int(saved->m_drawnObjectsData.size()) : -1;
    }
    void TravelAround() {
        Game::LoadLevel("Level_Start_1");
        Game::Request_LoadWorldMap(); // impatient: it's refused
        Run(0.7f);
        EXPECT_EQ(Game::CurrentLevel() ? Game::CurrentLevel()->ID : "", "Level_Start_1");
        Game::Request_LoadHome();
        Run(0.8f);
        Game::Request_LoadWorldMap();
        Game::LoadLevel("Level_Start_1");
        Run(0.8f);
        EXPECT_TRUE(Game::InWorld());
    }
};

TEST_F(SceneChangeTest, QuickChangesLoseAndLeaveNothing) {
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(1);
    Game::Request_LoadWorldMap();
    Run(1);
    TravelAround();
    const int objects = AllObjects(), inLevel = ObjectsSavedIn("Level_Start_1"),
              inCamp = ObjectsSavedIn("Level_Home");
    const int gems = Currencies::GetCurrencyAmount(CurrencyID::Premium);
    for (int i = 0; i < 5; ++i) TravelAround();
    EXPECT_NEAR(AllObjects(), objects, 10);
    EXPECT_EQ(ObjectsSavedIn("Level_Start_1"), inLevel);
    EXPECT_EQ(ObjectsSavedIn("Level_Home"), inCamp);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), gems);
}

TEST_F(SceneChangeTest, AFeatureBuildsAPlaceOfItsOwn) {
    engine::Template::Define("Scene_Camp",
                             nlohmann::ordered_json::parse(R"({"children": [{"name": "Friend's land"}]})"));
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(1);
    bool isBuilt = false;
    const OtherPlace camp{.loading = GameStateID::LoadingFriendCamp,
                          .shown = GameStateID::InFriendCamp,
                          .scene = "Scene_Camp",
                          .loadingText = "Script/Load_EnteringCamp",
                          .open = [&] { isBuilt = engine::Scene::Find("Friend's land"); }};
    EXPECT_TRUE(EnterOtherPlace(camp));
    EXPECT_FALSE(EnterOtherPlace(camp));
    Run(1);
    EXPECT_TRUE(isBuilt);
    EXPECT_EQ(Game::GameState(), GameStateID::InFriendCamp);
    EXPECT_GT(ObjectsSavedIn("Level_Home"), 10);
    const int gems = Currencies::GetCurrencyAmount(CurrencyID::Premium);
    Currencies::Credit(CurrencyID::Premium, 7);
    Game::SavePlace(); // as when the program is put aside
    VGSaveLoad::LoadEssentials();
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), gems + 7);
    Run(1); // what played in the camp fades out
    const auto* music = engine::Scene::FindFirst<Component_PlayingAudio>()->Get<engine::AudioSource>();
    EXPECT_EQ(music->clip, engine::AudioClip::Load("music_friend"));
    PressKey(engine::Key::Escape);
    Run(1);
    EXPECT_TRUE(Game::InHomeCampArea());

    OtherPlace broken = camp;
    broken.open = [] { throw std::runtime_error("its save is damaged"); };
    EXPECT_TRUE(EnterOtherPlace(broken));
    Run(2);
    EXPECT_TRUE(Game::InWorld());
}

} // namespace
} // namespace game
