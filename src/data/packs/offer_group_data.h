#pragma once

#include "data/interfaces.h"
#include "data/packs/pack_item_data.h"

// The packs that take turns as an offer for one group of players. The A/B test of offers chooses
// among the groups, in the order of their file. Of the packs that were shown equally often, the one
// that stands first in its group is offered again first.
class OfferGroupData final : public DefinitionAsset {
 public:
  const std::vector<Def<PackItemData>>& Packs() const { return _offer; }

 private:
  std::vector<Def<PackItemData>> _offer;
  FIELDS(_offer)
};
