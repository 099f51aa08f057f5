// What is on the wheel, and what has been won on it.
#pragma once

#include "engine/animation/tween.h"
#include "garage/rewards/items/reward_item_data.h"
#include "metagame/records/events/gashapon.h"
#include "ui/widget.h"

namespace ui {
class RewardTile;
struct RewardLook;
}  // namespace ui

namespace Gashapon {

// The most valuable item of a reward, with its amount multiplied; none for an empty reward.
std::optional<RewardItemData> PrizeOf(const HandlerResponses::Email::Annex& rewards,
                                      int multiple = 1);
// The same as a line: "Gemsx50", or "Night owl(72H)".
std::string LineOf(const HandlerResponses::Email::Annex& rewards, int multiple = 1);
Color ColorOf(HandlerResponses::GashaponRarity rarity);

}  // namespace Gashapon

// One prize on its tile. A tap tells about it.
class GashaponPrizeItem : public ui::Widget {
 public:
  virtual void Setup(const RewardItemData& prize, HandlerResponses::GashaponRarity rarity);
  void SetChestInfo(const Def<ChestData>& chest, int amount,
                    HandlerResponses::GashaponRarity rarity);
  const RewardItemData& Data() const { return _data; }
  void ClickShowTips();
  // The tip stands beside this.
  RectTransform& TipsTarget() const;

 protected:
  void Wire(Wiring& w) override;
  virtual ui::RewardLook LookOf(const RewardItemData& prize) const;
  void Show(const RewardItemData& prize, ui::RewardLook look,
            HandlerResponses::GashaponRarity rarity);

  Ref<ui::RewardTile> _tile;
  FIELDS(_tile)

 private:
  RewardItemData _data;
};

// A cell of the wheel. It always shows the amount, and below it how long the prize lasts.
class GashaponTurntableItem final : public GashaponPrizeItem {
 public:
  void Setup(const RewardItemData& prize, HandlerResponses::GashaponRarity rarity) override;
  // Leaves the amount out, until it is counted up.
  void SetupOnlyIcon(const RewardItemData& prize, HandlerResponses::GashaponRarity rarity);
  void SetHighlight(bool on) { SetLight(on ? 1 : 0); }
  // Lights the cell up for so many frames, of which there are 60 in a second. The light begins to
  // fade at one of them, and is gone after so many more.
  void Play(int totalFrame, int startFadeOutFrame, int fadeOutTotalFrame);
  // The animations for the opening of the page, for the prize on which the wheel has stopped, and
  // for a cell that the light passes.
  void PlayTwinkleOne(float delay);
  void PlayTwinkleTwo();
  void PlayTwinkleTwoEnd();  // Shows only how it ends.
  void PlayTwinkleThree();
  void PlayIdle();
  // Opens the workshop on a piece of gear.
  void RewardJump();

 private:
  void Wire(Wiring& w) override;
  ui::RewardLook LookOf(const RewardItemData& prize) const override;
  void SetLight(float share);

  Tween _light;

  Ref<Image> _selectImage;
  Ref<Button> _seeButton;
  Ref<Text> _duration;
  FIELDS_AND(GashaponPrizeItem, _selectImage, _seeButton, _duration)
};

// A prize that has been won.
class GashaponRewardItem final : public GashaponPrizeItem {
 public:
  void SetEffect(bool shines);
  // How the only prize of a spin comes, that of a lucky spin, and one of several.
  void PlayNormalSingle();
  void PlayLuckySingle();
  void PlayMultiple();
  void PlayMultipleEnd();  // Shows only how it ends.

 private:
  Ref<SceneObject> _effectObj;
  FIELDS_AND(GashaponPrizeItem, _effectObj)
};
