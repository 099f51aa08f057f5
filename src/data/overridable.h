// Fields that the server's configuration may replace. Files fill the authored value, a setter
// writes the override beside it, and a getter answers with whichever counts:
//
//   int Tier() const { return _tier; }
//   void SetTier(int tier) { _tier.Override(tier); }
#pragma once

#include <optional>
#include <utility>

#include "core/fwd.h"
#include "engine/fields/mapping.h"

// Any override counts: zero, an empty list and a null reference too.
template <class T>
class Overridable {
 public:
  Overridable() = default;
  Overridable(T authored) : _authored(std::move(authored)) {}

  const T& Get() const { return _override ? *_override : _authored; }
  operator const T&() const { return Get(); }
  const T& Authored() const { return _authored; }
  void SetAuthored(T value) { _authored = std::move(value); }
  // Passing no value restores the authored value.
  void Override(std::optional<T> value) { _override = std::move(value); }

  void ReadJson(const Json& json, Reading& reading) { reading.Read(_authored, json); }
  Json ToJson() const { return WriteJson(_authored); }

 private:
  T _authored{};
  std::optional<T> _override;
};

// Here an empty override is ignored: an empty text or id, a null reference, the zero of an
// enumeration, or false. So a switch that is authored on cannot be turned off.
template <class T>
class OverridableUnlessEmpty : public Overridable<T> {
 public:
  using Overridable<T>::Overridable;

  void Override(T value) {
    Overridable<T>::Override(value == T{} ? std::nullopt : std::optional<T>(std::move(value)));
  }
};
