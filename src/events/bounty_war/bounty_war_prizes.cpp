/*
 * Turns the prizes of a bounty war's places into rows of reward tiles. GetRewards groups the
 * brackets into ranges of places, PrizeItems and CustomItems list what a prize holds, and
 * BountyWarPrizeTiles merges the two ends of a range into one set of tiles.
 * BountyWarRewardCellView sets those tiles beside the place and its medal, and the popup lists the
 * rows and may add the player's own below them. The grouping relies on brackets sorted by
 * ascending rank.
 */
#include "events/bounty_war/bounty_war_prizes.h"

#include <numeric>

#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/tokens/token_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/bounty_war/bounty_war_registration_window.h"
#include "garage/destinations.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BountyWarPrizeTiles);
REGISTER_COMPONENT(BountyWarRewardCellView);
REGISTER_COMPONENT(BountyWarRewardDisplayPopup);

namespace {

constexpr int kTipOrder = 10;

std::vector<RewardItemData> ItemsOf(const ChampionshipRewardData& prize, bool showCustoms) {
  std::vector<RewardItemData> items =
      showCustoms ? BountyWar::CustomItems(prize) : BountyWar::PrizeItems(prize);
  if (!prize.commanderFragments.empty()) {
    // Takes the first entry alone and inserts it at the front, so that it leads the tiles with
    // either list.
    const auto& [fragment, amount] = *prize.commanderFragments.begin();
    items.emplace(items.begin(), fragment, ItemType::CommanderFragment, amount);
  }
  return items;
}

}  // namespace

std::string BountyWar::PlaceText(int place) {
  return LocalizationKey("bountyWar.place").GetLocalized(place);
}

std::vector<BountyWar::BracketPair> BountyWar::GetRewards(
    const std::vector<ChampionshipRewardData>& rewards) {
  std::vector<BracketPair> pairs;
  for (size_t i = 0; i < rewards.size(); ++i) {
    // Ranks 1, 2, 3, 4 and 10 give the pairs 1-1, 2-2, 3-3 and 4-10: the first steps are 1, but
    // from 4 to 10 it is 6. The last bracket has no successor and pairs with itself.
    const bool isRange = i + 1 < rewards.size() && rewards[i + 1].rank - rewards[i].rank >= 2;
    pairs.emplace_back(rewards[i], rewards[isRange ? i + 1 : i]);
    // A range has used up two brackets, so true adds 1 and the loop passes over its lower end.
    i += isRange;
  }
  return pairs;
}

std::vector<RewardItemData> BountyWar::PrizeItems(const ChampionshipRewardData& prize) {
  std::vector<RewardItemData> items;
  const auto add = [&items](const Def<IdentifiedDefinition>& data, ItemType type, int amount) {
    // Parts that the prize lacks have an amount of zero and leave no tile, so the currencies below
    // are added without a check of their own.
    if (amount > 0) items.emplace_back(data, type, amount);
  };
  for (const auto& [medal, amount] : prize.commanderMedal)
    add(medal, ItemType::CommanderMedal, amount);
  add({}, ItemType::HardCurrency, prize.hard);
  for (const auto& pattern : prize.patterns) add(pattern, ItemType::Painting, 1);
  for (const auto& decal : prize.decals) add(decal, ItemType::Painting, 1);
  add({}, ItemType::SoftCurrency, prize.soft);
  add({}, ItemType::TankShredCurrency, prize.tankShredCurrency);
  // The item type has no meaning for a chest, which is recognised by its definition.
  for (const auto& chest : prize.chests) add(chest, ItemType::SoftCurrency, 1);
  if (!prize.ammo.empty()) {
    const int total = std::accumulate(prize.ammo.begin(), prize.ammo.end(), 0,
                                      [](int sum, const auto& each) { return sum + each.second; });
    const auto& [first, amount] = *prize.ammo.begin();
    // If the first kind makes up a third of the total, one group tile stands for all: 10, 10 and
    // 10 make 30, 30 / 3 is 10, and the tile shows 30. A single kind of 10 gives 10 / 3 = 3 and
    // keeps a tile of its own.
    if (amount == total / 3) {
      add(first, ItemType::AmmoGroup, amount * 3);
    } else {
      for (const auto& [ammo, count] : prize.ammo) add(ammo, ItemType::Ammo, count);
    }
  }
  for (const auto& energy : prize.unlimitedEnergies) add(energy, ItemType::Fuel_Infinite, 1);
  add({}, ItemType::Technology_Public, prize.techTreePoints);
  add({}, ItemType::Integral, prize.score);
  return items;
}

// Paint comes before the medals here, the reverse of PrizeItems.
std::vector<RewardItemData> BountyWar::CustomItems(const ChampionshipRewardData& prize) {
  std::vector<RewardItemData> items;
  for (const auto& pattern : prize.patterns) items.emplace_back(pattern, ItemType::Painting, 1);
  for (const auto& decal : prize.decals) items.emplace_back(decal, ItemType::Painting, 1);
  for (const auto& [medal, amount] : prize.commanderMedal)
    items.emplace_back(medal, ItemType::CommanderMedal, amount);
  return items;
}

std::vector<Color> BountyWar::RowColors() {
  constexpr float kShare = 0.3f;
  return {kMedals[0].WithAlpha(kShare), kMedals[1].WithAlpha(kShare), kMedals[2].WithAlpha(kShare),
          Color::Clear()};
}

const Color& BountyWar::RowColorOf(const std::vector<Color>& colors, int place) {
  // Place 1 is index 0. With four colours, place 7 gives 6 and is held to 3, and place 0 gives -1
  // and is held to 0. The list must not be empty, as the upper bound would then lie below the
  // lower one. The result refers into the list, so the list has to outlive it.
  return colors[std::clamp<int>(place - 1, 0, static_cast<int>(colors.size()) - 1)];
}

