/*
 * Lets the player pay gems to turn an object into the next kind of its chain. A tap toggles the
 * price button, its click comes back to OnUpgradeClicked, which opens the confirmation, and a yes
 * leads through Confirmed to a routine that replaces the object after a delay. Cost and next kind
 * are worked out afresh at each stage, since the object may change between them.
 */
#include "board/objects/upgrades/DirectUpgradeObject.h"

#include "board/behaviours/CustomCalls.h"
#include "board/behaviours/SpawnBehaviorDefinition.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/upgrades/Component_NGUI_DirectUpgrade.h"
#include "board/objects/upgrades/Component_NGUI_ModalUpgradeConfirm.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "presentation/HoldStill.h"
#include "sound/AudioManager.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(DirectUpgradeObject)

static const bool s_upgradeTap = CustomCalls::OnObject("CustomCall_DirectUpgrade", [](DrawnObject* object) {
    if (auto* upgrade = object->Get<DirectUpgradeObject>()) upgrade->ToggleButton();
});

DrawnObject& DirectUpgradeObject::Upgraded() const {
    return *Get<DrawnObject>();
}
// The price is the object's strength with its fraction cut off, so 12.9 costs 12.
int DirectUpgradeObject::Cost() const {
    return int(Upgraded().Strength());
}
MatchObjectDefinition* DirectUpgradeObject::NextKind() const {
    const MatchObjectDefinition& kind = *Upgraded().Definition;
    MatchObjectDefinition* next = DiscoveryChain::GetChainSiblingAtIndex(&kind, kind.ChainPosition + 1);
    // The new object takes the old one's place, so it may be smaller but not larger in either
    // direction: 2x2 may become 2x1, not 3x2.
    const bool fits =
        next && next->WidthInTiles <= kind.WidthInTiles && next->HeightInTiles <= kind.HeightInTiles;
    return fits ? next : nullptr;
}

void DirectUpgradeObject::ToggleButton() {
    if (m_directUpgradeUI && m_directUpgradeUI->Owner()->IsActive())
        HideButton();
    else
        ShowButton();
}

void DirectUpgradeObject::ShowButton() {
    // Created at the first showing and then reused, only hidden in between. If the template can't
    // be created, the tap does nothing.
    if (!m_directUpgradeUI)
        if (auto* button = engine::Template::Create("NGUI_InWorld_DirectUpgrade", Board::InWorldUIRoot()))
            m_directUpgradeUI = button->Get<Component_NGUI_DirectUpgrade>();
    if (!m_directUpgradeUI) return;
    m_directUpgradeUI->Init(Cost());
    m_directUpgradeUI->SetTarget({0, 1, 0}, *this);
    m_directUpgradeUI->Owner()->SetActive(true);
}

void DirectUpgradeObject::HideButton() {
    if (m_directUpgradeUI) m_directUpgradeUI->Owner()->SetActive(false);
}

void DirectUpgradeObject::OnDestroyed() {
    // The button hangs under the board's UI root, not under this object, so it wouldn't go away by
    // itself.
    if (m_directUpgradeUI) Destroy(m_directUpgradeUI->Owner());
}

void DirectUpgradeObject::OnUpgradeClicked() {
    MatchObjectDefinition* next = NextKind();
    if (_isTempleUpgrading || !next) return;
    const SpawnBehaviorDefinition* spawned = next->SpawnDefinition.get();
    LootTable* loot = spawned ? spawned->SpawnNearby_LootTable() : nullptr;
    // The bonus shown is the least to expect: 3 charges of at least 2 pieces give 6. Charges of 0
    // or less count as one, which gives 2.
    const int cycles = spawned ? std::max(spawned->SpawnCycleCharges, 1) : 0; // without end: what one brings
    const auto confirmation = std::make_shared<UpgradeConfirmationDefinition>(
        *Upgraded().Definition, *next,
        loot ? MatchObjectDefinition::Find(loot->GetDefaultLootPrefab()) : nullptr,
        spawned ? cycles * spawned->SpawnCountPerPulse.Min : 0, Cost());
    // Declining also takes away the price button, so the next tap shows it anew.
    confirmation->SetCallbacks(Action{this, &DirectUpgradeObject::Confirmed},
                               Action{this, &DirectUpgradeObject::HideButton});
    PopupManager::Show(confirmation, PopupAdditionMode::STACK);
}

void DirectUpgradeObject::Confirmed() {
    // The dialog may have stayed open while the object died or another confirmation started the
    // upgrade.
    if (!IsAlive() || _isTempleUpgrading) return;
    // Only makes sure that there are enough gems; the charge comes in the routine.
    if (!Currencies::EnsureGems(Cost())) return;
    StartRoutine(UpgradeTempleAfterDelay());
    engine::Template::CreateAt("TempleFX", Upgraded().Root()->Position());
    AudioManager::PlayAt(SoundClipId::SFX_TempleUpgrade, nullptr, Upgraded().Root()->Position());
    HideButton();
}

// The gems are taken only once the new object stands there: whatever happens to the old one meanwhile, nobody
// pays for nothing.
engine::Routine DirectUpgradeObject::UpgradeTempleAfterDelay() {
    constexpr float k_secondsUntilUpgraded = 5;
    // Set before the wait, so that clicks and confirmations during the five seconds are turned
    // away.
    _isTempleUpgrading = true;
    co_await engine::Seconds{k_secondsUntilUpgraded};
    DrawnObject& object = Upgraded();
    // Kind and cost are fetched before the replacement, because the charge below needs them when
    // the old object is already destroyed.
    const MatchObjectDefinition& kind = *object.Definition;
    const int cost = Cost();
    MatchObjectDefinition* next = NextKind();
    // An object that is dying or gliding into a merge is left to its fate, and nothing is charged.
    const bool isOnItsWayOut = object.IsDying() || object.State() == MatchStateID::Matching;
    if (!next || isOnItsWayOut || !Currencies::CanAfford(CurrencyID::Premium, cost)) co_return;

    const ItemSource source = ItemSource::FromLoot(object.GetOriginalPrefabName());
    const DrawnObject* upgraded = object.DestroyAndReplaceWith(*next, false, source, true);
    if (!upgraded) co_return;
    Currencies::Charge(CurrencyID::Premium, cost, EnumEconSpendType::UPGRADE_ZEN_TEMPLE, &kind);
    const engine::Vec3 place = upgraded->Root()->Position();
    engine::Template::CreateAt("ParticleRoot_OpenChest2", place);
    engine::Template::CreateAt("ParticleRoot_EarthImpact", place);
    AudioManager::PlayAt(SoundClipId::SFX_StarImpact, nullptr, place);
    ObjectAnim::ShakeCamera_VerticalImpact();
    HoldStill(0.05f);
}

} // namespace game
