/*
 * Checks what stands in for objects and dragons while their art isn't on the device. A fake bundle
 * service plays the download: tests switch it online or hold its answers back, and read from it
 * when it was asked and how many users hold the bundle. Objects are replaced by a temporary kind
 * that keeps the record of the real one, whereas dragons stay themselves and show a silhouette.
 */
#include "assets/IAssetBundleService.h"
#include "assets/PrefabDB.h"
#include "beings/dragons/Monster.h"
#include "engine/base/Time.h"
#include "framework/services/ServiceLocator.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

// Art of trees, statues and star dragons has to be downloaded.
class Bundles : public AbstractService, public IAssetBundleService {
public:
    bool online = false, isLoaded = false;
    std::vector<AssetBundlesLoadedEvent>* late = nullptr; // or null: answers come at once
    std::vector<double> requests;                         // their times
    int users = 0;

    std::optional<std::string> GetBundleForAsset(const std::string& asset) const override {
        return asset.starts_with("Tree") || asset.starts_with("Statue") || asset.starts_with("Dragon_Star")
                   ? std::optional("far")
                   : std::nullopt;
    }
    // One flag stands for all bundles, whatever the name. A request made while online sets it, and
    // so can a test.
    bool IsAssetBundleLoaded(const std::string&) const override { return isLoaded; }
    void LoadAssetBundlesAsync(const std::vector<std::string>&, AssetBundleProgressEvent,
                               AssetBundlesLoadedEvent loaded, BundlePriority) override {
        requests.push_back(engine::Time::RealNow());
        // A request counts as a user even if it fails, and ReleaseAssetBundle takes one away.
        // Tests that want to know who holds the art set the count back after failed tries.
        ++users;
        // A held answer leaves isLoaded alone. The test calls it later, with the error text it
        // likes, and an empty one means success.
        if (late) return late->push_back(std::move(loaded));
        isLoaded = online;
        loaded({}, online ? "" : "no connection");
    }
    void ReleaseAssetBundle(const std::string&) override { --users; }
};

class PlaceholderTest : public ObjectFixture {
protected:
    std::shared_ptr<Bundles> m_bundles = std::make_shared<Bundles>();
    PlaceholderTest() {
        // The services are in place before the board is loaded, so whatever asks for art from then
        // on gets this fake.
        ServiceLocator::Instance().LoadServices(ServiceMap().Add<IAssetBundleService>(m_bundles));
        Load(6, 6);
    }
    ~PlaceholderTest() override { ServiceLocator::Instance().Destroy(); }
};

