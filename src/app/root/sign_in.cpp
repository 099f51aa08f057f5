/*
 * Performs a single sign-in attempt and reduces its outcome to one ConnectionState. SignIn awaits
 * the server steps one after another and returns at the first that fails, so each later step can
 * rely on the results of the earlier ones. The stored id links them: CreateUser writes it to the
 * environment, and the profile request reads it back through UserGUID(). Once a profile record has
 * arrived, the rest is done without further waits: the local profile is built, then the welcome
 * and login reports read from it.
 */
#include "app/root/sign_in.h"

#include "app/catalogue.h"
#include "app/injection/inject.h"
#include "app/overlays/app_overlays.h"
#include "app/root/app_root.h"
#include "app/session.h"
#include "app/sync/profile_sync.h"
#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/events/commerce/store.h"
#include "core/analytics/events/connection.h"
#include "core/analytics/events/session.h"
#include "core/analytics/events/user_properties.h"
#include "core/device/player_profile.h"
#include "core/device/region.h"
#include "data/progress/flag_data.h"
#include "engine/base/scope_exit.h"
#include "engine/base/strings.h"
#include "metagame/game_data/metagame_file.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"

namespace App {
namespace {

using HandlerResponses::MetagameFile;

// Three results have a state of their own; any other result counts as Connected through the
// default case.
RoutineOf<ConnectionState> ShakeHands() {
  const auto connect = GetMetagameHandlerClient().Connect(Env());
  // If this routine is stopped, the connection is no longer wanted.
  const ScopeExit end([&connect] {
    // After a normal finish this does nothing. It matters when the routine is destroyed while it
    // still waits at the co_await below.
    if (!connect->IsFinished()) connect->Cancel();
  });
  co_await connect;
  // A connect that ended without a result is treated as a ConnectionError, and so becomes
  // InternetUnreachable.
  switch (connect->ResultOr(ConnectionResult::ConnectionError)) {
    case ConnectionResult::Maintenance:
      co_return ConnectionState::Maintenance;
    case ConnectionResult::WrongVersion:
      co_return ConnectionState::UpdateNeeded;
    case ConnectionResult::ConnectionError:
      co_return ConnectionState::InternetUnreachable;
    default:
      co_return ConnectionState::Connected;
  }
}

// Fails in two ways, when the request fails or when the data that arrived can't be adopted. Both
// give false, which SignIn reports as InternetUnreachable.
RoutineOf<bool> LoadGameData() {
  const TaskPtr<MetagameFile> fetch = co_await GetMetagameHandlerClient().GetMetagameInfo(Env());
  if (fetch->Exception()) {
    Log::Warning("Could not load metagame info: {}", fetch->Exception().ToString());
    co_return false;
  }
  const Expected<> adopted = AdoptGameData(fetch->Result());
  if (!adopted) Log::Warning("Could not load metagame info: {}", adopted.error());
  co_return adopted.has_value();
}

// On failure no id is stored, so the next attempt still finds an empty UserGUID() and tries to
// create the user again.
RoutineOf<bool> CreateUser() {
  const TaskPtr<UniqueId> creation = co_await GetMetagameHandlerClient().CreateUser();
  if (const Fault& error = creation->Exception()) {
    Log::Warning("Can't create a new user: {}", error.ToString());
    Analytics::SendCreateUserErrorTutorial();
    Analytics::SendCreateUserErrorThinkingLogEvent(error.ToString());
    co_return false;
  }
  // This must happen before SignIn asks for the profile, because that request takes its id from
  // UserGUID().
  Env().SetGUID(creation->Result().ToString());
  Log::Warning("Created new user");
  Analytics::CreatedUser();
  Analytics::SendCreateUserForUserThinkingLogEvent(ToUpper(ZRV::Region::Id()));
  Analytics::SendDeviceForUserThinkingLogEvent();
  co_return true;
}

// InitializeUserProfile must come before the calls that read UserProfile(), since it replaces the
// object that they read.
void BuildProfile(const HandlerResponses::UserProfile& record) {
  Analytics::GotUserProfile();
  Analytics::SendStartInitializeUserProfile();
  InitializeUserProfile(record);
  Analytics::SendEndInitializeUserProfile();
  ZRV::PlayerProfile::SetPlayerId(UserProfile().PublicId().ToString());
  Analytics::LogIn(UserProfile().PublicId());
  // These are raised again at every sign-in, not only at the first of a run.
  IsLoginToChampionship() = IsLoginToBountyWar() = IsLoginToIntegralWar() = true;
  IsLoginToSocialStoreTip() = IsLoginToNewPlayerPack() = IsLoginToAnnouncementPopup() = true;
  Analytics::CurrencyBalance();
  Analytics::SendPlayerStatus();
}

// The flag is looked up by the region in upper case. A region without a flag sets a null flag on
// the profile, and the server is then not told.
void WelcomeNewUser() {
  const std::string region = ToUpper(ZRV::Region::Id());
  Log::Info("{}", region);
  const Def<FlagData> flag = FlagDataExtensions::Get(Flags(), region);
  UserProfile().SetCountryFlag(flag);
  if (flag) UpdateUserFlagServer();
  Analytics::SendUserGUIDForUserThinkingLogEvent();
  Analytics::SendCreateUserThinkingLogEvent(region);
  Analytics::SendFirstLoginTimeSetOnceThinkingLogEvent();
}

void ReportLogin(bool isNewUser) {
  Analytics::SendUpdateUserSetThinkingLogEvent();
  Analytics::SendTotalLoginThinkingLogEvent();
  Analytics::SendUserLoginThinkingLogEvent(isNewUser);
  Analytics::FinsihAccumulationRechargeTargetKochava();
}

}  // namespace

RoutineOf<ConnectionState> SignIn() {
  if (const ConnectionState answer = co_await ShakeHands(); answer != ConnectionState::Connected)
    co_return answer;
  AppRoot::Get().Overlays().SetStep(2);
  AppRoot::Get().Overlays().Show(AppOverlays::Panel::ConnectionError, false);
  if (!co_await LoadGameData()) co_return ConnectionState::InternetUnreachable;
  // Read this before CreateUser, which stores an id: afterwards UserGUID() is no longer empty and
  // the player would pass for a returning one.
  const bool isNewUser = UserGUID().IsEmpty();
  if (isNewUser && !co_await CreateUser()) co_return ConnectionState::InternetUnreachable;

  Analytics::SendGotUserProfileTutorial();
  const auto fetch = co_await GetMetagameHandlerClient().GetUserProfile(UserGUID());
  Analytics::SendEndGotUserProfileTutorial();
  if (fetch->Exception()) {
    Log::Warning("Failed to get user profile: {}", fetch->Exception().ToString());
    co_return ConnectionState::InternetUnreachable;
  }
  // The request succeeded but brought no record. This is told apart from a failed request and
  // answered with Maintenance.
  if (!fetch->Result()) {
    Log::Warning("User doesn't exists at server");
    co_return ConnectionState::Maintenance;
  }

  // The profile is built even for a banned player, because the ban is read from the finished
  // profile at the end.
  BuildProfile(*fetch->Result());
  if (isNewUser) WelcomeNewUser();
  ReportLogin(isNewUser);
  co_return UserProfile().IsBanned() ? ConnectionState::Banned : ConnectionState::Connected;
}

}  // namespace App
