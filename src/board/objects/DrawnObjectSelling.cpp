// Selling board objects, and throwing away those that nobody buys.

#include "board/objects/BoardEvents.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/HCUtils.h"
#include "board/objects/MatchObjectDefinition.h"
#include "board/objects/ObjectPart.h"
#include "data/Currencies.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "game/SystemEventManager.h"
#include "game/SystemEventsDataModels.h"
#include "levels/Level.h"
#include "presentation/AudioManager.h"
#include "presentation/Localization.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

static bool IsDupeCase(const MatchObjectDefinition& kind) {
    return kind.PrefabName.find("ProgressionDupe_Case") != std::string::npos;
}

bool MatchObjectDefinition::GetIsSellable() const {
    if (IsDeadThing && Game::InAwayLevel()) return false;
    if (Game::InADragonHouseArea()) return SellValue > 0 && (HasMoodPoints() || IsDupeCase(*this));
    return (Game::InAnEventArea() ? m_eventBaseSellValue : SellValue) >= 0;
}
int MatchObjectDefinition::GetSellValue() const {
    if (!GetIsSellable()) return 0;
    return Game::InAnEventArea() ? m_eventBaseSellValue : SellValue;
}

int DrawnObject::SellValue() const {
    if (!Definition || !(Game::InAHomeArea() || Game::InAnEventArea() || Game::InADragonHouseArea()))
        return 0;
    int value = Definition->GetSellValue();
    for (const ObjectPart* part : Owner()->GetAll<ObjectPart>()) value = part->SellValue().value_or(value);
    const auto isWorthless = [this] {
        return (Game::InADragonHouseArea() && IsDupeCase(*Definition)) ||
               BoardHooks::SellsForOne();
    };
    return value > 0 && isWorthless() ? 1 : value;
}

void DrawnObject::TrySell(bool disableConfirm, bool ignoreSellable) {
    if (!IsInASellableState(ignoreSellable)) return;
    const auto translate = [](const char* term) { return Localization::Translate(term); };
    const std::string name = Definition->Name();
    const CategoryID kept = Definition->PreventSellIfLastInThisCategory;
    if (kept != CategoryID::NONE && ObjectsOfCategory(kept).size() == 1) {
        PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                               engine::FormatText(translate("Script/DialogCannotSellLast_Title"), name),
                               translate("Script/DialogCannotSellLast_Body")),
                           PopupAdditionMode::STACK);
        return;
    }
    if (!Definition->ConfirmSell || disableConfirm) return Event_TrySellConfirmed();

    const int price = SellValue();
    const bool house = Game::InADragonHouseArea();
    if (house && price < 1)
        return GuiManager::ErrorMessage(
            "Tried to trash a Dragon Home item. This should probably never happen.");
    const bool trash = price < 1;
    std::string body = translate(house   ? "Script/DH_SellConfirm_Body"
                                 : trash ? "Script/Dialog_TrashConfirm_Body"
                                         : "Script/Dialog_SellConfirm_Body");
    body = engine::FormatText(body, name);
    if (const auto amount = body.find("{AMOUNT}"); amount != std::string::npos)
        body.replace(amount, 8, std::to_string(price));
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
    if (!TrySetToSetToDying(DeathReasonID::Sold)) return;
    const int price = SellValue();
    const std::string& level = Game::CurrentLevel()->ID;
    if (HCUtils::IsGemLockedChest(*this) || BoardHooks::IsChestOfItsOwnKind(*this))
        VGAnalyticsHelper::SendChestEvent(price < 1 ? "destroy" : "sell", level, *this);
    if (price < 1) {
        VGAnalyticsHelper::SendDestroyItemEvent(level, *this);
        AudioManager::PlayAt(SoundClipId::SFX_ItemTrashed, Owner(), DrawnObjectPosition());
    } else {
        Currencies::Credit(Game::InADragonHouseArea() ? CurrencyID::Dust : CurrencyID::Emblems, price,
                           EnumEconEarnType::SELL, this);
        AudioManager::PlayAt(SoundClipId::SFX_SellKaching, Owner(), DrawnObjectPosition());
    }
    SystemEventManager::Instance().RaiseEvent(SystemEventType::DragonSold,
                                              OnDragonCreatedData{Definition->DragonPower, this});
    engine::Template::CreateAt(Definition->HasMoodPoints() ? "ParticleRoot_SellOrTrash_Dust"
                                                           : "ParticleRoot_SellOrTrash",
                               DrawnObjectPosition());
}

} // namespace game
