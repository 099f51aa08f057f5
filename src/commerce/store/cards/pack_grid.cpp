/*
 * Fills a row of store cards and reuses them: `Setup` asks the subclass for the cards it lacks,
 * gives the first ones their packs and hides the surplus.
 */
#include "commerce/store/cards/pack_grid.h"

#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(CurrencyMultipleListItem);
REGISTER_COMPONENT(AmmoMultipleListItem);

// Columns are rounded up, with gaps only between them: 5 packs in 2 lines take 3 columns, 3 * 196
// + 2 * 12 = 612.
float PackGrid::GetWidth(int packCount) const {
  const int columns = (packCount + _lines - 1) / _lines;
  return _cardWidth * columns + _spacing * (columns - 1);
}

void PackGrid::Setup(const std::vector<std::shared_ptr<PackItem>>& packs,
                     const LocalizationKey& headerKey) {
  ShowStoreHeader(_headerText, headerKey);
  while (_children.size() < packs.size()) _children.push_back(&NewCard());
  for (size_t i = 0; i < _children.size(); ++i) {
    _children[i]->SetActive(i < packs.size());
    if (i < packs.size()) _children[i]->SetupWithCoupon(packs[i]);
  }
}

StoreListItem& CurrencyMultipleListItem::NewCard() {
  return Instantiate(_itemTemplate, _grid.Get());
}

StoreListItem& AmmoMultipleListItem::NewCard() {
  AmmoStoreListItem& card = Instantiate(_itemTemplate, _grid.Get());
  // Bound once, at creation, since reused cards do not pass through here again.
  card.RefreshNewShellsAction.Bind(this, [this] { RefreshNewShellsAction.Raise(); });
  return card;
}
