// The results of a battle in detail: statistics, verdict, pay, and three bars that count up. It
// follows the result screen. After the count come the follow-ups, and then the exits.
//
// The HUD calls `SetReward`, `Init`, `SetTeamMatchInfo` in a team match, `SetVictorInfo`, and later
// `Show`.
#pragma once

#include <optional>
#include <string_view>

#include "battle/fwd.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class CommanderMatchResultWindow;
class BountyWarMatchResultWindow;
class IntegralWarMatchResultWindow;
class LevelUpReward;
class MajorRankupPopup;
class OffersController;
class PiggyBankBattleReward;
class QuellarnPanel;
class RankUpWindow;
class ResultsBar;
class ResultsChest;
class ResultsRewardPanel;
class ScoresWindow;
class TeamMatchResultWindow;
struct EndGameReward;
struct LootAmounts;
enum class TutroialWindowPhase { GetSupplyBox, GetNewTank, GetGiftPack };
namespace PiggyBank {
enum class PiggyEvent;
}

class BattleResultsWindow final : public ui::Widget {
 public:
  // ---- Filling and showing (battle_results_window.cpp).
  void SetReward(const EndGameReward& reward, const LootAmounts& loot);
  void UpdateBattleScore3XStatus(float scoreMultiplier);
  void Init(const TankNetwork::BattleStats& stats);
  void SetVictorInfo(int allies, int enemies, bool isTeams);
  void SetTeamMatchInfo(int allies, int enemies, std::string_view modeTitle);
  void SetIntegralResultInfo(const TankNetwork::PlayerScore* score, std::string_view modeTitle);
  void SetCommanderPVEResultInfo(const TankNetwork::PlayerScore& score, std::string_view modeTitle,
                                 int rank, int randseed);
  void SetBountyWarInfo(std::string_view titleAndRound);
  void SetupBountyWarDoubleBattleInfo(bool isDouble);
  void Show();

  // ---- The bars (results_progress.cpp). The HUD calls the first two for the profile's events.
  void RankGradeUp();
  void LevelGradeUp();
  void StartToCountLevelSlider();

  // ---- The follow-ups (results_follow_ups.cpp). Each waits until the popups before it have
  // closed.
  void FinishMajorRankupPopup() { _rankedUp = false; }
  void FinishLevelUpPopup() { _levelUp = false; }
  void FinishRankUpWindow();
  void FinishChestWindow();
  void FinishPiggyRewardWindow() { _piggyBankUpdated = false; }
  void OnPiggyBattleDeposit(PiggyBank::PiggyEvent type, int amount);
  void OnPiggyBankSync(PiggyBank::PiggyEvent type);
  void BountyWarWaitAnim(bool wait) { _waitBountyWarAnimOver = wait; }
  void BountyWatMatchAnimatorFinish() { isBountyWarMatch = false; }
  void SetQuellarnPanelActive(bool active) { quellarnPanelActive = active; }
  void IsTutorialRewardClose() { _tutorialRewardClose = true; }
  void PlayDoubleReward();
  void PlayFlushLight();
  // The results leave a new rank to the garage, so they do not start this themselves.
  Routine ShowMajorRankUpPopup();
  // What the tutorial promises next, if anything.
  static std::optional<TutroialWindowPhase> TutorialPhase();
  void SetUpTutorialWindow();

  // ---- The exits, and the tutorial about VIP after the second battle (results_exits.cpp).
  // With `show`, an offer that is due comes first, and the player stays.
  void ContinuePressed(bool show);
  void ExitGameHud();
  void GoToUpgrade();
  void GoToCommanderPve();
  void ShowVipWindow(bool isVipActiveButton);
  // Has the garage open the VIP screen, unless an offer is due here.
  void VipShowWindow();
  void TryOpenVipWindow();
  void VipTutorialAnimStop();
  void VipTutorialAnimPlay() { _vipTutorialPaused = false; }
  void CompleteVipTutorialAnim();
  void VipTutoticalMaskUse(bool isMaskShow);

  bool quellarnPanelActive = false;

 private:
  void Wire(Wiring& w) override;
  void OnDisabled() override;
  void ShowStatistics(const TankNetwork::BattleStats& stats);
  void ShowModeWindows();

