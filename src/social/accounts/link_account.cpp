/*
 * Signs the player in on one platform, asks the server which game account belongs to that
 * identity, and drives a LinkState that listeners follow. A successful sign-in goes from
 * OnAuthenticated either straight to LoadProfile, when the settings hold a usable account, or
 * through GetTokenAndUser to FindAccount, which sends _accessToken along. The state then settles
 * at Linked, Empty or LoginNeeded, from where LinkUser, LoadLinkedUser and Remove carry on. The
 * platform's answers come back through a Ref that is tested first, since the component may be gone
 * by then.
 */
#include "social/accounts/link_account.h"

#include "app/requests/rankings.h"
#include "app/scenes.h"
#include "app/session.h"
#include "engine/fields/mapping.h"
#include "engine/storage/settings.h"
#include "metagame/records/user/user_profile.h"
#include "metagame/session/operation_types.h"
#include "profile/local_profile.h"
#include "profile/records/player_card.h"

using HandlerResponses::AccountLinkData;

namespace {

constexpr float kFirstAttemptDelay = 2;

}  // namespace

// The value is 1 after a successful sign-in and 0 after a refusal. The same key with "Reset_5"
// appended records that there has been an answer at all.
std::string LinkAccountBase::AuthKey() const {
  return fmt::format("LastSocialAuthResult{}", _network.platform);
}
std::string LinkAccountBase::ValidUserKey() const {
  return fmt::format("ValidUser{}", _network.platform);
}

void LinkAccountBase::OnCreated() {
  Component::OnCreated();
  _platform = &CreatePlatform();
  if (!_platform->IsSupported()) return;
  // Whichever comes first, the timer or the end of the server sync, starts the sign-in, and
  // AuthenticateSocial cancels the timer. Later syncs run it again, which also completes a change
  // of player.
  Invoke("AuthenticateSocialAuto", kFirstAttemptDelay, [this] { AuthenticateSocial(); });
  App::ServerSyncDone().Bind(this, &LinkAccountBase::AuthenticateSocial);
}

void LinkAccountBase::SetState(LinkState state) {
  // The wish to load the linked account survives only the two states on the way to it. After a
  // failure it is dropped, so that a later sign-in does not change the player unasked.
  if (state != LinkState::Authenticating && state != LinkState::Linked) _loadsWhenLinked = false;
  if (std::exchange(_linkState, state) != state) OnStateChangeEvent.Raise(state);
}

// A sign-in by itself, which shows no dialog. It is not tried again after the player has refused.
void LinkAccountBase::AuthenticateSocial() {
  CancelInvoke("AuthenticateSocialAuto");
  // This comes before the test for an open dialog, so a change of player reaches the menus in
  // either case. The flag is cleared in the same step, so it happens once per change.
  if (std::exchange(_changesPlayer, false)) App::GoToMenus();
  if (_asksPlayer) return;
  const Settings& settings = Service<Settings>();
  // Read before Authenticate, because the platform may answer within that call, and
  // OnAuthenticated then writes this key.
  const bool isFirst = !settings.HasKey(AuthKey() + "Reset_5");
  // Without a stored answer the default of 1 allows the first attempt; a stored 0 prevents further
  // ones.
  if (settings.GetInt(AuthKey(), 1) == 1) {
    SetState(LinkState::Authenticating);
    _platform->Authenticate([self = Ref(this)](bool success) {
      if (self) self->OnAuthenticated(success);
    });
  }
  if (isFirst) ResetFirstLogin();
}

void LinkAccountBase::ShowNativeLogin() {
  Log::Debug("ShowNativeLogin");
  _asksPlayer = true;
  SetState(LinkState::Authenticating);
  _platform->ShowNativeLogin([self = Ref(this)](bool success) {
    if (self) self->OnAuthenticated(success);
  });
}

