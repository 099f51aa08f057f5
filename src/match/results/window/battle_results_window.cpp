/*
 * Fills and opens the detailed results of a battle. The setters pass the figures on to the child
 * panels and keep what is needed later, such as the team animation, the player's place and the
 * flag for a won chest. Show then opens the window once, adds the result window of the current
 * mode and starts the count of the bars. Children report back through the events connected in
 * Wire, and most of their handlers lower a flag that marks a follow-up as still pending.
 */
#include "match/results/window/battle_results_window.h"

#include "app/session.h"
#include "battle/end_game_reward.h"
#include "battle/records/battle_stats.h"
#include "battle/scene/map_info.h"
#include "battle/session/tank_network_manager.h"
#include "commerce/piggy_bank/piggy_bank_manager.h"
#include "core/analytics/events/tutorial.h"
#include "core/text/amount_texts.h"
#include "engine/canvas/canvas.h"
#include "engine/world/component_class.h"
#include "events/bounty_war/bounty_war_match_result_window.h"
#include "events/integral_war/integral_war_match_result_window.h"
#include "match/hud/game_hud.h"
#include "match/results/level_up_reward.h"
#include "match/results/window/commander_match_result_window.h"
#include "match/results/window/level_reward.h"
#include "match/results/window/offers_controller.h"
#include "match/results/window/piggy_bank_battle_reward.h"
#include "match/results/window/results_reward_panel.h"
#include "match/scores/battle_status_player_info.h"
#include "match/scores/scores_window.h"
#include "profile/local_profile.h"
#include "social/ranks/promotion/major_rankup_popup.h"
#include "social/teams/lobby/team_match_result_window.h"
#include "ui/kit/labels.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BattleResultsWindow);

void BattleResultsWindow::Wire(Wiring& w) {
  w.Needs<Animator>();
  w.Click(_detaileButton, [this] { _rewardPanel->ShowDetails(true); });
  w.Click(_goOnButtonGo, [this] { ContinuePressed(true); });
  w.Click(_upgradeButtonGo, &BattleResultsWindow::GoToUpgrade);
  w.Click(_buyVip, &BattleResultsWindow::BuyVipPressed);
  w.Click(_subscriptionButton, [] { GameHud::Find()->ExitToSubscriptionStore(); });
  w.Click(_vipTutorialButton, &BattleResultsWindow::TryOpenVipWindow);
  if (App::IsValid()) {  // Without the application there is no piggy bank.
    w.On(App::PiggyBankManager().BattleDepositMade, &BattleResultsWindow::OnPiggyBattleDeposit);
    w.On(App::PiggyBankManager().FilledBankEvent, &BattleResultsWindow::OnPiggyBankSync);
  }
  w.On(_bountyWarResult->Closed, &BattleResultsWindow::BountyWatMatchAnimatorFinish);
  w.On(_bountyWarResult->Doubling, &BattleResultsWindow::PlayDoubleReward);
  w.On(_offersController->Closed, [this] { ContinuePressed(false); });
  w.On(_PiggyBankObj->Finished, &BattleResultsWindow::FinishPiggyRewardWindow);
  // One popup serves both kinds of promotion. A major rank only lowers _rankedUp. Any other type
  // first pays the level reward that is owed and then lowers _levelUp, so the follow-ups do not
  // move on before the payment.
  w.On(_majorRankUpPopup->Closed, [this](MajorRankupPopup::UpType type) {
    if (type == MajorRankupPopup::UpType::MajorRankUp) return FinishMajorRankupPopup();
    PayOwedLevelReward();
    FinishLevelUpPopup();
  });
  w.StartsHidden(_goOnButtonGo, _upgradeButtonGo, _buyVip, _subscriptionButton, _loseMessage,
                 _multiplier, _chestReward, _PiggyBankObj, _vipTutorialHomePane, _tutoricalMask,
                 _commanderResult, _integralResult, _teamResult, _bountyWarResult);
}

void BattleResultsWindow::SetReward(const EndGameReward& reward, const LootAmounts& loot) {
  // The result window of each of these modes shows the same figures.
  _bountyWarResult->SetReward(loot);
  _teamResult->SetReward(loot.soft, loot.softPremium, loot.hard, loot.gas, loot.score,
                         reward.teamReward, reward.teamRank);
  if (Session().IsPveMode()) _commanderResult->SetupBaseReward(reward, loot);

  _rewardPanel->SetReward(reward, loot);
  // While this is set, PopupsAreDue returns true, so the chest counts as a pending follow-up.
  _chestGained = reward.prize.has_value();
  if (reward.prize) _wonChest->Show(*reward.prize, App::UserProfile().HasVip());
}

void BattleResultsWindow::UpdateBattleScore3XStatus(float scoreMultiplier) {
  // A multiplier of 0 means that there is none, and the label is hidden.
  _multiplier->SetActive(scoreMultiplier > 0);
  _multiplierText->SetText(_battleScoreMultiplierKey.GetLocalized(scoreMultiplier));
}

void BattleResultsWindow::Init(const TankNetwork::BattleStats& stats) {
  // The second flag is false in PvE and while the VIP tutorial applies.
  _rewardPanel->IsVipColorSet(App::UserProfile().HasVip(),
                              !HasVipTutotical() && !Session().IsPveMode());
  ShowStatistics(stats);
  _majorRankUpPopup->DisablePopup();
  ShowMilitaryRank();
  ShowLevel();
  ShowLeague();
  // A scene may have no MapInfo. The empty sprite then lets ShowOrHide hide the background.
  const MapInfo* map = World::Current().FindFirst<MapInfo>();
  ui::ShowOrHide(*_background, map ? map->BlurredImage() : Asset<Sprite>());
}

