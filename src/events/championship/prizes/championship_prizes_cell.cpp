/*
 * Shows the prizes of one place as a row of tiles, with the place number and the effects of the
 * customs. Setup keeps the items, so that a click on a tile can find its item by index and open
 * the tip. HeightFor works out the height without a cell, from the same item list and effect line
 * that Setup shows, so the two have to stay in step.
 */
#include "events/championship/prizes/championship_prizes_cell.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/championship/prizes/championship_prize_items.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/kit/labels.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChampionshipPrizesCell);

namespace {

constexpr Color kPlaces[] = {ui::Theme::kGold, Color::Rgb(0xC4D0DC), Color::Rgb(0xC9742F)};
constexpr int kTipOrder = 10;
constexpr float kOneLine = 84, kTwoLines = 148, kEffects = 22;

}  // namespace

void ChampionshipPrizesCell::Wire(Wiring& w) {
  // The click captures the tile's index and not an item, because the items are replaced on each
  // Setup.
  for (size_t tile = 0; tile < _tiles.size(); ++tile)
    w.Click(_tiles[tile]->AsButton(), [this, tile] { ShowTip(tile); });
  w.StartsHidden(_rankIcon, _border, _noReward);
}

// With 4 tiles in a line, 4 items without effects need 84, and 5 items with effects need 148 + 22
// = 170. Two lines are the most it allows for.
float ChampionshipPrizesCell::HeightFor(const ChampionshipRewardData& rewards, size_t tilesInLine) {
  return (PrizeItems(rewards).size() > tilesInLine ? kTwoLines : kOneLine) +
         (PrizeEffects(rewards).empty() ? 0 : kEffects);
}

void ChampionshipPrizesCell::Setup(int position, const ChampionshipRewardData& rewards,
                                   bool bright) {
  // Only places with a colour of their own get the icon: place 1 takes the first colour, place 3
  // the last, and place 4 shows just its number.
  const bool hasIcon = position >= 1 && position <= std::ssize(kPlaces);
  _rankIcon->SetActive(hasIcon);
  if (hasIcon) _rankIcon->SetColor(kPlaces[position - 1]);
  _positionText->SetText(std::to_string(position));
  _positionText->SetColor(hasIcon ? ui::Theme::kInk : ui::Theme::kText);
  _border->SetActive(bright);

  _items = PrizeItems(rewards);
  _noReward->SetActive(_items.empty());
  ui::ShowOrHide(*_customPrize, PrizeEffects(rewards));
  for (size_t tile = 0; tile < _tiles.size(); ++tile) {
    // Tiles without an item are hidden, and items beyond the last tile are not shown.
    _tiles[tile]->SetActive(tile < _items.size());
    if (tile < _items.size()) _tiles[tile]->Show(Rewards::LookOf(_items[tile]));
  }
}

void ChampionshipPrizesCell::ShowTip(size_t tile) {
  // Guards the lookup, since there can be more tiles than items.
  if (tile < _items.size())
    RewardItemTipsPopup::Get()->ShowItem(_items[tile], &RectOf(_tiles[tile]), 0, kTipOrder);
}
