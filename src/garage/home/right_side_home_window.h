#pragma once

#include "ui/kit/marks.h"
#include "ui/window.h"

class TankCustomsItem;

// Beside the tank on the home screen: the pattern and the decal that it wears and how long they
// last, and a video that pays gems.
class RightSideHomeWindow final : public GameScreen::Window {
 public:
  void UpdateCustomsInfo();
  void WatchAds();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void UpdateWatchAds();

  Ref<Button> _patternExpiration, _decalExpiration, _watchAdsOnlyButton;
  Ref<Text> _videoReward;
  Ref<Image> _pattern, _decal;
  Ref<ui::TimerChip> _patternExpirationText, _decalExpirationText;
  FIELDS_AND(GameScreen::Window, _patternExpiration, _decalExpiration, _pattern, _decal,
             _patternExpirationText, _decalExpirationText, _watchAdsOnlyButton, _videoReward)
};
