#include "board/behaviours/Component_NGUI_RewardScrollItem.h"

#include "board/behaviours/Component_NGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "engine/ui/widgets/Label.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

TEST_F(ObjectFixture, RewardsThatCantBeWonYetAreGrey) {
    auto* row = engine::Object::Create("Row")->Add<Component_NGUI_RewardScrollItem>();
    const auto child = [&](const char* name) { return engine::Object::Create(name, row->Owner()); };
    row->m_itemName = child("Name")->Add<engine::Label>();
    row->m_drawnRewardItemIcon = child("Icon")->Add<Component_NGUI_DrawnObjectIcon>();
    row->m_greenCheck = child("Check"), row->m_redX = child("Cross");
    row->m_exaltedStars = child("Stars"), row->m_exaltedOnly = child("Only");

    const MatchObjectDefinition& kind = *MatchObjectDefinition::Find("Crystal_3");
    for (const bool isOpen : {true, false}) {
        row->SetInfo(kind, 2, isOpen);
        EXPECT_EQ(row->m_itemName->GetColor(),
                  isOpen ? kind.ItemRarity->TextColor : engine::Color(0.5f, 0.5f, 0.5f));
        EXPECT_EQ(row->m_greenCheck->IsActive(), isOpen);
        EXPECT_EQ(row->m_redX->IsActive(), !isOpen);
        EXPECT_EQ(row->m_exaltedOnly->IsActive(), !isOpen);
        EXPECT_TRUE(row->m_exaltedStars->IsActive());
    }
    EXPECT_EQ(row->m_drawnRewardItemIcon->PrefabNameOfDrawnObject(), "Crystal_3");
}

} // namespace
} // namespace game
