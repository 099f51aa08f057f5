#pragma once

#include "commerce/store/free/free_list_item.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/window.h"

// The store's row of the item that a video pays for, a few times a day.
class AdsFreeListItem final : public MissionHintItem {
 public:
  void Setup() override;
  void ClaimItem();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  bool* MissionTipFlag() const override;
  void Claim(bool success);

  Ref<Text> _claimCountText;
  Ref<Button> _getButtongObj;
  Ref<SceneObject> _timeObj, _freeTag;
  Ref<ui::TimerChip> _time;
  FIELDS_AND(MissionHintItem, _claimCountText, _getButtongObj, _timeObj, _freeTag, _time)
};

// Tells that a video could not be shown, and offers to try it again.
class NoAdsPopUP final : public GameScreen::Window {
 public:
  // For a rewarded placement, and for the store's item with what runs after its video.
  void RetryingData(Def<Ads::PlacementData> data);
  void RetryingData(std::function<void()> action);
  void Recapture();

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;

  std::function<void()> _retry;
  Ref<Button> _retryButton;
  FIELDS_AND(GameScreen::Window, _retryButton)
};
