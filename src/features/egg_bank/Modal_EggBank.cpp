/*
 * Shows the eggs in the bank, opens them on a tap and sells the contents once none is left to
 * open. VGEggBankManager owns the eggs: a tap asks it to change one, and its update event makes
 * the window redraw its places, progress, price and button. A place compares what it shows with
 * what the player saw last, and plays the opening when an egg has turned into something else.
 * Buying goes through a confirmation that takes this window's place and calls back into BuyBank.
 */
#include "features/egg_bank/Modal_EggBank.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "data/currencies/Currencies.h"
#include "engine/anim/Tween.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "features/egg_bank/EggBankEvents.h"
#include "features/egg_bank/Modal_DecisionEgg.h"
#include "features/egg_bank/VGDecisionEggManager.h"
#include "features/egg_bank/VGEggBankManager.h"
#include "presentation/FloatingText.h"
#include "presentation/GiftCelebration.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/MilestoneBurst.h"

#include <array>
#include <cmath>
#include <numbers>

namespace game {

REGISTER_COMPONENT(Modal_EggBank)
REGISTER_COMPONENT(Component_EggBankItem)

using Bank = VGEggBankManager;

void Modal_EggBank::SetUpOnCreate() {
    UGUI_UpgradedModalDialog::SetUpOnCreate();
    Bank::Updated() += {this, &Modal_EggBank::OnEggBankUpdated};
}

// An empty bank is refused, as there would be nothing to tap or buy. The first drawing is asked
// for here, because the event tells only of later changes.
void Modal_EggBank::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    if (Bank::CollectedEggs.empty()) return Refuse();
    AudioManager::Play(SoundClipId::OpenedEggBank);
    OnEggBankUpdated();
}

void Modal_EggBank::OnEggBankUpdated() {
    // Places beyond the last egg are updated too, so that they turn empty when the bank does.
    for (std::size_t place = 0; place < EggList.size(); ++place) EggList[place]->SetData(place);
    const std::size_t count = Bank::CollectedEggs.size();
    // Both numbers become float first; whole-number division would leave the bar at 0 until the
    // bank is full.
    UIUtils::SafeSetSlider(ProgressBar, float(count) / float(Bank::MaxEggs));
    UIUtils::SafeSetActive(MysteryEggFx.Get(), Bank::IsFull());
    UIUtils::SafeSetText(mysteryEggLabel, Bank::IsFull()
                                              ? Localization::Translate("Script/EggBank_Modal_MysteryBody_B")
                                              : Localization::Translate("Script/EggBank_Modal_MysteryBody_A",
                                                                        Bank::MaxEggs - count));
    UIUtils::SafeSetText(openBankCostLabel, std::to_string(Bank::GetCost()));
    // Stays locked while an egg is unopened, so the player sees what he pays for, apart from the
    // mystery egg.
    UIUtils::SafeSetInteractable(openBankButton, Bank::EggsToOpen() == 0);
}

// --- Buying ---

static void BuyBank() {
    // The price is asked for again at the moment of buying. Sound, celebration and event follow
    // only when the gems suffice and Buy has handed over an object.
    const int price = Bank::GetCost();
    if (!Currencies::EnsureGems(price)) return;
    DrawnObject* bank = Bank::Buy();
    if (!bank) return;
    AudioManager::Play(SoundClipId::BuyingEggBankContents);
    CelebrateGift(*bank);
    SendEggBankEvent("get_eggs");
}

// What was in the eggs, and what comes along: "Chest x2, Mystery Egg".
static std::string WhatIsBought() {
    std::vector<std::string> things = Bank::CollectedEggs;
    // The mystery egg belongs only to a full bank, so it is named under the same condition that
    // the window shows it.
    if (Bank::IsFull()) things.emplace_back("EggBankMystery");
    engine::OrderedMap<std::string, int> counts;
    // Counts by displayed name, so kinds that share a name become one entry, and kinds without a
    // definition are left out.
    for (const std::string& thing : things)
        if (const MatchObjectDefinition* kind = MatchObjectDefinition::Find(thing)) ++counts[kind->Name()];
    std::string text;
    // With Chest counted 2 and Mystery Egg 1, the first adds "Chest x2" without a comma, the
    // second ", Mystery Egg" without a number.
    for (const auto& [name, count] : counts)
        text += (text.empty() ? "" : ", ") + name + (count > 1 ? " x" + std::to_string(count) : "");
    return text;
}
void Modal_EggBank::OnOpenBank() {
    const MatchObjectDefinition* bank = MatchObjectDefinition::Find("EggBank");
    // Repeats the condition of the button, so that the call does nothing while eggs are still
    // unopened, whatever state the button is in.
    if (!bank || Bank::EggsToOpen() > 0) return;
    const std::string body = engine::ReplaceAll(Localization::Translate("Script/Dialog_ConfirmPurchase_Body"),
                                                "{NAME}", WhatIsBought());
    PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
                           "Script/Dialog_ConfirmPurchase_Header", body, CurrencyID::Premium, Bank::GetCost(),
                           true, bank, true, Action(BuyBank)),
                       PopupAdditionMode::REPLACE);
}

// --- One place ---

// What the player saw last in each place. A choice is made behind another window, and its egg opens
// afterwards.
static std::array<std::string, Bank::MaxEggs> s_seenInBank;

