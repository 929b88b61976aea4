/*
 * Shows what is known about the selected object and offers what can be done with it. Selecting
 * leads to Show, which fills in what is fixed for that object, while Tick calls Refresh for what
 * changes meanwhile, such as price and taps. There is one current bar, reached through s_bar, and
 * the static calls do little or nothing without it. Whether it is folded away is kept outside the
 * bar, so a new one starts as the last was left. The buttons check the object again, as it may be
 * gone since the last Tick.
 */
#include "board/behaviours/Component_ObjectInfoBar.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/PlaceRules.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/discovery/Menu_ItemsDiscovered.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/DragonPowerGoal.h"
#include "data/Rarity.h"
#include "engine/anim/StateSwitch.h"
#include "engine/anim/Tween.h"
#include "engine/base/TextFormat.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/data/LevelDataManager.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "presentation/TomeTipManager.h"
#include "save/records/PlayerSection.h"
#include "save/records/SaveData_PlayerData.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Component_ObjectInfoBar)

static const HudButton s_objectInfoBar(
    {.look = "hud/ObjectInfoBar", .group = HudGroup::Info, .places = HudButton::AnyLevel(), .applies = [] {
         // In a level of a player who hasn't won any yet, the bar is missing, unless moods count
         // there.
         return Game::InAHomeArea() || PlaceRules::Here().countsMoodPoints ||
                LevelDataManager::GetNumLevelsWon() > 0;
     }});

static constexpr float k_headlineSize = 24;

static engine::Ref<Component_ObjectInfoBar> s_bar;

static bool s_isUnfolded = true; // the player's choice
static const PlayerSection s_infoBarChoice("info bar", &SaveData_PlayerData::m_showingInfoBar, s_isUnfolded);
static bool s_isInventoryShown = false;

void Component_ObjectInfoBar::SetUpOnCreate() {
    s_bar = this;
    s_isInventoryShown = false; // the house may have been left meanwhile
    // Starts without an object: this hides the sliding part and may show the invitation.
    Show(nullptr);
    SlideTo(s_isUnfolded ? 0 : 1, 0);
}

void Component_ObjectInfoBar::ShowFor(DrawnObject& object) {
    if (s_bar) s_bar->Show(&object);
}
void Component_ObjectInfoBar::ObjectDeselected(const DrawnObject& object) {
    // When another object was selected first, the bar already shows that one, and the late message
    // about the old one must not empty it.
    if (s_bar && s_bar->m_object.Get() == &object) s_bar->Show(nullptr);
}

void Component_ObjectInfoBar::OnInventoryShown(bool isShown) {
    // The action button follows from this flag at the next Refresh, so closing the inventory needs
    // no more than this.
    s_isInventoryShown = isShown;
    if (!isShown || !s_bar) return;
    UIUtils::SafeSetActive(s_bar->Nothing.Get(), false);
    // It goes through Fold, so the bar also counts as unfolded by choice and stays so when the
    // inventory closes.
    if (!s_isUnfolded) s_bar->Fold(false);
}

float Component_ObjectInfoBar::Top() {
    // With no object there is nothing on the screen to keep clear of, so the height is 0.
    if (!s_bar || !s_bar->m_object || !s_bar->Panel) return 0;
    const engine::Rect area = engine::RectTransform::Of(s_bar->Panel)->Area();
    const engine::Vec3 top = s_bar->Panel->World().Point({0, area.Top(), 0});
    // The upper edge is taken from the panel's own space to the world, and then through the camera
    // of its canvas to the screen.
    return s_bar->Panel->GetInParents<engine::Canvas>()->GetCamera()->WorldToScreen(top).y;
}

static bool IsFurniture(const DrawnObject& object) {
    return PlaceRules::Here().countsMoodPoints && object.OriginalDefinition->HasMoodPoints();
}
static std::string MoodOf(const DrawnObject& furniture) {
    const MatchObjectDefinition& kind = *furniture.OriginalDefinition;
    // A kind with a rarity gives its name, a dash and the mood points; one without gives the
    // points alone.
    return (kind.ItemRarity ? kind.ItemRarity->Name() + " \u2013 " : "") +
           Localization::Translate("Script/DH_Info_Bar_Mood_Points", kind.MoodPoints);
}

// Only for a while: who plays on may not be interested.
static void Invite(engine::Object& words, bool isWanted) {
    constexpr float k_seconds = 8;
    words.SetActive(isWanted);
    // An earlier countdown would otherwise hide the new invitation too soon.
    engine::Tween::StopAll(&words);
    engine::Tween::Delay(&words, k_seconds, [&words] { words.SetActive(false); });
}

