/*
 * Runs one form for two tasks: founding a den, and changing the one the player is in. The choices
 * are kept as indexes and flags, which the buttons step through and ShowOptions turns into text.
 * ReadForm gathers and checks the input; FoundDen or SaveDen then has name and description looked
 * at by the profanity filter before the request goes out. Both wait for answers, during which the
 * buttons are hidden and the page may be destroyed. Founding also costs coins, which are promised
 * before the request and paid or released after it.
 */
#include "features/social/dens/views/DensViewCreate.h"

#include "board/objects/DrawnObjectLists.h"
#include "data/currencies/Currencies.h"
#include "engine/anim/Tween.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "features/social/dens/DenPrice.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/VGDenAnalyticsHelper.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/views/DenTexts.h"
#include "features/social/moderation/ProfanityFilter.h"
#include "texts/LanguageManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

using engine::Task;
using Dens = VGNakamaGroupService;

REGISTER_COMPONENT(DensViewCreate)

// Who has a den changes it here.
static const DensPage s_createPage({.type = DensPanelType::Create,
                                    .look = "Dens-Panel-Create",
                                    .text = "Dens/Tab_Create",
                                    .icon = "icon_den",
                                    .textInDen = "Dens/Tab_Den",
                                    .order = 5,
                                    .hasTab = DensPage::IsInNone});

// --- The form ---

void DensViewCreate::SetUpOnCreate() {
    DensViewPanel::SetUpOnCreate();
    DenName->validator = &VGDenUtils::ValidateDenNameInput;
    DenName->characterLimit = VGDenUtils::NameLimit;
    DenName->ended += [this](const std::string&) {
        if (DenName->EndedByReturn()) Description->Focus();
    };
    Description->validator = &VGDenUtils::ValidateDenDescriptionInput;
    Description->characterLimit = VGDenUtils::DescriptionLimit;
    Description->changed += [this](const std::string&) { ShowOptions(); };
    LeastPower->characterLimit = 7;
    LeastPower->SetText(std::to_string(DrawnObjectLists::GetCampDragonPower()));
    const auto& names = DenTexts::Languages();
    const auto found = std::ranges::find(names, LanguageManager::GetCurrentLanguageName());
    // A language that isn't in the list leaves the index as it was, at first 0.
    if (found != names.end()) m_language = int(found - names.begin());
}

void DensViewCreate::Open() {
    const Dens::Group* den = Dens::MyGroup();
    // With a den the form is filled from it at each opening, so changes that weren't saved are
    // replaced. Without one just the emblem is drawn anew.
    if (den)
        ShowDen(*den);
    else
        Emblem->SetEmblem(DensEmblemDefinition::Randomize()); // what was written stays
    UIUtils::SafeSetText(Heading, Localization::Translate(den ? "Dens/Edit_Title" : "Dens/Create_Title"));
    ShowOptions();
    // Passes the current state on, so a request that is still running keeps its waiting sign when
    // the player comes back.
    ShowButtons(m_isWaiting);
}

void DensViewCreate::ShowDen(const Dens::Group& den) {
    const VGNakamaGroupApi::Metadata facts = den.GetMetadata();
    DenName->SetText(den.Name);
    Description->SetText(den.Description);
    Emblem->SetEmblem(facts.Emblem);
    // The kind is one of three and OnKind counts on from it, so a value from outside 0 to 2 is
    // brought into the range.
    m_kind = std::clamp(facts.PlayType, 0, 2);
    m_isHidden = facts.IsHidden;
    const int choice = VGDenUtils::GetDragonPowerIndexFromValue(facts.MinDP);
    // Choice 0 is a number of the den's own, which goes into the field. With a fixed tier the
    // field gets the player's power instead, as a start in case he switches to a number of his
    // own.
    LeastPower->SetText(std::to_string(choice == 0 ? facts.MinDP : DrawnObjectLists::GetCampDragonPower()));
    SetPowerChoice(choice);
    const auto& names = DenTexts::Languages();
    const auto found =
        std::ranges::find(names, LanguageManager::GetLanguageNameFromLanguageCode(den.LangTag));
    if (found != names.end()) m_language = int(found - names.begin());
}

