// Jeweled eggs on the board go into the bank when they are tapped. Season eggs let the player choose.
#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Template.h"
#include "features/egg_bank/EggBankButton.h"
#include "features/egg_bank/EggBankEvents.h"
#include "features/egg_bank/Modal_DecisionEgg.h"
#include "features/egg_bank/VGDecisionEggManager.h"
#include "features/egg_bank/VGEggBankManager.h"
#include "levels/InLevel_UIEventHandler.h"
#include "presentation/Flasher.h"
#include "save/engine/VGSaveLoad.h"
#include "sound/AudioManager.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/PopupManager.h"

namespace game {

// Runs when the flight ends, long after the egg was counted or refused. The button is looked up
// again because it may have gone in the meantime; sounds and messages come even without it. A
// refused egg flies too, but ends in a bounce and the "full" caption.
static void ArriveInBank(bool isBanked) {
    engine::Object* button = EggBankButton::Place();
    if (button) engine::Template::Create(isBanked ? "JeweledEggHudHitFX" : "EggBankHudBounceFX", button);
    if (!isBanked) {
        EggBankButton::ShowFullStatus();
        return AudioManager::Play(SoundClipId::JeweledEggBounce);
    }
    ObjectAnim::ShakeCamera_VerticalImpact();
    // The first brackets fetch the event, the second raise it.
    VGEggBankManager::Updated()();
    AudioManager::Play(VGEggBankManager::IsFull() ? SoundClipId::JeweledEggCollectedFinal
                                                  : SoundClipId::JeweledEggCollected);
    if (VGEggBankManager::IsFull()) InLevel_UIEventHandler::ShowEggBank();
}

// What a full bank refuses is sold. Coins that the purse can't hold stay on the board.
static void SellForCoins(const DrawnObject& egg) {
    // A negative sell value counts as 0, so that an egg can't cost coins. What Credit returns is
    // the part that found no room in the purse.
    const int left = Currencies::Credit(CurrencyID::Emblems, std::max(egg.Definition->SellValue, 0));
    Globals::HandleCurrencyRemainderCreation(CurrencyID::Emblems, float(left), false);
}

static void PutIntoBank(DrawnObject* egg) {
    if (!VGEggBankManager::IsFeatureActive() || egg->IsFlyingToUI() || egg->IsDying()) return;
    // The answer is settled before the flight and handed to the callback by value, because the
    // bank may have changed by the time the egg lands.
    const bool isBanked = VGEggBankManager::AddEgg();
    HudFrame::Refresh(); // the first egg brings the button to which it flies
    if (engine::Object* button = EggBankButton::Place())
        egg->TryFlyToUIAtScreenLocation(button, [isBanked] { ArriveInBank(isBanked); });
    else
        egg->TrySetToSetToDying(DeathReasonID::ReachedTarget);
    // Neither the flight nor the dying took hold, so the egg stays on the board. Its entry must
    // leave the bank again, or the same egg would count twice. Taking the last entry relies on
    // AddEgg having appended it and on nothing else being added since.
    if (!egg->IsFlyingToUI() && !egg->IsDying()) { // others hold it
        if (isBanked) VGEggBankManager::CollectedEggs.pop_back();
        return;
    }
    egg->Deselect();
    egg->VacateMetaCell();
    Flasher::FlashWhite(egg->Root());
    SendEggBankEvent("collect", EventItem::Of(egg));
    if (!isBanked) SellForCoins(*egg);
    // Saved last, so that the bank's new entry or the coins are written together with the egg's
    // departure.
    VGSaveLoad::SavePlayerData();
}
// An egg that comes back with a saved game makes no sound, as it isn't new.
static const bool s_jeweledEggSound = CustomCalls::OnObject("Created_JeweledEgg", [](DrawnObject* egg) {
    if (!egg->LoadedFromSave)
        AudioManager::PlayAt(SoundClipId::JeweledEggAppears, egg->Root(), egg->DrawnObjectPosition());
});
static const bool s_jeweledEggTap = CustomCalls::OnObject("CustomCall_JeweledEggTapped", PutIntoBank);

// --- The season's egg ---

ENUM(Data_EggSeason, int, Slot, Type, Misc, Chance)

static void ChooseFromSeasonEgg(DrawnObject* egg) {
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_EggSeason>();
    if (!table) return;
    egg->Deselect();
    // The object's GUID is the key, so two season eggs on the board keep separate offers.
    const std::string id = std::to_string(egg->GUID());
    const auto& choices = VGDecisionEggManager::ChoicesOf(id, VGEggBankManager::ParseEggContent(*table));
    // The dialog can outlast the egg, so the callback holds a Ref and tests it again before
    // replacing anything. An unknown kind leaves both the egg and its offers as they are.
    const auto hatch = [id, tapped = engine::Ref<DrawnObject>(egg)](const std::string& chosen) {
        MatchObjectDefinition* kind = MatchObjectDefinition::Find(chosen);
        if (!kind || !tapped || tapped->IsDying()) return;
        VGSaveLoad::InOneStep([&] {
            return tapped->DestroyAndReplaceWith(
                       *kind, false, ItemSource::FromLoot(tapped->GetOriginalPrefabName()), true) != nullptr;
        });
        VGDecisionEggManager::ClearCache(id);
    };
    // The definition takes its own copy of the choices, so clearing the cache in hatch doesn't
    // pull them away from the dialog.
    PopupManager::Show(std::make_shared<ModalDecisionEggDefinition>("Season_Egg", choices, hatch),
                       PopupAdditionMode::STACK);
}
static const bool s_seasonEggTap = CustomCalls::OnObject("CustomCall_SeasonEggTapped", ChooseFromSeasonEgg);

} // namespace game
