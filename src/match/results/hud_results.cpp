// The end of the match: the HUD gives way to the verdict, the table and the rewards.
#include "app/catalogue.h"
#include "app/scenes.h"
#include "app/session.h"
#include "app/sound/sound.h"
#include "battle/audio/battle_audio.h"
#include "battle/end_game_reward.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/analytics/events/tutorial.h"
#include "data/clans/clan_war_data.h"
#include "data/modes/mode_data.h"
#include "data/modes/play_data.h"
#include "data/progress/league_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/tweens.h"
#include "match/hud/bars/local_life_bar.h"
#include "match/hud/game_hud.h"
#include "match/respawn/select_tank_window.h"
#include "match/results/battle_funnel.h"
#include "match/results/mach_result_screen.h"
#include "match/results/result_panel.h"
#include "match/results/tournament_feed_back.h"
#include "match/results/window/battle_results_window.h"
#include "match/results/window/results_reward_parts.h"
#include "match/scores/battle_player_info_panel.h"
#include "match/scores/loot_line.h"
#include "match/scores/scores_window.h"
#include "profile/local_profile.h"
#include "social/clans/clan_recruit.h"
#include "social/ranks/missed_promotion.h"
#include "tutorial/windows/tutorial_window.h"
#include "ui/build.h"
#include "ui/screens/escape_handler.h"

namespace {

// Turns numbers of packs into amounts, at the league's rate for each kind. With 3 soft packs at 20
// and a multiplier of 1.5, soft is 60 and softPremium is 90. All is zero without a league. The
// parameters are in the order soft, hard, score, gas, which isn't the order of the fields.
LootAmounts WorthOf(int soft, int hard, int score, int gas) {
  const Def<LeagueData>& league = App::UserProfile().League();
  if (!league) return {};
  const int coins = soft * league->RewardDropSoft();
  return {.soft = coins,
          .softPremium = RoundToInt(UserLocalProfileData::BattleRewardMultiplier() * coins),
          .hard = hard * league->RewardDropHard(),
          .gas = gas * league->RewardDropGas(),
          .score = score * league->RewardDropScore()};
}

// A title given by the caller goes first, then that of the mode being played. Without either the
// title is empty.
std::string TitleOfMatch(const std::string& given) {
  if (!given.empty()) return given;
  const Def<PlayData>& play = Session().PlayData();
  return play ? play->Mode()->Title() : "";
}

// What a clan battle has brought to the war.
std::string OutcomeForClanWar(int allies, int enemies) {
  // A draw has its own text, and the bonus percentage is passed to all three.
  const LocalizationKey outcome(allies > enemies   ? "result.clanBattle.victory"
                                : allies < enemies ? "result.clanBattle.defeat"
                                                   : "result.clanBattle.draw");
  return outcome.GetLocalized(App::ClanWarData().SyncBattleWinBonusPercentage());
}

// The battle is reported only after the scene has finished changing, with the profile's count as
// it is then.
Routine ReportEntrance() {
  co_await WaitWhile(App::ChangingScene);
  AnalyticsEnterBattle(App::UserProfile().Stats().Battles);
}

}  // namespace

// Connects the HUD to everything that can happen on the way to the results. The rank is noted
// before the profile's signals are bound. A changed grade and a changed rank reach the window by
// the same call, so it can't tell them apart.
void GameHud::WatchForResults() {
  RememberRankBeforeBattle();
  User::LocalProfile& player = App::UserProfile();
  const auto rankUp = [this] { _battleRewardWindow->RankGradeUp(); };
  player.GradeChanged.Bind(this, rankUp);
  player.RankChanged.Bind(this, rankUp);
  player.PlayerLevelChanged.Bind(this, [this] { _battleRewardWindow->LevelGradeUp(); });
  Session().ClientState().StatusChanged.Bind(this, &GameHud::ClientStatusAnalytics);
  _escapeHandler->_escapePressed.Bind(this, &GameHud::HandleEscapeButton);
  // The verdict and the tournament's feedback both continue to the same function, which decides
  // what comes next.
  _timeoutScreen->Continued.Bind(this, &GameHud::ShowRewardWindow);
  _tournamentFeedback->Continued.Bind(this, &GameHud::ShowRewardWindow);
  if (App::IsValid()) Start(ReportEntrance());
}

