#include "platform/attribution/InstallAttribution.h"

#include "engine/json/Json.h"
#include "engine/json/PlainText.h"
#include "engine/net/WebRequest.h"
#include "engine/store/Preferences.h"
#include "platform/server/LocalServer.h"

using namespace engine;

namespace platform {

static std::string s_attributionId, s_attributionKey;
static constexpr char k_attributionOff[] = "attribution_off";

static void Ask(const char* path, const Json& body, WebAnswer onAnswer) {
    const std::string address = LocalServer::AddressOf("ATTRIBUTION", "/attribution");
    if (address.empty() || Preferences::Has(k_attributionOff)) return;
    WebRequest request{.url = address + path, .method = "POST", .body = JsonText(body)};
    request.headers.Set("Authorization", "Bearer " + s_attributionKey);
    SendWebRequest(std::move(request), std::move(onAnswer));
}

static std::optional<std::string> TextIn(const Json& answer, const char* name) {
    const auto found = answer.find(name);
    return found != answer.end() && found->is_string() ? std::optional(found->get<std::string>())
                                                       : std::nullopt;
}

void InstallAttribution::Start(const std::string& key, const std::string& userId,
                               std::function<void(const News&)> onNews) {
    s_attributionKey = key;
    Ask("/start", {{"user", userId}}, [onNews = std::move(onNews)](const WebResponse& response) {
        const Json answer = ReadableJson(response.body);
        if (!response.IsSuccess() || !answer.is_object()) return;
        s_attributionId = TextIn(answer, "id").value_or("");
        onNews({TextIn(answer, "conversion"), TextIn(answer, "open")});
    });
}

void InstallAttribution::SetAllowed(bool isAllowed) {
    isAllowed ? Preferences::Delete(k_attributionOff) : Preferences::SetInt(k_attributionOff, 1);
    Preferences::Save();
}

std::string InstallAttribution::DeviceId() {
    return s_attributionId;
}

void InstallAttribution::SendEvent(const std::string& name,
                                   const std::map<std::string, std::string>& values) {
    Ask("/event", {{"name", name}, {"values", values}}, {});
}

} // namespace platform
