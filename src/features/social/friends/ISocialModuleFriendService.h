#pragma once

#include "framework/services/IService.h"

#include <functional>
#include <string>

namespace game {

// The player among others. Whatever asks the server signs in before if need be, and answers on a later frame.
class ISocialModuleFriendService : public IService {
public:
    using Answer = std::function<void(bool isDone)>;

    virtual void Authenticate(Answer answer) = 0;

    // So that the player's Facebook account also leads to this social account. One that belongs to another
    // already counts as done.
    virtual void LinkFacebook(Answer answer) = 0;
    // Takes it away from whichever social account had it.
    virtual void HijackFacebookLink(Answer answer) = 0;
    // This device joins the account whose save it was handed: that one's tag and id. The player is signed in
    // there.
    virtual void SetAsSecondaryDevice(const std::string& friendTag, const std::string& nakamaId,
                                      Answer answer) = 0;
};

} // namespace game
