// Watches over what players write to each other, and over the names that others see.
#include "engine/base/Text.h"
#include "platform/server/ServerRequest.h"
#include "platform/words/BlockedWords.h"

using namespace engine;

namespace platform {

// Several times what players may write at once; to look through more takes seconds.
static std::string MaskWords(const std::string& text, const std::string& language) {
    constexpr std::size_t k_longest = 4000;
    if (text.size() > k_longest) throw ServerRefusal{413};
    return BlockedWords::Mask(text, language.empty() ? "all" : language);
}

static ServerReply FilterOut(ServerCall& call) {
    return Json{{"status_code", 200}, {"data", MaskWords(call.Text("text"), call.Text("languageCode"))}};
}
static const ServerRequest s_filterOut("POST", "/profanityfilter/filterOut", FilterOut,
                                       {.hasOwnSteps = true});

static ServerReply JudgeName(ServerCall& call) {
    // Players of all languages read it. Those of his own know rude words also without their accents.
    const std::string name = call.query["id"],
                      masked = MaskWords(MaskWords(name, call.query["languageCodes"]), "all");
    const std::vector<std::string> words = Split(name, ' '), left = Split(masked, ' ');
    Json found = Json::array();
    for (std::size_t i = 0; i < words.size(); ++i)
        if (words[i] != left[i]) found.push_back(words[i]);
    return Json{{"status_code", 200},
                {"data", {{"profaneTokens", found}, {"filtered", masked}, {"profane", !found.empty()}}}};
}
static const ServerRequest s_judgeName("GET", "/profanityfilter/isProfaneID", JudgeName,
                                       {.hasOwnSteps = true});

} // namespace platform
