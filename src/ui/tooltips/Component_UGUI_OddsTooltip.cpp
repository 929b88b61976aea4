/*
 * Fills a card with a row for each possible reward, then sizes and places it. The card's Show lets
 * the base class activate and position it, shrinks the rows until they fit the screen, and moves
 * the card beside the point. Each row writes its own chance, name and colour.
 */
#include "ui/tooltips/Component_UGUI_OddsTooltip.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "texts/Localization.h"

#include <fmt/format.h>

#include <algorithm>

namespace game {

using namespace engine;

REGISTER_COMPONENT(Component_UGUI_OddsTooltip)
REGISTER_COMPONENT(Component_UGUI_OddsTooltipItem)

void Component_UGUI_OddsTooltip::Show(const LootInfo& info, Vec2 place) {
    constexpr float k_rowHeight = 44, k_head = 64, k_margin = 12;
    UIUtils::SafeSetText(GuaranteedReward, info.GuaranteedReward);
    UIUtils::SafeSetActive(GuaranteedReward, !info.GuaranteedReward.empty());
    UIUtils::SafeSetText(ItemsLabel,
                         Localization::Translate("Script/LootDropRates_GachaItems_Header", info.ItemCount));
    // Must come before the shift at the end, which adds to the anchored position set here.
    UGUITooltip::Show(place.x, place.y);

    RectTransform& card = *RectTransform::Of(Owner());
    const Rect screen = card.Above()->Area();
    const int count = int(info.Items.size());
    const float head = info.GuaranteedReward.empty() ? k_head : 2 * k_head;
    // Rows shrink when they would not fit: with a screen 600 high, a head of 64 and 20 items, each
    // gets (600 - 24 - 64) / 20 = 25.6 instead of 44. The max keeps an empty list from dividing by
    // zero.
    const float row =
        std::min(k_rowHeight, (screen.height - 2 * k_margin - head) / float(std::max(count, 1)));
    Items->SetCount(count);
    for (int i = 0; i < count; ++i) {
        Items->RowAs<Component_UGUI_OddsTooltipItem>(i)->SetData(info.Items[std::size_t(i)]);
        RectTransform::Of(Items->Row(i))->SetHeight(row);
    }
    card.SetHeight(head + row * float(count));

    // KeepOnScreen runs again after this, because both the new height and the shift can push the
    // card over an edge.
    card.SetAnchoredPosition(card.AnchoredPosition() + Vec2{card.Width() / 2 + 2 * k_margin, 0});
    KeepOnScreen();
}

void Component_UGUI_OddsTooltipItem::SetData(const LootInfoItem& item) {
    // A probability of 0.1234 becomes "12.3", and then its point gives way to the language's own
    // decimal sign.
    const std::string percent = engine::ReplaceAll(fmt::format("{:.1f}", item.Probability * 100), ".",
                                                   Localization::Translate("Format/Decimal"));
    UIUtils::SafeSetText(Probability, Localization::Translate("Format/Percent", percent));
    UIUtils::SafeSetText(Label,
                         item.Reward->Name() + " " + item.Reward->GetVisibleLevelTextShortParenthetical());
    const Rarity* rarity = item.Reward->ItemRarity;
    UIUtils::SafeSetColor(Label, (rarity ? rarity : Rarity::Find(RarityID::Common))->PaperColor);
}

} // namespace game
