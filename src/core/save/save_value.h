// The tree that a save document holds.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "core/fwd.h"
#include "engine/base/enum_names.h"
#include "engine/base/ordered_map.h"

namespace Framework {

// These numbers are the tags in a file.
enum class SaveValueType : uint8_t { Invalid, Object, Array, String, Number, Bool };

class SaveArray;
class SaveObject;

// A node, or none (`Invalid`). Copies share an object or an array. Asking for the wrong type gives
// zero, false, the empty text or null.
class SaveValue {
 public:
  SaveValue() = default;
  SaveValue(SaveObject object);
  SaveValue(SaveArray array);
  SaveValue(std::string text) : _node(std::move(text)) {}
  SaveValue(const char* text) : _node(std::string(text)) {}
  // Every number is kept as a double.
  template <class T>
  requires std::is_arithmetic_v<T> SaveValue(T value)
      : _node(static_cast<std::conditional_t<std::same_as<T, bool>, bool, double>>(value)) {}

  // The empty node of a type.
  static SaveValue Instantiate(SaveValueType type);

  SaveValueType GetSaveValueType() const { return static_cast<SaveValueType>(_node.index()); }
  bool IsAbsent() const { return GetSaveValueType() == SaveValueType::Invalid; }

  SaveObject* AsObject() const { return Or<std::shared_ptr<SaveObject>>().get(); }
  SaveArray* AsArray() const { return Or<std::shared_ptr<SaveArray>>().get(); }
  std::string AsString() const { return Or<std::string>(); }
  bool AsBool() const { return Or<bool>(); }
  double AsDouble() const { return Or<double>(); }
  float AsFloat() const { return static_cast<float>(AsDouble()); }
  int AsInt() const;
  int64_t AsInt64() const;

 private:
  template <class T>
  T Or() const {
    return std::holds_alternative<T>(_node) ? std::get<T>(_node) : T{};
  }

  std::variant<std::monostate, std::shared_ptr<SaveObject>, std::shared_ptr<SaveArray>, std::string,
               double, bool>
      _node;
};

// A text, or an enumerator, which stands for its name.
struct SaveKey {
  SaveKey(std::string text) : text(std::move(text)) {}
  SaveKey(const char* text) : text(text) {}
  template <class E>
  requires std::is_enum_v<E> SaveKey(E value) : text(EnumName(value)) {}

  std::string text;
};

// Nodes by key, in the order in which the keys were first stored. A key of "$" and a number cannot
// be written, and absent nodes are left out.
class SaveObject {
 public:
  bool Has(const SaveKey& key) const { return _items.contains(key.text); }
  SaveValue Get(const SaveKey& key, SaveValue fallback = {}) const {
    return _items.ValueOr(key.text, std::move(fallback));
  }
  SaveValue operator[](const SaveKey& key) const { return Get(key); }
  void Set(const SaveKey& key, SaveValue value) { _items[key.text] = std::move(value); }

  auto begin() const { return _items.begin(); }
  auto end() const { return _items.end(); }

  std::string ToBase64String() const;
  // None for the empty text; a malformed one raises a format error.
  static std::optional<SaveObject> FromBase64String(std::string_view text);

 private:
  OrderedMap<std::string, SaveValue> _items;
};

class SaveArray {
 public:
  SaveArray() = default;
  SaveArray(std::initializer_list<SaveValue> items) : _items(items) {}

  void Add(SaveValue value) { _items.push_back(std::move(value)); }
  int Count() const { return static_cast<int>(_items.size()); }
  // Raises a range error outside the array.
  const SaveValue& operator[](int index) const;

  auto begin() const { return _items.begin(); }
  auto end() const { return _items.end(); }

 private:
  std::vector<SaveValue> _items;
};

}  // namespace Framework