TEST_F(PlaceholderTest, TheRealObjectComesOnceItsArtCanBeDownloaded) {
    // Brings the clock to 100 whatever the set-up has used, so that the times below can be counted
    // from there.
    Run(float(100 - engine::Time::RealNow()));
    DrawnObject* placeholder = Put("Statue_2x2", 2, 3);
    Put("Green_Tree_1", 0, 0)->DestroyDrawnObject(DeathReasonID::Sold);
    EXPECT_EQ(placeholder->Definition->PrefabName, "Temporary_Object_2x2");
    EXPECT_EQ(placeholder->ToString(), "Statue_2x2");
    Run(5);
    m_bundles->online = true;
    m_bundles->requests.clear();
    // The object was put down at 100 and the clock stood at 105, so this leads to 279 without a
    // new try. The next two seconds pass 280, three minutes after the first try.
    Run(174);
    EXPECT_TRUE(m_bundles->requests.empty());
    Run(2);
    ASSERT_EQ(m_bundles->requests.size(), 1u) << "the sold one needs no art";
    EXPECT_NEAR(m_bundles->requests[0], 280, 0.1);
    ASSERT_EQ(Count("Statue_2x2"), 1);
    EXPECT_EQ(Count("Temporary_Object_2x2"), 0);
    ExpectAtRestOnItsCell(*DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Statue_2x2"))[0]);
}

TEST_F(PlaceholderTest, WhatTheRealOneHadIsStillThereAfterSeveralSaves) {
    SaveData_DrawnObject saved =
        DrawnObject::Create_SaveData(*MatchObjectDefinition::Find("Statue_2x2"), ItemSource::Untracked);
    saved.m_isOriginalObjectInitialized = true;
    saved.m_newItemFromLootOrb = true;
    saved.m_alarmBonusId = "noon";
    saved.m_customLootData = SaveData_LootBundle{{"Dreamflower_1"}, {}};
    // The second round loads what the placeholder itself has saved. A value that it merely kept
    // for itself and didn't write would be gone by then.
    for (int save = 0; save < 2; ++save) {
        DrawnObject* placeholder = DrawnObject::LoadFromSave_Entity(saved, false);
        ASSERT_TRUE(placeholder->IsPlaceholder);
        saved = placeholder->GetSaveDataObject();
        placeholder->DestroyDrawnObject(DeathReasonID::None);
    }
    EXPECT_FALSE(saved.m_newItemFromLootOrb) << "goals would count it again";
    EXPECT_EQ(saved.m_alarmBonusId, "noon");
    ASSERT_TRUE(saved.m_customLootData);
    EXPECT_EQ(saved.m_customLootData->m_lootPrefabNames, std::vector<std::string>{"Dreamflower_1"});
}

TEST_F(PlaceholderTest, TheRealOneIsntLostWhenItsArtComesWhileADragonCarriesIt) {
    SaveData_DrawnObject saved =
        DrawnObject::Create_SaveData(*MatchObjectDefinition::Find("Statue_2x2"), ItemSource::Untracked);
    saved.m_isOriginalObjectInitialized = true;
    saved.m_alarmBonusId = "noon";
    // The second pass fills the board first, so that the real object has no cell to go to.
    for (const bool isBoardFull : {false, true}) {
        m_bundles->isLoaded = false;
        DrawnObject* placeholder = DrawnObject::LoadFromSave_Entity(saved, false);
        DrawnObject* dragon = DrawnObject::Create("Dragon_Crimson_1", ItemSource::Untracked);
        Frames(2);
        static_cast<Being*>(dragon->As<Monster>())->CarryAndDrop(*placeholder);
        // Cells are counted through as column and row, cell 13 being (2, 1). This comes after the
        // dragon took the placeholder, so a cell that it has given up by then is filled as well.
        for (int cell = 0; isBoardFull && cell < 36; ++cell)
            if (Board::Instance()->GetCell(cell / 6, cell % 6)->Occupant() == nullptr)
                Put("Dreamflower_1", cell / 6, cell % 6);
        m_bundles->isLoaded = true;
        DrawnObject* real = placeholder->TrySwapWithOriginal();
        Run(3);
        if (!isBoardFull) {
            ExpectAtRestOnItsCell(*real);
            continue;
        }
        // Without room, the swap returns a container with the statue's whole record in it, and not
        // just its kind: the bonus id must have come along.
        const auto inside = real->GetSaveDataObject().m_customLootData;
        ASSERT_TRUE(inside && inside->m_instanceLoot.size() == 1);
        EXPECT_EQ(inside->m_instanceLoot[0].m_alarmBonusId, "noon");
        // This makes room for the statue and also removes the one from the first pass, so the
        // count of 1 below can only be the one that comes out. The container needs no cell and
        // stays to be tapped.
        for (DrawnObject* object : DrawnObject::All())
            if (object->RequiresCellPlacement()) object->DestroyDrawnObject(DeathReasonID::CheatUsed);
        Frames(2);
        real->TriggerTapBehavior();
        Run(3);
        ASSERT_EQ(Count("Statue_2x2"), 1);
        ExpectAtRestOnItsCell(*DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Statue_2x2"))[0]);
    }
}

TEST_F(PlaceholderTest, DragonsAreSilhouettesUntilTheirArtIsThere) {
    const auto hatch = [this] {
        DrawnObject* dragon = DrawnObject::Create("Dragon_Star_4", ItemSource::Untracked);
        // Short of the delay before a silhouette is shown, which lies between this 0.4 and the 0.6
        // seconds reached below.
        Run(0.4f);
        return dragon->As<Monster>();
    };
    const auto shows = [](const Monster& dragon, const char* child) {
        const engine::Object* part = dragon.Owner()->Find(child);
        return part && part->IsActive();
    };
    Monster& dragon = *hatch();
    EXPECT_TRUE(dragon.IsSilhouette());
    EXPECT_FALSE(shows(dragon, "Silhouette")) << "art that comes soon never shows it";
    Run(0.2f);
    EXPECT_TRUE(shows(dragon, "Silhouette"));

    std::vector<std::string> pictures;
    const auto ask = [&] {
        PrefabDB::GetSpriteFromPrefabAsync(
            "Dragon_Star_4", [&](const engine::SpritePtr& sprite) { pictures.push_back(sprite->name); });
    };
    ask();
    EXPECT_EQ(pictures, std::vector<std::string>{"dragon_silhouette_4"});
    // The failed requests so far have counted as users. From here on the number tells who holds
    // the art.
    m_bundles->users = 0;

    m_bundles->online = true;
    Monster& second = *hatch();
    EXPECT_TRUE(shows(second, "Dragon_Star_4"));
    Run(1);
    EXPECT_FALSE(shows(second, "Silhouette"));
    EXPECT_EQ(m_bundles->users, 1);
    // A dragon that is put away gives its share of the bundle back, and one that is brought out
    // asks anew, which is how the first dragon gets its art without a timer.
    second.SetActiveState(false);
    EXPECT_EQ(m_bundles->users, 0) << "nobody sees it";
    dragon.SetActiveState(false);
    dragon.SetActiveState(true);
    EXPECT_FALSE(dragon.IsSilhouette()) << "it tries again";
    ask();
    ASSERT_EQ(pictures.size(), 2u);
    EXPECT_NE(pictures[1], pictures[0]);
}

// It went home and came out again before the first answer.
TEST_F(PlaceholderTest, DragonsHaveOnePictureHoweverManyAnswersCome) {
    std::vector<AssetBundlesLoadedEvent> answers;
    m_bundles->late = &answers;
    auto& dragon = *DrawnObject::Create("Dragon_Star_4", ItemSource::Untracked)->As<Monster>();
    Frames(2);
    dragon.SetActiveState(false);
    dragon.SetActiveState(true);
    // Being put away doesn't withdraw the first request, so two answers are on their way to the
    // same dragon.
    ASSERT_EQ(answers.size(), 2u);
    const std::size_t parts = dragon.Owner()->Children().size();
    for (const auto& answer : answers) answer({}, "");
    EXPECT_EQ(dragon.Owner()->Children().size(), parts + 1);
    // Two requests made two users. One picture is added, so the answer that isn't needed has to
    // release its share.
    EXPECT_EQ(m_bundles->users, 1);
}

} // namespace
} // namespace game
