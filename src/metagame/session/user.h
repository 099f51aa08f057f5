#pragma once

#include <string_view>

#include "core/types/unique_id.h"

// The player as requests need him.
class MetagameUser {
 public:
  virtual ~MetagameUser() = default;

  // The private id, with which one signs in.
  virtual UniqueId Id() const = 0;
  virtual UniqueId ClanId() const = 0;
  virtual UniqueId PublicId() const = 0;
  virtual UniqueId EquippedTankId() const = 0;
  virtual int SoftCurrency() const = 0;
  virtual int HardCurrency() const = 0;
  virtual int TechPoints() const = 0;
  virtual int EquippedTankTechPoints() const = 0;
  virtual int Energy() const = 0;
  virtual int GetDiscountOpenCondition(std::string_view type, UniqueId itemId) const = 0;
};

namespace User {

// Stands in from the start of a connect until the profile is loaded.
class NullUser : public MetagameUser {
 public:
  UniqueId Id() const override { return {}; }
  UniqueId ClanId() const override { return {}; }
  UniqueId PublicId() const override { return {}; }
  UniqueId EquippedTankId() const override { return {}; }
  int SoftCurrency() const override { return 0; }
  int HardCurrency() const override { return 0; }
  int TankShredCurrency() const { return 0; }
  int TechPoints() const override { return 0; }
  int EquippedTankTechPoints() const override { return 0; }
  int Energy() const override { return 0; }
  int GetDiscountOpenCondition(std::string_view, UniqueId) const override { return 0; }
};

}  // namespace User