void LinkAccountBase::OnAuthenticated(bool success) {
  _asksPlayer = false;
  Log::Info("OnAutenticated {} {}", _network.platform, success);
  Settings& settings = Service<Settings>();
  settings.SetInt(AuthKey() + "Reset_5", 1);
  settings.SetInt(AuthKey(), success);
  settings.Save();
  if (!success) return SetState(LinkState::LoginNeeded);
  const auto cached = GetCachedValidatedAccount(_platform->UserId());
  // The player may have unlinked the account on another device since the last sign-in here.
  const bool mayBeCut =
      cached &&
      (cached->isCut || (cached->publicId == App::UserProfile().PublicId() && !IsLinked()));
  // A player waiting to load the account also needs the server, because the settings lack the
  // private id. Otherwise the cached public id is enough to fetch the card, and no token is
  // requested.
  if (!cached || mayBeCut || _loadsWhenLinked) return GetTokenAndUser();
  Log::Debug("cached user");
  _work = Start(LoadProfile({}, cached->publicId));
}

void LinkAccountBase::NeedLogin(std::string_view reason) {
  Log::Debug("{}", reason);
  SetState(LinkState::LoginNeeded);
}

void LinkAccountBase::GetTokenAndUser() {
  if (!_platform->IsAuthenticated()) Log::Debug("not authenticated");
  _platform->RequestToken([self = Ref(this)](const std::string& token) {
    if (!self) return;
    Log::Debug("has token: {}", !token.empty());
    self->_accessToken = token;
    if (!token.empty()) return void(self->_work = self->Start(self->FindAccount()));
    // A missing token counts as a refusal, so the next sync does not try again by itself.
    self->RefuseSilentLogin();
    self->SetState(LinkState::LoginNeeded);
  });
}

// Blocks only the attempts of AuthenticateSocial. A successful ShowNativeLogin writes 1 again
// through OnAuthenticated.
void LinkAccountBase::RefuseSilentLogin() {
  Service<Settings>().SetInt(AuthKey(), 0);
  Service<Settings>().Save();
}

// No id is logged, since whoever knows it can sign in.
Routine LinkAccountBase::FindAccount() {
  Log::Debug("GetAccountTask start");
  if (!_platform->IsAuthenticated()) co_return NeedLogin("GetAccountTask not logged in");
  const std::string socialId = _platform->UserId();
  const auto reply = _network.find(socialId, _accessToken);
  co_await reply;
  const auto account = reply->ResultOr(nullptr);
  if (reply->IsFaulted()) co_return NeedLogin("GetAccountTask fail");
  if (!account || account->publicId.IsEmpty()) {
    Log::Debug("GetAccountTask no user account");
    // If the player has unlinked the account on another device, it is not linked again
    // automatically.
    const auto cached = GetCachedValidatedAccount(socialId);
    // Example: the settings tie this identity to player A, A is playing, and the server knows no
    // link. The record is kept with isCut set, which stops automatic linking and makes later
    // sign-ins ask the server. A record of another player is deleted instead.
    const bool isCut = cached && cached->publicId == App::UserProfile().PublicId();
    isCut ? SaveValidatedAccount({cached->publicId, socialId, isCut}) : ResetValidAccount();
    // Has to precede LinkUser, which does nothing in any other state. After a cut the player can
    // still link by hand from here.
    SetState(LinkState::Empty);
    if (!_network.autoLink || isCut) co_return;
    Log::Debug("GetAccountTask trying to link one");
    co_return LinkUser();
  }
  // Replaces a record marked isCut as well, since the server knows the link again.
  SaveValidatedAccount({account->publicId, socialId});
  if (account->userId == App::UserProfile().Id()) {
    Log::Debug("GetAccountTask current player linked");
    co_return ShowOwnAccount();
  }
  Log::Debug("GetAccountTask SUCCESS account loaded!!");
  co_await LoadProfile(account->userId, account->publicId);
  // Tested only after LoadProfile, whose SetState drops the wish if no card came. If it still
  // stands, LoadLinkedUser runs a second time, now with the id that LoadProfile has stored.
  if (!_loadsWhenLinked) co_return;
  Log::Debug("AutoLoad result {}", EnumName(_linkState));
  if (_linkState != LinkState::Linked) co_return;
  Log::Debug("AutoLoad done");
  LoadLinkedUser();
}

