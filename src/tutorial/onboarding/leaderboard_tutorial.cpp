/*
 * Fills seven rows with the player and his neighbours, from the given ranking if it holds him and
 * has enough entries, or else with invented rivals. Show writes the rows and the words first,
 * starts the scrolling after a second and gives the buttons free after 4.5 seconds. Until then the
 * back key does nothing either.
 */
#include "tutorial/onboarding/leaderboard_tutorial.h"

#include <set>

#include "app/catalogue.h"
#include "app/session.h"
#include "core/random/random_picks.h"
#include "data/bots/name_database.h"
#include "data/progress/flag_data.h"
#include "data/progress/rank_data.h"
#include "engine/animation/animator.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/leagues/player_leaderboard_item.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LeaderboardTutorial);

namespace {

constexpr int kRows = 7, kPlayersRow = 1, kFirstPosition = 33;
constexpr float kScrollDelay = 1, kContinueDelay = 4.5f;

}  // namespace

int LeaderboardTutorial::Score(int index, int score) {
  constexpr int kAdded[kRows] = {25, 0, -5, -15, -30, -35, -50};
  // A player with 10 points gets 35 in the row above him, and 10 - 15 in row 3 is raised to 0. An
  // index outside the table adds nothing.
  return std::max(score + (index >= 0 && index < kRows ? kAdded[index] : 0), 0);
}

void LeaderboardTutorial::Defaults() { _belowPlayerList.resize(kRows - 2); }

void LeaderboardTutorial::Wire(Wiring& w) {
  w.Click(_continueButton, &LeaderboardTutorial::Back);
  w.Click(_panelButton, &LeaderboardTutorial::Back);
}

void LeaderboardTutorial::Show() {
  Window::Show();
  // Off until the delayed call below, so the rows stand still while they are first seen.
  _scrollAnimator->SetEnabled(false);
  _continueButton->SetActive(false);
  _panelButton->SetInteractable(false);
  if (!ShowRanking()) LeagueFakeScrollingOffline();
  const bool leads = !_ranking.empty() && _ranking.front().isPlayer;
  _words->SetText(
      LocalizationKey(leads ? "leagueLesson.leader" : "leagueLesson.text").GetLocalized());
  Invoke("Scroll", kScrollDelay, [this] {
    _scrollAnimator->SetEnabled(true);
    _scrollAnimator->Play("Scroll");
  });
  Invoke("EnableContinueButton", kContinueDelay, [this] {
    _continueButton->SetActive(true);
    _panelButton->SetInteractable(true);
  });
}

void LeaderboardTutorial::OnBackKey() {
  // The button's state doubles as the sign that the waiting time is over.
  if (_continueButton->ActiveSelf()) Back();
}

PlayerLeaderboardItem& LeaderboardTutorial::Row(int index) const {
  if (index == 0) return *_abovePlayer;
  // Rows 0 and 1 have fields of their own, so row 2 is entry 0 of the list and row 6 is entry 4,
  // the last that Defaults makes room for.
  return index == kPlayersRow ? *_player : *_belowPlayerList[index - 2];
}

// The player is the second of the rows, unless he leads or is one of the last.
bool LeaderboardTutorial::ShowRanking() {
  const auto own = std::ranges::find(_ranking, true, &PlayerLeaderboardInfo::isPlayer);
  const auto size = std::ssize(_ranking);
  if (own == _ranking.end() || size < kRows) return false;
  // Of 10 entries, a player at index 4 gives 3, one at index 0 gives 0 instead of -1, and one at
  // index 9 gives 3 instead of 8. The size check above must stay first: std::clamp needs an upper
  // bound that isn't below the lower.
  const auto first = std::clamp<ptrdiff_t>(own - _ranking.begin() - kPlayersRow, 0, size - kRows);
  for (int i = 0; i < kRows; ++i) Row(i).SetUp(_ranking[first + i]);
  return true;
}

void LeaderboardTutorial::LeagueFakeScrollingOffline() {
  const User::LocalProfile& player = App::UserProfile();
  const auto flags =
      Randomize(FlagDataExtensions::OfContinent(App::Flags(), FlagData::Continent::Europe));
  const Def<NameDatabase>& names = _fakeNames ? _fakeNames : Catalogue::Current().fakeNames;
  // Starts with the player's name and grows with each row, so that the name search can refuse a
  // name already shown. The check holds a reference and sees the additions.
  std::set<std::string, std::less<>> taken{player.Nickname()};
  const auto isTaken = [&](std::string_view name) { return taken.contains(name); };
  for (int i = 0; i < kRows; ++i) {
    const bool isPlayer = i == kPlayersRow;
    PlayerLeaderboardInfo row;
    // Positions run from 33 to 39, which puts the player at 34.
    row.position = fmt::to_string(kFirstPosition + i);
    row.score = fmt::to_string(Score(i, player.Stats().Score));
    // If there are fewer flags than rows, the rest share the first of all flags.
    row.flag = isPlayer ? player.CountryFlag() : i < std::ssize(flags) ? flags[i] : App::Flags()[0];
    row.name = isPlayer ? player.Nickname() : names->GetNameNoNPC(Random::Shared(), isTaken);
    taken.insert(*row.name);
    row.rank = isPlayer ? player.Rank() : App::Ranks()[0];
    row.isPlayer = isPlayer;
    Row(i).SetUp(row);
  }
}
