#pragma once

#include "net/rest/RestAdapter.h"

namespace game {

// Tells the maker's legal service what the player answered, and asks for what it knows. All is signed, both
// ways.
class VellGamesComplianceAdapter {
public:
    VellGamesComplianceAdapter();
    bool HasServer() const { return m_rest.HasServer(); }

    // Gives what the service knows of the player now; rejected with RestError. Texts, flags or null as
    // members:
    //
    //   co_await adapter.Tell(userId, "/ccpa/deny", {{"kvd", id}});
    engine::Promise<engine::Json> Tell(const std::string& userId, const std::string& path,
                                       const engine::Json& members = engine::Json::object());
    // When the terms changed last, in Unix seconds as a text. Start-up waits for it, so it hasn't long.
    engine::Promise<std::string> GetLastAmendedLegal(const std::string& userId);

    // Legal texts as the service has them now: one in the device's language, or all by their terms in the one
    // that the player reads. See LegalTexts::Replace.
    engine::Promise<std::string> GetText(const std::string& userId, const std::string& term);
    engine::Promise<engine::Json> GetLanguageContent(const std::string& userId);

    static std::string Sign(const engine::Json& request, const std::string& secret);

private:
    engine::Json NewRequest(const std::string& userId, const engine::Json& members) const;

    RestAdapter m_rest, m_shortRest;
};

} // namespace game
