#pragma once

#include <optional>
#include <vector>

#include "data/rewards/reward_list.h"
#include "engine/canvas/graphics/sprite.h"
#include "ui/kit/rarity.h"
#include "ui/widget.h"

struct StoreOffer;

// One thing that an offer brings, ready to be shown.
struct OfferPrize {
  Asset<Sprite> picture;
  Asset<Sprite> decal;  // Lies over the picture of a pattern that comes with it.
  std::string title;
  std::string detail;         // What it does, or what is in it.
  std::string amount;         // "720", "72h"; empty for a single thing.
  std::string regularAmount;  // What the same price buys elsewhere; empty without a bonus.
  ui::Rarity rarity = ui::Rarity::Common;
};

// Everything that the offer's order books, each thing once. Cells and reveals count by this list.
std::vector<OfferPrize> DescribePrizes(const StoreOffer& offer);

// The first pattern and the first decal of the goods as one thing; none if either is missing.
std::optional<OfferPrize> PaintingIn(const LocalAnnex& goods);

// The cell of one prize in an offer's window.
class DynamicOfferPrizeItem final : public ui::Widget {
 public:
  void Show(const OfferPrize& prize);
  void SetupPainting(const OfferPrize& painting) { Show(painting); }

 private:
  Ref<Image> _face, _picture, _decal;
  Ref<Text> _regularAmount, _amount, _title, _detail;
  FIELDS(_face, _picture, _decal, _regularAmount, _amount, _title, _detail)
};
