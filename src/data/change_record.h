// The arithmetic of records that hold one `ScaleBias` for each attribute of something.
#pragma once

#include <concepts>
#include <functional>

#include "core/types/scale_bias.h"

// `a` with each field replaced by `combine` of it and the field of `b` in the same place.
template <class A, class B>
A FieldByField(A a, B b, auto combine) {
  a.Fields([&](const char*, auto&... left) {
    b.Fields([&](const char*, auto&... right) { ((left = combine(left, right)), ...); });
  });
  return a;
}

template <class T>
concept ChangeRecord = std::same_as<decltype(T::One), const T> && !std::same_as<T, ScaleBias>;

template <ChangeRecord T>
T operator+(const T& a, const T& b) {
  return FieldByField(a, b, std::plus());
}
template <ChangeRecord T>
T operator-(const T& a, const T& b) {
  return FieldByField(a, b, std::minus());
}
// Scales multiply, biases add.
template <ChangeRecord T>
T operator*(const T& a, const T& b) {
  return FieldByField(a, b, std::multiplies());
}

// Stacks changes: the multiplicative ones multiply, and what each additive one has above `One` is
// added.
template <class Change>
class ChangeCalculator {
 public:
  void Multiplicative(const Change& change) { _product = _product.Accumulate(change); }
  void Additive(const Change& change) { _sum = _sum.Addition(change); }
  Change Calculate() const { return _product + _sum; }

 private:
  Change _product = Change::One, _sum = Change::Zero;
};
