#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/base/expected.h"

namespace engine {

struct JsonMember;

struct JsonLimits {
  size_t bytes = 64 << 20;
  size_t depth = 64;
};

// A JSON value whose objects keep the order of their members:
//   Json body = Json::Object{{"tier", 3}, {"tanks", Json::Array{first, second}}};
// Asking never fails: a value of another kind, or a missing member, answers with the fallback.
class Json {
 public:
  enum class Kind { Null, Bool, Integer, Real, String, Array, Object };
  using Array = std::vector<Json>;
  using Object = std::vector<JsonMember>;

  Json();
  Json(std::nullptr_t);
  template <std::integral T>
  Json(T value);
  // Takes the number that the float prints as: 0.1f is written as 0.1.
  Json(float value);
  Json(double value);
  Json(const char* text);
  Json(std::string_view text);
  Json(std::string text);
  Json(Array items);
  Json(Object members);
  template <class E>
  requires std::is_enum_v<E> Json(E value);
  template <class T>
  requires(!std::same_as<T, JsonMember>) && requires(const T& value) { value.ToJson(); }
  Json(const T& value);
  template <class T>
  requires(!std::same_as<T, Json>) Json(const std::optional<T>& value);
  template <class T>
  requires(!std::same_as<T, Json> && !std::same_as<T, JsonMember>)
      Json(const std::vector<T>& items);

  Json(const Json&);
  Json(Json&&) noexcept;
  Json& operator=(const Json&);
  Json& operator=(Json&&) noexcept;
  ~Json();

  // A number without fraction and exponent is an `Integer`, any other a `Real`.
  static Expected<Json> Parse(std::string_view text, JsonLimits limits = {});
  std::string ToString() const;
  // Indented, for files that people read.
  std::string ToPrettyString() const;

  Kind GetKind() const { return static_cast<Kind>(_value.index()); }
  bool IsNull() const { return GetKind() == Kind::Null; }
  bool IsBool() const { return GetKind() == Kind::Bool; }
  bool IsInteger() const { return GetKind() == Kind::Integer; }
  bool IsNumber() const { return IsInteger() || GetKind() == Kind::Real; }
  bool IsString() const { return GetKind() == Kind::String; }
  bool IsArray() const { return GetKind() == Kind::Array; }
  bool IsObject() const { return GetKind() == Kind::Object; }

  bool AsBool(bool fallback = false) const;
  // Both round halves to even and stop at the ends of their type.
  int AsInt(int fallback = 0) const;
  int64_t AsInt64(int64_t fallback = 0) const;
  double AsDouble(double fallback = 0) const;
  const std::string& AsString() const;
  const Array& Items() const;
  const Object& Members() const;

  const Json* Find(std::string_view key) const;
  Json* Find(std::string_view key);
  bool Contains(std::string_view key) const { return Find(key) != nullptr; }
  const Json& operator[](std::string_view key) const;
  const Json& operator[](size_t index) const;

  // These turn a value of another kind into an empty object or array first.
  Object& MakeObject();
  Array& MakeArray();
  // The member, added as null when it is missing.
  Json& Member(std::string_view key);
  Json& Set(std::string_view key, Json value);
  Json& Add(Json item);
  bool Remove(std::string_view key);

  // Numbers compare by value, and the order of members does not count.
  bool operator==(const Json& other) const;

 private:
  std::variant<std::monostate, bool, int64_t, double, std::string, Array, Object> _value;
};

struct JsonMember {
  std::string key;
  Json value;
};

inline Json::Json(std::nullptr_t) {}

template <std::integral T>
Json::Json(T value)
    : _value(static_cast<std::conditional_t<std::same_as<T, bool>, bool, int64_t>>(value)) {}

template <class E>
requires std::is_enum_v<E> Json::Json(E value) : _value(EnumName(value)) {}

template <class T>
requires(!std::same_as<T, JsonMember>) && requires(const T& value) { value.ToJson(); }
Json::Json(const T& value) : Json(value.ToJson()) {}

template <class T>
requires(!std::same_as<T, Json>) Json::Json(const std::optional<T>& value)
    : Json(value ? Json(*value) : Json()) {}

template <class T>
requires(!std::same_as<T, Json> &&
         !std::same_as<T, JsonMember>) Json::Json(const std::vector<T>& items)
    : _value(Array(items.begin(), items.end())) {}

// The line, from 1, on which the value at a path like "tanks[2].tier" stands in a JSON text. For a
// path that is not there, the line of the nearest value around it.
int LineOfJsonPath(std::string_view text, std::string_view path);

}  // namespace engine