// `id` is empty if the account was found in the settings, which don't contain its private id.
Routine LinkAccountBase::LoadProfile(UniqueId id, UniqueId publicId) {
  Log::Debug("LoadProfile _linkedAccountId id={} publicId={}", id.IsEmpty() ? "" : "***", publicId);
  if (publicId == App::UserProfile().PublicId()) co_return ShowOwnAccount();
  std::shared_ptr<User::Profile> card;
  if (!publicId.IsEmpty()) {
    const auto reply = App::GetPublicUserProfile(publicId);
    co_await reply;
    if (const auto record = reply->ResultOr(nullptr)) card = HandlerResponses::Create(*record);
  }
  // Without a card the record is deleted, so the next sign-in asks the server instead of repeating
  // the same lookup.
  if (!card) ResetValidAccount();
  // The card and the id are set before the state, because listeners read LinkedUser as soon as
  // Linked is raised.
  _linkedUser = card;
  _linkedAccountId = card ? id : UniqueId();
  SetState(card ? LinkState::Linked : LinkState::LoginNeeded);
}

// The pointer to member selects this platform's flag in AccountLinks. Where it is null, the
// profile's own flag answers for the platform.
bool LinkAccountBase::IsLinked() const {
  return _network.isLinked ? Service<AccountLinks>().*_network.isLinked
                           : App::UserProfile().AccountSynced();
}

void LinkAccountBase::ShowOwnAccount() {
  _linkedAccountId = App::UserProfile().Id();
  _linkedUser = User::LocalProfile::Current();
  _loadsWhenLinked = false;
  SetState(LinkState::Linked);
}

// Works only from Empty, so a second call while a link is under way is ignored.
void LinkAccountBase::LinkUser() {
  if (_linkState != LinkState::Empty) return;
  SetState(LinkState::Linking);
  _work = Start(LinkAccountTask());
}

Routine LinkAccountBase::LinkAccountTask() {
  Log::Debug("LinkAccountTask start");
  if (!_platform->IsAuthenticated()) co_return NeedLogin("LinkAccountTask not logged in");
  const std::string socialId = _platform->UserId();
  const auto reply = _network.link(socialId, _accessToken);
  co_await reply;
  if (reply->IsFaulted()) co_return NeedLogin("LinkAccount IsFaulted");
  using enum UrResponseCode;
  // A reply without a code ends up as InvalidInfos below.
  const UrResponseCode code = reply->ResultOr(MISSING_FIELDS);
  if (code == SUCCESS) {
    Log::Debug("LinkAccountTask SUCCESS account linked!!");
    SaveValidatedAccount({App::UserProfile().PublicId(), socialId});
    // Both flags are updated here without waiting for the next connect. Otherwise OnAuthenticated
    // could take the fresh link for one that was cut.
    App::UserProfile().SetAccountSynced(true);
    if (_network.isLinked) Service<AccountLinks>().*_network.isLinked = true;
    co_return ShowOwnAccount();
  }
  // Returns to Empty before the failure is raised, so the player can try again.
  SetState(LinkState::Empty);
  const auto fail = [&](std::string_view text, LinkFail reason) {
    Log::Debug("{}", text);
    OnLinkFailEvent.Raise(reason);
  };
  if (code == UR_FB_ACCOUNT_ALREADY_ASSOCIATED || code == UR_GC_ACCOUNT_ALREADY_ASSOCIATED)
    fail("LinkAccountTask account already synced with another velkrand account",
         LinkFail::SocialAlreadyLinked);
  else if (code == TANKS_ACCOUNT_ALREADY_SYNCED)
    fail("LinkAccountTask account synced with other facebook user", LinkFail::GameAlreadyLinked);
  else
    fail("LinkAccount fail", LinkFail::InvalidInfos);
}

void LinkAccountBase::Remove() { _work = Start(RemoveAccountTask()); }

