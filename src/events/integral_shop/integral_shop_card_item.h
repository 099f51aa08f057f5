// The rewards of the points war's shop on tiles, and as lines of the lottery's odds.
#pragma once

#include "garage/rewards/items/reward_item_data.h"
#include "ui/kit/reward_tile.h"
#include "ui/window.h"

class PackItemData;
namespace HandlerResponses {
struct IntegralRewardPool;
}

// What a pack brings, without the VIP and tech points that come on top. Several kinds of ammunition
// count as one.
std::vector<RewardItemData> ContentsOf(const PackItemData& pack);
// The headline of an entry of the lottery's pool; none for an empty one.
std::optional<PassportUtil::RewardEntry> FirstRewardOf(
    const HandlerResponses::IntegralRewardPool& entry);

// One reward. A tap tells about it, and the eye leads to where a piece of gear can be tried on.
class IntegralShopCardItem final : public ui::Widget {
 public:
  // A small tile has no room for the eye.
  void Setup(const RewardItemData& data, bool hasEye = true);
  // The quality, from 1 to 4, gives the tile's colour.
  bool SetUp(const HandlerResponses::IntegralRewardPool& entry);
  void SetLuckyInfo(bool show, int current, int needed);

  // The looks during a draw.
  void SetIdle() { SetDrawn(false); }
  void SetGrayIdle() { SetDrawn(true); }
  void ShowCardLight() { ShowLight(true); }
  void HideCardLight() { ShowLight(false); }
  void ShowCardGetRewardLight();
  void PlayCheckReward();

  void ClickShowTips();
  // Opens the workshop on this piece.
  void RewardJump();
  const RewardItemData& Data() const { return _data; }

 private:
  void Wire(Wiring& w) override;
  void SetDrawn(bool drawn);
  void ShowLight(bool shown);
  void ShowTile();

  RewardItemData _data;
  std::optional<ui::Rarity> _quality;
  bool _isDrawn = false;

  Ref<ui::RewardTile> _tile;
  Ref<SceneObject> _light1, _light2;
  Optional<Button> _seeButton;
  Optional<Text> _luckyInfo;
  FIELDS(_tile, _light1, _light2, _seeButton, _luckyInfo)
};

// A line of the lottery's odds.
class IntegralShopRuleCardItem final : public ui::Widget {
 public:
  bool SetUp(const HandlerResponses::IntegralRewardPool& entry, float chance);

 private:
  Ref<Text> _content, _percent;
  Ref<Image> _picture;
  FIELDS(_content, _percent, _picture)
};

// Shows the reward of one entry.
class IntegralShopGetAwardPopup final : public GameScreen::Window {
 public:
  void ShowReward(const HandlerResponses::IntegralRewardPool& entry);

 private:
  void Wire(Wiring& w) override;

  Ref<IntegralShopCardItem> _cardItem;
  Ref<Text> _name;
  FIELDS_AND(GameScreen::Window, _cardItem, _name)
};