void DensViewCreate::ShowOptions() {
    // A negative tier means that the number is typed in: the field LeastPower then takes the place
    // of the label.
    const int power = VGDenUtils::DenDragonPowerTier[std::size_t(m_power)];
    UIUtils::SafeSetText(Length, Description->LengthText());
    UIUtils::SafeSetText(Kind, DenTexts::Kind(m_kind));
    UIUtils::SafeSetText(Power, power < 0 ? Localization::Translate("Dialogs/Report_Option_Others")
                                          : DenTexts::LeastPower(power));
    UIUtils::SafeSetActive(Power.Get(), power >= 0);
    UIUtils::SafeSetActive(LeastPower.Get(), power < 0);
    UIUtils::SafeSetText(Language, DenTexts::Languages()[std::size_t(m_language)]);
    UIUtils::SafeSetText(Visibility,
                         Localization::Translate(m_isHidden ? "Script/Den_Hidden" : "Script/Den_Public"));
    // No wallet holds -1, so the next Tick sees a difference and writes the price again.
    m_shownCoins = -1;
}

void DensViewCreate::Tick() {
    // Stores the new amount before ShowPrice reads it, and the text is built again just when the
    // amount has changed.
    if (std::exchange(m_shownCoins, Currencies::GetCurrencyAmount(CurrencyID::Emblems)) !=
        Currencies::GetCurrencyAmount(CurrencyID::Emblems))
        ShowPrice();
}
void DensViewCreate::ShowPrice() {
    const std::string price = Localization::Number(VGDenUtils::CREATE_GROUP_COST());
    // With 30 coins and a price of 100 the button reads "30 / 100" in white; with enough coins it
    // shows the price alone, in yellow.
    const bool canPay = DenPrice::CanPay();
    const std::string coins = canPay ? "" : Localization::Number(m_shownCoins) + " / ";
    Found->SetGrey(!canPay);
    Found->SetText(engine::FormatText(
        "{0} {1}<color={2}>{3}{4}</color>", Localization::Translate("Script/Den_Create"),
        VGDenUtils::GetInlineIconString("DensIconCoin"), canPay ? "#ffdd15" : "#ffffff", coins, price));
}

void DensViewCreate::ShowButtons(bool isWaiting) {
    m_isWaiting = isWaiting;
    UIUtils::SafeSetActive(Found.Get(), !isWaiting && !Dens::MyGroup());
    UIUtils::SafeSetActive(EditButtons, !isWaiting && Dens::MyGroup());
    UIUtils::SafeSetActive(Waiting, isWaiting);
}

// --- Choices ---

void DensViewCreate::OnKind() {
    VGDenAnalyticsHelper::TrackDenUIClick("Create:TogglePlayType");
    m_kind = (m_kind + 1) % 3;
    ShowOptions();
}
void DensViewCreate::OnLanguage() {
    VGDenAnalyticsHelper::TrackDenUIClick("Create:ToggleLanguage");
    // Steps round to 0 after the last language. The list must not be empty, or this would divide
    // by zero.
    m_language = (m_language + 1) % int(DenTexts::Languages().size());
    ShowOptions();
}
void DensViewCreate::OnVisibility() {
    VGDenAnalyticsHelper::TrackDenUIClick("Create:ToggleHidden");
    m_isHidden = !m_isHidden;
    ShowOptions();
}
void DensViewCreate::OnPower() {
    VGDenAnalyticsHelper::TrackDenUIClick("Create:ToggleMinDP");
    SetPowerChoice((m_power + 1) % int(VGDenUtils::DenDragonPowerTier.size()));
    ShowOptions();
}
// A den can't ask for more than its founder has.
void DensViewCreate::SetPowerChoice(int choice) {
    // With a power of 500 a tier of 500 is kept and one of 1000 becomes choice 0. So OnPower goes
    // back to the start at the first tier that is too high.
    m_power = DrawnObjectLists::GetCampDragonPower() < VGDenUtils::DenDragonPowerTier[std::size_t(choice)]
                  ? 0
                  : choice;
}

