// The three bars of a battle's results: military rank, level and league.
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/session.h"
#include "battle/audio/battle_audio.h"
#include "battle/session/tank_network_manager.h"
#include "core/analytics/events/progression.h"
#include "data/progress/league_data.h"
#include "data/progress/player_level_data.h"
#include "data/progress/rank_data.h"
#include "engine/base/strings.h"
#include "engine/storage/settings.h"
#include "match/hud/game_hud.h"
#include "match/hud/league_player.h"
#include "match/results/window/battle_results_window.h"
#include "match/results/window/level_reward.h"
#include "match/results/window/results_bar.h"
#include "platform/environment/app_environment.h"
#include "profile/amounts.h"
#include "profile/local_profile.h"
#include "social/ranks/promotion/rank_up_popup_rewards_controller.h"
#include "tutorial/tutorial_controller.h"

namespace {

// Level progress is counted in battles and shown in points, at this rate: a level that needs 4
// battles starts at 120 points. Being 64 bits wide, it also widens the products with the battle
// count.
constexpr int64_t kPointsPerBattle = 30;

// The level grows with the count of battles, which these modes leave as it was.
int64_t PointsOfThisBattle() {
  const TankNetworkManager& session = Session();
  return session.IsBountyWarMode() || session.IsIntegralWarMode() || session.IsTeamMatchMode()
             ? 0
             : kPointsPerBattle;
}

// No level counts as 0 points, so a bar without a step below its target starts from zero.
int64_t PointsFor(const Def<PlayerLevelData>& level) {
  return level ? level->BattlesNeeded() * kPointsPerBattle : 0;
}

// The league with the highest threshold that the score reaches.
Def<LeagueData> LeagueOfScore(int score) {
  // Stays null if the score is below every threshold, and callers must check for that. With
  // thresholds of 0, 100 and 300, a score of 250 gives the league at 100. The catalogue need not
  // be sorted.
  Def<LeagueData> best;
  for (const Def<LeagueData>& league : App::Leagues()) {
    if (league->LevelScore() <= score && (!best || league->LevelScore() > best->LevelScore()))
      best = league;
  }
  return best;
}

// Goes by `Level()`, not by the threshold, and picks the nearest one above. The result is null for
// the top league.
Def<LeagueData> LeagueAbove(const LeagueData& below) {
  Def<LeagueData> next;
  for (const Def<LeagueData>& league : App::Leagues()) {
    if (league->Level() > below.Level() && (!next || league->Level() < next->Level()))
      next = league;
  }
  return next;
}

// The key is joined with the GUID, so whoever reads this mark has to build the name in the same
// way.
void TriggerTutorial(std::string_view key) {
  Service<Settings>().SetInt(std::string(key) + App::Env().PublicGUID(), 1);
}

}  // namespace

// The profile raises its event before it takes the new totals, so the rest waits for `Init`.
void BattleResultsWindow::RankGradeUp() {
  const User::LocalProfile& player = App::UserProfile();
  _rankedUp = true;
  // Has to happen here, while the profile still holds the score from before the new totals.
  App::NoteScoreBeforeRank(player.Stats().Score);
  Analytics::RankUp(IdOf(player.PreviousRank()), player.Rank(), player.MaxTankTier());
  Service<Settings>().SetString("kLastRankChange", App::ServerTime().ToString());
  Service<Settings>().Save();
}

// The flag makes `ShowLevel` start from the previous level, makes `ShowNewSteps` renew the bar,
// and holds back the chest.
void BattleResultsWindow::LevelGradeUp() {
  _levelUp = true;
  OweLevelReward();
}