  void ShowMilitaryRank();
  void ShowLevel();
  void ShowLeague();
  Routine StartCounting();
  void ShowNewSteps();

  void StartFollowUps();
  Routine ShowLevelUpPopup();
  Routine PauseForNewLeague();
  Routine ShowChestWindow();
  Routine ShowPiggyReward();
  Routine ShowPromotionPanel();
  bool PopupsAreDue() const { return _levelUp || _chestGained || _piggyBankUpdated; }

  void SwitchButton();
  void BuyVipPressed();
  bool HasVipTutotical() const;
  bool WaitAnimOver() const;
  Routine ShowVipTutorialDialog();
  Routine PlayVipTutorial();
  Routine ShowStoreButtons();

  // The profile, the reward and the piggy bank raise these flags, and the popups lower them.
  bool _rankedUp = false, _levelUp = false, _leagueUp = false, _chestGained = false,
       _piggyBankUpdated = false;
  bool isBountyWarMatch = false, _waitBountyWarAnimOver = false;
  bool _shown = false, _offersUpgrade = false, _tutorialRewardClose = false;
  bool _vipTutorialPaused = false, _vipTutorialOver = false;
  const char* _teamAnimation = nullptr;
  int _nScore = 0, _postion = -1;
  // In the league, before the battle and after it.
  int _leagueScoreBefore = 0, playerLeagueScore = 0;
  Def<LeagueData> currentLeague, nextLeagueUp;

  Link<ScoresWindow> _scoresBoard;
  Ref<Image> _background, _verdictIcon;
  Ref<Text> _finalMessage, _loseMessage, _score, _multiplierText;
  Ref<Text> _kills, _combos, _oneShots, _revenges, _deaths, _km, _drops, _accuracy;
  Ref<SceneObject> _multiplier, _vipTutorialHomePane, _tutoricalMask;
  Ref<ResultsBar> _rankBar, _levelBar, _leagueBar;
  Ref<ResultsRewardPanel> _rewardPanel;
  Ref<Button> _detaileButton, _goOnButtonGo, _upgradeButtonGo, _buyVip, _subscriptionButton,
      _vipTutorialButton;
  Ref<LevelUpReward> _chestReward;
  Ref<ResultsChest> _wonChest;
  Ref<PiggyBankBattleReward> _PiggyBankObj;
  Ref<OffersController> _offersController;
  Ref<MajorRankupPopup> _majorRankUpPopup;
  Ref<RankUpWindow> _rankUpWindow;
  Ref<CommanderMatchResultWindow> _commanderResult;
  Ref<IntegralWarMatchResultWindow> _integralResult;
  Ref<BountyWarMatchResultWindow> _bountyWarResult;
  Ref<QuellarnPanel> _quellarnPanel;
  Ref<TeamMatchResultWindow> _teamResult;
  Asset<Sprite> _winIcon = "ui/icons/trophy", _loseIcon = "ui/icons/skull";
  LocalizationKey _addPointKey = "results.addPoints", _addLevelPointKey = "results.addPoints",
                  _levelNameKey = "level.title", _victoryString = "result.victory",
                  _loseString = "result.defeat", _drawString = "result.draw",
                  _overString = "result.over", _battleScoreMultiplierKey = "results.multiplier";
  FIELDS(_scoresBoard, _background, _verdictIcon, _finalMessage, _loseMessage, _score,
         _multiplierText, _kills, _combos, _oneShots, _revenges, _deaths, _km, _drops, _accuracy,
         _multiplier, _PiggyBankObj, _vipTutorialHomePane, _tutoricalMask, _rankBar, _levelBar,
         _leagueBar, _rewardPanel, _detaileButton, _goOnButtonGo, _upgradeButtonGo, _buyVip,
         _subscriptionButton, _vipTutorialButton, _chestReward, _wonChest, _majorRankUpPopup,
         _rankUpWindow, _commanderResult, _integralResult, _bountyWarResult, _offersController,
         _quellarnPanel, _teamResult, _winIcon, _loseIcon, _addPointKey, _addLevelPointKey,
         _levelNameKey, _victoryString, _loseString, _drawString, _overString,
         _battleScoreMultiplierKey)
};
