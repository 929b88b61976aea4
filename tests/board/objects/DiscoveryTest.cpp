#include "board/behaviours/Component_NGUI_DrawnObjectIcon.h"
#include "board/objects/discovery/Menu_ItemsDiscovered.h"
#include "board/objects/discovery/ScrollItem_ItemDiscovered.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Template.h"
#include "engine/ui/RectTransform.h"
#include "save/records/board/SaveData_ObjectDefState.h"
#include "tests/board/objects/ObjectFixture.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

class DiscoveryTest : public ObjectFixture {
protected:
    DiscoveryTest() {
        UIPanelManager::CreateIfNotExists();
        Open(6, 6);
        engine::Template::Create("hud/Frame");
        HudFrame::ShowFor(UIPanelManager::State::InNormalLevel);
    }

    void Find(const std::string& kind) {
        Put(kind, m_next++, 0);
        Frames(2);
    }
    // What is new, oldest first.
    static std::string News() {
        std::string names;
        for (const auto* kind : Menu_ItemsDiscovered::NewDiscoveryList) names += kind->PrefabName + " ";
        return names;
    }
    // That the kind's picture in the menu fills.
    static float ShareOfItsRoom(const std::string& kind) {
        for (auto* icon :
             PopupManager::CurrentDialog()->Owner()->GetAllInChildren<Component_NGUI_DrawnObjectIcon>()) {
            if (icon->PrefabNameOfDrawnObject() != kind) continue;
            const engine::Rect room = icon->GetRect().WorldArea();
            const engine::Vec3 size = engine::BoundsOf(*icon->DrawnObj()->Root()).Size();
            return std::max(size.x / room.width, size.y / room.height);
        }
        return 0;
    }
    static void SetState(const std::string& kind, DiscoveryItemStateID state) {
        MatchObjectDefinition::Find(kind)->SetDiscoveryState(state);
    }

private:
    int m_next = 0;
};

TEST_F(DiscoveryTest, WhatIsNewIsOpenedWithATapAndThenKnown) {
    EXPECT_FALSE(IsSeen("Discovery"));
    for (const char* kind : {"Dreamflower_1", "Chest_1", "Dreamflower_2", "Dreamflower_2", "Green_Tree_2"})
        Find(kind);
    EXPECT_EQ(News(), "Dreamflower_2 Green_Tree_2 ")
        << "seeds are known from the start, chests have no chain";

    Press("Discovery");
    Run(0.6f);
    Tap(PlaceOf("TapToOpen"));
    Run(0.2f);
    EXPECT_EQ(News(), "Green_Tree_2 ");
    EXPECT_EQ(MatchObjectDefinition::Find("Dreamflower_2")->DiscoveryState(),
              DiscoveryItemStateID::Discovered);
    EXPECT_FALSE(IsSeen("TapToOpen"));
    Run(1.5f);
    EXPECT_NEAR(ShareOfItsRoom("Dreamflower_2"), 1, 0.1f);

    Press("ClosePlace");
    Run(0.6f);
    Press("Discovery");
    Run(0.6f);
    Tap(PlaceOf("TapToOpen"));
    Run(0.2f);
    EXPECT_EQ(News(), "");
    Press("ClosePlace");
    Run(0.6f);
    EXPECT_FALSE(IsSeen("Discovery"));
}

TEST_F(DiscoveryTest, TheMenuOpensAtWhatIsNewHoweverFarDownTheChain) {
    Find("Dreamflower_7");
    Press("Discovery");
    Run(0.6f);
    Tap(PlaceOf("TapToOpen"));
    Run(0.2f);
    EXPECT_EQ(News(), "");
}

TEST_F(DiscoveryTest, ALevelThatHasEndedBringsNothingNew) {
    Game::CurrentLevel()->SetState(LevelStateID::Complete);
    Find("Dreamflower_2");
    EXPECT_EQ(News(), "");
}

TEST_F(DiscoveryTest, WhatWasNotOpenedIsStillNewAfterARestart) {
    Find("Green_Tree_2");
    Find("Dreamflower_2");
    const auto saved = SaveData_ObjectDefState::GetSaveDataObject();
    Menu_ItemsDiscovered::NewDiscoveryList.clear();
    saved.InitObjectDefStateFromSaveData();
    saved.InitObjectDefStateFromSaveData(); // another copy of the save
    EXPECT_EQ(News(), "Dreamflower_2 Green_Tree_2 ");
}

TEST_F(DiscoveryTest, AGameFromAnotherDeviceKnowsNothingOfThisOne) {
    const auto other = SaveData_ObjectDefState::GetSaveDataObject();
    other.InitObjectDefStateFromSaveData(); // at the start
    Find("Green_Tree_2");
    SetState("Dreamflower_2", DiscoveryItemStateID::Discovered);
    MatchObjectDefinition::Find("Chest_1")->EverTapped = true;
    other.InitObjectDefStateFromSaveData();
    const auto now = SaveData_ObjectDefState::GetSaveDataObject();
    EXPECT_EQ(News(), "");
    EXPECT_EQ(now.m_discoveredItems, other.m_discoveredItems);
    EXPECT_EQ(now.m_justDiscoveredItems, other.m_justDiscoveredItems);
    EXPECT_EQ(now.m_everTappedForTapArrows, other.m_everTappedForTapArrows);
}

TEST_F(DiscoveryTest, OnlyWhatComesSoonIsDescribed) {
    Game::CurrentLevel()->Data->IsAHomeArea = true; // new players have no info bar
    HudFrame::Refresh();
    DrawnObject* seed = Put("Dreamflower_1", 3, 3);
    Frames(2);
    seed->Select();
    Run(0.5f);
    Picture("info_bar.png");
    const auto described = [this] {
        Press("ChainInfo");
        Run(0.6f);
        std::string all;
        for (const auto* item :
             PopupManager::CurrentDialog()->Owner()->GetAllInChildren<ScrollItem_ItemDiscovered>())
            all += item->m_itemDesc->Owner()->IsActive() ? 'x' : '-';
        Press("ClosePlace");
        Run(0.6f);
        return all;
    };
    EXPECT_EQ(described(), "xxx----");
    SetState("Dreamflower_4", DiscoveryItemStateID::Discovered);
    EXPECT_EQ(described(), "xxxxxx-");
}

} // namespace
} // namespace game
