/*
 * Draws one player's row in a friend list and passes its button presses on. The list hands it a
 * FriendRowData, whose look decides in Render which card, texts and buttons are seen. A press
 * turns the button's name into a FriendDeed, and Do gives that to the data's act function, so
 * whoever made the data decides what happens.
 */
#include "features/social/friends/hub/Component_NGUI_FriendScrollItem.h"

#include "config/HalcyraAppConfig.h"
#include "engine/anim/StateSwitch.h"
#include "engine/anim/Tween.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "framework/services/VGServices.h"
#include "presentation/FloatingText.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/widgets/PlayerRow.h"
#include "ui/widgets/Portrait.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_FriendScrollItem)

using engine::Tween;

bool FriendRowData::Equals(const VGScrollViewElementData& other) const {
    const auto* row = dynamic_cast<const FriendRowData*>(&other);
    // Two rows are the same if look, user id and request key agree, where no request counts as an
    // empty key. A change in isAsked, comesAfter or act alone does not make a row different.
    return row && row->look == look && row->user->Id == user->Id &&
           (row->request ? row->request->RequestKey : "") == (request ? request->RequestKey : "");
}

void Component_NGUI_FriendScrollItem::SetUpOnCreate() {
    // Only buttons named like a FriendDeed are wired. The deed is fixed here, but whom it concerns
    // is read at the press, so one row can serve several players in turn.
    for (engine::Button* button : Owner()->GetAllInChildren<engine::Button>(true))
        if (const auto deed = engine::EnumParse<FriendDeed>(button->Name()))
            button->clicked += [this, deed = *deed] { Do(deed); };
}
void Component_NGUI_FriendScrollItem::Do(FriendDeed deed) {
    const VGScrollViewElementDataPtr held = Data(); // the answer may replace it
    const auto& data = static_cast<const FriendRowData&>(*held);
    if (data.act) data.act(deed, *this);
}

void Component_NGUI_FriendScrollItem::Render() {
    using enum FriendRowLook;
    auto& data = static_cast<FriendRowData&>(*Data());
    const ISocialModuleFriendService& friends = *VGServices::GetFriendService();
    const VGUserModel& user = *data.user;
    const bool isMail = data.look == Gift || data.look == Request;
    const bool isNameless = user.Name.empty(); // the player himself, until he has chosen one
    Row->Show(isNameless ? Localization::Translate("Script/Setting_Edit_Profile_Default_Name") : user.Name,
              isNameless ? Portrait::NameOf(1) : user.ProfilePicUrl, user.DragonPower, user.StarCount);
    UIUtils::SafeSetSprite(Get<engine::Picture>(),
                           engine::SpriteLibrary::Get(data.look == Me ? "ui_card_gold" : "ui_card"));
    UIUtils::SafeSetActive(You, data.look == Me);
    UIUtils::SafeSetActive(PlayerStats, !isMail && !isNameless);
    UIUtils::SafeSetActive(Message, isMail);
    UIUtils::SafeSetText(
        Message, Localization::Translate(data.look == Gift ? "Friends/GiftForYou" : "Friends/BeFriends"));
    // The state is the enumerator's own name, so a new or renamed FriendRowLook needs a state of
    // that name in Deeds.
    UIUtils::SafeSetState(Deeds, engine::EnumName(data.look));
    UIUtils::SafeSetState(GiftLook, friends.HasUserBeenSentGift(user.Id)       ? "Sent"
                                    : friends.GetNumberOfGiftsLeftToSend() > 0 ? "Available"
                                                                               : "Disabled");
    UIUtils::SafeSetState(AddLook, data.isAsked || friends.HasInviteBeenSent(user.Id) ? "Sent" : "Available");
    UIUtils::SafeSetActive(Dots, HalcyraAppConfig::Settings.ReportingEnabled &&
                                     (data.look == Friend || data.look == Found || data.look == Gift));

    constexpr float k_popUp = 0.2f;
    // Taking the delay out leaves -1, so the row pops in once. With 0.3 it waits 0.3 s at size
    // zero, grows for 0.2 s and stands after 0.5; the next Render finds -1 and sets full size at
    // once. The old tween is stopped first, or it would go on scaling the row for data it no
    // longer shows.
    const float delay = std::exchange(data.comesAfter, -1);
    Tween::StopNamed(Owner(), "PopIn");
    Owner()->SetLocalScale(delay < 0 ? engine::Vec3{1, 1, 1} : engine::Vec3{0, 0, 1});
    if (delay >= 0)
        Tween::ScaleTo(Owner(), engine::Vec2{1, 1}, k_popUp)
            .After(delay)
            .With(engine::Ease::OutBack)
            .Named("PopIn");
}

void Component_NGUI_FriendScrollItem::ShowGiftSentFX() {
    engine::Object* place = GiftLook ? GiftLook->Owner() : Owner();
    engine::Template::Create("Effect_Milestone", place);
    FloatingText::CreateOverUGUI(Localization::Translate("Dialogs/Friend_Sent_Button"),
                                 "FloatingTextPro_InfoNormal_Green", place, {.rise = 40, .lifetime = 2});
    Tween::PunchScale(place, {0.2f, 0.2f}, 0.4f);
}

void Component_NGUI_FriendScrollItem::SlideAway(std::function<void()> then) {
    constexpr float k_way = -1600, k_seconds = 0.2f;
    // From x = 20 the row goes to -1580. It is put back before then runs, so that then finds it at
    // its old place.
    const engine::Vec2 place = Owner()->LocalPosition().XY();
    Tween::MoveTo(Owner(), engine::Vec2{place.x + k_way, place.y}, k_seconds)
        .With(engine::Ease::InOutQuad)
        .OnComplete([this, place, then = std::move(then)] {
            Owner()->SetLocalPosition(engine::Vec3(place, Owner()->LocalPosition().z)); // it serves again
            then();
        });
}

} // namespace game
