/*
 * Runs the Facebook login and keeps the player's profile and his friends in memory. Initialize
 * leads to HandleInitComplete, which takes up an existing login or starts a new one for a player
 * who was bound before. Each login that succeeds goes through HandleLoginCompleted, from there to
 * LoadSelf, and only when the profile is in does TakeSelf ask for the friends. Each step raises
 * its own event. Answers that come after the login has changed are dropped by comparing user ids.
 */
#include "features/social/signin/FacebookService.h"

#include "engine/crypto/Encoding.h"
#include "engine/crypto/RandomBytes.h"
#include "features/social/signin/FacebookCoreCCPAListenerService.h"
#include "features/social/signin/FacebookGraph.h"
#include "features/social/signin/FacebookPlugins.h"
#include "framework/services/ServiceLocator.h"
#include "platform/device/Network.h"

using engine::Json;
using platform::FacebookLogin;
using platform::FacebookSdk;

namespace game {

static constexpr char k_publicProfile[] = "public_profile", k_userFriends[] = "user_friends";

// The two plugins get a reference to a service that isn't fully built yet. That works because
// their constructors only store it; they mustn't call it there.
FacebookService::FacebookService(std::vector<std::string> readPermissions, bool disableLimitedLogin)
    : m_readPermissions(std::move(readPermissions)),
      m_disableLimitedLogin(disableLimitedLogin),
      m_picture(std::make_unique<PictureImplementation>(*this)),
      m_score(std::make_unique<ScoreImplementation>(*this)) {}
// Defined here, where PictureImplementation and ScoreImplementation are complete types, as
// deleting them through a unique_ptr requires.
FacebookService::~FacebookService() = default;

void FacebookService::Start() {
    ServiceLocator& services = ServiceLocator::Instance();
    // The listener is shared through the locator, so it is loaded only if nobody has done so yet.
    if (!services.HasService<FacebookCoreCCPAListenerService>())
        services.LoadServices(ServiceMap().Add<FacebookCoreCCPAListenerService>(
            std::make_shared<FacebookCoreCCPAListenerService>()));
}

// Asked anew each time, so a changed tracking consent counts from the next login on. The
// constructor's switch can rule the limited login out altogether.
bool FacebookService::IsLimitedLoginActive() const {
    return !m_disableLimitedLogin &&
           m_coreCompliance->IsAppleAppTrackingTransparencyConsentDeniedOrRestricted();
}

void FacebookService::Initialize() {
    Log().Debug("Initiating...");
    Sdk().Initialize([this] { HandleInitComplete(); });
}

void FacebookService::HandleInitComplete() {
    Log().Debug("Init completed");
    OnInitComplete();
    // The SDK may still hold a login from before. It is treated like a new one, with the same
    // events and loading.
    if (IsLoggedIn()) return HandleLoginCompleted();
    Log().Debug("User is not logged in");
    // The bound flag is set by a login and cleared by Logout, so a player who logged out himself
    // isn't asked again at the next start. Without a network the attempt isn't made.
    if (!IsBound() || !platform::Network::IsReachable()) return;
    Log().Debug("Will login");
    Login({}, {});
}

// --- Login ---

std::vector<std::string> FacebookService::AllowedPermissions() const {
    static const std::vector<std::string> withLimits{"gaming_profile", "gaming_user_picture", "email",
                                                     k_publicProfile};
    // Works on a copy, so a later standard login can still ask for everything. Under a limited
    // login {"email", "user_friends"} shrinks to {"email"}.
    std::vector<std::string> allowed = m_readPermissions;
    if (IsLimitedLoginActive())
        std::erase_if(allowed, [this](const std::string& permission) {
            if (std::ranges::find(withLimits, permission) != withLimits.end()) return false;
            Log().Warn("{0} permission removed from your requesting list due to limited login", permission);
            return true;
        });
    return allowed;
}

static LoginFailureReason ReasonOf(const FacebookSdk::Outcome& outcome,
                                   const FacebookSdk::Question& question) {
    const FacebookLogin* login = FacebookSdk::Instance().Current();
    // The order decides which reason is given: a cancel goes before an error, and both go before
    // the missing login that would come with them. The login may be read only after the null
    // check.
    if (outcome.isCancelled) return LoginFailureReason::UserCancelled;
    if (outcome.error) return LoginFailureReason::RequestError;
    if (!login) return LoginFailureReason::ApiNotLoggedIn;
    // The nonce ties a limited login to the question just asked; one left from an earlier question
    // has another. A standard login is asked with an empty nonce and isn't compared.
    if (question.isLimited && login->nonce != question.nonce)
        return LoginFailureReason::RequestNonceNotMatched;
    return LoginFailureReason::None;
}

void FacebookService::Login(Done success, std::function<void(LoginFailureReason)> failure) {
    if (!Sdk().IsInitialized()) {
        Log().Debug("Not yet initialized. Will init again!");
        return Initialize();
    }
    const bool isLimited = IsLimitedLoginActive();
    Log().Debug("Login in progress with {0} Login.", isLimited ? "Limited" : "Standard");
    // The 16 random bytes become 32 hex digits.
    const FacebookSdk::Question question{AllowedPermissions(), isLimited,
                                         isLimited ? engine::ToHex(engine::RandomBytes(16)) : ""};
    Sdk().LogIn(question, [this, question, success, failure](const FacebookSdk::Outcome& outcome) {
        const LoginFailureReason reason = ReasonOf(outcome, question);
        if (reason == LoginFailureReason::None) {
            // The service's own work comes first, so the caller's success finds the flag stored
            // and OnLoggedIn already raised.
            HandleLoginCompleted();
            if (success) success();
        } else {
            HandleLoginFailed(reason, outcome.error.value_or(""));
            if (failure) failure(reason);
        }
    });
}

// The try takes in the whole body, so an exception thrown by a listener of OnLoggedIn is logged
// and ends here, and Login still goes on to the caller's success.
void FacebookService::HandleLoginCompleted() try {
    Log().Debug("Login complete");
    m_persistency->SetBool(k_boundKey, true, true);
    // Has to come before OnLoggedIn, or its listeners could read the last player's profile and
    // friends. If the same player returns, his data stays until it is loaded again.
    if (m_self && m_self->Id != GetUserId()) { // somebody else's
        m_self.reset();
        m_friends.clear();
    }
    OnLoggedIn({GetCurrentToken()});
    if (ServiceLocator& services = ServiceLocator::Instance();
        services.HasService<FacebookCoreCCPAListenerService>())
        services.GetService<FacebookCoreCCPAListenerService>().RunPostFacebookInit();
    // LoadSelf reads the current login without a null check; HasPermissions is false when there is
    // none, and so guards it.
    if (HasPermissions(k_publicProfile)) LoadSelf();
} catch (const std::exception& error) {
    Log().Error("Facebook Login Completed event got unexpected exception: {0}", error.what(), error);
}

void FacebookService::HandleLoginFailed(LoginFailureReason reason, const std::string& message) try {
    Log().Warn(
        "Facebook failed to log in. failure reason: {0}. Has read permissions: {1}. Error Message: {2}",
        reason, m_readPermissions.empty() ? "NO" : "YES", message);
    OnLoginFailed({{message}, reason});
} catch (const std::exception& error) {
    Log().Error("Facebook Login Failed event got unexpected exception: {0}", error.what(), error);
}

void FacebookService::Logout(Done success, Done failure) {
    Log().Debug("Logout in progress...");
    try {
        // If the SDK throws, the player counts as still bound: the flag stays, no OnLoggedOut is
        // raised, and only the failure callback runs.
        Sdk().LogOut();
    } catch (const std::exception& error) {
        Log().Error("Facebook logout call got unexpected exception: {0}", error.what(), error);
        if (failure) failure();
        return;
    }
    m_persistency->SetBool(k_boundKey, false, true);
    OnLoggedOut();
    if (success) success();
}

std::optional<FacebookToken> FacebookService::GetCurrentToken() const {
    const FacebookLogin* login = Sdk().Current();
    return login ? std::optional(FacebookToken{login->token, login->isLimited}) : std::nullopt;
}
std::string FacebookService::GetCurrentAccessToken() const {
    const auto token = GetCurrentToken();
    return token ? token->text : "";
}

bool FacebookService::HasPermissions(const std::string& permission) const {
    const FacebookLogin* login = Sdk().Current();
    if (!login) return false;
    // For a limited login the profile permission is judged by what it brought: with a name it is
    // there, without one it isn't. Other permissions are looked up in the login's list.
    if (login->isLimited && permission == k_publicProfile) return !login->name.empty();
    return std::find(login->permissions.begin(), login->permissions.end(), permission) !=
           login->permissions.end();
}

// --- The player and his friends ---

static FBUser UserFromGraph(const Json& told) {
    return {.Name = engine::TextMember(told, "name"), .Id = engine::TextMember(told, "id")};
}

// There are two ways to the profile. A limited login is answered from the login itself, inside
// this call; a standard one asks the Graph, and its answer comes later. Call it only while
// somebody is logged in.
void FacebookService::LoadSelf() {
    constexpr char k_path[] =
        "me?fields=id,cover,name,first_name,middle_name,last_name,age_range,link,gender,locale,"
        "picture,timezone,updated_time,verified,currency,installed,install_type,email";
    if (const FacebookLogin& login = *Sdk().Current(); login.isLimited) { // its own words are all there is
        Log().Debug("Getting user profile with limited login.");
        Json raw{{"id", login.userId}, {"picture", login.pictureUrl}, {"name", login.name}};
        // The keys are present but null, so a reader of RawData finds them in both kinds of login.
        for (const char* untold : {"first_name", "middle_name", "last_name", "email"}) raw[untold] = nullptr;
        return TakeSelf({login.name, login.userId, engine::JsonText(raw)});
    }
    FacebookGraph::Get(
        k_path,
        [this, id = GetUserId()](const Json& reply) {
            if (id != GetUserId()) return; // he has logged out, or somebody else in
            FBUser self = UserFromGraph(reply);
            self.RawData = engine::JsonText(reply);
            TakeSelf(std::move(self));
        },
        [this](const std::string& error) {
            Log().Warn("An error occurred while loading FB 'me' info: {0}", error);
            OnSelfLoadFailed({error});
        });
}

// The profile is stored before OnSelfLoad, so listeners can use GetMe. Friends are asked for only
// now, and only with the permission for it.
void FacebookService::TakeSelf(FBUser self) {
    m_self = std::move(self);
    OnSelfLoad();
    if (HasPermissions(k_userFriends)) LoadFriends();
}

void FacebookService::LoadFriends() {
    FacebookGraph::Get(
        "me/friends",
        [this, id = GetUserId()](const Json& reply) {
            if (id != GetUserId()) return;
            // The old list goes only when a new one has come, so a failed request leaves the
            // friends as they were.
            m_friends.clear();
            for (const Json& told : FacebookGraph::DataOf(reply)) m_friends.push_back(UserFromGraph(told));
            // A friend without an id couldn't be found by GetFriend or given a score.
            std::erase_if(m_friends, [](const FBUser& user) { return user.Id.empty(); });
            OnFriendsLoad();
        },
        [this](const std::string& error) {
            Log().Warn("An error occurred while fetching user friends info: {0}", error);
            OnFriendsLoadFailed({error});
        });
}

// The pointer leads into m_friends and is good only until the list is loaded again or another
// player logs in. Null when the id isn't a friend's.
const FBUser* FacebookService::GetFriend(const std::string& id) const {
    const auto found =
        std::find_if(m_friends.begin(), m_friends.end(), [&](const FBUser& user) { return user.Id == id; });
    return found == m_friends.end() ? nullptr : &*found;
}

void FacebookService::RefreshFriends() {
    if (!IsLoggedIn()) return Log().Warn("RefreshFriends() cannot be call before Login().");
    // The friends are reached by way of the profile, so both are loaded again; if the profile
    // fails, the friends aren't asked for.
    if (HasPermissions(k_publicProfile)) return LoadSelf();
    Log().Error("To get self information, Login() method must be initialized with '{0}' permission.",
                k_publicProfile);
}

void FacebookService::SendAppRequest(const std::string& message,
                                     std::function<void(const std::vector<std::string>&)> onComplete,
                                     Done onFail) {
    // An empty list of ids means that nobody was asked, and that counts as a failure. One of the
    // two callbacks is chosen, and either may be empty.
    Sdk().AskFriends(message, [onComplete, onFail](const std::vector<std::string>& friendIds) {
        if (!friendIds.empty() && onComplete) onComplete(friendIds);
        if (friendIds.empty() && onFail) onFail();
    });
}

} // namespace game