void DensViewCreate::OnHelpKind() {
    VGDenAnalyticsHelper::TrackDenUIClick("Create:Help_PlayType");
    DensUI::ShowErrorPopup("Script/Den_Type", "Dens/Help_Type");
}
void DensViewCreate::OnHelpVisibility() {
    VGDenAnalyticsHelper::TrackDenUIClick("Create:Help_Hidden");
    DensUI::ShowErrorPopup("Script/Den_Visibility", "Dens/Help_Visibility");
}

void DensViewCreate::OnEmblem() {
    VGDenAnalyticsHelper::TrackDenUIClick("Create:EditEmblem");
    DensUI::ShowEmblemEditor(Emblem->EmblemConfig(),
                             [self = engine::Ref<DensViewCreate>(this)](const DensEmblemConfig& chosen) {
                                 // The editor answers later, when this page may be gone. The
                                 // emblem chosen stays in the form until ReadForm takes it from
                                 // there.
                                 if (!self) return;
                                 self->Emblem->SetEmblem(chosen);
                                 self->Emblem->PlaySheen();
                             });
}

// --- Founding and saving ---

std::optional<DensViewCreate::Form> DensViewCreate::ReadForm() {
    Form form;
    form.name = engine::Trim(DenName->Text());
    form.description = engine::Trim(Description->Text());
    form.language = DenTexts::CodeOfLanguage(m_language);
    form.facts.IsHidden = m_isHidden;
    form.facts.PlayType = m_kind;
    form.facts.Emblem = DensEmblemDefinition::ConvertConfigToString(Emblem->EmblemConfig());
    const int chosen = VGDenUtils::DenDragonPowerTier[std::size_t(m_power)];
    // An empty or unreadable field counts as 0, and a negative number is raised to 0 below.
    const int power = chosen >= 0 ? chosen : engine::ParseNumber<int>(LeastPower->Text()).value_or(0);
    form.facts.MinDP = std::max(power, 0);
    // The first fault found is the one shown, so the order matters: an empty name would also be
    // too short. Length is counted in code points, so a letter of several bytes counts once. With
    // a power of 500, a least power of 500 passes and 501 is refused.
    const char* wrong = form.name.empty() ? "Script/Den_Error_Profile_NoName"
                        : engine::ToCodePoints(form.name).size() < VGDenUtils::LeastNameLength
                            ? "Script/Den_Error_Profile_NameTooShort"
                        : form.description.empty() ? "Script/Den_Error_Profile_NoDesc"
                        : DrawnObjectLists::GetCampDragonPower() < form.facts.MinDP
                            ? "Script/Den_Error_Profile_MinDp"
                            : nullptr;
    if (!wrong) return form;
    DensUI::ShowErrorPopup("Script/CloudSave_Upload_UploadFail_Header", wrong);
    return std::nullopt;
}

void DensViewCreate::OnFound() {
    VGDenAnalyticsHelper::TrackDenUIClick("Create:Confirm");
    if (!DenPrice::CanPay()) {
        engine::Tween::ShakePosition(Found->Owner(), {8, 0}, 0.4f);
        const std::string missing =
            Localization::Translate("Script/Dialog_NotEnoughCoins_Body",
                                    Localization::Number(Currencies::GetCurrencyAmount(CurrencyID::Emblems)),
                                    Localization::Number(VGDenUtils::CREATE_GROUP_COST()));
        return DensUI::ShowErrorPopup("Script/Dialog_NotEnoughCoins_Title", missing);
    }
    if (const auto form = ReadForm()) FoundDen(*form).Forget();
}

