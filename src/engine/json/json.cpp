/*
 * Holds a JSON value as a variant and reads it without raising errors for a wrong kind: readers
 * give a fallback, an empty container or a shared null. Lookups can therefore be chained through
 * members that do not exist. The changing methods go the other way and turn the value into the
 * object or array they need, dropping what it held.
 */
#include "engine/json/json.h"

#include <algorithm>
#include <charconv>

#include "engine/math/scalar.h"

namespace engine {
namespace {

// Goes through the shortest text that gives the same float, so that 0.1f becomes 0.1 and not
// 0.10000000149.
double ShortestDouble(float value) {
  char text[32];
  double result = value;
  std::from_chars(text, std::to_chars(std::begin(text), std::end(text), value).ptr, result);
  return result;
}

template <class T, class Variant>
const T& HeldOrEmpty(const Variant& value) {
  // Static, because callers keep a reference to it after the return.
  static const T empty;
  const T* held = std::get_if<T>(&value);
  return held ? *held : empty;
}

const Json kNull;

}  // namespace

Json::Json() = default;
Json::Json(float value) : _value(ShortestDouble(value)) {}
Json::Json(double value) : _value(value) {}
Json::Json(const char* text) : _value(std::string(text)) {}
// The type is named because a `string_view` does not convert to a string by itself.
Json::Json(std::string_view text) : _value(std::in_place_type<std::string>, text) {}
Json::Json(std::string text) : _value(std::move(text)) {}
Json::Json(Array items) : _value(std::move(items)) {}
Json::Json(Object members) : _value(std::move(members)) {}
Json::Json(const Json&) = default;
Json::Json(Json&&) noexcept = default;
Json::~Json() = default;

// Both take the new value out first, since it may be a part of this one.
Json& Json::operator=(const Json& other) { return *this = Json(other); }
Json& Json::operator=(Json&& other) noexcept {
  // If a value is given its own first item, assigning directly could destroy the array that still
  // holds that item.
  auto value = std::move(other._value);
  _value = std::move(value);
  return *this;
}

bool Json::AsBool(bool fallback) const { return IsBool() ? std::get<bool>(_value) : fallback; }

int Json::AsInt(int fallback) const { return RoundToInt(AsDouble(fallback)); }

int64_t Json::AsInt64(int64_t fallback) const {
  // Read directly, since a double cannot hold every integer above 2^53: 9007199254740993 would
  // lose its last digit.
  if (IsInteger()) return std::get<int64_t>(_value);
  return IsNumber() ? RoundToInt<int64_t>(std::get<double>(_value)) : fallback;
}

double Json::AsDouble(double fallback) const {
  // Integers count as numbers too, so they are sorted out before `std::get<double>`, which would
  // throw for them.
  if (IsInteger()) return static_cast<double>(std::get<int64_t>(_value));
  return IsNumber() ? std::get<double>(_value) : fallback;
}

const std::string& Json::AsString() const { return HeldOrEmpty<std::string>(_value); }
const Json::Array& Json::Items() const { return HeldOrEmpty<Array>(_value); }
const Json::Object& Json::Members() const { return HeldOrEmpty<Object>(_value); }

// From the back: of two members with one key, the later counts.
const Json* Json::Find(std::string_view key) const {
  const Object& members = Members();
  auto found = std::ranges::find(members.rbegin(), members.rend(), key, &JsonMember::key);
  return found == members.rend() ? nullptr : &found->value;
}

// Without `std::as_const` this would call itself forever. Casting the const away is allowed
// because this object is not const.
Json* Json::Find(std::string_view key) { return const_cast<Json*>(std::as_const(*this).Find(key)); }

const Json& Json::operator[](std::string_view key) const {
  const Json* member = Find(key);
  return member ? *member : kNull;
}

const Json& Json::operator[](size_t index) const {
  return index < Items().size() ? Items()[index] : kNull;
}

Json::Object& Json::MakeObject() {
  // Any other kind is replaced by an empty object, and its old content is lost.
  return IsObject() ? std::get<Object>(_value) : _value.emplace<Object>();
}

Json::Array& Json::MakeArray() {
  return IsArray() ? std::get<Array>(_value) : _value.emplace<Array>();
}

Json& Json::Member(std::string_view key) {
  // Of members with the same key this gives the last, the one that readers see. A new member
  // starts out as null.
  if (Json* member = Find(key)) return *member;
  return MakeObject().emplace_back(std::string(key)).value;
}

Json& Json::Set(std::string_view key, Json value) {
  Member(key) = std::move(value);
  return *this;
}

// The item is taken by value, so a copy of this very value is complete before `MakeArray` can
// discard anything.
Json& Json::Add(Json item) {
  MakeArray().push_back(std::move(item));
  return *this;
}

bool Json::Remove(std::string_view key) {
  // The kind is checked first, as `MakeObject` would wipe out any other value. All members with
  // the key go; otherwise an earlier one would come to light.
  return IsObject() && std::erase_if(MakeObject(), [&](auto& m) { return m.key == key; }) > 0;
}

bool Json::operator==(const Json& other) const {
  // Two integers are compared exactly, and a mixed pair as doubles, so 1 equals 1.0.
  if (IsInteger() && other.IsInteger()) return AsInt64() == other.AsInt64();
  if (IsNumber() && other.IsNumber()) return AsDouble() == other.AsDouble();
  if (GetKind() != other.GetKind() || Members().size() != other.Members().size()) return false;
  auto sameInOther = [&](const JsonMember& member) {
    const Json* twin = other.Find(member.key);
    return twin && *twin == member.value;
  };
  // Both sides have the same kind here, and the readers for other kinds give equal defaults, so
  // only the held content decides. The order of members does not matter: {"a": 1, "b": 2} equals
  // {"b": 2, "a": 1}.
  return AsBool() == other.AsBool() && AsString() == other.AsString() && Items() == other.Items() &&
         std::ranges::all_of(Members(), sameInOther);
}

}  // namespace engine
