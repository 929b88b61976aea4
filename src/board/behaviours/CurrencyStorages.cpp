// Storage buildings: while one stands, more coins or stone fit into the wallet.

#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "presentation/FloatingText.h"

namespace game {

static void AddRoom(DrawnObject* storage) {
    const int room = int(storage->Strength());
    // The saved wallet knows those that stood already.
    if (room == 0 || storage->IsIcon || (storage->LoadedFromSave && !storage->DroppedFromInstanceLoot))
        return;
    Currencies::UpdateCurrencyCap(storage->Definition->CurrencyTypeStored, room);
    if (!storage->CreatedDuringFreshMapLoad)
        FloatingText::CreateCurrencyFloatingText(
            "+" + std::to_string(room), storage->Definition->CurrencyTypeStored,
            storage->DrawnObjectPosition(), storage->Definition->ItemLevel);
}

// What doesn't fit any more comes out of it. Merged storages keep it: the new one makes room again.
static void TakeRoom(DrawnObject* storage, DeathReasonID reason) {
    if (storage->IsIcon || !storage->IsInitialized()) return;
    const CurrencyID currency = storage->Definition->CurrencyTypeStored;
    const int before = Currencies::GetCurrencyAmount(currency);
    const int excess = Currencies::UpdateCurrencyCap(currency, -int(storage->Strength()));
    if (excess <= 0) return;
    if (reason == DeathReasonID::MasterMatched || reason == DeathReasonID::SlaveMatched)
        Currencies::SetCurrencyAmount(currency, before, true);
    else
        Globals::HandleCurrencyRemainderCreation(
            storage->DrawnObjectPosition2D(),
            currency == CurrencyID::Stone ? "Stone_Overflow" : "Magic_Coin_Overflow", float(excess), false);
}

static const bool s_storages = CustomCalls::OnObject("Created_CurrencyStorage", AddRoom) &&
                               CustomCalls::OnDestroyed("Destroyed_CurrencyStorage", TakeRoom);

} // namespace game
