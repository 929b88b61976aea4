/*
 * Gives the player what the server sends as gifts, each gift id once. Complete hands each gift to
 * CompleteGift, which checks it and picks a path by its product. Land and the two passes are given
 * at once; things are first shown in a popup and given when that closes. The paths share one
 * order: the gift's mark is claimed in GivenOnce within the same InOneStep as the giving,
 * ConfirmGift then flushes the save and tells the server where it waits for that, and events or
 * further popups come last.
 */
#include "features/crm/CRMGifts.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/base/Text.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "features/crm/CRMEvents.h"
#include "features/crm/HCCRMOffer.h"
#include "features/crm/ICRMService.h"
#include "features/events/VGEventManager.h"
#include "features/season_pass/RoyalPassConfigManager.h"
#include "features/season_pass/RoyalPassManager.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/land/PremiumLand.h"
#include "features/shop/pass/DailyPass.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/ServiceLocator.h"
#include "levels/GivenOnce.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSyncManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>
#include <map>
#include <set>

namespace game {

REGISTER_COMPONENT(CRMRedeemItemModal)
REGISTER_COMPONENT(CRMRedeemPictureModal)

static std::string MarkOfGift(const RedeemGiftData& gift) {
    // The prefix keeps gifts apart from purchases, whose marks in GivenOnce begin with "offer:".
    return "gift:" + gift.id;
}

// The player has it, and that is saved.
static void ConfirmGift(const RedeemGiftData& gift) {
    // The flush comes before the word to the server. The other way round, the server could count a
    // gift as delivered whose save was then lost.
    VGSyncManager::Instance()->Flush();
    ServiceLocator& services = ServiceLocator::Instance();
    if (gift.redeemNotifyType == RedeemNotifyType::Manual && services.HasService<ICRMService>())
        services.GetService<ICRMService>().ValidateRedeemGift({gift.id});
}

// Returns false so that a caller can report and leave in one statement.
static bool RefuseGift(const std::string& reason) {
    ErrorReporting::RecordException("RedeemGiftError", "Failed to redeem CRM gift item",
                                    {{"redeem_error", reason}});
    return false;
}

// --- Things ---

static bool ShowThings(const RedeemGiftData& gift) {
    if (gift.payloads.empty()) return RefuseGift("Tried to redeem an item with no payload");
    std::int64_t things = 0;
    for (const CRMRedeemPayloadData& thing : gift.payloads) {
        // The sum has 64 bits because the amounts come from the server: two of 2,000,000,000 make
        // 4,000,000,000, which an int can't hold. A negative amount counts as none, as it does in
        // GiveThings.
        things += std::max(thing.amount, 0);
        if (things > Goods::k_mostAtOnce) return RefuseGift("Too many things at once: " + thing.id);
        const MatchObjectDefinition* kind = MatchObjectDefinition::Find(thing.id);
        if (!kind) return RefuseGift("Tried to redeem undefined item: " + thing.id);
        const auto level = LevelDataManager::Get(thing.target);
        // A kind with mood points needs a target that is found and is a dragon house level. Other
        // kinds may come without a target, but a target that is named must exist.
        if (kind->HasMoodPoints() && !(level && level->IsDragonHouseLevel()))
            return RefuseGift("Tried to redeem DH item to a non DH level: " + thing.id + " -> " +
                              thing.target);
        if (!thing.target.empty() && !level)
            return RefuseGift("Tried to redeem an item to an unknown level: " + thing.id + " -> " +
                              thing.target);
    }
    // The server may tell of one twice.
    static std::map<std::string, std::weak_ptr<ModalDialogDefinition>> s_shown;
    // The map holds the popup weakly, so an entry runs out when its popup is gone. A gift that
    // still has no mark by then can be shown again.
    std::weak_ptr<ModalDialogDefinition>& shown = s_shown[gift.id];
    // This counts as success, since the popup that is already there will give the things when it
    // closes.
    if (!shown.expired()) return true;
    const auto popup = std::make_shared<CRMRedeemModalDefintion>(gift);
    shown = popup;
    PopupManager::Show(popup);
    return true;
}

static void TellOfThings(const std::string& step, const RedeemGiftData& gift) {
    engine::OrderedMap<std::string, int> counts;
    // Payloads of the same kind are added up: 2 for one level and 3 for another are reported as 5.
    for (const CRMRedeemPayloadData& thing : gift.payloads) counts[thing.id] += thing.amount;
    CRMEvents::SendCRMRedeemItemEvent(step, counts);
}

static void GiveThings(const RedeemGiftData& gift) {
    const bool isGiven = VGSaveLoad::InOneStep([&] {
        // Claiming first means that a gift whose mark exists leaves here before anything is given.
        if (!GivenOnce::Claim(MarkOfGift(gift))) return false;
        for (const CRMRedeemPayloadData& thing : gift.payloads) {
            // Goods wants one entry for each object, so an amount of 3 becomes the same id three
            // times. Without the max, a negative amount would turn into an enormous vector size.
            Goods goods{.objects = std::vector<std::string>(std::max(thing.amount, 0), thing.id),
                        .source = ItemSource::FromRedeem(),
                        .isUnlocked = true,
                        .bubbleSource = LootOrbSource::CRM};
            if (!thing.target.empty()) goods.levelID = thing.target;
            goods.Give([] { return true; });
        }
        return true;
    });
    if (!isGiven) return;
    ConfirmGift(gift);
    TellOfThings("redeemed", gift);
}

// --- Land ---

static bool GiveLand(const RedeemGiftData& gift) {
    std::vector<int> lands;
    std::vector<std::string> newLands;
    for (const CRMRedeemPayloadData& land : gift.payloads)
        for (const int number : {1, 2, 3}) {
            // The number is found by building each name and comparing: "halcyra_premiumland_2"
            // gives 2. An id that fits none of the three adds nothing.
            if (land.id != "halcyra_premiumland_" + std::to_string(number)) continue;
            lands.push_back(number);
            // Ownership must be asked before the claim below, or the new lands could no longer be
            // told from the old ones.
            if (!ShopSaveManager::OwnsPremiumLand(number)) newLands.push_back(land.id);
        }
    const PackContents contents = PremiumLand::ContentsOf(lands);
    const bool isGiven = VGSaveLoad::InOneStep([&] {
        if (!GivenOnce::Claim(MarkOfGift(gift))) return false;
        if (contents.claim) contents.claim();
        return true;
    });
    if (!isGiven) return false;
    ConfirmGift(gift);
    if (!contents.given) return true; // the player has this land
    contents.given();
    // One popup for each land that is new: of lands 1 and 2, with 1 owned before, only 2 is shown.
    for (const std::string& id : newLands) PopupManager::Show(CRMRedeemPictureDefinition::Land(id));
    return true;
}

static bool GiveDailyPass(const RedeemGiftData& gift) {
    const bool isGiven = VGSaveLoad::InOneStep([&] {
        // The order matters. A gift that has its mark is never credited again, and the mark is set
        // only after the credit succeeded, so a refused credit leaves the gift open for another
        // try.
        return !GivenOnce::Has(MarkOfGift(gift)) && DailyPass::CreditGift() &&
               GivenOnce::Claim(MarkOfGift(gift));
    });
    if (!isGiven) return false;
    ConfirmGift(gift);
    DailyPass::ShowCollected();
    return true;
}

// Success and failure go out under the same error name; only the text tells them apart.
static void ReportGoldPass(const std::string& outcome) {
    ErrorReporting::RecordException("RoyalPassException", "[Redeem] " + outcome);
}
// The server tells of it at each arrival in the camp: once is enough.
static void ReportWaitingGoldPass(const RedeemGiftData& gift) {
    static std::set<std::string> s_reported;
    // Must be read before the insert, which would make it false for the first gift, too. It asks
    // whether any gift was reported since the game started, not whether this one was.
    const bool isFirst = s_reported.empty();
    if (!s_reported.insert(gift.id).second) return;
    if (RoyalPassManager::IsGoldPassActive())
        ReportGoldPass("Gold Pass redeem aborted, user already has Gold Pass");
    else
        ReportGoldPass(isFirst ? "Season is not active, set gold pass redeem waiting"
                               : "Gold Pass redeem aborted, user already has Gold Pass redeem waiting");
}

// It waits on the server for a season whose pass the player doesn't have.
static bool GiveGoldPass(const RedeemGiftData& gift) {
    const bool isGiven = VGSaveLoad::InOneStep([&] {
        // As with the daily pass, a refused upgrade leaves no mark, so the gift can be tried again
        // when the server next sends it.
        return !GivenOnce::Has(MarkOfGift(gift)) && RoyalPassManager::UpgradeToGold() &&
               GivenOnce::Claim(MarkOfGift(gift));
    });
    if (!isGiven) {
        ReportWaitingGoldPass(gift);
        return false;
    }
    ConfirmGift(gift);
    ReportGoldPass("Successfully redeemed gold pass");
    RoyalPassManager::WelcomeGoldPass();
    PopupManager::Show(CRMRedeemPictureDefinition::GoldPass());
    return true;
}

// --- All ---

static bool CompleteGift(const RedeemGiftData& gift) {
    if (gift.product.empty() || gift.status.empty()) return RefuseGift("Missing product or status");
    if (gift.status != "WAITING") return RefuseGift("Tried to redeem an item multiple times: " + gift.id);
    // This stands before the choice by product, or things that were given already would be shown
    // in a popup again.
    if (GivenOnce::Has(MarkOfGift(gift))) { // the server didn't hear of it
        ConfirmGift(gift);
        return true;
    }
    if (gift.product == "halcyra_item") return ShowThings(gift);
    if (gift.product == "halcyra_premiumland_item") return GiveLand(gift);
    if (gift.product == "halcyra_gempack30day") return GiveDailyPass(gift);
    if (gift.product == "halcyra_goldpass_item") return GiveGoldPass(gift);
    return RefuseGift("Invalid gift: " + gift.product + ":" + gift.id + ":" + std::to_string(gift.amount));
}

bool CRMGifts::Complete(const std::vector<RedeemGiftData>& gifts) {
    bool isComplete = !gifts.empty();
    // Unlike &&, the &= still calls CompleteGift after a failure: when the second of three gifts
    // fails, the third is handled all the same and the result is false.
    for (const RedeemGiftData& gift : gifts) isComplete &= CompleteGift(gift);
    return isComplete;
}

void CRMGifts::OnArrivedInCamp() {
    ServiceLocator& services = ServiceLocator::Instance();
    if (!services.HasService<ICRMService>()) return;
    services.GetService<ICRMService>().FinishPromoCode();
    services.GetService<ICRMService>().RedeemGift({}, {});
}

// --- The popups ---

std::shared_ptr<CRMRedeemPictureDefinition> CRMRedeemPictureDefinition::GoldPass() {
    const auto popup =
        std::make_shared<CRMRedeemPictureDefinition>("icon_season", "Season/GoldPass", "halcyra_gold_pass");
    // Without season data Art stays unset, and the popup keeps the icon named above.
    if (const auto* season = RoyalPassConfigManager::Data())
        popup->Art = season->Config.PurchaseInfo.ImagePrefab;
    return popup;
}
std::shared_ptr<CRMRedeemPictureDefinition> CRMRedeemPictureDefinition::Land(const std::string& id) {
    return std::make_shared<CRMRedeemPictureDefinition>("sign_golden_land", "Shop/GoldenLand_Title", id);
}

void CRMRedeemPictureModal::Fill(const CRMRedeemPictureDefinition& definition) {
    // Creating the art is part of the condition: it happens only if there is a picture to hang it
    // on and the template exists. If it fails, the sprite is used instead.
    const bool hasArt = picture && engine::Template::Exists(definition.Art) &&
                        engine::Template::Create(definition.Art, picture->Owner());
    UIUtils::SafeSetSprite(picture, hasArt ? nullptr : engine::SpriteLibrary::Get(definition.Picture));
    UIUtils::SafeSetText(text, Localization::Translate(definition.Text));
}
// The gift was given and saved before this popup opened, so closing it only sends the event.
void CRMRedeemPictureModal::OnClosed() {
    CRMEvents::SendCRMRedeemItemEvent(
        "redeemed", {{static_cast<const CRMRedeemPictureDefinition&>(*m_definition).NameInEvents, 1}});
}

static std::string WhereTo(const CRMRedeemPayloadData& thing) {
    const auto level = LevelDataManager::Get(thing.target);
    if (!level) return "";
    const EventPtr event = VGEventManager::GetCurrentEvent();
    // A level that belongs to the running event goes by the event's name, others by their banner.
    // If that name is empty, the raw target id is shown.
    const bool isEvents = event && event->GetLevelId() == thing.target;
    const std::string name = isEvents ? event->EventName() : level->LevelBanner();
    return " → " + (name.empty() ? thing.target : name);
}

constexpr int k_giftsOnPage = 3;

void CRMRedeemItemModal::Fill(const CRMRedeemModalDefintion& definition) {
    for (const CRMRedeemPayloadData& thing : definition.Item.payloads) {
        engine::Object* cell = engine::Template::Create("popups/CRMGift", grid);
        // A cell that couldn't be made isn't counted, so the pages are reckoned from the cells
        // that really are in the grid.
        if (!cell) continue;
        if (auto* icon = cell->GetInChildren<Component_UGUI_DrawnObjectIcon>(true))
            icon->CreateLayeredObject(thing.id);
        UIUtils::SafeSetText(cell->Find("Cell/Count")->Get<engine::Label>(),
                             "x" + std::to_string(thing.amount));
        // Find needs no null check here: ShowThings refuses a gift with an unknown kind before it
        // makes the popup.
        UIUtils::SafeSetText(cell->Find("Name")->Get<engine::Label>(),
                             MatchObjectDefinition::Find(thing.id)->Name() + WhereTo(thing));
        ++m_count;
    }
    auto* strip = grid->Parent()->Get<engine::LayoutElement>();
    // With fewer than three gifts the strip shrinks to fit them: two take 2/3 of its width. The
    // cast keeps the division from being done in whole numbers, which would give 0.
    if (m_count < k_giftsOnPage) strip->width *= float(m_count) / k_giftsOnPage;
    // Comes after the counting, since the arrows depend on m_count. The page is 0 already, so
    // nothing slides.
    ShowPage(0);
    TellOfThings("visible", definition.Item);
}

void CRMRedeemItemModal::ShowPage(int page) {
    // A second slide started midway would move the grid from a place between two pages, and it
    // would no longer rest on a page's edge.
    if (m_slide.IsRunning()) return;
    // Pages count from 0: seven gifts give (7 - 1) / 3 = 2, three give 0. With no gifts, -1 / 3 is
    // cut to 0, so the clamp keeps a valid range.
    const int last = (m_count - 1) / k_giftsOnPage, before = m_pageIndex;
    m_pageIndex = std::clamp(page, 0, last);
    if (m_pageIndex != before) {
        // A page is as wide as the strip plus the gap between its last cell and the next page's
        // first. Going from page 0 to 1 gives a factor of -1, so the grid moves left.
        const float pageWidth =
            engine::RectTransform::Of(grid->Parent())->Width() + grid->Get<engine::RowLayout>()->spacing;
        m_slide = engine::Tween::MoveBy(grid, {pageWidth * float(before - m_pageIndex), 0}, 0.4f);
    }
    // With a single page both arrows are hidden. Otherwise both stay visible, and the one that
    // leads nowhere can't be pressed.
    for (const auto& [button, leads] :
         {std::pair(leftButton.Get(), m_pageIndex > 0), std::pair(rightButton.Get(), m_pageIndex < last)}) {
        UIUtils::SafeSetActive(button, last > 0);
        UIUtils::SafeSetInteractable(button->Get<engine::Button>(), leads);
    }
}

void CRMRedeemItemModal::OnClosed() {
    GiveThings(static_cast<const CRMRedeemModalDefintion&>(*m_definition).Item);
}

} // namespace game
