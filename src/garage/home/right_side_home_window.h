#pragma once

#include "ui/kit/marks.h"
#include "ui/window.h"

class TankCustomsItem;

// Beside the tank on the home screen: the chests, how long the tank's pattern and its decal still
// last, and a video that pays gems.
class RightSideHomeWindow final : public GameScreen::Window {
 public:
  void UpdateCustomsInfo();
  void UpdateChests();
  void WatchAds();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void UpdateWatchAds();

  Ref<Button> _chestsButton, _patternExpiration, _decalExpiration, _watchAdsOnlyButton;
  Ref<SceneObject> _chestsButtonHighlight;  // Until the chest lesson's last step.
  Ref<SceneObject> _chestAlert, _rotateLerp;
  Ref<Text> _readyToOpen, _unlock, _empty, _chestTimeRemaining, _videoReward;
  Ref<Image> _pattern, _decal;
  Ref<ui::TimerChip> _patternExpirationText, _decalExpirationText;
  FIELDS_AND(GameScreen::Window, _chestsButton, _patternExpiration, _decalExpiration,
             _watchAdsOnlyButton, _chestsButtonHighlight, _chestAlert, _rotateLerp, _readyToOpen,
             _unlock, _empty, _chestTimeRemaining, _videoReward, _pattern, _decal,
             _patternExpirationText, _decalExpirationText)
};