Routine LinkAccountBase::RemoveAccountTask() {
  Log::Debug("RemoveAccount start");
  if (!_platform->IsAuthenticated()) co_return NeedLogin("RemoveAccount not logged in");
  // A sign-in that was answered from the settings has not fetched a token.
  if (_accessToken.empty()) {
    _platform->RequestToken([self = Ref(this)](const std::string& token) {
      if (self) self->_accessToken = token;
    });
    // Waits one frame at a time while the token is missing, for at most 600 frames, about 10
    // seconds at 60 frames per second. If the platform answered at once, no frame is lost.
    for (int frame = 0; _accessToken.empty() && frame < 600; ++frame) co_await NextFrame{};
  }
  const auto reply = _network.remove(_platform->UserId(), _accessToken);
  co_await reply;
  // Nothing on the device is cleared until the server has confirmed the removal, so after a
  // failure the link still shows as before.
  if (reply->IsFaulted()) co_return Log::Debug("RemoveAccount IsFaulted");
  if (reply->ResultOr(UrResponseCode::MISSING_FIELDS) != UrResponseCode::SUCCESS)
    co_return Log::Debug("RemoveAccount fail");
  Log::Debug("RemoveAccount SUCCESS account linked!!");
  ResetValidAccount();
  _linkedUser = nullptr;
  _linkedAccountId = {};
  _accessToken.clear();
  _platform->Deauthenticate();
  // Has to precede ChangePlayer: the sync that follows calls AuthenticateSocial, which would
  // otherwise sign in to the same identity again.
  RefuseSilentLogin();
  SetState(LinkState::LoginNeeded);
  ChangePlayer({});
}

void LinkAccountBase::ChangePlayer(UniqueId id) {
  _changesPlayer = true;
  App::ChangeCurrentPlayer(id);
}

// May take two passes. After a sign-in answered from the settings the private id is empty, so the
// wish is noted and FindAccount fetches the id, then calls this again to change the player.
void LinkAccountBase::LoadLinkedUser() {
  if (!_linkedAccountId.IsEmpty()) {
    _loadsWhenLinked = false;
    SetState(LinkState::Linked);
    return ChangePlayer(_linkedAccountId);
  }
  Log::Debug("LoadLinkedUser need login again");
  _loadsWhenLinked = true;
  SetState(LinkState::Authenticating);
  Log::Debug("wait AutoLoad");
  GetTokenAndUser();
}

void LinkAccountBase::Logout() {
  if (!_platform->IsAuthenticated()) return;
  // Stops the running routine first, so that a late reply cannot set Linked again after the
  // logout. Unlike Remove, this leaves the validated account in the settings for the next sign-in.
  _work.Stop();
  _accessToken.clear();
  _linkedUser = nullptr;
  _linkedAccountId = {};
  SetState(LinkState::LoginNeeded);
  _platform->Deauthenticate();
  RefuseSilentLogin();
}

void LinkAccountBase::ShowAchievementsUI() {
  _platform->IsAuthenticated() ? _platform->ShowAchievementsUI() : AuthenticateSocial();
}

void LinkAccountBase::ReportAchievementProgress(const std::string& id, double percent) {
  if (_platform->IsAuthenticated()) _platform->ReportAchievementProgress(id, percent);
}

void LinkAccountBase::SaveValidatedAccount(const ValidSocialUser& user) {
  Service<Settings>().SetString(ValidUserKey(), WriteJson(user).ToString());
  Service<Settings>().Save();
}

void LinkAccountBase::ResetValidAccount() {
  if (!Service<Settings>().HasKey(ValidUserKey())) return;
  Service<Settings>().DeleteKey(ValidUserKey());
  Service<Settings>().Save();
}

std::optional<LinkAccountBase::ValidSocialUser> LinkAccountBase::GetCachedValidatedAccount(
    const std::string& socialId) const {
  const auto text = Json::Parse(Service<Settings>().GetString(ValidUserKey(), "{}"));
  const auto user = text ? FromJson<ValidSocialUser>(*text) : Failure("no JSON");
  // A record counts only for the identity it was saved with: one saved for "a" is ignored when "b"
  // signs in. An empty id is refused, since it would match a record that has none.
  if (!user || user->socialId != socialId || socialId.empty()) return std::nullopt;
  return *user;
}
