// What the store asks of the things that it sells. `Store` aliases the names.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "core/types/unique_id.h"
#include "data/store/buyable_info.h"
#include "engine/time/date_time.h"

// Something that a purchase grants. It is always made with `std::make_shared`.
struct IClaimable : std::enable_shared_from_this<IClaimable> {
  virtual ~IClaimable() = default;
};
using ClaimableList = std::vector<std::shared_ptr<IClaimable>>;

struct IBuyable {
  virtual ~IBuyable() = default;

  // Unless a kind says otherwise: the thing itself, which then is an `IClaimable` too.
  virtual ClaimableList Claimables();
  // The definition's price, with its override.
  virtual BuyableInfo BaseStoreInfo() const = 0;
  // The price for this player, now.
  virtual BuyableInfo StoreInfo() const;
};

// A buyable that the server must acknowledge before it is paid.
struct IAckable {
  virtual ~IAckable() = default;
  virtual bool Acked() const = 0;
  virtual void SetAcked(bool acked) = 0;
};

struct IBuyableDateRange {
  virtual ~IBuyableDateRange() = default;
  virtual std::optional<DateTime> Start() const = 0;
  virtual std::optional<DateTime> End() const = 0;
};

struct IBuyableLimit {
  virtual ~IBuyableLimit() = default;
  // The key under which its purchases are counted.
  virtual UniqueId PurchaseId() const = 0;
  virtual int MaxPurchases() const = 0;
};

// The balance of tech points that pays for one thing.
struct ITechPoints {
  virtual ~ITechPoints() = default;
  virtual int TechPoints() const = 0;
  virtual void SetTechPoints(int points) = 0;
};
