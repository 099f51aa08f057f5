#pragma once

#include "core/fwd.h"
#include "core/types/currency.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/storage/asset.h"

// The icon of each currency.
struct CurrencyThumbs {
  // Raises an argument error for a currency that has none.
  const Asset<Sprite>& GetSprite(Currency currency) const;

  Asset<Sprite> _soft = "ui/icons/coin", _hard = "ui/icons/gem", _techPoints = "ui/icons/tech";
  Asset<Sprite> _globalTechPoints = "ui/icons/global_tech", _tankShred = "ui/icons/shred",
                _point = "ui/icons/point";
  FIELDS(_soft, _hard, _techPoints, _globalTechPoints, _tankShred, _point)
};
