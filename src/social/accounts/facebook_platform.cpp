/*
 * Signs the player in with Facebook and loads people's names and pictures. A sign-in runs through
 * initialization, login if wanted, and `LoadUserInfo`, which fills `_localUser`; each step starts
 * the next from its callback, and `Finish` gives the one answer at the end. Loading users or
 * friends stands apart from this chain and answers through its own callback, but it compares ids
 * with `_localUser`, so it should follow a sign-in.
 */
#include "social/accounts/facebook_platform.h"

#include "engine/base/strings.h"
#include "engine/world/component_class.h"
#include "platform/network/web_pictures.h"

namespace Social {

namespace {

FacebookService& Facebook() { return Service<FacebookService>(); }

std::string PictureUrlOf(const std::string& id) {
  return fmt::format("https://graph.facebook.com/{}/picture?type=square", id);
}

// The empty text is refused on its own, because `all_of` is true for an empty range.
bool IsDecimal(const std::string& id) {
  return !id.empty() && std::ranges::all_of(id, [](char c) { return c >= '0' && c <= '9'; });
}

// Answers once all pictures have arrived or failed.
void LoadPictures(std::shared_ptr<FacebookPlatform::People> people, std::function<void()> done) {
  // With nobody to load, no picture would ever bring the counter to zero, so the answer is given
  // here.
  if (people->empty()) return done();
  // The callbacks copy the pointer and so share one counter. With three people it goes 3, 2, 1, 0,
  // and the last picture to arrive gives the answer, whatever the order.
  const auto left = std::make_shared<size_t>(people->size());
  for (size_t i = 0; i < people->size(); ++i) {
    WebPictures::Load(PictureUrlOf((*people)[i].id), [=](const Asset<Sprite>& picture) {
      (*people)[i].image = picture;
      if (--*left == 0) done();
    });
  }
}

}  // namespace

bool FacebookPlatform::IsSupported() const { return Facebook().IsSupported(); }

// Being logged in is not enough; a current token is needed too.
bool FacebookPlatform::IsAuthenticated() const {
  return Facebook().IsLoggedIn() && Facebook().CurrentToken();
}

// Does not ask the player to log in: if there is no session after initialization, it fails.
void FacebookPlatform::Authenticate(Answer done) {
  _callback = std::move(done);
  if (!Facebook().IsInitialized()) return Init(false);
  if (!Facebook().IsLoggedIn()) return Finish(false, "Failed to authenticate");
  Log::Debug("already logged in");
  LoadUserInfo();
}

// Differs from `Authenticate` in that a missing session leads to a login request. Initialization
// must come first, so `Init` is told to go on to the login.
void FacebookPlatform::LogIn(Answer done) {
  _callback = std::move(done);
  Facebook().IsInitialized() ? RequestLogin() : Init(true);
}

void FacebookPlatform::LogOut() {
  Log::Info("Facebook logout");
  Facebook().LogOut();
}

void FacebookPlatform::Init(bool logInAfterwards) {
  Log::Debug("initializing");
  Facebook().Init([this, logInAfterwards] {
    // A session that is there right after initialization is used as it is, even when a login was
    // wanted.
    if (Facebook().IsLoggedIn()) return LoadUserInfo();
    logInAfterwards ? RequestLogin() : Finish(false, "Init error");
  });
}

void FacebookPlatform::RequestLogin() {
  Log::Debug("login");
  Facebook().LogIn({"public_profile"}, [this](const FacebookService::LoginResult& result) {
    if (!result.error.empty()) return Finish(false, "OnLogin error");
    // An empty raw result counts as cancelled, though no error was reported.
    if (result.cancelled || result.raw.empty()) return Finish(false, "OnLogin Cancelled");
    Log::Debug("OnLogin success ");
    LoadUserInfo();
  });
}

// The last step of each successful path. The user's id comes from the token and only the name from
// the reply.
void FacebookPlatform::LoadUserInfo() {
  Log::Debug("login complete {}", Facebook().IsLoggedIn());
  if (!IsAuthenticated()) return Finish(false, "No token");
  Facebook().Get("me?fields=id,name", [this](const FacebookService::GraphResult& result) {
    if (!result.error.empty()) return Finish(false, "Failed to get profile");
    // The service can report no error while the reply itself carries one, so both are tested.
    if (result.body.Contains("error")) return Finish(false, "Error getting profile");
    // Asked for again, because the token may have gone while the request was under way.
    const auto* token = Facebook().CurrentToken();
    if (!token) return Finish(false, "No token");
    _localUser.id = token->userId;
    _localUser.userName = result.body["name"].AsString();
    Finish(true);
  });
}

void FacebookPlatform::Finish(bool success, std::string_view error) {
  if (!error.empty()) Log::Info("FacebookPlatformError: {}", error);
  // Empties `_callback` before the call, so an answer is given once and may start another sign-in.
  if (const Answer done = std::exchange(_callback, nullptr)) done(success);
}

void FacebookPlatform::RequestToken(TokenAnswer done) {
  const auto* token = Facebook().CurrentToken();
  done(token ? token->text : "");
}

// Asks for the names of all ids in one query, then for the pictures. A failed query is not told
// apart from one that finds nobody: both give an empty list.
void FacebookPlatform::LoadUsers(const std::vector<std::string>& ids,
                                 std::function<void(const People&)> done) {
  std::string list;
  for (const std::string& id : ids) {
    // The ids become part of the query's text, so those that are not plain digits are left out:
    // {"12", "x", "7"} gives "12,7".
    if (IsDecimal(id)) list += (list.empty() ? "" : ",") + id;
  }
  // An empty list would make an incomplete query, so the answer comes without a request.
  if (list.empty()) return done({});
  const std::string query = "SELECT uid, name FROM user WHERE uid IN (" + list + ")";
  Facebook().Get("method/fql?q=" + Replace(query, " ", "+"),
                 [own = _localUser.id, done](const FacebookService::GraphResult& result) {
                   const auto people = std::make_shared<People>();
                   if (result.error.empty() && !result.body.Contains("error")) {
                     for (const Json& user : result.body["data"].Items()) {
                       const std::string& id = user["uid"].AsString();
                       // The third value is true for everyone but the local user.
                       people->push_back({id, user["name"].AsString(), id != own, {}});
                     }
                   }
                   // `people` is captured so that the list lives until the last picture is in.
                   LoadPictures(people, [people, done] { done(*people); });
                 });
}

void FacebookPlatform::LoadFriends(Answer done) {
  Facebook().Get("me/friends", [self = Ref(this), done](const auto& result) {
    // The platform may be gone by the time the reply comes; then `done` is not called either.
    if (!self) return;
    if (!result.error.empty() || result.body.Contains("error")) {
      result.error.empty() ? Log::Debug("load friends response  ContainsKey(error)  {}",
                                        result.body["error"].ToString())
                           : Log::Debug("load friends response  result.Error {}", result.error);
      return done(false);
    }
    Log::Debug("load friends response {}", result.body["data"].Items().size());
    // Cleared only once a good reply is there, so a failed request keeps the former friends.
    self->_friends.clear();
    for (const Json& user : result.body["data"].Items()) {
      const std::string& id = user["id"].AsString();
      self->_friends.push_back({id, user["name"].AsString(), id != self->_localUser.id, {}});
    }
    done(true);
  });
}

void FacebookPlatform::ShareLinkFaceBook(const std::string& url) {
  Facebook().ShareLink(url, [](const FacebookService::GraphResult& result) {
    // A share that fails is only logged; the caller gets no answer either way.
    if (!result.error.empty()) return Log::Info("ShareLink Error: {}", result.error);
    const std::string& post = result.body["postId"].AsString();
    Log::Info("{}", post.empty() ? "ShareLink success!" : post);
  });
}

// This and the methods below throw at once, so a caller must not expect a callback or a result.
void FacebookPlatform::ReportProgress(const std::string&, double) {
  throw NotImplementedError("ReportProgress");
}
void FacebookPlatform::LoadAchievementDescriptions() {
  throw NotImplementedError("LoadAchievementDescriptions");
}
void FacebookPlatform::LoadAchievements() { throw NotImplementedError("LoadAchievements"); }
void FacebookPlatform::CreateAchievement() { throw NotImplementedError("CreateAchievement"); }
void FacebookPlatform::ReportScore(const FBScore&) { throw NotImplementedError("ReportScore"); }
void FacebookPlatform::LoadScores(const FBLeaderBoard&) { throw NotImplementedError("LoadScores"); }
void FacebookPlatform::ShowLeaderboardUI() { throw NotImplementedError("ShowLeaderboardUI"); }
void FacebookPlatform::ShowAchievementsUI() { throw NotImplementedError("ShowAchievementsUI"); }

// Defined here because the header only declares `FacebookPlatform` and cannot call it.
void FBScore::ReportScore() const { _platform.ReportScore(*this); }
void FBLeaderBoard::LoadScores() { _platform.LoadScores(*this); }

}  // namespace Social
