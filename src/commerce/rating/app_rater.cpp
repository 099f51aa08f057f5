/*
 * Decides when a rating prompt is due, queues it through RatingController, and handles the answer.
 * Three settings hold the state: the last answer, the battle count of the last prompt, and a key
 * that makes a prompt due whatever the count. An accepted answer is saved, opens the store's page
 * and claims the reward. A claim that fails is remembered for that player and repeated after a
 * later server sync.
 */
#include "commerce/rating/app_rater.h"

#include "app/links.h"
#include "app/menus/claim.h"
#include "app/session.h"
#include "commerce/rating/rating_controller.h"
#include "commerce/rating/rating_pop_up_screen.h"
#include "core/analytics/events/progression.h"
#include "engine/device/device.h"
#include "engine/storage/settings.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

LIVES_WITH_APPLICATION(AppRater);

namespace {

constexpr std::string_view kAnswerKey = "AppRaterAskedForRating";  // 1 accepted, -1 declined.
constexpr std::string_view kLastBattleKey = "AppRaterLastBattleAsked";
// Only these exact counts trigger a prompt. A player who passes 30 without being asked waits until
// 80.
constexpr int kBattlesNeededToAsk[] = {13, 30, 80, 150, 250, 500, 1000};

// The key ends in the public GUID, so an unlocked prompt belongs to that GUID alone, while the
// answer and the last count are shared on the device.
std::string UnlockedKey() { return "RatingUnlocked_" + App::Env().PublicGUID(); }

}  // namespace

std::string AppRater::Config::GetOSUrl() const {
  const std::string& system = Service<Device>().operatingSystem;
  // The first part of a name found in the system's name wins, in the map's sorted order and with
  // case counting. With entries "*" and "Android", a system called "Android OS" gets the second;
  // "*" serves only when nothing else fits.
  for (const auto& [name, address] : Url) {
    if (name != "*" && system.contains(name)) return address;
  }
  const auto other = Url.find("*");
  return other == Url.end() ? "" : other->second;
}

AppRater::Config AppRater::GetConfig() {
  return ZRV::Modules::RemoteConfig::Get<Config>("AppRater");
}

// Only the presence of the key counts; the value 0 is never read.
void AppRater::UnlockOnePrompt() { Service<Settings>().SetInt(UnlockedKey(), 0); }
void AppRater::ForgetUnlockedPrompt() { Service<Settings>().DeleteKey(UnlockedKey()); }
bool AppRater::AcceptedToRate() { return Service<Settings>().GetInt(kAnswerKey) > 0; }
bool AppRater::DidNotRate() { return Service<Settings>().GetInt(kAnswerKey) < 0; }

bool AppRater::ShouldAskForRating(int battles) {
  const Settings& settings = Service<Settings>();
  // An unlocked prompt comes before all other tests, so it also reaches a player who has already
  // accepted.
  if (settings.HasKey(UnlockedKey())) return true;
  if (AcceptedToRate() || App::UserProfile().Praise()) return false;
  // The stored count prevents a repeat while the number stands still: after a prompt at 30
  // battles, another call with 30 gives false.
  return std::ranges::count(kBattlesNeededToAsk, battles) > 0 &&
         settings.GetInt(kLastBattleKey, -1) != battles;
}

void AppRater::OnStart() {
  App::ServerSyncDone().Bind(this, [this] {
    // The id is cleared before the claim, so each failure leads to one retry, and a new failure
    // stores it again. If another player has signed in by then, the retry is dropped.
    if (std::exchange(_unpaidPlayer, {}) == App::UserProfile().Id()) GiveReviewReward();
  });
}

bool AppRater::AskForRating(int battles) {
  if (Service<Device>().reachability == Reachability::NotReachable) return false;
  if (!GetConfig().Enabled || !ShouldAskForRating(battles)) return false;
  UnlockOnePrompt();  // Keeps the prompt due until it has been shown.
  AskForReview();
  Service<Settings>().SetInt(kLastBattleKey, battles);
  return true;
}

void AppRater::AskForReview() {
  if (auto* controller = App::Find<RatingController>())
    controller->AskForReview(GetConfig().HardMessage, &AppRater::OnAnswer);
}

void AppRater::OnAnswer(bool accepted) {
  Settings& settings = Service<Settings>();
  settings.SetInt(kAnswerKey, accepted ? 1 : -1);
  // Saved before the store's page takes the player out of the game. GiveReviewReward reads this
  // answer too, so it must be stored before that call.
  settings.Save();
  if (!accepted) return Analytics::CancelReviewSelected();
  OpenAppPage();
  Analytics::ReviewAppSelected();
  GiveReviewReward();
}

void AppRater::GoToAppPage() {
  const std::string address = GetConfig().GetOSUrl();
  // Without a configured address the general "rate" link is used.
  if (address.empty()) return App::OpenLink("rate");
  Service<Device>().OpenUrl(address);
}

void AppRater::GiveReviewReward() {
  if (!AcceptedToRate() || App::UserProfile().Praise()) return;
  App::Claim<bool>(
      &App::Get<AppRater>(),
      {.id = "review reward",
       .request = [] { return App::GetMetagameHandlerClient().GiveReviewChest(); },
       .pay =
           [](bool) {
             // Marks the reward as paid, which makes the test at the top of this method refuse
             // later claims.
             App::UserProfile().SetPraise(true);
             App::UserProfile().PraiseReviewHandler();
             RatingPopUpScreen::ShowClaimTip();
           },
       .failed = [] { App::Get<AppRater>()._unpaidPlayer = App::UserProfile().Id(); }});
}

void AppRater::AppLikeOptionSelected(std::string_view option) {
  if (option == "like") AskForReview();
}

void AppRater::AppReviewOptionSelected(std::string_view option) {
  if (option == "review") GoToAppPage();
}