void Component_ObjectInfoBar::Show(DrawnObject* object) {
    // Must be asked before m_object changes. Going from one object straight to another is no
    // appearance, so the panel doesn't spring up again.
    const bool appears = object && !m_object;
    m_object = object;
    UIUtils::SafeSetActive(Slide.Get(), object != nullptr);
    constexpr const char* k_hasMetThings = "has_met_things";
    IPersistencyService* device = VGServices::GetDB(); // a board alone has no services
    // Read before it is set below: the first object ever selected marks the device, and from the
    // next Show on the invitation stays away. Without services nothing is remembered.
    const bool hasMetThings = device && device->GetBool(k_hasMetThings);
    if (device && object && !hasMetThings) device->SetBool(k_hasMetThings, true, true);
    if (Nothing) Invite(*Nothing, !object && !hasMetThings && s_isUnfolded);
    if (!object) return;
    if (Headline) {
        Headline->SetText(object->OriginalDefinition->InfoPanelHeadlineText());
        // ShareLines may have made it smaller for the last object. The width has to be measured at
        // full size, as that is what ShareLines reckons with.
        Headline->size = k_headlineSize;
        m_headlineWidth = Headline->WantedWidth();
    }
    const Rarity* rarity = object->OriginalDefinition->ItemRarity;
    // Kinds without a rarity are written in the colour of the common ones.
    UIUtils::SafeSetColor(Headline, (rarity ? rarity : Rarity::Find(RarityID::Common))->InkColor());
    const bool isFurniture = IsFurniture(*object);
    UIUtils::SafeSetText(Description, isFurniture ? MoodOf(*object) : object->GetDescriptionForInfoBar());
    UIUtils::SafeSetActive(FlipButton.Get(), isFurniture);
    if (Icon) Icon->CreateLayeredObject(object->GetOriginalPrefabName(), true);
    UIUtils::SafeSetActive(ChainInfoButton.Get(), object->OriginalDefinition->HasChain);
    UIUtils::SafeSetActive(DragonPowerContainer.Get(), object->OriginalDefinition->IsADragon());
    UIUtils::SafeSetText(Label_DragonPower, std::to_string(object->OriginalDefinition->DragonPower));
    if (ActionButton) ActionButton->SetText(object->OriginalDefinition->ActionText());
    // Brings the buttons and the price up to date at once, so that those of the last object don't
    // show until the next Tick.
    Refresh();
    if (!appears || !Panel) return;
    // It starts at four fifths of its height and springs to full size.
    Panel->SetLocalScale({1, 0.8f, 1});
    engine::Tween::ScaleTo(Panel, engine::Vec2{1, 1}, 0.2f).Named("Appear").With(engine::Ease::OutBack);
}

void Component_ObjectInfoBar::Tick() {
    if (m_object && !m_object->IsDying())
        Refresh();
    else if (Slide && Slide->IsActive())
        Show(nullptr); // it was merged away, or it was sold
}

// Needs an object: Show and Tick both make sure of that before they call it.
void Component_ObjectInfoBar::Refresh() {
    const int price = m_object->SellValue();
    UIUtils::SafeSetActive(SellButton.Get(), m_object->IsInASellableState());
    // Kinds without a text for their action have no such button. Having no taps left only makes it
    // unresponsive.
    UIUtils::SafeSetActive(ActionButton.Get(),
                           !s_isInventoryShown && !m_object->OriginalDefinition->ActionText().empty());
    UIUtils::SafeSetInteractable(ActionButton, m_object->HasTapsAvailable());
    UIUtils::SafeSetState(SellOrTrash, price > 0 ? "Sell" : "Trash");
    // Something that brings nothing is thrown away, and that button needs no room for a price: 62
    // instead of 138.
    if (auto* room = SellButton ? SellButton->Get<engine::LayoutElement>() : nullptr)
        room->width = price > 0 ? 138 : 62;
    UIUtils::SafeSetText(SellPrice, Localization::Number(price));
    // Dust has its own icon; any other currency of the place is shown as coins.
    UIUtils::SafeSetSprite(SellCurrency,
                           engine::SpriteLibrary::Get(
                               PlaceRules::Here().currency == CurrencyID::Dust ? "icon_dust" : "icon_coin"));
    UIUtils::SafeSetActive(PutAwayButton.Get(), BoardHooks::MayBePutAway(*m_object));
    ShareLines();
}

// The longest names take two lines, and all is a little smaller then.
void Component_ObjectInfoBar::ShareLines() {
    if (!Headline || !Description) return;
    constexpr float k_mostShrinking = 0.75f;
    // A name that wants 400 at full size counts as 300 here. In a label 320 wide it stays on one
    // line; in one 280 wide it wraps, and both texts get smaller.
    const bool isLong = m_headlineWidth * k_mostShrinking > Headline->GetRect().Width();
    Headline->wrap = isLong;
    Headline->size = isLong ? 19.f : k_headlineSize;
    Description->size = isLong ? 15.f : 18.f;
}

