/*
 * Describes a chest in rows of currency ranges and card counts, and finds a pack's chest and a
 * chest's colour for other displays. Show hides the whole widget without a chest; otherwise it
 * fills each row through ShowChestRow.
 */
#include "garage/chests/chest_contents.h"

#include "core/text/format.h"
#include "data/chests/chest_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/rewards/items/reward_looks.h"

REGISTER_COMPONENT(ChestContents);

namespace {

std::string RangeText(Utils::Range range) {
  // Equal ends give a single number: 50 to 50 reads "50", while 50 to 80 reads "50 - 80".
  return Format(range.Min == range.Max ? "{0:N0}" : "{0:N0} - {1:N0}", range.Min, range.Max);
}

}  // namespace

Def<ChestData> ChestOfPack(const Def<PackItemData>& pack) {
  const auto factory = pack ? pack->FirstFactory<ChestFactoryData>() : nullptr;
  return factory ? factory->ChestData() : nullptr;
}

Color ColorOfChest(const Def<ChestData>& chest) {
  // RarityOf takes a reward, so one is built around the chest for this lookup.
  return ui::ColorOf(Rewards::RarityOf({chest, ItemType::SoftCurrency, 1}));
}

void ShowChestRow(Text& value, std::string text, bool shown) {
  value.SetText(std::move(text));
  // The row must be the text's direct parent, because that object is switched.
  value.Object().Parent()->SetActive(shown);
}

void ChestContents::Show(const Def<ChestData>& chest) {
  SetActive(static_cast<bool>(chest));
  if (!chest) return;
  const auto showCards = [](Text& value, int count) {
    ShowChestRow(value, Format("x{0}", count), count > 0);
  };
  ShowChestRow(*_softCurrencyRange, RangeText(chest->SoftReward()), true);
  ShowChestRow(*_hardCurrencyRange, RangeText(chest->HardReward()), chest->HardReward().Max > 0);
  // The total includes the guaranteed cards: 20 cards with 4 rare and 1 legendary leave 15 here. A
  // result of 0 or less hides the row.
  showCards(*_cards, chest->NCards() - chest->MinRareCards() - chest->MinLegendaryCards() -
                         chest->MinGoldenLegendCards());
  showCards(*_rares, chest->MinRareCards());
  showCards(*_epics, chest->MinLegendaryCards());
  showCards(*_goldens, chest->MinGoldenLegendCards());
}
