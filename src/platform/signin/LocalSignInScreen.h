#pragma once

#include "engine/net/WebRequest.h"
#include "engine/object/Component.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Label.h"

#include <functional>

namespace platform {

struct LocalAccount {
    std::string userId, name;
    std::string token; // proves it to the local server
};

// Stands in for the window in which an outside service asks who the player is. Its accounts lie on the local
// server: a new name makes one.
class LocalSignInScreen : public engine::Component {
    COMPONENT(LocalSignInScreen, engine::Component)
public:
    using Done = std::function<void(const LocalAccount* account)>; // null: the player closed the window
    static void Ask(const std::string& service, Done done);        // "Facebook" or "Apple"

    engine::Ref<engine::Label> Missing, TooShort, WrongPassword, TooOften, NoAnswer;
    engine::Ref<engine::InputField> Name, Password;
    engine::Ref<engine::Button> Okay;
    engine::Ref<engine::Object> KnownNames; // those who signed in on this device, to be picked
    FIELDS(LocalSignInScreen, Missing, TooShort, WrongPassword, TooOften, NoAnswer, Name, Password, Okay,
           KnownNames)

    void LogIn();
    void Cancel();
    METHODS(LocalSignInScreen, LogIn, Cancel)

private:
    void ShowKnownNames();
    void Pick(const std::string& name);
    void Open(const std::string& service, Done done);
    void OnTyped(const std::string& = {});
    void OnNameEnded(const std::string&);
    void OnPasswordEnded(const std::string&);
    engine::InputField* EmptyField() const;
    void OnAnswer(const std::string& name, const engine::WebResponse& answer);
    void Show(const engine::Ref<engine::Label>& problem); // null: none
    void Close(const LocalAccount* account);

    std::string m_service;
    Done m_done;
    bool m_isAsking = false;
};

} // namespace platform
