/*
 * Answers whether a card is banned and shows the banned cards as tiles. Both take their data from
 * the base championship of the manager. The tiles are filled again when the widget is enabled and
 * when the manager reports refreshed championships.
 */
#include "events/championship/screen/championship_banned_cards.h"

#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "events/championship/championship_data.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/items/reward_looks.h"

REGISTER_COMPONENT(ChampionshipBannedCards);

bool IsBannedInChampionship(UniqueId card) {
  const auto championship = App::ChampionshipManager().BaseChampionship();
  return championship && championship->Displayable() &&
         std::ranges::count(championship->restrictedItems, card) > 0;
}

void ChampionshipBannedCards::OnStart() {
  App::ChampionshipManager().ChampionshipsRefreshed.Bind(this, &ChampionshipBannedCards::Refresh);
}

void ChampionshipBannedCards::Refresh() {
  const auto championship = App::ChampionshipManager().BaseChampionship();
  const auto banned =
      championship ? championship->BannedCards() : std::vector<Def<PowerUpCardData>>();
  _content->SetActive(!banned.empty());
  // The number of tiles is fixed, so spare tiles are hidden and bans beyond the last tile are not
  // shown.
  for (size_t i = 0; i < _cards.size(); ++i) {
    ui::RewardTile& tile = *_cards[i];
    tile.SetActive(i < banned.size());
    if (i >= banned.size()) continue;
    const RewardItemData card(banned[i], ItemType::Props, 1);
    tile.Show(Rewards::LookOf(card));
    auto& tapped = tile.AsButton()->Clicked;
    // Refresh runs many times on the same tiles. Without the removal, one tap would also open the
    // tips of cards shown earlier.
    tapped.RemoveAll(&tile);
    tapped.Bind(&tile,
                [&tile, card] { RewardItemTipsPopup::Get()->ShowItem(card, &RectOf(tile)); });
  }
}
