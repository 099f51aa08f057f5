// What can lie over a run: the bomb, the question before leaving, and the top of the tower.
#pragma once

#include "ui/screens/keys.h"
#include "ui/window.h"

namespace engine {
class RawImage;
}
namespace ui {
class PriceButton;
}

// An explosion, filmed by a camera of its own.
class TowerOfFortuneExplosionCamera final : public ui::Widget {
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;

  Ref<SceneObject> _stage, _blast;

  Ref<RawImage> _rawImage;
  FIELDS(_rawImage)
};

// The player has picked a bomb. He can give up, or pay for going on.
class TowerOfFortuneFoundLandmine final : public ui::Widget {
 public:
  Event<> GiveUp, Continue, PlayOnForFree;

  void Append(int continueCost, bool shouldDisplayAdButton);
  // Queues the window of the run, together with this popup, until the player is at home.
  void Enqueue(std::function<void()> presented, float delay);
  void Back() { SetActive(false); }

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void SetFreeContinueTimesShow();

  int _hardQuantity = 0;
  bool _shouldDisplayAdButton = false;

  Ref<TowerOfFortuneExplosionCamera> _explosion;
  Ref<Button> _giveUpButton, _adsButton;
  Ref<ui::PriceButton> _continueButton;
  Ref<Text> _text, _freeTipText;
  LocalizationKey _loseAllKey = "tower.bomb.text", _nothingYetKey = "tower.bomb.nothingYet",
                  _freeTipKey = "tower.bomb.free", _continueKey = "tower.bomb.goOn";
  FIELDS(_explosion, _giveUpButton, _adsButton, _continueButton, _text, _freeTipText, _loseAllKey,
         _nothingYetKey, _freeTipKey, _continueKey)
};

// Asks before the run ends.
class TowerOfFortuneConfirmationPopup final : public GameScreen::Window {
 public:
  void Append(std::function<void()> confirm);
  void Close();
  void OnConfirm();

  void Show() override;

 private:
  void Wire(Wiring& w) override;

  std::function<void()> _confirmCallback;

  Ref<Button> _confirmButton, _declineButton;
  Ref<Text> _centerContentText;
  LocalizationKey noFreeTimesTipKey = "tower.giveUp.text",
                  hasFreeTimesTipKey = "tower.giveUp.textFree",
                  _nothingYetKey = "tower.leave.nothingYet";
  FIELDS_AND(GameScreen::Window, _confirmButton, _declineButton, _centerContentText,
             noFreeTimesTipKey, hasFreeTimesTipKey, _nothingYetKey)
};

// The player has reached the top.
class TowerOfFortuneScreenFinale final : public GameScreen::Window {
 public:
  Event<> Collected;

  void Append();
  void Close();

 private:
  void Wire(Wiring& w) override;

  Ref<Button> _collectButton;
  FIELDS_AND(GameScreen::Window, _collectButton)
};

namespace Windows {
inline const ui::Key<TowerOfFortuneConfirmationPopup> TowerGiveUp{"TowerGiveUp"};
inline const ui::Key<TowerOfFortuneConfirmationPopup> TowerExit{"TowerExit"};
}  // namespace Windows
