#pragma once

#include "metagame/records/game_data/clan_store.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// A mark on the bar of the clan's store: what a price falls to from this score on, or a chest for
// every member who has done something for the clan.
class SocialDiscountCell final : public ui::Widget {
 public:
  using ClanDiscount = HandlerResponses::Metagame::ClanDiscount;

  // With the share of a price that is paid now. The tiers are counted from the lowest score.
  void Setup(const ClanDiscount& tier, float currentDiscount, int index);
  void Show() { SetActive(true); }
  void Hide() { SetActive(false); }
  void ClaimChestReward();
  bool HasEnergySelfScroe() const;

 private:
  void Wire(Wiring& w) override;
  void ShowState();

  ClanDiscount _tier;
  int _index = 0;
  bool _reached = false;

  Ref<Text> _scoreText, _discountText;
  Ref<Image> _chestIcon;
  Ref<SceneObject> _selected, _discountPanel, _chestPanel, _alert, _claimed;
  Ref<Button> _chestButton;
  LocalizationKey _notEnoughKey = "clans.box.contribution";
  FIELDS(_scoreText, _discountText, _chestIcon, _selected, _discountPanel, _chestPanel, _alert,
         _claimed, _chestButton, _notEnoughKey)
};