// After a promotion the bar first shows the old rank and fills towards the new one; `ShowNewSteps`
// later moves it on. Say the old rank starts at 1000, the new one at 2000, and the score is 2050
// with 120 earned: the range is 1000 to 2000, and the values are 1930 and 2050.
void BattleResultsWindow::ShowMilitaryRank() {
  constexpr int kBattlesBeforeTutorial = 5;
  const User::LocalProfile& player = App::UserProfile();
  const User::BattleStats& stats = player.Stats();
  if (_rankedUp) {
    App::SetTriggerRankUpgradePrompt(true);
    // The flag is read back right after it was set, and the first ranks are owed only if it did
    // not stay up.
    if (!App::TriggerRankUpgradePrompt()) RankUpPopupRewardsController::OweFirstRanks();
    if (stats.Battles > kBattlesBeforeTutorial)
      TriggerTutorial(TutorialController::TriggeredTutorialRankChangedKey);
  }
  const Def<RankData> shown = _rankedUp ? player.PreviousRank() : player.Rank();
  const Def<RankData> target = _rankedUp ? player.Rank() : player.NextRank();
  if (shown) _rankBar->ShowStep(shown->Title(), shown->Sprite());
  _rankBar->ShowAdded(_addPointKey.GetLocalized(_nScore));
  // Without a rank to aim for there is no range. The title and the added points are already
  // written by then and remain.
  if (!target) return _rankBar->ShowMaxed();
  _rankBar->ShowRange(shown ? shown->ScoreNeeded() : 0, target->ScoreNeeded(),
                      stats.Score - stats.ScoreEarnedInBattle, stats.Score);
}

void BattleResultsWindow::ShowLevel() {
  const User::LocalProfile& player = App::UserProfile();
  const Def<PlayerLevelData> own = player.PlayerLevel();
  // After a level up the profile's level is the target, and the one before it in the catalogue is
  // the step shown.
  const auto shown = _levelUp ? Catalogue::Current().playerLevels.GetPrev(own) : own;
  const auto target = _levelUp ? own : player.NextLevel();
  if (shown)
    _levelBar->ShowStep(_levelNameKey.GetLocalized(shown->Level()), {},
                        std::to_string(shown->Level()));
  // At the highest level nothing more can be gained, so the text says 0 even where the mode counts
  // the battle.
  _levelBar->ShowAdded(_addLevelPointKey.GetLocalized(target ? PointsOfThisBattle() : 0));
  if (!target) return _levelBar->ShowMaxed();
  const int64_t points = player.Stats().Battles * kPointsPerBattle;
  // After 12 battles the total is 360 points. In a mode that counts, the bar gets 330 and 360, or
  // 330 twice after a level up, and `StartCounting` then moves it to 360. In a mode that does not
  // count, both values are 360.
  _levelBar->ShowRange(PointsFor(shown), PointsFor(target), points - PointsOfThisBattle(),
                       _levelUp ? points - PointsOfThisBattle() : points);
}

// Besides filling the bar, this works out the scores and leagues that `StartCounting` and
// `ShowNewSteps` read later, so it has to run before the count starts.
void BattleResultsWindow::ShowLeague() {
  constexpr int kBattlesBeforeTutorial = 9;
  const User::LocalProfile& player = App::UserProfile();
  _leagueBar->ShowAdded(_addPointKey.GetLocalized(_nScore));
  if (const Def<LeagueData>& own = player.League())
    _leagueBar->ShowStep(own->Title(), own->Sprite());
  const GameHud* hud = GameHud::Find();
  // Without the HUD's league player there is no earlier score to count from, so the bar keeps just
  // the player's league and the points added.
  if (!hud || !hud->LocalLeaguePlayer) return;

  // The HUD holds the score as text. Text that is not a number counts as 0.
  _leagueScoreBefore = ParseNumber<int>(hud->LocalLeaguePlayer->score).value_or(0);
  playerLeagueScore = User::SaturatingAdd(_leagueScoreBefore, _nScore);
  const Def<LeagueData> previousLeague = LeagueOfScore(_leagueScoreBefore);
  currentLeague = LeagueOfScore(playerLeagueScore);
  if (!previousLeague || !currentLeague) return;
  const Def<LeagueData> nextLeague = LeagueAbove(*previousLeague);
  nextLeagueUp = LeagueAbove(*currentLeague);
  // The old or the new league is the top one. Returning here also matters for `ShowNewSteps`,
  // which reads `nextLeagueUp` without a check: this method raises `_leagueUp` only below, where
  // that league exists.
  if (!nextLeague || !nextLeagueUp) {
    _leagueBar->ShowStep(currentLeague->Title(), currentLeague->Sprite());
    return _leagueBar->ShowMaxed();
  }
  // With leagues at 0, 100 and 300, going from 90 to 110 reaches 100 and counts as a new league.
  // The bar still shows 0 to 100 first.
  _leagueUp = playerLeagueScore >= nextLeague->LevelScore();
  if (_leagueUp && player.Stats().Battles > kBattlesBeforeTutorial)
    TriggerTutorial(TutorialController::TriggeredTutorialSegmentCompetitionChangedKey);
  _leagueBar->ShowStep(previousLeague->Title(), previousLeague->Sprite());
  _leagueBar->ShowRange(previousLeague->LevelScore(), nextLeague->LevelScore(), _leagueScoreBefore,
                        playerLeagueScore);
}