// The form is taken by value because this goes on after OnFound has returned and its own copy is
// gone.
Task<> DensViewCreate::FoundDen(Form form) {
    const engine::Ref<DensViewCreate> self = this;
    ShowButtons(true);
    const std::string seen = form.name + " " + form.description;
    const auto words = co_await ProfanityFilter::IsProfaneID(seen);
    // Nothing has been promised or requested yet, so founding simply ends with the page.
    if (!self) co_return;
    // A filter that gave no answer stops the founding just as a bad word does; they differ in the
    // message shown.
    if (!words.Success || words.IsProfane) {
        ShowButtons(false);
        if (words.IsProfane)
            co_return DensUI::ShowErrorPopup("Script/Den_Create_Text_NotAllowed_Header",
                                             "Script/Den_Create_Text_NotAllowed_Body");
        VGDenAnalyticsHelper::TrackDenCreateRejected(form.name, form.description);
        co_return DensUI::ShowGenericError();
    }
    VGNakamaGroupApi::CreateGroupRequest request;
    request.Name = form.name;
    request.Desc = form.description;
    request.Language = form.language;
    request.Metadata = form.facts;
    request.Metadata.MotD = Localization::Translate("Script/Button_Awesome");
    // Has to come before the request, so that the promise already stands if the answer gets lost.
    DenPrice::Promise();
    const RpcResponseCode code = co_await Dens::CreateGroupAsync(request);
    // Paying needs the id of the new den. After UnknownError or NetworkNotReachable the promise is
    // neither paid nor forgotten, because the den may have been founded without the answer
    // arriving. A clear refusal releases it. None of this touches the page, so self is checked
    // just for the buttons.
    if (code == RpcResponseCode::Success && Dens::MyGroup())
        DenPrice::Pay(Dens::MyGroup()->Id); // although the page may be gone
    else if (code != RpcResponseCode::UnknownError && code != RpcResponseCode::NetworkNotReachable)
        // else it may be there all the same
        DenPrice::Forget();
    if (self) ShowButtons(false);
}

void DensViewCreate::OnCancel() {
    VGDenAnalyticsHelper::TrackDenUIClick("Create:Cancel");
    DensUI::ShowMainPanel(DensPanelType::Members);
}

void DensViewCreate::OnSave() {
    VGDenAnalyticsHelper::TrackDenUIClick("Create:Save");
    if (const auto form = ReadForm()) SaveDen(*form).Forget();
}

Task<> DensViewCreate::SaveDen(Form form) {
    const engine::Ref<DensViewCreate> self = this;
    ShowButtons(true);
    const std::string seen = form.name + " " + form.description;
    const auto words = co_await ProfanityFilter::IsProfaneID(seen);
    if (!self) co_return;
    // Asked for after the wait, since the player may have left the den meanwhile. The pointer is
    // used before the next wait and not after it.
    const Dens::Group* den = Dens::MyGroup();
    if (!words.Success || words.IsProfane || !den) {
        ShowButtons(false);
        if (words.IsProfane)
            DensUI::ShowErrorPopup("Script/Dialog_ProfaneName_Header", "Script/Dialog_ProfaneName_Body");
        else
            DensUI::ShowGenericError();
        co_return;
    }
    VGNakamaGroupApi::UpdateGroupProfileRequest request;
    request.Name = form.name;
    request.Desc = form.description;
    request.Language = form.language;
    request.Metadata = form.facts;
    // The form has no field for this text, so it is carried over from the den; otherwise the
    // request would go out without it.
    request.Metadata.MotD = den->GetMetadata().MotD;
    const RpcResponseCode code = co_await Dens::UpdateGroupProfileAsync(request);
    if (!self) co_return;
    ShowButtons(false);
    // The player may have turned to another page while the request ran, and then he isn't pulled
    // away from it. After a failure the form stays open with what he wrote.
    if (code == RpcResponseCode::Success && DensUI::CurrentPanel() == DensPanelType::Create)
        DensUI::ShowMainPanel(DensPanelType::Members);
}

} // namespace game
