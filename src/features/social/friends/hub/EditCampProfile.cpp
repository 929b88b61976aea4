/*
 * Runs the popup in which the player chooses a camp name and a portrait. Both live in the
 * definition, which is written with each change, so a popup that is filled again shows what was
 * typed before. A save passes a check of the name's form, then the profanity filter, then the
 * friend service, and m_isPending blocks a second save and the exit button meanwhile. Answers can
 * come after the popup is gone, so the callbacks hold a Ref and ask whether it still shows.
 */
#include "features/social/friends/hub/EditCampProfile.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/crypto/Gzip.h"
#include "engine/draw/text/RichText.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/friends/PlayerStats.h"
#include "features/social/friends/VGFriendUtils.h"
#include "features/social/moderation/ProfanityFilter.h"
#include "framework/services/VGServices.h"
#include "platform/words/PlayerNames.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupFactory.h"
#include "ui/widgets/Portrait.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_EditCampProfile)

static constexpr std::size_t k_longestCampName = 16; // UTF-16 units

static ISocialModuleFriendService& Profiles() {
    return *VGServices::GetFriendService();
}

// Narrows the base's definition to this popup's own type. The reference is const, but TypedName
// and Picture are mutable, so the view can still write them.
const EditCampProfileDefinition& Component_NGUI_EditCampProfile::Own() const {
    return static_cast<const EditCampProfileDefinition&>(*m_definition);
}

// --- What the player chooses ---

void Component_NGUI_EditCampProfile::SetUpOnCreate() {
    NGUI_ModalDialog::SetUpOnCreate();
    // Answers with the null character for a letter that doesn't fit. Letters beyond U+FFFF take
    // two UTF-16 units: after 15 units a plain letter still fits, while an emoji would make 17.
    CampNameInput->validator = [](const std::string& text, int, char32_t letter) {
        const std::size_t length = engine::Utf16Length(text) + (letter > 0xFFFF ? 2 : 1);
        return length <= k_longestCampName ? letter : U'\0';
    };
    CampNameInput->changed += {this, &Component_NGUI_EditCampProfile::OnNameChanged};
}

// The same for a player each time.
static std::string DefaultCampName(const std::string& playerId) {
    // The remainder lies from 0 to 8999, so the number always has four digits: a checksum of 9005
    // gives 1005. Two players can get the same number.
    return Localization::Translate("Script/Setting_Edit_Profile_Default_Name") + " #" +
           std::to_string(1000 + engine::Crc32(playerId) % 9000);
}

void Component_NGUI_EditCampProfile::Fill(const EditCampProfileDefinition& definition) {
    const auto me = Profiles().GetMyUserModel();
    // The rest of the method reads through me, so a missing user has to end here.
    if (!me || !Profiles().CanSetCampProfile()) return IModalDialog::Refuse();
    const bool isNew = !Profiles().HasCampProfileBeenSet();
    // Worked out before TypedName is filled in below, as it is no longer empty after that.
    const bool isSuggested = isNew && definition.TypedName.empty();
    if (definition.TypedName.empty()) definition.TypedName = isNew ? DefaultCampName(me->Id) : me->CampName;
    // The choice is matched by portrait name, so a profile picture from elsewhere gives way to the
    // first portrait.
    if (definition.Picture.empty())
        definition.Picture = Portrait::IsBuiltIn(me->ProfilePicUrl) ? me->ProfilePicUrl : Portrait::NameOf(1);
    if (isSuggested)
        CampNameInput->Offer(definition.TypedName);
    else
        CampNameInput->SetText(definition.TypedName);
    // Called by hand to set the length text and clear the refusal from the start. The name equals
    // TypedName here, so no typing sound is heard.
    OnNameChanged(definition.TypedName);
    for (std::size_t i = 0; i < ProfilePics.size(); ++i)
        ProfilePics[i]->Show(Portrait::NameOf(int(i) + 1), [this](const std::string& picture) {
            // Compared before Choose stores the new picture, so a tap on the one already chosen
            // stays silent.
            if (picture != Own().Picture) AudioManager::Play(SoundClipId::SFX_Friend_Profile_SelectPortrait);
            Choose(picture);
        });
    Choose(definition.Picture);
    UIUtils::SafeSetActive(ChangeLaterReminder, isNew);
    SetPending(false);
}

