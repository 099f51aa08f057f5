#pragma once

#include "events/championship/championship_data.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class ChampionshipPlayerView;
class ChampionshipScorecardCell;
class DoubleBattleSwitch;

namespace ui {
class PriceButton;
class TimerChip;
}  // namespace ui

// Shows a player's matches in the current round. The local player can retry his worst match here.
// Championships and bounty wars each have their own instance; that of the bounty war is
// `BountyWarBattleRankingPopup`.
class ChampionshipBattleRankingWindow final : public GameScreen::Window {
 public:
  // Fills the window of that kind and opens it over the top screen.
  static void Open(UniqueId publicId, bool tryAgainActive, bool isBountyWar);
  // The local player's match that a retry replaces; -1 while matches are left.
  static int GetResetIndex(bool isBountyWar);

  void Setup(UniqueId publicId, bool tryAgainActive, bool isBountyWar);
  void TryAgainWorstBattle();
  void TryAgainBountyWarWorstBattle();
  void OpenProfileWindow();

 private:
  using Kind = ChampionshipManager::Kind;

  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;

  Kind ShownKind() const { return _isBountyWar ? Kind::BountyWar : Kind::Championship; }
  std::shared_ptr<ChampionshipEntryData> ShownEntry() const;
  bool IsOwn() const;
  int Place() const;
  void ShowCells(const ChampionshipEntryData& entry, bool highlight);
  void UpdateTryAgainButton();
  int PriceOfRetry() const;
  void ShowPrice(int price);
  void DoConfirmPurchase(int cost);
  void DoTryAgain(int cost);
  Routine DelayDoTryAgain(int cost);

  UniqueId _profile;
  bool _fullMark = false, _isBountyWar = false, _retryActive = false;
  std::vector<Ref<ChampionshipScorecardCell>> _scorecardCells;

  Ref<ChampionshipPlayerView> _player;
  Ref<SceneObject> _qualifiedBg;
  Ref<Text> _roundText, _dayText, _tierText, _killsText, _scorecardKillsText, _scorecardScoreText;
  Ref<ui::TimerChip> _roundEndsTime;
  Ref<SceneObject> _battlesContainer;
  Template<ChampionshipScorecardCell> _battlesCellTemplate;
  Ref<SceneObject> _tryAgainBar, _scorecardBar, _loadingImage;
  Ref<ChampionshipScorecardCell> _tryAgainBattleCell;
  Ref<ui::PriceButton> _hcCost;
  Ref<DoubleBattleSwitch> _doubleBattle;
  LocalizationKey _fullMarkTitleKey = "championship.fullMark",
                  _fullMarkMessageKey = "championship.fullMark.text";
  FIELDS_AND(GameScreen::Window, _player, _qualifiedBg, _roundText, _dayText, _tierText, _killsText,
             _scorecardKillsText, _scorecardScoreText, _roundEndsTime, _battlesContainer,
             _battlesCellTemplate, _tryAgainBar, _scorecardBar, _loadingImage, _tryAgainBattleCell,
             _hcCost, _doubleBattle, _fullMarkTitleKey, _fullMarkMessageKey)
};

inline const ui::Key<ChampionshipBattleRankingWindow> BountyWarBattleRankingPopup{
    "BountyWarBattleRankingPopup"};
