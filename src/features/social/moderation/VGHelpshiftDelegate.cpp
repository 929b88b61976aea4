/*
 * Asks the support server for the number of unread answers and passes it to the subscribers;
 * without an address or after an error they hear nothing.
 */
#include "features/social/moderation/VGHelpshiftDelegate.h"

#include "net/HttpAdapter.h"
#include "platform/server/LocalServer.h"

#include <cstdlib>

namespace game {

void VGHelpshiftDelegate::AskForCount() {
    const std::string address = platform::LocalServer::AddressOf("SUPPORT", "/support");
    if (address.empty()) return;
    HttpAdapter()
        .Get(address + "/unread")
        .Then([](const ResponseData& response) {
            // atoi gives 0 for a body that doesn't start with a number.
            if (response.ErrorType == HttpError::None) s_countChanged(std::atoi(response.Body.c_str()));
        })
        .Forget();
}

} // namespace game