MachResultScreen& GameHud::ResultWindow() const { return *_timeoutScreen; }

void GameHud::SetScoreWindowLoot(int soft, int hard, int score, int gas) {
  LootAmounts loot = WorthOf(soft, hard, score, gas);
  // The premium amount already contains the plain one, so it takes its place instead of being
  // added.
  if (App::UserProfile().HasVip()) loot.soft = loot.softPremium;
  _scoresWindow->SetLootValues(loot.soft, loot.hard, loot.score, loot.gas);
  _selectTankWindow->Loot().SetLootValues(loot.soft, loot.hard, loot.score, loot.gas);
}

// Clears the battle's display, then fills in and shows the verdict. The reward window only
// receives its data here; it is opened later, when the verdict's screen raises Continued. Without
// a local tank there are no statistics to give it.
void GameHud::ShowTimeOut() {
  ForgetRankBeforeBattle();
  _scoresWindow->FinishedClosing();
  _scoresWindow->SetTimedOut(true);
  _battlePlayerInfoPanel->FinishedClosing();
  // The yes of a popup left open would still report the match as given up and leave it.
  DestroyGiveUp();
  if (const TankController* tank = LocalPlayerTank())
    _battleRewardWindow->Init(tank->UserProfile()->Stats());
  UpdateGameTime(0);
  // From here on the escape button does nothing, and a lost connection is no longer reported as a
  // match cut short.
  _playing = false;
  HideRespawnWindow();
  SetRevengeHUD(nullptr);
  GameOverNoDisplay(false);
  DisableAccolade();  // Banners that are still queued would play their sounds.
  if (_gameRules) TotalModeBattles(_gameRules->Mode());
  if (App::IsValid()) AnalyticsEndBattle(App::UserProfile().Stats().Battles);

  _timeoutResultPanel->Show(_alliesScore, _enemiesScore, HaveTeam());
  ShowTimeoutScreen();
  _battleRewardWindow->SetVictorInfo(_alliesScore, _enemiesScore, HaveTeam());
  StopSpectating();
  App::UpdateRecruitClanInfo() = true;
}

// Passing false takes the battle's controls and layers away. The settings are closed whatever is
// passed.
void GameHud::GameOverNoDisplay(bool show) {
  ShowSettings(false);
  ShowBattleControls(show);
  ShowBattleDeck(show);
  for (const Ref<Canvas>& layer : {_energyLayer, _inputLayer, _mainLayer, _waitingPanelLayer})
    layer->SetEnabled(show);
}

void GameHud::ShowTimeoutScreen() {
  constexpr float kDimSeconds = 0.5f;
  _blurBg->SetActive(true);
  // The alpha that the background has now is the one to fade to, so it must be read before it is
  // set to 0.
  const float dim = _blurBg->Alpha();
  _blurBg->SetAlpha(0);
  TweenAlpha(*_blurBg, dim, kDimSeconds);

  // The window is told of the team match in addition to the call of SetVictorInfo, which
  // ShowTimeOut makes for every mode.
  if (IsMode(GameMode::TeamMatch))
    _battleRewardWindow->SetTeamMatchInfo(_alliesScore, _enemiesScore, TitleOfMatch(modeTitle));
  const Def<PlayData>& play = Session().PlayData();
  // In a clan war's battle the title's place is taken by what the result brings to the war.
  _timeoutScreen->SetModeTitle(play && play->Mode()->ClanWarSyncBattle()
                                   ? OutcomeForClanWar(_alliesScore, _enemiesScore)
                                   : TitleOfMatch(modeTitle));
  // Show works out the outcome, so Celebrates is asked only after it.
  _timeoutScreen->Show(_alliesScore, _enemiesScore, HaveTeam(), IsMode(GameMode::BountyWarMatch));
  PlayVerdict(_timeoutScreen->Celebrates());
  Analytics::NewTutorialBattleStep6();
}

