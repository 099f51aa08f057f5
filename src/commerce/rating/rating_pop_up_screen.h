#pragma once

#include <vector>

#include "ui/window.h"

class CommonRewardItem;

// Asks for a rating in stars. Five stars close the popup and lead to the store's page; fewer ask
// what the player misses.
class RatingPopUpScreen final : public GameScreen::Window {
 public:
  void Init(bool hardMessage);
  // Whether the player wants to rate the game in the store.
  bool Result() const { return _result; }

  void ChooseRating(int stars);
  void EnableButtons(bool enable);
  void PressedOk();
  // Sends what the player has written.
  void PressedSend();
  void ShowRating() { _result = true; }
  void DontShowRating();
  void PressedClose() { DontShowRating(); }
  static void ShowClaimTip();

  void Show() override;
  void Dismiss() override;

 private:
  static constexpr int kStars = 5;

  void Defaults() override {
    _stars.resize(kStars);
    _starButtons.resize(kStars);
  }
  void Wire(Wiring& w) override;
  void Close();

  int _nStars = 0;
  bool _result = false;
  std::vector<Ref<CommonRewardItem>> _rewardsList;

  LocalizationKey _softMessageKey = "rating.softMessage", _hardMessageKey = "rating.hardMessage";
  Ref<Text> _message;
  std::vector<Ref<Image>> _stars;
  std::vector<Ref<Button>> _starButtons;
  Ref<InputField> _inputField;
  Ref<SceneObject> _firstPanel, _secondPanel, _rewardsPanel, _rewards;
  Template<CommonRewardItem> _cellView;
  Ref<Button> _okButton, _sendButton;
  FIELDS_AND(GameScreen::Window, _softMessageKey, _hardMessageKey, _message, _stars, _starButtons,
             _inputField, _firstPanel, _secondPanel, _rewardsPanel, _rewards, _cellView, _okButton,
             _sendButton)
};
