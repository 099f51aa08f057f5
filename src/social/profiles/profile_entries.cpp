/*
 * Opens profiles, clans and leaderboards from elsewhere in the game. Another player's profile is
 * fetched by a coroutine, and one shared record of the awaited id decides whether its answer is
 * still wanted. The player's own profile and clan go straight to their screens. The entries that
 * open something do nothing while there is no screen manager.
 */
#include "social/profiles/profile_entries.h"

#include "app/catalogue.h"
#include "app/requests/rankings.h"
#include "app/services.h"
#include "app/session.h"
#include "data/clans/player_clan_data.h"
#include "engine/world/scene_object.h"
#include "metagame/records/user/user_profile.h"
#include "profile/local_profile.h"
#include "profile/records/player_card.h"
#include "social/clans/search/legion_search_popup.h"
#include "social/clans/social_window.h"
#include "social/leagues/leaderboards_window.h"
#include "social/leagues/league_popups.h"
#include "social/profiles/local_user_profile_window.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

namespace App {
namespace {

// The player whose profile is being fetched. A second tap adds nothing, and a tap on somebody else
// takes its place.
struct AwaitedProfile {
  // Empty while no profile is awaited.
  UniqueId publicId;
};

// The arguments are taken by value, as the coroutine goes on after its caller has returned.
Routine FetchProfile(UniqueId publicId, Ref<SceneObject> loadingMark, std::function<void()> ended,
                     std::string said) {
  // Noted before the wait, so that the profile doesn't pop up over a screen the player has moved
  // to since.
  const Ref<GameScreen::UIScreen> screen = ScreenManager()->Top();
  if (loadingMark) loadingMark->SetActive(true);
  const auto request = GetPublicUserProfile(publicId);
  co_await request;
  if (loadingMark) loadingMark->SetActive(false);
  AwaitedProfile& awaited = Service<AwaitedProfile>();
  // After a tap on A and then on B, the answer for A finds B here. It shows nothing and leaves the
  // record alone, so B's answer is still accepted.
  const bool isWanted = awaited.publicId == publicId;
  if (isWanted) awaited = {};
  const auto record = request->ResultOr(nullptr);
  if (isWanted && record && ScreenManager() && screen && ScreenManager()->Top() == screen.Get()) {
    const auto window = ui::Get<UserProfileWindow>();
    window->Setup(HandlerResponses::Create(*record));
    if (!said.empty()) window->SetReportMessage(std::move(said));
    ScreenManager()->AppendWindow(window);
  }
  // Runs after a failure or an unwanted answer too, so a caller can rely on it to end its waiting
  // state.
  if (ended) ended();
}

}  // namespace

void ShowProfileOf(UniqueId publicId, Ref<SceneObject> loadingMark, std::function<void()> ended,
                   std::string said) {
  const bool isOwn = publicId == UserProfile().PublicId();
  if (isOwn) ShowOwnProfile();
  // Nothing is fetched for the player himself, an empty id or a player already awaited, but the
  // caller is still told that it has ended.
  if (isOwn || publicId.IsEmpty() || !ScreenManager() ||
      Service<AwaitedProfile>().publicId == publicId) {
    if (ended) ended();
    return;
  }
  // Has to be set before the coroutine runs, which compares its own id with it.
  Service<AwaitedProfile>().publicId = publicId;
  GetInstance().Start(FetchProfile(publicId, loadingMark, std::move(ended), std::move(said)));
}

void ShowClanOf(UniqueId clanId) {
  GameScreen::ScreenManager* screens = ScreenManager();
  if (!screens || clanId.IsEmpty() || !SocialWindow::IsAvailable()) return;
  const User::LocalProfile& player = UserProfile();
  const bool isOwn = player.HasClan() && player.PlayerClan()->Clan->publicId == clanId;
  if (!isOwn) {
    // The search is started before its screen is shown.
    ui::Get<LegionSearchPopup>()->SearchLegion(clanId);
    return screens->ShowScreen(Screens::LegionSearchScreen);
  }
  screens->ShowScreen(Screens::Social);
  ui::Get<SocialWindow>()->ShowClan();
}

bool IsOwnProfileAvailable() { return true; }
bool AreLeaguesAvailable() { return App::Leagues().Count() > 0; }

void ShowOwnProfile() {
  if (!ScreenManager()) return;
  ScreenManager()->ShowScreen(Screens::EditUser);
  // The screen may still be on another tab from an earlier visit, so the figures are selected
  // explicitly.
  ui::Get<LocalUserProfileWindow>()->ShowProfile();
}

void ShowLeagueLeaderboard() { ShowLeaderboard(LeaderboardTabs::League); }

void ShowLeagueProgression() {
  if (!ScreenManager()) return;
  ui::Sounds().PlayPopUpOpen();
  ScreenManager()->AppendWindow(ui::Get<LeagueProgressionPopUp>());
}

void ShowLeaderboard(LeaderboardTabs tab) {
  if (!ScreenManager()) return;
  ui::Get<LeaderboardsWindow>()->SetCurrentTab(tab);
  ScreenManager()->ShowScreen(Screens::Leaderboard);
}

}  // namespace App