// Plays the sound of the verdict over silence, then brings in the menus' music after 3 seconds. If
// the app isn't valid, the music is left as it is.
void GameHud::PlayVerdict(bool celebrates) {
  constexpr float kSeconds = 3, kFadeStep = 0.025f;
  celebrates ? Audio().PlayBattleVictory() : Audio().PlayBattleDefeated();
  if (!App::IsValid()) return;
  App::ChangeMusicVolume(0);
  // A second verdict within the 3 seconds starts the wait again, instead of leaving two calls due.
  CancelInvoke("MusicAfterVerdict");
  Invoke("MusicAfterVerdict", kSeconds, [] {
    App::PlayMenusMusic();
    App::FadeMusicVolumeTo(1, kFadeStep);
  });
}

void GameHud::SetResultChestType(EarnedChest chest) { _timeoutScreen->CurrenChestType = chest; }
// The screen reads this when its entrance animation ends, so it must be set by then.
void GameHud::SetResultHasChest(bool hasChest) { _timeoutScreen->HasChest = hasChest; }

// The packs are converted here, by the league the player is in at this moment. The reward is
// passed on as well, with its counts unchanged. All four counts must keep the order of WorthOf,
// where the score comes before the gas.
void GameHud::SetEndGameReward(const EndGameReward& reward) {
  _battleRewardWindow->SetReward(
      reward, WorthOf(reward.nSoftPacks, reward.nHardPacks, reward.nScorePacks, reward.nGasPacks));
}

void GameHud::UpdateBattleScore3XStatus(float scoreMultiplier) {
  _battleRewardWindow->UpdateBattleScore3XStatus(scoreMultiplier);
}

// The title is looked up at the time of the call, so the mode's title should be known by then.
void GameHud::SetIntegralResultInfo(const TankNetwork::PlayerScore* score) {
  _battleRewardWindow->SetIntegralResultInfo(score, TitleOfMatch(modeTitle));
}

void GameHud::SetCommanderPveResultInfo(const TankNetwork::PlayerScore& score, int place,
                                        int randomSeed) {
  _battleRewardWindow->SetCommanderPVEResultInfo(score, TitleOfMatch(modeTitle), place, randomSeed);
}

void GameHud::TellResultsBountyWarRound(std::string_view titleAndRound) {
  _battleRewardWindow->SetBountyWarInfo(titleAndRound);
}

void GameHud::TellResultsDoubleBattle(bool isDouble) {
  _battleRewardWindow->SetupBountyWarDoubleBattleInfo(isDouble);
}

// This only stores the result; ShowRewardWindow presents it once the verdict is closed. A later
// call replaces a result that is still waiting.
void GameHud::ShowTournamentFeedback(UniqueId tournamentId, bool prizeWon) {
  _tournamentResult = {tournamentId, prizeWon};
}

// The stored result is cleared as it is taken. Without that, the feedback's Continued would lead
// back to the feedback, and never to the rewards. The tutorial's step is reported only on the pass
// that opens the rewards.
void GameHud::ShowRewardWindow() {
  // The tournament's feedback is shown first. It then calls this function again.
  if (const auto result = std::exchange(_tournamentResult, std::nullopt))
    return _tournamentFeedback->Setup(result->first, result->second);
  ShowBattleResultWindow();
  Analytics::NewTutorialBattleStep7();
}

void GameHud::ShowBattleResultWindow() { _battleRewardWindow->Show(); }

// Both of these end the onboarding battle with the window of its reward.
void GameHud::ShowTutorialRewardWindow() {
  // Only this way in hides the life bar; the rest is the same for both.
  _localLifeBar->SetActive(false);
  ShowBattleTutorialWindow();
}

void GameHud::ShowBattleTutorialWindow() {
  ShowBattleControls(false);
  ui::Build<TutorialRewardWindow>(&Object()).Show();
}
void GameHud::LogEventOffline() { Analytics::ClainTankTutorial(); }
