#pragma once

#include "data/fwd.h"
#include "ui/kit/rarity.h"
#include "ui/widget.h"

// The rarity of a power-up card, as a word in the rarity's colour.
class PowerupRarityLabel final : public ui::Widget {
 public:
  void SetUp(const PowerUpCardData& data);

 private:
  Ref<Text> _label;
  FIELDS(_label)
};

// The colour of a card of this rarity.
ui::Rarity LookOfRarity(const PowerUpCardData& data);