// Called for each update of the bank, so most of it must be skipped when this place hasn't
// changed. Only a place whose earlier content could be opened gets the reveal; a newly collected
// egg or a place that was emptied is drawn at once.
void Component_EggBankItem::SetData(std::size_t place) {
    m_place = place;
    const std::string kind = place < Bank::CollectedEggs.size() ? Bank::CollectedEggs[place] : "";
    UIUtils::SafeSetActive(Empty.Get(), kind.empty());
    // The exchange stores the new kind and returns the old one. Leaving here when both are equal
    // keeps an update for another place from starting this one's animation again.
    if (std::exchange(m_shown, kind) == kind || !ItemIcon) return;
    // A new window starts with an empty m_shown and would take each egg for new. This array
    // outlives the window, so a result already seen is drawn without another reveal.
    const std::string before = std::exchange(s_seenInBank[place], kind);
    // If an egg that can be opened was seen here and a chest is here now, the place is opening.
    // From "" to an egg it isn't, as nothing was there to open.
    m_isOpening = !kind.empty() && before != kind && Bank::CanOpen(before);
    UIUtils::SafeSetActive(TapLabel.Get(), !m_isOpening && Bank::CanOpen(kind));
    if (kind.empty()) return ItemIcon->Unload();
    // During the wobble the old egg still stands there; Reveal puts the new kind in its place.
    ItemIcon->CreateLayeredObject(m_isOpening ? before : kind);
    if (m_isOpening) StartRoutine(Reveal(Bank::IsDecision(before)));
}

// Of eggs that are opened quickly, only the last one's name stands there.
static void ShowNameOf(const MatchObjectDefinition& found, engine::Object* place) {
    static engine::Ref<FloatingText> s_nameOfFound;
    if (s_nameOfFound) s_nameOfFound->Expire();
    s_nameOfFound = FloatingText::CreateOverUGUI(Localization::Translate("Script/FoundItem", found.Name()),
                                                 "FloatingTextPro_InfoNormal_Green", place,
                                                 {.rise = 60, .lifetime = 1.6f});
}

// Wobbles the old egg for half a second, then swaps in the new kind with effect, sound and name.
// It runs on over several frames, and m_isOpening blocks taps until the swap.
engine::Routine Component_EggBankItem::Reveal(bool wasDecided) {
    constexpr float k_wobble = 0.5f;
    engine::Object* egg = ItemIcon->Owner();
    const auto turn = [egg](float share) {
        // Two full swings of 14 to either side: at a share of 0.125 the sine is 1 and the angle
        // 14, at 0.375 it is -14. At 1 the sine is back at 0, so the egg ends upright.
        egg->SetLocalRotation({0, 0, 14 * std::sin(share * 4 * std::numbers::pi_v<float>)});
    };
    engine::Tween::Value(egg, 0, 1, k_wobble, turn);
    co_await engine::Seconds{k_wobble};
    m_isOpening = false;
    Owner()->SetSiblingIndex(int(Owner()->Parent()->Children().size()) - 1); // over its neighbours
    // Reads m_shown after the wait, so it shows what the place holds now.
    ItemIcon->CreateLayeredObject(m_shown);
    UIUtils::SafeSetActive(TapLabel.Get(), Bank::CanOpen(m_shown));
    engine::Template::Create(wasDecided ? "DecisionEgg_RevealFX" : "JeweledEgg_RevealFX", Owner());
    AudioManager::Play(wasDecided ? SoundClipId::DecisionEggOpened : SoundClipId::SplitOpenJeweledEggShort);
    PlayMilestoneBurst(*Owner());
    if (const MatchObjectDefinition* found = MatchObjectDefinition::Find(m_shown))
        ShowNameOf(*found, Owner());
}

static void ShowWhatItIs(const MatchObjectDefinition& kind) {
    std::string body = kind.DescriptionShort_Base();
    if (kind.ItemRarity) body += "\n\n<b>" + kind.ItemRarity->Name() + "</b>";
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           kind.Name(), body, "Script/Button_Okay", true, &kind, false),
                       PopupAdditionMode::STACK);
}

void Component_EggBankItem::OnClick() {
    // While the egg wobbles, m_shown already names its content, so a tap would act on something
    // the player hasn't seen yet.
    if (m_shown.empty() || m_isOpening) return;
    SendEggBankEvent("tap");
    // Decision eggs are sorted out first, so that they reach the choice dialog and not Bank::Open.
    // What can't be opened any more gets a description instead.
    if (Bank::IsDecision(m_shown)) {
        // One key serves the whole bank: two decision eggs in it offer the same three things until
        // one is decided, and the next then draws anew.
        constexpr const char* k_id = "eggBank";
        // Takes the place by value, since this component needn't exist any more when the player
        // confirms. If Decide refuses, the offers stay cached and the player finds the same ones
        // again.
        const auto decide = [place = m_place](const std::string& chosen) {
            if (Bank::Decide(place, chosen)) VGDecisionEggManager::ClearCache(k_id);
        };
        const auto& choices = VGDecisionEggManager::ChoicesOf(k_id, Bank::Config().EggContent);
        PopupManager::Show(std::make_shared<ModalDecisionEggDefinition>(m_shown, choices, decide),
                           PopupAdditionMode::STACK);
    } else if (Bank::CanOpen(m_shown))
        Bank::Open(m_place);
    else if (const MatchObjectDefinition* kind = MatchObjectDefinition::Find(m_shown))
        ShowWhatItIs(*kind);
}

} // namespace game
