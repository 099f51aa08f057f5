#pragma once

#include "metagame/records/events/gashapon.h"
#include "ui/widget.h"

// A chest on the track beside the wheel. The player can claim it after a certain number of spins.
class GashaponChestNode final : public ui::Widget {
 public:
  using ChestReward = HandlerResponses::GashaponChestReward;

  void Setup(const ChestReward& reward, int currentTarget, bool received);
  void ClaimChest();
  // Shows what the chest holds.
  void RewardPreview();

 private:
  void Wire(Wiring& w) override;

  ChestReward _reward;

  Ref<Text> _targetText;
  Ref<SceneObject> _fullPointObj, _emptyPointObj, _checkObj, _effectObj;
  Ref<Button> _claimButton, _previewButton;
  Ref<Image> _giftIcon;
  Color _normalColor = Color(0.62f, 0.68f, 0.76f), _receivedColor = Color(0.5f, 0.55f, 0.6f),
        _unlockedColor = Color::White();
  FIELDS(_targetText, _fullPointObj, _emptyPointObj, _checkObj, _effectObj, _claimButton,
         _previewButton, _giftIcon, _normalColor, _receivedColor, _unlockedColor)
};
