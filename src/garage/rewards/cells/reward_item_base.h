// The list cells that show one `RewardItemData` as two lines and an icon. A tap opens its tip.
#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "garage/rewards/items/reward_item_data.h"
#include "ui/widget.h"

// The cell of most reward lists. Features derive from it and override the fillings that they need.
class RewardItemBase : public ui::Cell {
 public:
  virtual Image& Icon() const { return *_icon; }
  virtual void Setup(const RewardItemData& data);
  // Without `allowNewLine`, the texts do not wrap between words. `isPattern` shows the see button.
  virtual void Setup(std::string descriptionOne, std::string descriptionTwo, Asset<Sprite> sprite,
                     bool fuelInfinite = false, bool allowNewLine = true, bool isPattern = false);
  virtual void ClickShowTips();

  // Shows the see button, and makes it call `action` in place of any earlier one.
  void AddSeeJumpToFunc(std::function<void()> action);
  void SeeJumpTo();
  void SetIconTransform(float x, float y, float width, float height);

 protected:
  void Wire(Wiring& w) override;

  virtual void SetCommonInfo(const RewardItemData& data);
  virtual void SetFuelInfiniteInfo(const RewardItemData& data);
  virtual void SetCustomsInfo(const RewardItemData& data);
  virtual void SetTrailInfo(const RewardItemData& data);
  virtual void SetTokenInfo(const RewardItemData& data);
  virtual void SetCommanderFragmentInfo(const RewardItemData& data);
  virtual void SetCommanderMedalInfo(const RewardItemData& data);
  virtual void SetIntegralTokenInfo(const RewardItemData& data);
  virtual void SetAmmoInfo(const RewardItemData& data);
  // For every other kind: its title, amount and picture.
  virtual void SetOtherInfo(const RewardItemData& data);

  // "5" or "5-10"; "5,000" or "100K-300,000"; and the unshortened numbers in gold.
  static std::string PlainAmount(const RewardItemData& data);
  static std::string GroupedAmount(const RewardItemData& data);
  static std::string GoldAmount(const RewardItemData& data);
  // The title, and its hours in brackets.
  std::string TitleWithHours(const RewardItemData& data) const;
  // Tints the background by the reward's rarity, and keeps the reward for the tip.
  void Keep(const RewardItemData& data);

  Ref<Text> _descriptionOneText, _descriptionTwoText;
  Ref<Image> _icon;
  Ref<SceneObject> _fuelInfiniteObj;
  Optional<Button> _See;
  Optional<Image> _rarityFace;
  // Replaces the game's names and icons of some kinds.
  std::vector<RewardItemTypeData> rewardItemTypeDatas;
  Color _durationColor = Color::Rgb(0xF5BF41);
  std::optional<RewardItemData> _rewardData;
  std::function<void()> SeeFunc;
  FIELDS_AND(ListCell, _descriptionOneText, _descriptionTwoText, _icon, _fuelInfiniteObj, _See,
             _rarityFace, rewardItemTypeDatas, _durationColor)
};

// The cell of the check-in pack. It shows the amount on the first line and the name on the second,
// and also knows the three grades of random cards.
class RewardItemBaseForSevenDays : public RewardItemBase {
 public:
  using RewardItemBase::Setup;
  void Setup(const RewardItemData& data) override;
  void ClickShowTips() override;

 protected:
  void SetCommonInfo(const RewardItemData& data) override;
  void SetFuelInfiniteInfo(const RewardItemData& data) override;
  void SetAmmoInfo(const RewardItemData& data) override;
  void SetOtherInfo(const RewardItemData& data) override { SetCommonInfo(data); }
};
