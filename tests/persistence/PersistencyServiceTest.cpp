#include "persistence/keyvalue/PersistencyService.h"

#include "engine/store/Files.h"
#include "engine/store/Preferences.h"
#include "persistence/keyvalue/PlayerPrefsAdapter.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace game {
namespace {

namespace Preferences = engine::Preferences;

struct PersistencyServiceTest : testing::Test {
    TemporaryFolder folder;
    std::unique_ptr<PersistencyService> db;

    void SetUp() override {
        engine::Files::SetDataFolder(folder.Path());
        Start();
    }
    void Start() {
        db = std::make_unique<PersistencyService>(std::make_shared<PlayerPrefsAdapter>());
        db->Awake();
    }
    void Restart() {
        db->PersistData();
        db = nullptr; // without Destroy, as after a kill
        Preferences::Reload();
        Start();
    }
};

TEST_F(PersistencyServiceTest, KeepsEveryKindOverRestarts) {
    db->SetInt("int", -5);
    db->SetLong("long", 42);
    db->SetFloat("float", 2.5f);
    db->SetBool("bool", true);
    db->SetString("text", "Zoë");
    db->SetString("absent", std::nullopt);
    EXPECT_EQ(db->GetString("absent", std::nullopt), std::nullopt);
    EXPECT_EQ(db->GetString("absent", "default"), "");
    Restart();
    EXPECT_EQ(db->GetInt("int"), -5);
    EXPECT_EQ(db->GetLong("long"), 42);
    EXPECT_EQ(db->GetFloat("float"), 2.5f);
    EXPECT_TRUE(db->GetBool("bool"));
    EXPECT_EQ(db->GetString("text"), "Zoë");

    EXPECT_EQ(
        Preferences::GetText("long"),
        "42#T#System.Int64#T#mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089");
    EXPECT_EQ(Preferences::GetText("database_string_Keys"), "long||text");
    EXPECT_EQ(Preferences::GetText("database_bool_Keys"), "bool");
}

TEST_F(PersistencyServiceTest, AKeyHoldsOneKind) {
    db->SetInt("key", 5);
    EXPECT_EQ(db->GetString("key", "default"), "default");
    db->SetString("key", "text");
    EXPECT_EQ(db->GetInt("key", 7), 7);
    EXPECT_EQ(db->GetKeys().size(), 1u);
    Restart();
    EXPECT_EQ(db->GetString("key"), "text");

    // As earlier versions left it: named in the list of the old kind too
    Preferences::SetText("database_int_Keys", "key||gone");
    Start();
    EXPECT_EQ(db->GetString("key"), "text");
    EXPECT_FALSE(db->HasKey("gone"));
}

TEST_F(PersistencyServiceTest, TextsAreNeverTakenForOtherThings) {
    const std::string text = "5#T#System.Diagnostics.Process#T#System";
    db->SetString("odd", text);
    for (const char* key : {"a||b", "a|", "|a", ""})
        EXPECT_THROW(db->SetInt(key, 1), engine::ArgumentError) << key;
    EXPECT_THROW(db->SetItem("list", engine::ValueList{}), engine::InvalidOperation);
    Restart();
    EXPECT_EQ(db->GetString("odd"), text);
    EXPECT_EQ(db->GetKeys().size(), 1u);
}

TEST_F(PersistencyServiceTest, RemovesKeys) {
    db->SetInt("a", 1);
    db->SetLong("b", 2, true);
    db->Remove("b");
    EXPECT_FALSE(db->HasKey("b"));
    Restart();
    EXPECT_EQ(db->GetKeys(), std::vector<std::string>{"a"});
    Preferences::SetInt("another writer's", 1);
    db->DeleteAll();
    EXPECT_EQ(db->GetInt("a", 9), 9);
    EXPECT_FALSE(Preferences::Has("another writer's"));
}

struct Listener {
    std::string heard;
    void Hear(const std::string& key, const engine::Value& value) { heard += key + value.ToText() + " "; }
};

TEST_F(PersistencyServiceTest, TellsListenersOfTheKey) {
    Listener listener;
    db->AddListener("a", {&listener, &Listener::Hear});
    db->AddListener("a", {&listener, &Listener::Hear});
    db->SetInt("a", 1);
    db->SetInt("b", 1);
    db->RemoveListener("a", {&listener, &Listener::Hear});
    db->SetInt("a", 2);
    EXPECT_EQ(listener.heard, "a1 a1 a2 ");
}

} // namespace
} // namespace game
