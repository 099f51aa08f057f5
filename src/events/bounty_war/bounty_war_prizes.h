// What the places of a bounty war win, as rows of tiles.
#pragma once

#include <vector>

#include "events/championship/championship_data.h"
#include "garage/rewards/items/reward_item_data.h"
#include "ui/kit/reward_tile.h"
#include "ui/theme.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

namespace BountyWar {

// The colours of the places 1 to 3.
inline constexpr Color kMedals[] = {ui::Theme::kGold, Color::Rgb(0xC4D0DC), Color::Rgb(0xC9742F)};

// "NO.4", for the places below the medals.
std::string PlaceText(int place);

// Each pair is a range of places. If the next bracket is at least two places lower, it forms a
// range together with this one.
using BracketPair = std::pair<ChampionshipRewardData, ChampionshipRewardData>;
std::vector<BracketPair> GetRewards(const std::vector<ChampionshipRewardData>& rewards);

// A prize's parts in their order, without the commander's fragments, which stand apart.
std::vector<RewardItemData> PrizeItems(const ChampionshipRewardData& prize);
// Only its paint and its commander's medals.
std::vector<RewardItemData> CustomItems(const ChampionshipRewardData& prize);

// The backgrounds of the rows by place. All places from the fourth on have the last colour.
std::vector<Color> RowColors();
const Color& RowColorOf(const std::vector<Color>& colors, int place);

}  // namespace BountyWar

// The prizes of some places on tiles, with the commander's fragments first. An amount that falls
// from place to place is shown as "3-5K". A tap on a tile tells what it is.
class BountyWarPrizeTiles final : public ui::Widget {
 public:
  void Show(const BountyWar::BracketPair& places, bool showCustoms = false);
  void Show(const ChampionshipRewardData& prize) { Show(BountyWar::BracketPair(prize, prize)); }

 private:
  static constexpr size_t kMostTiles = 10;

  void Defaults() override { _tiles.resize(kMostTiles); }
  void Wire(Wiring& w) override;
  void ShowTip(size_t tile);

  std::vector<RewardItemData> _items;

  std::vector<Ref<ui::RewardTile>> _tiles;
  Ref<SceneObject> _noReward;
  FIELDS(_tiles, _noReward)
};

// The prize of a place, or of a range of places.
class BountyWarRewardCellView final : public ui::Cell {
 public:
  // With `showCustoms`, of the prizes beside the fragments only the paint and the medals are shown.
  void Setup(const BountyWar::BracketPair& pair, bool showCustoms);
  void ShowOwn(bool own) { _own->SetActive(own); }
  // A glow behind the medal of a place that has one.
  void ShowEffectLight(bool isShow);

 private:
  void Wire(Wiring& w) override;
  Def<TankCustomsData> _pattern, _decal;

  std::vector<Color> _topColor = BountyWar::RowColors();
  Ref<Image> _medal, _bgImage;
  Ref<Text> _rankText;
  Ref<SceneObject> _own, _effectLight;
  Ref<BountyWarPrizeTiles> _prize;
  Ref<Button> _See, _seeDecal;  // These preview the prize on the player's own tank.
  FIELDS_AND(ListCell, _topColor, _medal, _bgImage, _rankText, _own, _effectLight, _prize, _See,
             _seeDecal)
};

// All prizes of a bounty war. If a finalist wins a prize below the medals, his own prize is shown
// at the bottom.
class BountyWarRewardDisplayPopup final : public GameScreen::Window {
 public:
  void Show() override;
  void Dismiss() override;

 private:
  void OnCreated() override;
  void Wire(Wiring& w) override;

  ui::BoundList<BountyWar::BracketPair> _rows;

  Ref<ListView> _scroller;
  Template<BountyWarRewardCellView> _template;
  Ref<BountyWarRewardCellView> _localPlayerItem;
  FIELDS_AND(GameScreen::Window, _scroller, _template, _localPlayerItem)
};
