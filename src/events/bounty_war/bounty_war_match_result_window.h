#pragma once

#include "match/results/window/results_reward_parts.h"
#include "ui/theme.h"
#include "ui/widget.h"

// The outcome of a battle of the bounty war, over the usual results: the place, the medals that it
// brings, and the destroyed tanks, which a double battle counts twice.
class BountyWarMatchResultWindow final : public ui::Widget {
 public:
  // The player has gone on to the usual results.
  Event<> Closed;
  // The destroyed tanks begin to count twice.
  Event<> Doubling;

  void SetTitle(std::string_view modeType);
  void SetRank(int place);
  void SetScore(int kills, int deaths);
  void SetReward(const LootAmounts& loot);
  void SetupBountyWarDoubleBattleInfo(bool isDouble) { _isDoubleBattle = isDouble; }
  void Show();
  void PlayDigitalJump();

 private:
  void Wire(Wiring& w) override;

  bool _isDoubleBattle = false;
  int _kills = 0;

  Ref<Text> _battleModeText, _killText, _deadText, _rankText, _militaryText;
  Ref<Text> _starText, _hcText, _scText, _gasText, _vipBonusText;
  Ref<Image> _rankIconPanel, _killImage, _pickUpBg;
  Ref<SceneObject> _doubleIcon, _militaryCard;
  Ref<Button> _continueButton;
  Asset<Sprite> _normalKillSpirte = "ui/icons/target", _doubleKillSpirte = "ui/icons/target";
  Color _normalPickUpBgColor = ui::Theme::kSteel.WithAlpha(0.6f);
  Color _vipPickUpBgColor = ui::Theme::kPurple.WithAlpha(0.5f);
  float _digitalJumpDuration = 1;
  FIELDS(_battleModeText, _killText, _deadText, _rankText, _militaryText, _starText, _hcText,
         _scText, _gasText, _vipBonusText, _rankIconPanel, _killImage, _pickUpBg, _doubleIcon,
         _militaryCard, _continueButton, _normalKillSpirte, _doubleKillSpirte, _normalPickUpBgColor,
         _vipPickUpBgColor, _digitalJumpDuration)
};
