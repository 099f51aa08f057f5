#pragma once

#include "ui/screens/dismiss_guard.h"
#include "ui/window.h"

namespace ui {
class PriceButton;
class TimerChip;
}  // namespace ui

// Tells what a climb up the tower of fortune costs, and starts it.
class TowerOfFortuneEntryPopupWindow final : public GameScreen::Window {
 public:
  void Append();
  // Queues the popup until the player is at home.
  void Enqueue(std::function<void()> presented, float delay);
  void Close();
  void OnPlayClick();
  void GoVipWindow();

  // For the tutorial.
  const Ref<Button>& FreePlayButton() const { return _freePlayButton; }

  void Show() override;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void ShowInfo();
  Routine Climb(int priceSeen);
  void OnStartEnded();

  GameScreen::DismissGuard _guard;

  Ref<Button> _freePlayButton, _vipButton;
  Ref<ui::PriceButton> _playButton;
  // Today's free climbs; the offer to a player without VIP who has used them up; the time until the
  // next ones.
  Ref<SceneObject> _progressChangesContent, _noVipExhaustcontent, _downTimeGo;
  Ref<Text> _currentChange, _freeButtonText;
  Ref<ui::TimerChip> _nextGetFreeTimesText;
  LocalizationKey _freetimesKey = "tower.freeClimbs", _freeKey = "tower.climbFree",
                  _goOnKey = "tower.climbOn", _climbKey = "tower.climb";
  FIELDS_AND(GameScreen::Window, _freePlayButton, _vipButton, _playButton, _progressChangesContent,
             _noVipExhaustcontent, _downTimeGo, _currentChange, _freeButtonText,
             _nextGetFreeTimesText, _freetimesKey, _freeKey, _goOnKey, _climbKey)
};

// Offers VIP to a player who has never had it, once a day.
class TowerOfFortuneDailyVipPopup final : public GameScreen::Window {
 public:
  void GoVipWindow();

 private:
  void Wire(Wiring& w) override;

  Ref<Button> _vipButton;
  FIELDS_AND(GameScreen::Window, _vipButton)
};
