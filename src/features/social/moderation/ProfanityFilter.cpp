/*
 * Sends messages and names to a remote profanity service and turns its answers into results with a
 * Success flag. Both public methods run through AskOvrin, which gets the player's id, signs the
 * request with it and hands back the "data" of the answer. A null from there, or data of another
 * type than expected, becomes a default result, so callers must look at Success before the other
 * fields. Web addresses are filtered out of messages, and a name that is one is never sent.
 */
#include "features/social/moderation/ProfanityFilter.h"

#include "config/HCConsts.h"
#include "config/experiments/AxoToken.h"
#include "config/experiments/IKVDService.h"
#include "engine/base/Log.h"
#include "engine/json/JsonMapping.h"
#include "engine/json/PlainText.h"
#include "engine/object/Task.h"
#include "features/social/friends/UrlFilter.h"
#include "framework/services/ServiceLocator.h"
#include "net/HttpAdapter.h"
#include "platform/device/Device.h"
#include "platform/server/LocalServer.h"

#include <map>

using namespace engine;

namespace game {

static std::string GetLanguageCode() {
    using enum platform::SystemLanguage;
    static const std::map<platform::SystemLanguage, const char*> k_codes{
        {Arabic, "ar"},   {Chinese, "zh"}, {Danish, "da"},    {Dutch, "nl"},      {English, "en"},
        {Finnish, "fi"},  {French, "fr"},  {German, "de"},    {Indonesian, "id"}, {Italian, "it"},
        {Japanese, "ja"}, {Korean, "ko"},  {Norwegian, "no"}, {Polish, "pl"},     {Portuguese, "pt"},
        {Russian, "ru"},  {Spanish, "es"}, {Swedish, "sv"},   {Thai, "th"},       {Turkish, "tr"}};
    const auto code = k_codes.find(platform::Device::Language());
    // A language without an entry is sent as "all", so the service still gets a code.
    return code == k_codes.end() ? "all" : code->second;
}

// The token is built for this player's id and again for each request, so the headers can't be
// shared between players.
static WebHeaders OvrinHeaders(const std::string& playerId) {
    const AxoToken token{playerId, HCConsts::OVRIN_APPID(), HCConsts::OVRIN_SEED(), HCConsts::OVRIN_SECRET()};
    return {{"app-id", HCConsts::OVRIN_APPID()},
            {"auth-type", "user"},
            {"Authorization", "token " + token.Generate()},
            {"Content-Type", "application/json"}};
}

// The "data" of the answer; null when there is none.
static Task<Json> AskOvrin(const char* log, std::string path, Json body) {
    const std::string playerId = co_await ServiceLocator::Instance().GetService<IKVDService>().GetKVD();
    // Without an id there is nothing to sign with, so no request goes out and callers see the same
    // null as after an error.
    if (playerId.empty()) co_return Json();
    constexpr float k_seconds = 15;
    const std::string url = platform::LocalServer::AddressOf("OVRIN", "") + "/profanityfilter" + path;
    // It lives in the coroutine's frame and so lasts until the answer has come.
    HttpAdapter http(k_seconds);
    // Not in one expression: g++ 12 destroys what a choice makes twice when it is waited for.
    const Promise<ResponseData> asked = body.is_null()
                                            ? http.Get(url, OvrinHeaders(playerId))
                                            : http.Post(url, JsonText(body), OvrinHeaders(playerId));
    const ResponseData answer = co_await asked;
    const Json told = answer.ErrorType == HttpError::None ? ReadableJson(answer.Body) : Json();
    // A "data" that is itself null gets through here too; callers check the type they need and
    // treat it as no answer.
    if (told.is_object() && told.contains("data")) co_return told["data"];
    Log::Error(std::string("[Profanity]") + log + " " + answer.ErrorMessage);
    co_return Json();
}

// Takes the text by value: the coroutine keeps its own copy, while the caller's string may be gone
// before the answer comes.
static Task<ProfanityFilter::FilterResult> FilterText(std::string text) {
    Json body;
    body["text"] = UrlFilter::FilterUrls(text);
    body["languageCode"] = GetLanguageCode();
    const Json data = co_await AskOvrin("[Filter]", "/filterOut", body);
    // A string such as "you ***" comes back with Success true; null, a number or an object gives
    // Success false and an empty text.
    if (!data.is_string()) co_return ProfanityFilter::FilterResult();
    co_return ProfanityFilter::FilterResult{true, data.get<std::string>()};
}
Promise<ProfanityFilter::FilterResult> ProfanityFilter::Filter(const std::string& text) {
    return FilterText(text);
}

// The shape of "data" in the answer about an id, before it becomes the public result.
struct ProfaneIdData {
    std::vector<std::string> profaneTokens;
    bool profane = false;
    FIELDS(ProfaneIdData, profaneTokens, profane)
};
static Task<ProfanityFilter::ProfaneIdResult> JudgeId(std::string id) {
    OrderedMap<std::string, std::string> query;
    query.Set("id", id);
    query.Set("languageCodes", GetLanguageCode());
    const Json data =
        co_await AskOvrin("[IsProfaneId]", NetExtensions::AppendQueryParams("/isProfaneID", query), Json());
    if (!data.is_object()) co_return ProfanityFilter::ProfaneIdResult();
    // An object with fields of the wrong type throws while it is read. That is logged and ends
    // like a missing answer, so the promise isn't rejected for it.
    try {
        const auto judged = FromJson<ProfaneIdData>(data);
        co_return ProfanityFilter::ProfaneIdResult{true, judged.profane, judged.profaneTokens};
    } catch (const JsonError& error) {
        Log::Error(std::string("[Profanity][IsProfaneId] ") + error.what());
    }
    co_return ProfanityFilter::ProfaneIdResult();
}
Promise<ProfanityFilter::ProfaneIdResult> ProfanityFilter::IsProfaneID(const std::string& id) {
    // Settled at once with a default result, without waiting for the player's id or the network.
    if (UrlFilter::IsUrlID(id)) return Promise<ProfaneIdResult>::Resolved();
    return JudgeId(id);
}

} // namespace game
