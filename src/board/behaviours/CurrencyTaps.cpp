// Coins, stone, gems and energy on the board go into the wallet when they are tapped, points to the score.

#include "board/behaviours/CustomCalls.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Component_Stone.h"
#include "data/currencies/Currencies.h"
#include "data/views/Component_CurrencyBar.h"
#include "data/views/CurrencyHit.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "presentation/Flasher.h"
#include "presentation/FloatingText.h"
#include "presentation/TomeTipManager.h"
#include "texts/Localization.h"
#include "ui/hud/HUD_UpdatePoints.h"

#include <fmt/format.h>

namespace game {

// On its way already, it has been paid.
static bool CanCollect(const DrawnObject& pickup) {
    return !pickup.IsFlyingToUI() && !pickup.IsDying();
}

// A feast gathers all that lies there.
static bool IsFeast() {
    return Game::CurrentLevel()->State() == LevelStateID::Complete;
}

static void SayThatStorageIsFull(const DrawnObject& pickup, const char* term, GameTipTypeID tip) {
    constexpr double k_secondsOfFeast = 30;
    TomeTipManager::ShowGameTip(tip);
    FloatingText::CreateInfoTextOnceIn(IsFeast() ? k_secondsOfFeast : 0, Localization::Translate(term),
                                       InfoTextColorID::Red, pickup);
}

// False while others hold it. It leaves its place at once, so that what doesn't fit into the wallet finds
// one.
static bool TryFlyTo(DrawnObject& pickup, engine::Object* place, std::function<void()> arrived = {}) {
    if (place)
        pickup.TryFlyToUIAtScreenLocation(place, std::move(arrived));
    else
        pickup.TrySetToSetToDying(DeathReasonID::ReachedTarget);
    if (CanCollect(pickup)) return false;
    pickup.Deselect();
    pickup.VacateMetaCell();
    Flasher::FlashWhite(pickup.Root());
    return true;
}
static bool TryFlyToBar(DrawnObject& pickup, CurrencyID currency) {
    const auto arrived = [currency] { PlayCurrencyHit(Component_CurrencyBar::IconOf(currency), currency); };
    if (!TryFlyTo(pickup, Component_CurrencyBar::IconOf(currency), arrived)) return false;
    const char* words = currency == CurrencyID::Emblems   ? "+<sprite name=icon_coin>{}"
                        : currency == CurrencyID::Premium ? "+{}!"
                                                          : "+{}";
    FloatingText::CreateCurrencyFloatingText(fmt::format(fmt::runtime(words), int(pickup.Strength())),
                                             currency, pickup.DrawnObjectPosition(),
                                             pickup.Definition->ItemLevel);
    return true;
}

static const bool s_coins = CustomCalls::OnObject("CustomCall_EmblemTapped", [](DrawnObject* coins) {
    if (!CanCollect(*coins)) return;
    if (Currencies::IsFull(CurrencyID::Emblems)) {
        BoardHooks::FoundStorageFull()(CurrencyID::Emblems);
        return SayThatStorageIsFull(*coins, "Script/Storage_CoinsFull", GameTipTypeID::Tip_CoinsFull);
    }
    if (TryFlyToBar(*coins, CurrencyID::Emblems)) Currencies::CollectItem(*coins, CurrencyID::Emblems);
});
static const bool s_stone = CustomCalls::OnObject("CustomCall_StoneTapped", [](DrawnObject* stone) {
    if (!CanCollect(*stone)) return;
    if (Currencies::IsFull(CurrencyID::Stone)) {
        BoardHooks::FoundStorageFull()(CurrencyID::Stone);
        return SayThatStorageIsFull(*stone, "Script/Storage_StoneFull", GameTipTypeID::Tip_StoneFull);
    }
    if (!TryFlyToBar(*stone, CurrencyID::Stone)) return;
    stone->Get<Component_Stone>()->Event_StoneHitUI();
    if (!IsFeast()) TomeTipManager::ShowGameTip(GameTipTypeID::Tip_StoneCollected);
});
static const bool s_gems = CustomCalls::OnObject("CustomCall_PremiumTapped", [](DrawnObject* gems) {
    if (CanCollect(*gems) && TryFlyToBar(*gems, CurrencyID::Premium))
        Currencies::Credit(CurrencyID::Premium, int(gems->Strength()), EnumEconEarnType::COLLECT, gems);
});
static const bool s_energy = CustomCalls::OnObject("CustomCall_EnergyTapped", [](DrawnObject* energy) {
    if (!CanCollect(*energy)) return;
    if (Currencies::IsFull(CurrencyID::Energy)) // it would be lost
        return FloatingText::CreateInfoText(Localization::Translate("Script/Dialog_Energy_Full"),
                                            InfoTextColorID::Red, *energy);
    if (TryFlyToBar(*energy, CurrencyID::Energy))
        Currencies::Credit(CurrencyID::Energy, int(energy->Strength()), EnumEconEarnType::COLLECT, energy);
});
static const bool s_points = CustomCalls::OnObject("CustomCall_PointsTapped", [](DrawnObject* points) {
    if (!CanCollect(*points) || !TryFlyTo(*points, HUD_UpdatePoints::Place())) return;
    const int strength = int(points->Strength());
    FloatingText::CreateBonusPointsText(fmt::format("+{}", strength), strength,
                                        points->DrawnObjectPosition());
    HUD_UpdatePoints::SwapToBonusPointSoundAndVFX();
    Game::CurrentLevel()->UpdatePointsCount(strength);
});

} // namespace game
