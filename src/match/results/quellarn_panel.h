#pragma once

#include "commerce/other_games/quellarn_controller.h"
#include "ui/widget.h"

// Offers gems for a visit to the promoted application. They are paid once the server has stored the
// visit.
class QuellarnPanel final : public ui::Widget {
 public:
  void Show();
  void GoTo();
  void CloseAnimator();

  // The panel has been closed.
  Event<> Closed;

 private:
  void Wire(Wiring& w) override;
  void Reload();
  void LoadIcon();

  QuellarnController::Config _config;

  Ref<Text> _appName, _rewardNum, _rewardPanelGoldNum;
  Ref<Button> _button, _closeButton;
  Ref<Image> _image, _defaultImage;
  Ref<SceneObject> _content, _rewardPanel;
  FIELDS(_appName, _rewardNum, _rewardPanelGoldNum, _button, _closeButton, _image, _defaultImage,
         _content, _rewardPanel)
};