// --- Folding it away ---

void Component_ObjectInfoBar::SlideTo(float out, float seconds) {
    // Out is 0 for unfolded and 1 for folded away, which puts the slide at 0 or at -126.
    constexpr float k_way = 126; // only the tab stays
    UIUtils::SafeSetState(ShowHideButton_Look, out > 0 ? "Show" : "Hide");
    if (!Slide) return;
    const auto move = [rect = engine::RectTransform::Of(Slide)](float y) {
        rect->SetAnchoredPosition({0, y});
    };
    // A movement still under way would pull against the new one, or undo a position that is set at
    // once.
    engine::Tween::StopNamed(Slide, "Fold");
    if (seconds == 0) return move(-out * k_way);
    // It starts from where the slide is now, so pressing again halfway turns it round without a
    // jump.
    engine::Tween::Value(Slide, engine::RectTransform::Of(Slide)->AnchoredPosition().y, -out * k_way, seconds,
                         move)
        .Named("Fold")
        .With(engine::Ease::InOutQuad);
}

void Component_ObjectInfoBar::Fold(bool away) {
    s_isUnfolded = !away;
    AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound);
    SlideTo(away ? 1 : 0, 0.2f);
}
void Component_ObjectInfoBar::ShowHideButtonPressed() {
    VGAnalyticsHelper::SendUIEvent_Revised("ObjectBarVisibility");
    // The present state is passed as the wish: unfolded means away, and folded means back. Fold
    // changes s_isUnfolded, so the test below sees the new state and gives the tip only after
    // folding away.
    Fold(s_isUnfolded);
    if (!s_isUnfolded) TomeTipManager::ShowGameTip(GameTipTypeID::Tip_InfoBar);
}

// --- Its buttons ---

void Component_ObjectInfoBar::BT_SellOrTrash() {
    VGAnalyticsHelper::SendUIEvent_Revised("Sell");
    if (m_object) m_object->TrySell(false, false);
}

// On the sky or on dead land it does nothing, as if it were tapped there.
static bool StandsWell(const DrawnObject& object) {
    // What needs no cell stands well anywhere. Anything else needs a cell under it, and that is
    // tested first, before asking whether the land is dead.
    return !object.RequiresCellPlacement() || (object.m_metaCell && !object.m_metaCell.Dead());
}
void Component_ObjectInfoBar::ObjectInfoActionButtonClicked() {
    VGAnalyticsHelper::SendUIEvent("InLevel", "ObjectInfo");
    // Runs the same behaviour as a tap on the object itself, so whatever a tap does there also
    // happens from here.
    if (m_object && m_object->IsInASelectableState() && StandsWell(*m_object)) m_object->TriggerTapBehavior();
}

void Component_ObjectInfoBar::SendToInventoryButtonClicked() {
    // Asked again, because the button shows what held at the last Refresh.
    if (m_object && BoardHooks::MayBePutAway(*m_object)) BoardHooks::PutAway(*m_object);
}
void Component_ObjectInfoBar::FlipSprite() {
    auto* picture = m_object ? m_object->Get<engine::SpriteRenderer>() : nullptr;
    if (!picture) return;
    picture->flipX = !picture->flipX;
    // Called after the picture has turned, so that listeners find the new direction.
    BoardHooks::Flipped()(*m_object);
}

void Component_ObjectInfoBar::DragonPowerClicked() {
    VGAnalyticsHelper::SendUIEvent_Revised("DragonPower");
    if (!m_object) return;
    // The goal depends on the power of all dragons together, while the title gives that of this
    // one. An empty text means no further line, so the line break is left out as well.
    const std::string next = DragonPowerGoal::Next(DrawnObject::TotalDragonPower());
    PopupManager::Show(
        ModalGeneric1ButtonDefinition::Presets::Simple1Button(
            Localization::Translate("Script/DragonPower") + ": " +
                std::to_string(m_object->OriginalDefinition->DragonPower),
            Localization::Translate("Script/Dialog_DragonPowerInfo_Body") + (next.empty() ? "" : "\n" + next),
            "Script/Button_GotIt", false, MatchObjectDefinition::Find("Fog_Purple"), false),
        PopupAdditionMode::STACK);
}

void Component_ObjectInfoBar::ObjectChainInfoButtonClicked() {
    VGAnalyticsHelper::SendUIEvent_Revised("ChainInfo");
    // The same condition shows the button, but the object may have changed or gone before the
    // click arrives.
    if (!m_object || !m_object->OriginalDefinition->HasChain) return;
    PopupManager::Show(std::make_shared<DiscoveryMenuDefinition>(*m_object->OriginalDefinition,
                                                                 DiscoveryMenuTypeID::ChainInfo),
                       PopupAdditionMode::STACK);
}

} // namespace game
