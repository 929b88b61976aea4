/*
 * Talks to the CRM server about codes, gifts and what it knows of the player. Each public call
 * starts a task that posts a request and, for codes and gifts, passes the answer on to be given
 * and then runs one of two actions. The tasks may outlast the service, so each keeps its own copy
 * of m_isAlive and looks at it before it uses the service again after a wait. A code that was sent
 * is also stored, so that FinishPromoCode can take it up again at a later time.
 */
#include "features/crm/CRMService.h"

#include "engine/base/Text.h"
#include "features/crm/CRMGifts.h"
#include "features/crm/CRMRedeemCode.h"
#include "features/social/signin/IFacebookService.h"
#include "framework/infra/VGJson.h"
#include "framework/services/VGServices.h"
#include "platform/server/LocalServer.h"

using namespace engine;

namespace game {

constexpr char k_askedCode[] = "crm_asked_code"; // sent, and not answered yet

void CRMService::Awake() {
    m_rest.emplace(
        RestAdapterData{"CRM-API", "4.2.2", platform::LocalServer::AddressOf("CRM", "/crm/v1"), 15.0f});
}

// --- Codes ---

struct RedeemCodeResponse : RestBaseResponse {
    RedeemedCodeData code;
    FIELDS_WITH_BASE(RedeemCodeResponse, RestBaseResponse, code)
    std::vector<std::string> SignedTexts() const {
        return {ToText(responseTimestamp),
                ToText(code.amount),
                code.appId,
                code.platform,
                code.product,
                code.code};
    }
};

void CRMService::RedeemPromoCode(const std::string& code, Action succeeded, Action failed) {
    // A code that was already redeemed on this device fails here, without asking the server.
    if (code.empty() || CRMRedeemCode::WasRedeemed(code)) return Run(failed);
    m_persistency->SetString(k_askedCode, code, true); // the game may be ended before the answer
    AskForCode(code, succeeded, failed).Forget();
}

void CRMService::FinishPromoCode() {
    const std::string code = m_persistency->GetString(k_askedCode);
    // The empty actions matter: AskForCode takes a missing failed action as a sign that no player
    // is waiting for the result.
    if (!code.empty()) RedeemPromoCode(code, {}, {});
}

Task<> CRMService::AskForCode(std::string code, Action succeeded, Action failed) {
    const auto isAlive = m_isAlive;
    // Counts as answered unless an error shows otherwise, so success needs no line of its own.
    bool isGiven = false, isAnswered = true;
    try {
        Json request = NewRequest();
        request["value"] = code;
        const RedeemCodeResponse answer = co_await m_rest->Post<RedeemCodeResponse>("/redeem/code", request);
        // A good answer isn't enough: Complete may still refuse it, for an unknown product or too
        // little money to take back, and then the failed action runs.
        isGiven = *isAlive && CRMRedeemCode::Complete(answer.code);
    } catch (const Error& error) {
        const auto* rest = dynamic_cast<const RestError*>(&error);
        isAnswered = !rest || !rest->IsMadeHere(); // a server in trouble refuses nothing
        if (*isAlive) Log().Warn("Nothing comes for the code: {0}", error.what());
    }
    // If the service is gone the stored code stays where it is, and can be asked for again.
    if (!*isAlive) co_return;
    const bool isPlayerTold = bool(failed); // else a later start asks again
    // Without a connection, a silent retry keeps the code for another time. A player who typed it
    // is told of the failure and can enter it again, so it is removed even without an answer.
    if (isAnswered || isPlayerTold) m_persistency->Remove(k_askedCode);
    Run(isGiven ? succeeded : failed);
}

// --- Gifts ---

struct RedeemGiftResponse : RestBaseResponse {
    std::vector<Json> gifts;
    FIELDS_WITH_BASE(RedeemGiftResponse, RestBaseResponse, gifts)
    std::vector<std::string> SignedTexts() const {
        return {ToText(responseTimestamp), ToText(int(gifts.size()))};
    }
};

void CRMService::RedeemGift(Action succeeded, Action failed) {
    // Without a server the failed action runs at once, and no task is started.
    if (!m_rest->HasServer()) return Run(failed);
    AskForGifts(succeeded, failed).Forget();
}

Task<> CRMService::AskForGifts(Action succeeded, Action failed) {
    const auto isAlive = m_isAlive;
    bool areGiven = false;
    try {
        const RedeemGiftResponse answer =
            co_await m_rest->Post<RedeemGiftResponse>("/redeem/gift", NewRequest());
        // Nothing is given once the service is gone, and no action is run then either.
        areGiven = *isAlive && CRMGifts::Complete(VGJson::ReadEach<RedeemGiftData>(answer.gifts));
    } catch (const Error& error) {
        if (*isAlive) Log().Warn("No gifts: {0}", error.what());
    }
    if (*isAlive) Run(areGiven ? succeeded : failed);
}

void CRMService::ValidateRedeemGift(const std::vector<std::string>& ids) {
    if (ids.empty())
        Log().Error("There is no item to be validated!");
    else
        TellGiven(ids).Forget();
}

// The IDs are taken by value, as the caller's list may be gone before the server answers.
Task<> CRMService::TellGiven(std::vector<std::string> ids) {
    const auto isAlive = m_isAlive;
    Json request = NewRequest();
    request["ids"] = ids;
    try {
        co_await m_rest->Post<RestBaseResponse>("/redeem/gift/status", request);
        if (*isAlive) Log().Info("Redeemed items are validated");
    } catch (const Error& error) { // they come again, and are told again
        if (*isAlive) Log().Error("Redeemed items are not validated! {0}", error.what());
    }
}

// --- What the server knows ---

struct GetUserAttributesResponse : RestBaseResponse {
    Json data = Json::object();
    FIELDS_WITH_BASE(GetUserAttributesResponse, RestBaseResponse, data)
    std::vector<std::string> SignedTexts() const {
        return {ToText(responseTimestamp), ToText(int(data.size()))};
    }
};

Promise<Json> CRMService::GetServerUserAttributes() {
    return AskForAttributes();
}

static Json FacebookId() {
    const IFacebookService* facebook = VGServices::GetFacebookAdapter();
    const FBUser* player = facebook && facebook->IsLoggedIn() ? facebook->GetMe() : nullptr;
    // Null when there is no login, no player or a blank ID. The field is then sent as null and not
    // left out.
    return player && !Trim(player->Id).empty() ? Json(player->Id) : Json();
}

Task<Json> CRMService::AskForAttributes() {
    const auto isAlive = m_isAlive;
    // Stays an empty object after an error, so whoever waits for it goes on with no attributes and
    // needn't handle a failure.
    Json known = Json::object();
    try {
        Json request = NewRequest();
        request["payload"] = {{"facebookUserId", FacebookId()}};
        const GetUserAttributesResponse answer =
            co_await m_rest->Post<GetUserAttributesResponse>("/user-attributes", request);
        // Anything but an object is dropped, because the attributes are read as pairs of name and
        // value.
        if (answer.data.is_object()) known = answer.data;
    } catch (const Error& error) {
        if (*isAlive) Log().Warn("Could not get the data from server. Error response: {0}", error.what());
    }
    co_return known;
}

} // namespace game
