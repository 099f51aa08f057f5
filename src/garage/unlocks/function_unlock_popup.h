#pragma once

#include <functional>

#include "tutorial/tutorial_type.h"
#include "ui/window.h"

namespace User {
struct FunctionUnlockLocalData;
}

// Tells the player that team battles, patterns, the tech tree, decals or VIP are now open. Append
// it first and then call `Setup`, which closes it again for any other feature.
class FunctionUnlockPopup final : public GameScreen::Window {
 public:
  // `callback` runs when the button is tapped, before the button leads anywhere.
  void Setup(const User::FunctionUnlockLocalData* data, std::function<void()> callback = {});
  // Shows a hand on the button, with the hint of this tutorial.
  void InitTutorial(TutorialType type);
  void FinishedTutorial();

  void GoToSelectModelWindow();
  void GoToTechWindow();
  void GoToPatternWindow();
  void GoToVIPWindow();

 private:
  void Wire(Wiring& w) override;
  void OnButton();
  void Close();

  std::function<void()> _callback;
  void (FunctionUnlockPopup::*_action)() = &FunctionUnlockPopup::Close;

  Ref<Text> _titleText, _functionText, _descriptionText, _teamDescriptionText, _buttonText,
      _tutorialTipsText;
  Ref<Image> _icon1Image, _icon2Image;
  Ref<Button> _button;
  Ref<SceneObject> _tutorialHandTips;
  FIELDS_AND(GameScreen::Window, _titleText, _functionText, _descriptionText, _teamDescriptionText,
             _buttonText, _tutorialTipsText, _icon1Image, _icon2Image, _button, _tutorialHandTips)
};