void Component_NGUI_EditCampProfile::Choose(const std::string& picture) {
    Own().Picture = picture;
    if (Chosen) Chosen->Show(picture);
    // Portrait names count from 1 and the list from 0, so entry 0 is compared with the name of
    // portrait 1.
    for (std::size_t i = 0; i < ProfilePics.size(); ++i)
        ProfilePics[i]->SetIsActive(Portrait::NameOf(int(i) + 1) == picture);
}

void Component_NGUI_EditCampProfile::OnNameChanged(const std::string& name) {
    if (name != Own().TypedName) AudioManager::Play(SoundClipId::SFX_Friend_TextEntryCharacter);
    Own().TypedName = name;
    UIUtils::SafeSetText(HowLong,
                         engine::InputField::LengthText(engine::Utf16Length(name), k_longestCampName));
    Refuse(false);
}

// --- Saving ---

static void TellThatItIsRefused() {
    AudioManager::Play(SoundClipId::SFX_Friend_Profile_ProfanityFound);
    PopupFactory::ShowMessage("Script/Setting_Edit_Profile_Title", "Script/String_Not_Valid");
}
// Each edit calls this with false to take the mark away; sound and message come only with true.
void Component_NGUI_EditCampProfile::Refuse(bool isRefused) {
    UIUtils::SafeSetActive(Refused, isRefused);
    if (isRefused) TellThatItIsRefused();
}
void Component_NGUI_EditCampProfile::SetPending(bool isPending) {
    m_isPending = isPending;
    UIUtils::SafeSetActive(Waiting, isPending);
    UIUtils::SafeSetInteractable(SaveButton, !isPending);
}

void Component_NGUI_EditCampProfile::OnCampProfileSaveClicked() {
    // This trimmed copy without line breaks, and not the field's text, is what gets checked,
    // judged and saved.
    std::string name(engine::Trim(CampNameInput->Text()));
    std::erase(name, '\n');
    if (m_isPending) return;
    // Stands before SetPending and the filter, so a name of the wrong form costs no request.
    if (!platform::PlayerNames::IsValidCampName(name)) return Refuse(true);
    SetPending(true);
    // Who closes the editor meanwhile has saved all the same.
    ProfanityFilter::IsProfaneID(name)
        .Then([self = Self(this), name, picture = Own().Picture](const auto& judged) {
            // The popup stays pending here; Save lifts that itself once the friend service has
            // answered.
            if (judged.Success && !judged.IsProfane) return Save(self, name, picture);
            // IsShowing is asked as well, since a popup can be hidden while its object still
            // exists.
            const bool isOpen = self && self->IsShowing();
            if (isOpen) self->SetPending(false);
            if (!judged.Success) return VGFriendUtils::ShowGenericError(); // the editor keeps what was typed
            // With the popup gone there is no mark to set, but the player is still told that the
            // name wasn't taken.
            isOpen ? self->Refuse(true) : TellThatItIsRefused();
        })
        .Forget();
}

void Component_NGUI_EditCampProfile::Save(const Self& self, const std::string& name,
                                          const std::string& picture) {
    const auto onAnswer = [self, name](bool isDone) {
        const bool isOpen = self && self->IsShowing();
        if (isOpen) self->SetPending(false);
        if (!isDone) return VGFriendUtils::ShowGenericError();
        VGAnalyticsHelper::SendEvent("profile", {{"name", name}});
        ShareStatsAtOnce();
        // Event and stats go out even if the popup was closed. The confirmation needs it open, as
        // it takes the Saved action from the popup's definition.
        if (!isOpen) return;
        AudioManager::Play(SoundClipId::SFX_Friend_Profile_Save);
        // The name is escaped because the message is rich text, in which typed brackets could be
        // read as markup.
        PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                               "Script/Setting_Edit_Profile_Title",
                               Localization::Translate("Script/Settings_Change_Confirmation",
                                                       engine::RichText::Escape(name)),
                               "Script/Button_Okay", true, self->Own().Saved),
                           PopupAdditionMode::REPLACE);
    };
    Profiles().SetProfileInfo(name, picture).Then(onAnswer).Forget();
}

void Component_NGUI_EditCampProfile::OnExitClicked() {
    PlayDialogClosedSound();
    // During a save the sound plays but the popup stays.
    if (!m_isPending) Hide();
}

} // namespace game
