// Selling board objects, and throwing away those that nobody buys.

#include "board/PlaceRules.h"
#include "board/objects/BoardEvents.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/HCUtils.h"
#include "board/objects/ObjectPart.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "framework/events/SystemEventManager.h"
#include "framework/events/SystemEventsDataModels.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

// Decides whether a board object can be sold and for how much, asks the player if need be, and
// carries out the sale. PlaceRules::Here() supplies what differs between places: which price of a
// kind counts, the currency, the question, and whether only furniture is taken. TrySell goes to
// Event_TrySellConfirmed either directly or through the button of a popup, and the price is worked
// out anew there. A price below 1 means throwing away: nothing is credited, and the event and
// sound sent are different ones.
static bool IsDupeCase(const MatchObjectDefinition& kind) {
    return kind.PrefabName.find("ProgressionDupe_Case") != std::string::npos;
}

bool MatchObjectDefinition::GetIsSellable() const {
    const PlaceRules& rules = PlaceRules::Here();
    if (IsDeadThing && !rules.takesDeadThings) return false;
    // rules.price points to a member of the kind, so one kind can have several prices. Where only
    // furniture is taken the price must be above 0; elsewhere 0 is enough, which makes the object
    // one to throw away, and a negative price forbids both.
    if (rules.takesOnlyFurniture) return this->*rules.price > 0 && (HasMoodPoints() || IsDupeCase(*this));
    return this->*rules.price >= 0;
}
int MatchObjectDefinition::GetSellValue() const {
    return GetIsSellable() ? this->*PlaceRules::Here().price : 0;
}

int DrawnObject::SellValue() const {
    const PlaceRules& rules = PlaceRules::Here();
    if (!Definition || !rules.pays) return 0;
    int value = Definition->GetSellValue();
    // A part that names a value replaces the one so far, so the last such part wins: a kind worth
    // 10 with parts answering nothing and 25 gives 25.
    for (const ObjectPart* part : Owner()->GetAll<ObjectPart>()) value = part->SellValue().value_or(value);
    const bool isWorthless =
        (rules.takesOnlyFurniture && IsDupeCase(*Definition)) || BoardHooks::SellsForOne();
    // Caps the value at 1 without raising it: 25 becomes 1, and 0 stays 0.
    return isWorthless ? std::min(value, 1) : value;
}

// What is being sold shrinks for a moment, and doesn't count any more.
static bool IsLastOf(CategoryID category) {
    // The object asked about is one of those counted, so 1 means that no other is left.
    return std::ranges::count(DrawnObject::ObjectsOfCategory(category), false, &DrawnObject::IsDying) == 1;
}

void DrawnObject::TrySell(bool disableConfirm, bool ignoreSellable) {
    if (!IsInASellableState(ignoreSellable)) return;
    const auto translate = [](const char* term) { return Localization::Translate(term); };
    const std::string name = Definition->Name();
    const CategoryID kept = Definition->PreventSellIfLastInThisCategory;
    // Comes before the question of confirming, so disableConfirm doesn't get round it.
    if (kept != CategoryID::NONE && IsLastOf(kept)) {
        PopupFactory::ShowMessage(engine::FormatText(translate("Script/DialogCannotSellLast_Title"), name),
                                  translate("Script/DialogCannotSellLast_Body"));
        return;
    }
    if (!Definition->ConfirmSell || disableConfirm) return Event_TrySellConfirmed();

    const int price = SellValue();
    const PlaceRules& rules = PlaceRules::Here();
    const bool trash = price < 1;
    if (trash && rules.takesOnlyFurniture)
        return GuiManager::ErrorMessage(
            "Tried to trash a Dragon Home item. This should probably never happen.");
    std::string body = translate(trash ? "Script/Dialog_TrashConfirm_Body" : rules.sellQuestion);
    body = engine::FormatText(body, name);
    // The mark is 8 characters long. Only the first one is filled in, and a text without it stays
    // as it is.
    if (const auto amount = body.find("{AMOUNT}"); amount != std::string::npos)
        body.replace(amount, 8, Localization::Number(price));
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           engine::FormatText(translate(trash ? "Script/Dialog_TrashConfirm_Title"
                                                              : "Script/Dialog_SellConfirm_Title"),
                                              name),
                           body, trash ? "Script/Button_Trash" : "Script/Button_Sell", "Script/Button_Cancel",
                           [sold = engine::Ref<DrawnObject>(this)] {
                               if (sold) sold->Event_TrySellConfirmed(); // it may be gone by now
                           },
                           {}, {}, true, true, Definition),
                       PopupAdditionMode::STACK);
}

void DrawnObject::Event_TrySellConfirmed() {
    // Must come first. An object already dying is refused, so a second confirmation, say from
    // another popup, pays nothing.
    if (!TrySetToSetToDying(DeathReasonID::Sold)) return;
    const int price = SellValue();
    const std::string& level = Game::CurrentLevel()->ID;
    if (HCUtils::IsGemLockedChest(*this) || BoardHooks::IsChestOfItsOwnKind(*this))
        VGAnalyticsHelper::SendChestEvent(price < 1 ? "destroy" : "sell", level, *this);
    if (price < 1) {
        VGAnalyticsHelper::SendDestroyItemEvent(level, *this);
        AudioManager::PlayAt(SoundClipId::SFX_ItemTrashed, Owner(), DrawnObjectPosition());
    } else {
        const CurrencyID currency = PlaceRules::Here().currency;
        // Credit returns what could not be added. If 30 of 100 are left over, those 30 are handed
        // on as a remainder instead of being lost.
        const int left = Currencies::Credit(currency, price, EnumEconEarnType::SELL, this);
        if (left > 0) Globals::HandleCurrencyRemainderCreation(currency, float(left), false);
        AudioManager::PlayAt(SoundClipId::SFX_SellKaching, Owner(), DrawnObjectPosition());
    }
    // Raised for whatever is sold or thrown away, not only dragons, so listeners have to look at
    // the data.
    SystemEventManager::Instance().RaiseEvent(SystemEventType::DragonSold,
                                              OnDragonCreatedData{Definition->DragonPower, this});
    engine::Template::CreateAt(Definition->HasMoodPoints() ? "ParticleRoot_SellOrTrash_Dust"
                                                           : "ParticleRoot_SellOrTrash",
                               DrawnObjectPosition());
}

} // namespace game
