// Where the links of the legal texts lead.
#include "engine/base/TextFormat.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "features/compliance/ComplianceService.h"
#include "features/compliance/LinkTaps.h"
#include "platform/Deployment.h"
#include "platform/device/Network.h"
#include "texts/Localization.h"

using namespace engine;

namespace game {

REGISTER_COMPONENT(LinkTaps)

// A finger is larger than a line.
void LinkTaps::OnRelease(const WidgetTouch& touch, bool inside) {
    constexpr float k_halfHeight = 24;
    const auto* label = Get<Label>();
    const auto* canvas = Owner()->GetInParents<Canvas>();
    if (!inside || !label || !canvas) return;
    const float reach = k_halfHeight * canvas->PixelsPerUnit();
    // Tries the touched spot first, then further away, and the first link found wins. At 2 pixels
    // per unit the reach is 48, so the offsets are 0, -24, 24, -48 and 48 pixels.
    for (const float step : {0.0f, -0.5f, 0.5f, -1.0f, 1.0f})
        if (const auto [id, index] = label->LinkAt(touch.position + Vec2{0, step * reach}); index >= 0)
            return OpenLegalLink(id);
}

// "Pages/Terms_Title", an intro, and cards with a headline each.
class LegalPage : public Component {
    COMPONENT(LegalPage, Component)
public:
    Ref<Label> Title;
    // Each row needs at least two labels, the headline before the text, because Fill takes them by
    // position.
    Ref<ListView> Cards;
    FIELDS(LegalPage, Title, Cards)

    void Fill(const std::string& page) {
        // Builds keys such as "Pages/Terms_Head_1" from the page and the part.
        const auto text = [&](const std::string& part) {
            return Localization::Translate("Pages/" + page + "_" + part, LegalTexts::k_company);
        };
        Title->SetText(text("Title"));
        const auto exists = [&](int card) {
            return Localization::Exists("Pages/" + page + "_Head_" + std::to_string(card));
        };
        // Card 0 is the intro and needs no headline. Cards from 1 on go by their "Head" key, and
        // the first gap ends the page: with Head_1, Head_2 and Head_4 there are three rows, the
        // intro and two cards.
        for (int card = 0; card == 0 || exists(card); ++card) {
            // Growing row by row makes the row exist before it is filled. It also starts again at
            // one, so a shorter page keeps no rows of a longer one.
            Cards->SetCount(card + 1);
            const auto labels = Cards->Row(card)->GetAllInChildren<Label>(true);
            const std::string number = "_" + std::to_string(card);
            labels.at(0)->SetText(card ? text("Head" + number) : "");
            labels.at(0)->Owner()->SetActive(card > 0);
            labels.at(1)->SetText(text(card ? "Text" + number : "Intro"));
        }
    }
};
REGISTER_COMPONENT(LegalPage)

// Nobody on the way shall change what the player agrees to.
static std::string OverHttps(std::string address) {
    return address.starts_with("http://") ? address.insert(4, "s") : address;
}

void OpenLegalLink(const std::string& id) {
    const bool isTerms = id == "tosLink";
    // An id that is neither "tosLink" nor "legalAds" leads to the privacy text.
    const std::string setting = isTerms ? "TERMS_URL" : id == "legalAds" ? "ADS_LEGAL_URL" : "PRIVACY_URL";
    const std::string address = OverHttps(platform::DeploymentSetting(setting));
    // Without an address the built-in page is shown, which needs no network, so the reachability
    // test is skipped.
    const bool canOpen = address.empty() || platform::Network::CanReach(address);
    if (isTerms && canOpen) SendComplianceEvent("tos_notice", "terms_of_services");
    if (address.empty()) {
        // The dialog comes first because Fill needs its LegalPage to be in the scene already.
        // Nobody waits for the dialog's result.
        ComplianceDialog::Ask({.type = DialogType::Page}).Forget();
        Scene::FindFirst<LegalPage>()->Fill(isTerms ? "Terms" : "Privacy");
    } else if (canOpen) {
        platform::Network::OpenLink(address);
    } else {
        ComplianceDialog::Ask({.type = DialogType::Error,
                               .texts = {{"Frame/HeaderPlace", "Connection_Error_Title"},
                                         {"Frame/Body/Text", "Connection_Error_Body"}}})
            .Forget();
    }
}

} // namespace game
