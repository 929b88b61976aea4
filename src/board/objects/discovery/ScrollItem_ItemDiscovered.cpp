/*
 * Fills one row of the discovery menu from an object's definition and switches it between a locked
 * and an unlocked look. SetInfo has to run before a click arrives, because m_def starts as null
 * and State() reads through it. The discovery state lives in the definition, so it is asked for
 * anew each time instead of being kept here. A tap on a row that is ready to open writes the new
 * state there, and the same row is then redrawn in place.
 */
#include "board/objects/discovery/ScrollItem_ItemDiscovered.h"

#include "analytics/VGAnalyticsHelper.h"
#include "beings/dragons/MonsterDefinition.h"
#include "board/behaviours/Component_NGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/Component_SceneObjBaseAnimTween.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/discovery/Menu_ItemsDiscovered.h"
#include "board/objects/discovery/ShowsKind.h"
#include "data/Rarity.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "levels/Level.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HUDButtonSpotManager.h"

#include <fmt/format.h>

namespace game {

REGISTER_COMPONENT(ScrollItem_ItemDiscovered)

DiscoveryItemStateID ScrollItem_ItemDiscovered::State() const {
    return m_def->DiscoveryState();
}

void ScrollItem_ItemDiscovered::SetInfo(MatchObjectDefinition& definition, bool isLastInChain) {
    m_def = &definition;
    UIUtils::SafeSetActive(m_arrow, !isLastInChain);
    // The icon is made for locked rows too. ShowAsLocked only hides it, so an unlock can show it
    // at once and the sound choice can ask it whether it is a monster.
    DrawnObject::CreateIcon_ForNGUI(m_def->PrefabName, {.container = m_drawnIcon_main});
    ShowLevel();
    // Both other states take the locked look; ShowAsLocked tells them apart. No rays here, as they
    // belong to the moment of the tap.
    if (State() == DiscoveryItemStateID::Discovered)
        ShowAsDiscovered(false);
    else
        ShowAsLocked();
}

void ScrollItem_ItemDiscovered::ShowLevel() {
    std::string text;
    // The first match wins: an egg with a visible level still reads as an egg. If nothing matches,
    // the text stays empty and the label is hidden below.
    if (m_def->IsEgg)
        text = Localization::Translate("Script/Egg");
    else if (m_def->HasVisibleLevel())
        text = m_def->GetVisibleLevelText();
    else if (m_def->IsWonder())
        text = Localization::Translate("Script/HeroItem");
    UIUtils::SafeSetText(m_labelLevel, text);
    UIUtils::SafeSetActive(m_labelLevel, !text.empty());
}

void ScrollItem_ItemDiscovered::ShowAsLocked() {
    const bool canBeOpened = State() == DiscoveryItemStateID::JustDiscoveredAndUnlockable;
    // In the other locked state the label keeps the text it already has.
    if (canBeOpened)
        UIUtils::SafeSetText(m_questionMarks, Localization::Translate("Script/Discovery_YouDiscovered"));
    UIUtils::SafeSetActive(m_tapToUnlock, canBeOpened);
    UIUtils::SafeSetActive(m_rays, canBeOpened);
    UIUtils::SafeSetEnabled(m_baubelPulser, canBeOpened);
    UIUtils::SafeSetActive(m_baubelIcon, true);
    UIUtils::SafeSetActive(m_drawnIcon_main, false);
    UIUtils::SafeSetActive(m_lockedStateContainer, true);
    UIUtils::SafeSetActive(m_unlockedStateContainer, false);
    UpdateDescriptionState();
}

void ScrollItem_ItemDiscovered::ShowAsDiscovered(bool showRays) {
    UIUtils::SafeSetActive(m_tapToUnlock, false);
    UIUtils::SafeSetActive(m_rays, showRays);
    UIUtils::SafeSetActive(m_baubelIcon, false);
    UIUtils::SafeSetActive(m_drawnIcon_main, true);
    UIUtils::SafeSetActive(m_lockedStateContainer, false);
    UIUtils::SafeSetActive(m_unlockedStateContainer, true);
    UIUtils::SafeSetText(m_labelName, m_def->Name());
    const Rarity* rarity = m_def->ItemRarity;
    UIUtils::SafeSetActive(m_labelRarity, rarity != nullptr);
    if (m_labelRarity && rarity) {
        m_labelRarity->SetText("(" + rarity->Name() + ")");
        // Goes 45% of the way to black, so a channel of 0.8 becomes 0.44.
        m_labelRarity->SetColor(Lerp(rarity->TextColor, {0, 0, 0}, 0.45f)); // it stands on light paper
    }
    ShowsKind::ShowIn(*Owner(), m_def);
    UpdateDescriptionState();
    m_drawnIcon_main->FitIfNeeded();
    if (DrawnObject* icon = m_drawnIcon_main->DrawnObj()) ObjectAnim::PlayDiscovered(*icon);
}

void ScrollItem_ItemDiscovered::UpdateDescriptionState() {
    const bool isKnown = State() == DiscoveryItemStateID::Discovered;
    // A row that waits for its tap gives nothing away, not even at an early chain position.
    const bool waitsForTap = State() == DiscoveryItemStateID::JustDiscoveredAndUnlockable;
    const bool isShown = isKnown || (!waitsForTap && ShouldShowDescriptionBasedOnChainPosition());
    UIUtils::SafeSetActive(m_itemDesc, isShown);
    // A hidden label keeps its old text, which is set again before it is next shown.
    if (!isShown) return;
    std::string text = m_def->DescriptionShort_Base();
    // For dragons the two numbers replace the description altogether.
    if (const auto* dragon = dynamic_cast<const MonsterDefinition*>(m_def))
        text = fmt::format("{}: <color=#b8581a>{}</color>\n{}: <color=#6a42b8>{}</color>",
                           Localization::Translate("Script/DragonPower"), dragon->DragonPower,
                           Localization::Translate("Script/CampActionsLabel"), dragon->WorkCapacity);
    UIUtils::SafeSetText(m_itemDesc, text);
}

// What comes soon may be read about; the rest of the chain stays a surprise.
bool ScrollItem_ItemDiscovered::ShouldShowDescriptionBasedOnChainPosition() const {
    const int position = m_def->ChainPosition;
    // The first three positions can be read about from the start. Later ones need one of the two
    // before them discovered, so position 6 looks at 5 and 4. A wonder past position 3 stays
    // hidden until it is discovered itself.
    if (position <= 3) return true;
    if (m_def->IsWonder()) return false;
    const auto isDiscovered = [this](int at) {
        const MatchObjectDefinition* sibling = DiscoveryChain::GetChainSiblingAtIndex(m_def, at);
        // A missing sibling counts as not discovered.
        return sibling && sibling->DiscoveryState() == DiscoveryItemStateID::Discovered;
    };
    return isDiscovered(position - 1) || isDiscovered(position - 2);
}

void ScrollItem_ItemDiscovered::Event_Clicked() {
    // Sent for each click, also when the row is locked and nothing else happens.
    VGAnalyticsHelper::SendUIEvent("Discover", "Item");
    if (State() == DiscoveryItemStateID::JustDiscoveredAndUnlockable) TriggerUnlock();
}

void ScrollItem_ItemDiscovered::TriggerUnlock() {
    constexpr float k_boardUnit = 128; // of the interface
    // The state must change before ShowAsDiscovered, whose description step reads it back and
    // would otherwise hide the text. The HUD button is updated after both the state and the list
    // have changed.
    m_def->SetDiscoveryState(DiscoveryItemStateID::Discovered);
    std::erase(Menu_ItemsDiscovered::NewDiscoveryList, m_def);
    HUDButtonSpotManager::UpdateButtonVisibility();

    TryPlayAudioCueForDiscovery();
    ShowAsDiscovered(true);
    if (engine::Object* burst =
            engine::Template::Create("ParticleRoot_ChestUnlock", m_particleBurstLocatorWidget))
        burst->SetLocalScale(k_boardUnit);
}

void ScrollItem_ItemDiscovered::TryPlayAudioCueForDiscovery() const {
    constexpr float k_secondsBetweenReveals = 5 * 60;
    AudioManager::Play(SoundClipId::SFX_Unlock);
    // The timer is static in Level, so all rows share it: after one reveal sound, opening another
    // kind within 300 seconds plays only the unlock sound. Dragon and object reveals block each
    // other too.
    std::optional<Timer>& untilNext = Level::TimeUntilCanReplayDiscoverySound;
    if (untilNext && untilNext->Going()) return;
    const DrawnObject* icon = m_drawnIcon_main->DrawnObj();
    AudioManager::Play(icon && icon->IsAMonster() ? SoundClipId::SFX_DiscoverNewDragonReveal
                                                  : SoundClipId::SFX_DiscoverNewObjectReveal);
    // Restarted only when a reveal sound was played, so quick unlocks in between don't prolong the
    // silence.
    untilNext.emplace(k_secondsBetweenReveals);
}

} // namespace game
