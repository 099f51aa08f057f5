// Shares of a price count with their first 7 digits, exactly: 0.35 of 20 is 7, as the server has
// it.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/interfaces.h"

class IDiscount {
 public:
  virtual ~IDiscount() = default;

  virtual int Apply(int price) const = 0;
  virtual bool Matches(const IBuyable& buyable) const = 0;
  // The key's text, with the discount as its parameter: "25%".
  virtual std::string Format(const LocalizationKey& key) const = 0;
};

// Takes a share off, rounded down, for the buyables that pass all filters.
class SimpleDiscount final : public IDiscount {
 public:
  using Filter = std::function<bool(const IBuyable&)>;

  explicit SimpleDiscount(float value, std::vector<Filter> filters = {})
      : _value(value), _filters(std::move(filters)) {}

  float Value() const { return _value; }
  const std::vector<Filter>& Filters() const { return _filters; }

  int Apply(int price) const override;
  bool Matches(const IBuyable& buyable) const override;
  std::string Format(const LocalizationKey& key) const override;
  std::string ToString() const;

 private:
  float _value;
  std::vector<Filter> _filters;
};

// The clan store's: the share that is still paid, rounded up. It belongs to one item, and to no
// offer.
class SocialItemDiscount final : public IDiscount {
 public:
  explicit SocialItemDiscount(float value) : _value(value) {}

  float Value() const { return _value; }

  int Apply(int price) const override;
  bool Matches(const IBuyable&) const override { return false; }
  std::string Format(const LocalizationKey& key) const override;

 private:
  float _value;
};
