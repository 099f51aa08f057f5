#pragma once

#include "ui/screens/back_key.h"
#include "ui/window.h"

class TowerOfFortuneAudio;
class TowerOfFortuneBottomBar;
class TowerOfFortuneCardsPanel;
class TowerOfFortuneFoundLandmine;
class TowerOfFortuneMap;
class TowerOfFortuneOnboarding;
class TowerOfFortuneSideLabel;
class TowerOfFortuneSkipDelays;
class TowerOfFortuneTopPanel;
namespace ui {
class CurrencyPill;
}

// The full-screen window of a run. It asks the manager, which books everything, and shows the
// answers.
class TowerOfFortuneWindow final : public GameScreen::Window, public GameScreen::IBackKeyHandler {
 public:
  // Shows the manager's run. The templates may be null.
  void Setup(const SceneObject* cardTemplate, const SceneObject* mapCellTemplate);
  void Append();
  // Queues the window until the player is at home.
  void Enqueue(std::function<void()> presented, float delay);
  void Close();
  // Closes what lies over the run.
  void ClosePopups();

  void AppendConfirmGiveUpPopup();
  void AppendConfirmExitPopup();
  void AppendBombPopup();
  void AppendBombPopupWithDelay(float seconds);
  void AppendScreenFinalePopup();
  void OnCollectRewardsClick();
  void OpenRulePopup();
  void CloseRulePopup();

  void Show() override;
  void Dismiss() override;
  // Asks the player before leaving, because this ends the run.
  void OnBackKey() override;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;

  void OnPlayed();
  void OnContinued();
  void OnFinished();
  void OnRequestFailed();
  void GoToNextFloor();
  void Refresh();
  void ShowGems();

  void CloseBombPopup();
  // Brings the bottom bar over the bomb's shade, or back below the board.
  void RotateOrder(bool bombShown);
  void ContinueClicked();
  void WatchVideo();
  // Shows what the manager has booked, and leaves the tower.
  Routine GiveRewardsAndClose(bool fromTop);

  bool _bombShown = false;

  Ref<TowerOfFortuneMap> _map;
  Ref<TowerOfFortuneTopPanel> _topPanel;
  Ref<TowerOfFortuneSideLabel> _resupplyZoneSideLabel, _safeZoneSideLabel;
  Ref<TowerOfFortuneCardsPanel> _cardsPanel;
  Ref<TowerOfFortuneBottomBar> _bottomBar;
  Ref<TowerOfFortuneSkipDelays> _skipDelays;
  Ref<TowerOfFortuneFoundLandmine> _bombPopup;
  Ref<TowerOfFortuneAudio> _audio;
  Ref<TowerOfFortuneOnboarding> _onboarding;
  Ref<ui::CurrencyPill> _HardCurrencyLabel;
  Ref<Button> _ruleButton;
  FIELDS_AND(GameScreen::Window, _map, _topPanel, _resupplyZoneSideLabel, _safeZoneSideLabel,
             _cardsPanel, _bottomBar, _skipDelays, _bombPopup, _audio, _onboarding,
             _HardCurrencyLabel, _ruleButton)
};
