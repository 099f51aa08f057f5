#pragma once

#include "metagame/records/common/chest_rewards.h"
#include "ui/window.h"

// Hands out a list of chests, one at each tap. It only shows them: book the chests first.
class ClanWarClaimRewardPopUp final : public GameScreen::Window {
 public:
  using ChestRewards = HandlerResponses::ChestRewards;

  // With a negative level, the titles of the chests name none. On an open popup, the chests that
  // are still closed come first.
  void Setup(std::vector<ChestRewards> rewards, int64_t warLevel);
  void OpenChest();
  void OpenChestInternal(bool closeTopWindow);
  // Whether the player may leave the popup.
  void EnableBacks(bool enable);

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void PrepareChest();

  std::vector<ChestRewards> _chestRewards;
  size_t _rewardIndex = 0;
  int64_t _warLevel = -1;

  Ref<Text> _chestTitle;
  Ref<Image> _chestPicture;
  Ref<Button> _closeButton, _backgroundBackButton, _openButton;
  FIELDS_AND(GameScreen::Window, _chestTitle, _chestPicture, _closeButton, _backgroundBackButton,
             _openButton)
};
