// What the program knows of a type at run time. Plain functions walk these descriptions, so a
// format needs no template of its own.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/base/type_name.h"
#include "engine/fields/fields.h"
#include "engine/json/json.h"
#include "engine/math/vectors.h"
#include "engine/world/ref.h"

namespace engine {

struct Type;
class Reading;
template <class T>
const Type& TypeOf();

struct Field {
  std::string_view name;
  ptrdiff_t offset;
  const Type& (*type)();

  void* In(void* record) const { return static_cast<char*>(record) + offset; }
};

struct Type {
  enum class Kind { Value, Enum, Record, List, Map, Optional, Reference };
  enum class Role { Part, Link, Template, Optional };

  Kind kind;
  const std::type_info* id;
  // Both are null for a type that cannot be assigned.
  void (*assign)(void* to, const void* from);
  void (*reset)(void* value);

  // Value
  void (*read)(void* value, const Json& json, Reading& reading);
  Json (*write)(const void* value);

  // Enum
  const EnumTable& (*names)();
  int (*getEnum)(const void* value);
  void (*setEnum)(void* value, int number);

  // Record. The table is built from the first instance that it is asked with.
  std::span<const Field> (*fields)(void* record);

  // List, Map and Optional (a list of at most one). `resize` leaves a fixed array as it is, and
  // only clears a map and makes room in it.
  const Type& (*element)();
  size_t (*size)(const void* container);
  void (*resize)(void* container, size_t size);
  void* (*at)(void* container, size_t index);
  // Map. `insert` answers with the value, or with null for a bad key.
  void* (*insert)(void* map, const std::string& key, Reading& reading);
  Json (*keyAt)(const void* map, size_t index);

  // Reference: the value is an `AnyRef` to a scene object, or to a component of the named class.
  Role role;
  const std::string& (*target)();

  template <class T>
  bool Is() const {
    return *id == typeid(T);
  }
};

// How a type is stored as one JSON value. A class of ours gets this by having the two methods
//   void ReadJson(const Json&, Reading&);   Json ToJson() const;
// and any other type by a specialisation with `Read` and `Write`. `Read` never sees null.
template <class T>
struct Codec;

template <class T>
requires requires(T value, const Json& json, Reading& reading) { value.ReadJson(json, reading); }
struct Codec<T> {
  static void Read(T& value, const Json& json, Reading& reading) { value.ReadJson(json, reading); }
  static Json Write(const T& value) { return value.ToJson(); }
};

template <class T, class... Choices>
concept OneOf = (std::same_as<T, Choices> || ...);

// A vector is [x, y, z] or an object of these; a rotation is its three Euler angles.
template <class T>
concept BuiltInValue =
    OneOf<T, bool, int8_t, uint8_t, int16_t, uint16_t, int32_t, uint32_t, int64_t, uint64_t, float,
          double, std::string, Json, std::vector<bool>, Vector2, Vector3, Vector4, Quaternion>;

template <BuiltInValue T>
struct Codec<T> {
  static void Read(T& value, const Json& json, Reading& reading);
  static Json Write(const T& value);
};

// Calls `visit` for the value and for everything inside it, outer before inner, with the name of
// the nearest field.
void WalkValues(const Type& type, void* value,
                const std::function<void(const Type&, void*, std::string_view name)>& visit,
                std::string_view name = {});

}  // namespace engine

#include "engine/fields/describe.h"  // The bodies of `TypeOf`.
