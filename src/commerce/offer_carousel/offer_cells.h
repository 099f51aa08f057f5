// The cells of the right panel's carousel of offers. The carousel knows no offer: each kind names
// its cells in a file of its own, and the events after which they are to be asked for again:
//
//   std::vector<OfferCellData> WarAidCells() { ... }      // One for each offer that runs now.
//   const OfferCells kWarAid(WarAidCells, [](const OfferCells::Follow& follow) {
//     follow(App::WarAidManager().OffersRefreshed);
//   });
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/types/unique_id.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/math/color.h"
#include "engine/storage/asset.h"
#include "engine/time/date_time.h"
#include "engine/world/event.h"

// The kinds of offers, in the order of their cells.
enum class ButtomPriority {
  Discount,
  DiscountOffers,
  ConjoinedOffers,
  FullLevelTank,
  TankOffer,
  WarAid,
  MilitaryRank,
  SoftDouble,
  HardDouble,
  AmmoDouble,
  ChestDouble,
  LimitedTimeOffer,
  TierOffer,
  ConjoinedOffersTank
};

struct OfferCellData {
  ButtomPriority priority = ButtomPriority::LimitedTimeOffer;
  UniqueId id;
  std::string title;
  std::vector<Asset<Sprite>> icons;  // Several take turns.
  DateTime end;                      // The cell disappears then. Unset: never.
  std::function<void()> open;        // What a tap does.
  std::function<void()> expired;     // Optional. Runs when the time ends while the cell is shown.
  std::string note;                  // A short mark in the corner, such as "-30%".
  std::optional<Color> color;        // Empty: the colour of its kind.
  int tier = 0;                      // The tier of the offered tank; 0 for none.
  bool isNew = false;
  bool requiresVip = false;

  // For an offer of a limited stock, which melts away from `start` to `end`.
  DateTime start;
  int offerAmount = -1;  // The whole stock; -1 for none.
  int maxUses = 0, remainingUses = 1;
};

class OfferCells {
 public:
  // Passed to each kind of offer, which calls it with the events after which its cells must be
  // collected again.
  struct Follow {
    template <class... Arguments>
    void operator()(Event<Arguments...>& event) const {
      event.Bind(owner, [changed = changed] { changed(); });
    }
    Tracked* owner;
    std::function<void()> changed;
  };

  OfferCells(std::vector<OfferCellData> (*cells)(), void (*follow)(const Follow&));

  // The cells of all kinds, in the order of the kinds.
  static std::vector<OfferCellData> All();
  static void FollowAll(const Follow& follow);
  // Does what a tap on the cell of this offer does. False without one.
  static bool Open(UniqueId id);
};
