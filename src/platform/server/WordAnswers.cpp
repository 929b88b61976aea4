// Watches over what players write to each other, and over the names that others see.
#include "engine/base/Text.h"
#include "platform/server/ServerRequest.h"
#include "platform/words/BlockedWords.h"

using namespace engine;

namespace platform {

static ServerReply FilterOut(ServerCall& call) {
    return Json{{"status_code", 200},
                {"data", BlockedWords::Mask(call.Text("text"), call.Text("languageCode", "all"))}};
}
static const ServerRequest s_filterOut("POST", "/profanityfilter/filterOut", FilterOut);

static ServerReply JudgeName(ServerCall& call) {
    const std::string name = call.query["id"], language = call.query["languageCodes"];
    const std::string masked = BlockedWords::Mask(name, language.empty() ? "all" : language);
    const std::vector<std::string> words = Split(name, ' '), left = Split(masked, ' ');
    Json found = Json::array();
    for (std::size_t i = 0; i < words.size(); ++i)
        if (words[i] != left[i]) found.push_back(words[i]);
    return Json{{"status_code", 200},
                {"data", {{"profaneTokens", found}, {"filtered", masked}, {"profane", !found.empty()}}}};
}
static const ServerRequest s_judgeName("GET", "/profanityfilter/isProfaneID", JudgeName);

} // namespace platform