void BattleResultsWindow::ShowStatistics(const TankNetwork::BattleStats& stats) {
  _kills->SetText(std::to_string(stats.kills));
  _combos->SetText(std::to_string(stats.combos));
  _oneShots->SetText(std::to_string(stats.oneShotKills));
  _revenges->SetText(std::to_string(stats.revengeKills));
  _deaths->SetText(std::to_string(stats.deaths));
  _km->SetText(Format("{0:F1}", stats.distanceDriven / 1000));
  _drops->SetText(std::to_string(stats.TotalPacks()));
  // Accuracy is a fraction, so 0.425 is shown as 42.5%.
  _accuracy->SetText(Format("{0:F1}%", stats.Accuracy() * 100));
  // The score is added to what _nScore holds, so Init should run once for each battle. A second
  // call would count the score twice.
  _nScore += stats.score;
  _score->SetText(Utils::MinifyLong(_nScore));
}

void BattleResultsWindow::SetVictorInfo(int allies, int enemies, bool isTeams) {
  constexpr int kWinningPlaces = 3;
  for (const Ref<BattleStatusPlayerInfo>& row : _scoresBoard->StatusItems()) {
    // Rank 0 means that the row has no place. It is skipped, and _postion keeps its initial -1,
    // which the checks below treat as "no place".
    if (!row->IsPlayer() || row->Rank() == 0) continue;
    _postion = row->Rank();
    // A bounty war shows the player's place, kills and deaths in a result window of its own.
    if (Session().IsBountyWarMode()) {
      _bountyWarResult->SetRank(_postion);
      _bountyWarResult->SetScore(row->Kills(), row->Deaths());
    }
  }
  // Only a team can be defeated. Without teams the final message is always the visible one, with
  // the place or, if there is none, the "over" text.
  const bool defeated = isTeams && enemies > allies;
  _finalMessage->SetActive(!defeated);
  _loseMessage->SetActive(defeated);
  _loseMessage->SetText(_loseString.GetLocalized());
  if (isTeams)
    _finalMessage->SetText((allies > enemies ? _victoryString : _drawString).GetLocalized());
  else
    _finalMessage->SetText(_postion > 0 ? LocalizationKey("result.place").GetLocalized(_postion)
                                        : _overString.GetLocalized());
  _verdictIcon->SetActive(isTeams || _postion > 0);
  // Teams get the losing icon only for a defeat, so a 2:2 draw shows the winning one. Without
  // teams, place 3 still gets the winning icon and place 4 the losing one.
  _verdictIcon->SetSprite((isTeams ? defeated : _postion > kWinningPlaces) ? _loseIcon : _winIcon);
}

void BattleResultsWindow::SetTeamMatchInfo(int allies, int enemies, std::string_view modeTitle) {
  // Only the name of the trigger is kept here, and ShowModeWindows fires it when the window opens.
  // The names are literals, so the stored pointer stays valid. A score of 4:2 gives "TeamWins".
  _teamAnimation = allies == enemies ? "TeamDraw" : allies > enemies ? "TeamWins" : "TeamLose";
  _teamResult->Setup(allies, enemies, modeTitle);
}

void BattleResultsWindow::SetIntegralResultInfo(const TankNetwork::PlayerScore* score,
                                                std::string_view modeTitle) {
  // Without a score the integral window keeps the contents it has.
  if (score) _integralResult->Setup(*score, modeTitle);
}

void BattleResultsWindow::SetCommanderPVEResultInfo(const TankNetwork::PlayerScore& score,
                                                    std::string_view modeTitle, int rank,
                                                    int randseed) {
  _commanderResult->Setup(rank, randseed);
}

void BattleResultsWindow::SetBountyWarInfo(std::string_view titleAndRound) {
  _bountyWarResult->SetTitle(titleAndRound);
}

void BattleResultsWindow::SetupBountyWarDoubleBattleInfo(bool isDouble) {
  _bountyWarResult->SetupBountyWarDoubleBattleInfo(isDouble);
}

void BattleResultsWindow::Show() {
  // Further calls do nothing until OnDisabled has lowered the flag, so the count and the analytics
  // event are not started twice.
  if (std::exchange(_shown, true)) return;
  SetActive(true);
  Analytics::FirstBattleEndRewardResultPopOpen();
  _detaileButton->SetInteractable(!WaitAnimOver());
  _offersController->Decide();
  SwitchButton();
  ShowModeWindows();
  StartToCountLevelSlider();
}

void BattleResultsWindow::ShowModeWindows() {
  constexpr int kOverTheTeamResult = 61;
  if (Session().IsIntegralWarMode()) _integralResult->Show();
  if (Session().IsPveMode()) _commanderResult->Show();
  // Stays set until the bounty war window raises Closed, which calls BountyWatMatchAnimatorFinish.
  isBountyWarMatch = Session().IsBountyWarMode();
  if (isBountyWarMatch) _bountyWarResult->Show();
  // Everything below belongs to team matches, so other modes leave here.
  if (!Session().IsTeamMatchMode()) return;
  // The pointer is null if SetTeamMatchInfo was not called, and then no animation is triggered.
  if (_teamAnimation) GetComponent<Animator>()->SetTrigger(_teamAnimation);
  _teamResult->Show();
  // The piggy bank gets a canvas of its own, if it has none, so that it can be sorted above the
  // team result, which is open at the same time.
  _PiggyBankObj->Object().GetOrAddComponent<Canvas>().SetSortingOrder(kOverTheTeamResult);
}

void BattleResultsWindow::OnDisabled() {
  // The flag pairs each closing event with an opening one. If the window is disabled before Show
  // has run, nothing is sent.
  if (std::exchange(_shown, false)) Analytics::FirstBattleEndRewardResultPopClose();
}
