#pragma once

#include "features/social/session/SocialRecords.h"

#include <memory>
#include <vector>

namespace game {

// A player among others: who it is, and how far he has come.
class VGUserModel {
public:
    class Friend;
    class Player;
    using Ref = std::shared_ptr<VGUserModel>; // the same record for all who show the player
    virtual ~VGUserModel() = default;

    std::string Id;  // on the social backend
    std::string Tag; // by which friends find the player; "" until there is a profile
    std::string Name, CampName;
    std::string OmbreviaId; // by which the other services know the player
    std::string ProfilePicUrl;
    int DragonPower = 0, DragonsDiscovered = 0, Score = 0, StarCount = 0;
    std::string BestLevelId;
    bool Disabled = false; // by the server: never listed

    // Whether a list shows the player; in edit mode it shows whom the player may block or unblock.
    virtual bool ShouldAppear(bool) const { return true; }
    SocialStats GetStats() const;
    std::string ToString() const;

    template <class T = VGUserModel> static std::shared_ptr<T> FromApiUser(const SocialUser& user) {
        auto model = std::make_shared<T>();
        model->Fill(user);
        return model;
    }

private:
    void Fill(const SocialUser& user);
};

class VGUserModel::Friend : public VGUserModel {
public:
    enum Profile { Real, Guide }; // guides are characters of the game

    Friend() = default;
    explicit Friend(const VGUserModel& user) : VGUserModel(user) {}
    bool ShouldAppear(bool editMode) const override;

    bool IsHidden = false, IsBlocked = false;
    int ProfileType = Real;
};

// The one who plays here.
class VGUserModel::Player : public VGUserModel {
public:
    bool ShouldAppear(bool editMode) const override { return !editMode; }
    int GiftsSent() const { return int(GiftRecipients.size()); }
    bool IsCreated() const { return !Tag.empty(); } // the profile exists

    int RewardsClaimed = 0;                                        // friend dragons
    int InvitesSent = 0;                                           // since the last of them
    std::int64_t InviteResetTimestamp = 0, GiftResetTimestamp = 0; // Unix seconds
    std::vector<std::string> GiftRecipients;                       // ids, until then
};

// What became of an answer to somebody who wants to be friends. He may be gone, or not want to any more.
enum class InvitationAnswer { Failed, Heard, TakenBack };

// What waits for the player's answer.
struct VGBaseRequestModel {
    using User = VGUserModel::Ref;
    VGBaseRequestModel(int code, User from, User to, std::string requestKey)
        : Code(code), From(std::move(from)), To(std::move(to)), RequestKey(std::move(requestKey)) {}
    virtual ~VGBaseRequestModel() = default;

    int Code;
    User From, To;          // the sender may be unknown
    std::string RequestKey; // the notification's id
};

} // namespace game
