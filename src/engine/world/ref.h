// Weak references: they never own and never dangle. Use them only on the thread of their world.
#pragma once

#include <concepts>
#include <cstddef>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace engine {

class Tracked;

// The control block of a tracked object. It lives for as long as any reference points at it.
struct RefAnchor {
  Tracked* object;
  int holders;
};

// The base of every class that a `Ref` can point at or that can own a subscription. A copy has an
// identity of its own: references to the original do not follow it.
class Tracked {
 public:
  Tracked() = default;
  Tracked(const Tracked&) {}
  Tracked& operator=(const Tracked&) { return *this; }
  virtual ~Tracked();

 protected:
  // Makes all references to this object empty, also later ones, before the destructor runs.
  void Retire();

 private:
  friend class AnyRef;
  RefAnchor* Anchor() const;

  mutable RefAnchor* _anchor = nullptr;
};

class AnyRef {
 public:
  AnyRef() = default;
  AnyRef(const Tracked* object) : _anchor(object ? object->Anchor() : nullptr) { Hold(); }
  AnyRef(const AnyRef& other) : _anchor(other._anchor) { Hold(); }
  AnyRef(AnyRef&& other) noexcept : _anchor(std::exchange(other._anchor, nullptr)) {}
  AnyRef& operator=(AnyRef other) noexcept {
    std::swap(_anchor, other._anchor);
    return *this;
  }
  ~AnyRef() {
    if (_anchor && --_anchor->holders == 0) delete _anchor;
  }

  Tracked* Untyped() const { return _anchor ? _anchor->object : nullptr; }
  explicit operator bool() const { return Untyped() != nullptr; }
  // All empty references are equal.
  friend bool operator==(const AnyRef& a, const AnyRef& b) { return a.Untyped() == b.Untyped(); }

 protected:
  [[noreturn]] static void ThrowEmpty(const std::type_info& pointerType);

 private:
  void Hold() {
    if (_anchor) ++_anchor->holders;
  }

  RefAnchor* _anchor = nullptr;
};

// Empty once the object is destroyed; using an empty one raises a null-reference error. T may be
// only declared until the reference is set or followed, and may be an interface of a tracked
// object.
template <class T>
class Ref : public AnyRef {
 public:
  using Target = T;

  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : AnyRef(AsTracked(object)) {}
  template <class U>
  requires(!std::same_as<U, T>) && std::convertible_to<U*, T*> Ref(const Ref<U>& other)
      : AnyRef(other) {}

  T* Get() const {
    if constexpr (std::is_base_of_v<Tracked, T>) {
      return static_cast<T*>(Untyped());
    } else {
      return dynamic_cast<T*>(Untyped());
    }
  }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!*this) ThrowEmpty(typeid(T*));
    return *Get();
  }

 private:
  static const Tracked* AsTracked(T* object) { return dynamic_cast<const Tracked*>(object); }
};

// References whose kind tells the builder of a template what to make for the field.

// A reference to an object outside this template. The builder looks it up and never builds it.
template <class T>
struct Link : Ref<T> {
  using Ref<T>::Ref;
  Link(const Ref<T>& other) : Ref<T>(other) {}
};
// An inactive part that is copied with `Instantiate`.
template <class T>
struct Template : Ref<T> {
  using Ref<T>::Ref;
  Template(const Ref<T>& other) : Ref<T>(other) {}
};
// A part that a layout may leave out; the code must handle its absence.
template <class T>
struct Optional : Ref<T> {
  using Ref<T>::Ref;
  Optional(const Ref<T>& other) : Ref<T>(other) {}
};

}  // namespace engine
