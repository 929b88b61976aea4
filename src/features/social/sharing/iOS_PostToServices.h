#pragma once

#include <cstdint>
#include <string>
#include <vector>

// The share sheets of another kind of device. Here there are none: nothing can be posted, and nothing is.
namespace game::iOS_PostToServices {

inline constexpr char ServiceType_Tweet[] = "Tweet", ServiceType_Facebook[] = "Facebook",
                      ServiceType_SinaWeibo[] = "SinaWeibo", ServiceType_Activity[] = "Activity",
                      ServiceType_Mail[] = "Mail";

enum State : std::uint32_t {
    StateAvailable = 0,
    StateNotAvailable_iOSVersion = 1,
    StateNotAvailable_Account = 2,
    StateNotAvailable_Platform = 9999
};

struct MailInfo {
    std::string subject;
    std::vector<std::string> toList, ccList, bccList;
};

inline bool CanPostToSocial(const std::string&) {
    return false;
}
inline State GetSocialState(const std::string&) {
    return StateNotAvailable_Platform;
}
inline bool PostToSocial(const std::string& /*serviceType*/, const std::string& /*text*/,
                         const std::string& /*url*/) {
    return false;
}
inline bool SendMail(const MailInfo&) {
    return false;
}

} // namespace game::iOS_PostToServices