void BountyWarPrizeTiles::Wire(Wiring& w) {
  for (size_t tile = 0; tile < _tiles.size(); ++tile)
    w.Click(_tiles[tile]->AsButton(), [this, tile] { ShowTip(tile); });
  w.StartsHidden(_noReward);
}

void BountyWarPrizeTiles::Show(const BountyWar::BracketPair& places, bool showCustoms) {
  // The better place decides which tiles there are and in what order. The worse place only lowers
  // amounts: an item that it alone has gets no tile, and one that it lacks keeps its full amount.
  _items = ItemsOf(places.first, showCustoms);
  for (const RewardItemData& worse : ItemsOf(places.second, showCustoms)) {
    for (RewardItemData& item : _items) {
      // 5000 for the first place and 3000 for the last become 3000 to 5000. Both the type and the
      // definition must match, because patterns and decals share one type and the currencies share
      // an empty definition.
      if (item.Type() == worse.Type() && item.Data() == worse.Data())
        item = {item.Data(), item.Type(), worse.MinCount(), item.MaxCount()};
    }
  }
  _noReward->SetActive(_items.empty());
  for (size_t tile = 0; tile < _tiles.size(); ++tile) {
    // The number of tiles is fixed: spare ones are switched off, and items past the last tile are
    // not drawn.
    _tiles[tile]->SetActive(tile < _items.size());
    if (tile < _items.size()) _tiles[tile]->Show(Rewards::LookOf(_items[tile]));
  }
}

void BountyWarPrizeTiles::ShowTip(size_t tile) {
  // Checked at the tap, since a later Show may have left fewer items than there were.
  if (tile < _items.size())
    RewardItemTipsPopup::Get()->ShowItem(_items[tile], &RectOf(_tiles[tile]), 0, kTipOrder);
}

void BountyWarRewardCellView::Wire(Wiring& w) {
  // The handlers read the members at the tap, so they follow whatever prize the latest Setup gave
  // this cell.
  w.Click(_See, [this] { Destinations::ShowInWorkshop(_pattern); });
  w.Click(_seeDecal, [this] { Destinations::ShowInWorkshop(_decal); });
  w.StartsHidden(_medal, _own, _effectLight, _See, _seeDecal);
}

void BountyWarRewardCellView::Setup(const BountyWar::BracketPair& pair, bool showCustoms) {
  const auto& [first, last] = pair;
  // The better end of the range alone decides the medal, the colours and the previews.
  const bool hasMedal = first.rank >= 1 && first.rank <= std::ssize(BountyWar::kMedals);
  _medal->SetActive(hasMedal);
  if (hasMedal) _medal->SetColor(BountyWar::kMedals[first.rank - 1]);
  _rankText->SetText(first.rank == last.rank ? std::to_string(first.rank)
                                             : fmt::format("{}-{}", first.rank, last.rank));
  _rankText->SetColor(hasMedal ? ui::Theme::kInk : ui::Theme::kText);
  _bgImage->SetColor(BountyWar::RowColorOf(_topColor, first.rank));
  _prize->Show(pair, showCustoms);
  // The first pattern and the first decal stand for the prize. Null also clears what an earlier
  // row left in a reused cell, and hides the button below.
  _pattern = first.patterns.empty() ? nullptr : Def<TankCustomsData>(first.patterns.front());
  _decal = first.decals.empty() ? nullptr : Def<TankCustomsData>(first.decals.front());
  _See->SetActive(_pattern != nullptr);
  _seeDecal->SetActive(_decal != nullptr);
}

void BountyWarRewardCellView::ShowEffectLight(bool isShow) {
  // This reads the medal that Setup has switched, so it has to be called after Setup.
  _effectLight->SetActive(isShow && _medal->ActiveSelf());
}

void BountyWarRewardDisplayPopup::Wire(Wiring& w) { w.StartsHidden(_localPlayerItem); }

void BountyWarRewardDisplayPopup::OnCreated() {
  Window::OnCreated();
  _rows.Bind(_scroller, _template,
             [](BountyWarRewardCellView& cell, const auto& pair) { cell.Setup(pair, false); });
}

void BountyWarRewardDisplayPopup::Show() {
  constexpr int kPlacesWithMedal = 3;
  Window::Show();
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto entry = championships.BountyWarChampionshipEntry();
  const auto war = entry ? entry->championship : championships.BountyWarChampionship();
  // Hidden first, so that each early return below leaves it hidden even if an earlier opening had
  // shown it.
  _localPlayerItem->SetActive(false);
  if (!war) return;
  _rows.SetRowsFromStart(BountyWar::GetRewards(war->Rewards()));
  const int place = championships.BountyWarPlayerRankingPosition();
  // If the last rewarded rank is 50, places 4 to 50 pass in the second round and 51 does not. The
  // test for an empty list has to come before back(), which needs an element.
  if (!entry || entry->round.type != ChampionshipRoundType::Round2 || war->Rewards().empty() ||
      place <= kPlacesWithMedal || place > war->Rewards().back().rank)
    return;
  _localPlayerItem->SetActive(true);
  // The same prize serves as both ends, so the row shows no range.
  _localPlayerItem->Setup({war->GetPrizes(place), war->GetPrizes(place)}, false);
  _localPlayerItem->ShowOwn(true);
}

void BountyWarRewardDisplayPopup::Dismiss() {
  Window::Dismiss();
  // The registration page puts out its glow when it opens this popup, and gets it back here if the
  // page still exists.
  if (const auto page = ui::Find<BountyWarRegistrationWindow>()) page->ShowEffectLight(true);
}
