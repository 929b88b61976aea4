/*
 * Shows the attributes of a dragon's breed as a row of square chips. A kind is first resolved to a
 * breed, through the eggs if it is a nest; the set then hides itself or renders that breed's
 * attributes, one chip each. List and layout are made on first use and reused afterwards.
 */
#include "features/dragon_missions/DragonAttributeViewSet.h"

#include "beings/dragons/DragonBreed.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Picture.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(DragonAttributeView)
REGISTER_COMPONENT(DragonAttributeViewSet)

void DragonAttributeView::Render(DragonMissionDragonAttribute attribute) {
    // Unset hides the chip and leaves its old sprite alone, as there is no picture to look up for
    // it.
    UIUtils::SafeSetActive(this, attribute != DragonMissionDragonAttribute::Unset);
    if (attribute != DragonMissionDragonAttribute::Unset)
        UIUtils::SafeSetSprite(Get<engine::Picture>(),
                               engine::SpriteLibrary::Get("attribute_" + engine::EnumName(attribute)));
}

void DragonAttributeViewSet::Render(const std::vector<DragonMissionDragonAttribute>& attributes) {
    auto* chips = Owner()->GetOrAdd<engine::ListView>();
    chips->row = "widgets/AttributeChip";
    // A layout that is already on the object keeps its own settings; the spacing of 4 applies only
    // to the one added here.
    if (!Get<engine::LayoutGroup>()) Owner()->Add<engine::RowLayout>()->spacing = 4;
    chips->SetCount(int(attributes.size()));
    for (int i = 0; i < chips->Count(); ++i) {
        auto* size = chips->RowAs<engine::LayoutElement>(i);
        // Both sides take the height of the set, which makes the chips square.
        size->width = size->height = Get<engine::RectTransform>()->Height();
        chips->RowAs<DragonAttributeView>(i)->Render(attributes[std::size_t(i)]);
    }
}

// Nests are of the breed whose eggs they give.
static const DragonBreed* BreedOfKind(const MatchObjectDefinition* kind) {
    // A nest is replaced by the first thing its tap gives. If it gives nothing, kind becomes null
    // and the check below ends the search.
    if (kind && kind->HasCategory(CategoryID::Nests) && kind->TapBehavior) {
        const std::vector<std::string> given = kind->TapBehavior->ScrapePrefabNames();
        kind = given.empty() ? nullptr : MatchObjectDefinition::Find(given.front());
    }
    if (!kind || !(kind->IsADragon() || kind->IsEgg)) return nullptr;
    const auto breed = GameData::ChainIdToBreed.find(kind->m_locKey_Chain);
    // The pointer leads into GameData's own table; nothing is copied, so callers must not keep it
    // beyond that entry.
    return breed == GameData::ChainIdToBreed.end() ? nullptr : &breed->second;
}

void DragonAttributeViewSet::TryRenderMatchObjectDragonAttributes(const MatchObjectDefinition* definition) {
    // With the feature off no breed is looked up, and the null hides the set just as an unsuitable
    // kind does.
    const DragonBreed* breed = DragonMissionsManager::IsFeatureEnabled() ? BreedOfKind(definition) : nullptr;
    const bool isShown = breed && !breed->attributes.empty();
    Owner()->SetActive(isShown);
    if (isShown) Render(breed->attributes);
}

} // namespace game