void BattleResultsWindow::StartToCountLevelSlider() {
  GameHud::Find()->Audio().PlayCoinsSound();
  Start(StartCounting());
}

Routine BattleResultsWindow::StartCounting() {
  constexpr float kSeconds = 1;
  // A copy, so the totals that the count runs towards stay the same over all its frames.
  const User::BattleStats stats = App::UserProfile().Stats();
  for (float timer = 0; timer < kSeconds;) {
    co_await NextFrame{};
    timer += Time::DeltaTime();
    // The clamp brings `left` to exactly 0 in the last frame, even if that frame runs past the
    // second, so each bar ends on its true total.
    const double left = 1 - Clamp01(timer / kSeconds);
    const auto counted = [left](int64_t end, int64_t gain) {
      // Counts back from the end: for a total of 500 with 120 gained, half a second in, it gives
      // 500 - 120 * 0.5 = 440.
      return static_cast<int64_t>(static_cast<double>(end) - static_cast<double>(gain) * left);
    };
    _rankBar->SetValue(counted(stats.Score, stats.ScoreEarnedInBattle));
    _levelBar->SetValue(counted(stats.Battles * kPointsPerBattle, PointsOfThisBattle()));
    _leagueBar->SetValue(counted(playerLeagueScore, playerLeagueScore - _leagueScoreBefore));
  }
  // The bars are renewed first because they depend on the rank and level flags, which closing the
  // later windows may lower, as `FinishRankUpWindow` does.
  ShowNewSteps();
  StartFollowUps();
}

// A bar that has run full starts anew, towards the step after the new one, if there is any.
void BattleResultsWindow::ShowNewSteps() {
  const User::LocalProfile& player = App::UserProfile();
  // A bounty war celebrates nothing. A commander's battle celebrates a new rank, but not a new
  // league or level.
  const bool bountyWar = Session().IsBountyWarMode(), quiet = bountyWar || Session().IsPveMode();
  if (_leagueUp) {
    _leagueBar->ShowStep(currentLeague->Title(), currentLeague->Sprite());
    // Start and end are the same score, so the renewed bar stands at the total.
    _leagueBar->ShowRange(currentLeague->LevelScore(), nextLeagueUp->LevelScore(),
                          playerLeagueScore, playerLeagueScore);
    if (!quiet) _leagueBar->Celebrate();
  }
  if (_rankedUp) {
    const Def<RankData> next = player.NextRank();
    const int score = player.Stats().Score;
    _rankBar->ShowStep(player.Rank()->Title(), player.Rank()->Sprite());
    if (next)
      _rankBar->ShowRange(player.Rank()->ScoreNeeded(), next->ScoreNeeded(), score, score);
    else
      _rankBar->ShowMaxed();
    if (!bountyWar) _rankBar->Celebrate();
  }
  if (_levelUp) {
    const Def<PlayerLevelData> next = player.NextLevel();
    const int64_t points = player.Stats().Battles * kPointsPerBattle;
    _levelBar->ShowStep(_levelNameKey.GetLocalized(player.Level()), {},
                        std::to_string(player.Level()));
    if (next)
      _levelBar->ShowRange(PointsFor(player.PlayerLevel()), PointsFor(next), points, points);
    else
      _levelBar->ShowMaxed();
    if (!quiet) _levelBar->Celebrate();
  }
  // One sound serves however many steps are new. The condition has to match the three around
  // `Celebrate`, or a bar would light up in silence.
  if ((_rankedUp && !bountyWar) || ((_leagueUp || _levelUp) && !quiet)) PlayFlushLight();
}
