// Makes the description of each C++ type. Include type.h, not this.
#pragma once

#include "engine/fields/type.h"

namespace engine {
namespace detail {

// Gathers what a `FIELDS` line tells.
class FieldCollector {
 public:
  explicit FieldCollector(const void* record) : _record(record) {}

  // The names come as one text, such as "hard, soft", in the same order as the members. FIELDS_AND
  // calls this once more for each base, and the base's members come first.
  template <class... Members>
  void operator()(std::string_view names, Members&... members) {
    Add(names, {Member{&members, &TypeOf<Members>}...});
  }

  std::vector<Field> fields;

 private:
  struct Member {
    const void* address;
    // A function instead of a reference, so that naming a member's type does not yet build its
    // description.
    const Type& (*type)();
  };
  void Add(std::string_view names, std::initializer_list<Member> members);

  const void* _record;
};

// Drops const so that one helper serves readers and writers. A caller that was handed a const
// pointer must only read through the result.
template <class T>
T& As(const void* value) {
  return *static_cast<T*>(const_cast<void*>(value));
}

template <class T, template <class> class Wrapper>
constexpr bool kIs = false;
template <class T, template <class> class Wrapper>
constexpr bool kIs<Wrapper<T>, Wrapper> = true;

template <class T>
constexpr void DescribeEnum(Type& type) {
  type.kind = Type::Kind::Enum;
  type.names = &EnumTableOf<T>;
  type.getEnum = [](const void* value) { return static_cast<int>(As<T>(value)); };
  type.setEnum = [](void* value, int number) { As<T>(value) = static_cast<T>(number); };
}

template <class T>
constexpr void DescribeReference(Type& type) {
  using enum Type::Role;
  type.kind = Type::Kind::Reference;
  // Any reference that is not a Link, Template or Optional counts as a Part, so a new wrapper
  // needs its own test here to be told apart.
  type.role = kIs<T, engine::Link>       ? Link
              : kIs<T, engine::Template> ? Template
              : kIs<T, engine::Optional> ? Optional
                                         : Part;
  type.target = &TypeName<typename T::Target>;
}

template <class T>
constexpr void DescribeRecord(Type& type) {
  type.kind = Type::Kind::Record;
  type.fields = [](void* record) -> std::span<const Field> {
    // The table is built once, from the first record asked for, and then serves every T. Fields
    // must therefore name the same members whatever the record holds.
    static const std::vector<Field> fields = [&] {
      FieldCollector collector(record);
      As<T>(record).Fields(collector);
      return std::move(collector.fields);
    }();
    return fields;
  };
}

template <class T>
constexpr void DescribeOptional(Type& type) {
  using Element = std::remove_cvref_t<decltype(*std::declval<T>())>;
  type.kind = Type::Kind::Optional;
  type.element = &TypeOf<Element>;
  type.size = [](const void* holder) -> size_t { return As<T>(holder) ? 1 : 0; };
  // Valid only while size gives 1. The const_cast is for holders of a const element, such as a
  // shared_ptr to const.
  type.at = [](void* holder, size_t) -> void* { return const_cast<Element*>(&*As<T>(holder)); };
  type.resize = [](void* holder, size_t size) {
    T& held = As<T>(holder);
    if (size == 0) {
      held.reset();
    } else if constexpr (kIs<T, std::optional>) {
      // A value already present is kept, so JSON read afterwards is laid over it.
      if (!held) held.emplace();
    } else {  // Others may share the old record, so the new values go into a copy.
      held = held ? std::make_shared<Element>(*held) : std::make_shared<Element>();
    }
  };
}

template <class T>
constexpr void DescribeList(Type& type) {
  type.kind = Type::Kind::List;
  type.element = &TypeOf<typename T::value_type>;
  type.size = [](const void* list) -> size_t { return As<T>(list).size(); };
  type.at = [](void* list, size_t index) -> void* { return &As<T>(list)[index]; };
  type.resize = [](void* list, size_t size) {
    // A list of fixed length, such as std::array, has no resize and ignores the call. Callers must
    // ask for size afterwards instead of trusting their request.
    if constexpr (requires { As<T>(list).resize(size); }) As<T>(list).resize(size);
  };
}

// Keys are converted like values; numbers stand in them as text.
bool ReadKey(const Type& type, void* key, const std::string& text, bool isNumber, Reading& reading);
Json WriteKey(const Type& type, const void* key);

template <class T>
constexpr void DescribeMap(Type& type) {
  using Key = T::key_type;
  type.kind = Type::Kind::Map;
  type.element = &TypeOf<typename T::mapped_type>;
  type.size = [](const void* map) -> size_t { return As<T>(map).size(); };
  type.at = [](void* map, size_t index) -> void* {
    // Steps from the beginning, so the cost grows with the index for maps without random access.
    // The index means the same entry only while the map is unchanged.
    return &std::next(As<T>(map).begin(), index)->second;
  };
  type.keyAt = [](const void* map, size_t index) {
    return WriteKey(TypeOf<Key>(), &std::next(As<T>(map).begin(), index)->first);
  };
  // Unlike a list, a map is left empty whatever the size; the number only reserves room, and
  // entries come in through insert.
  type.resize = [](void* map, size_t size) {
    As<T>(map).clear();
    if constexpr (requires { As<T>(map).reserve(size); }) As<T>(map).reserve(size);
  };
  // Gives the place for the entry's value, or null if the key could not be read, in which case the
  // problem is already reported. Texts that convert to the same key share one entry.
  type.insert = [](void* map, const std::string& text, Reading& reading) -> void* {
    Key key{};
    return ReadKey(TypeOf<Key>(), &key, text, std::is_arithmetic_v<Key>, reading) ? &As<T>(map)[key]
                                                                                  : nullptr;
  };
}

template <class T>
constexpr Type Describe() {
  Type type{.id = &typeid(T)};
  // Types that fail this test keep assign and reset null, so callers must check before using them,
  // as Reading::Read does.
  if constexpr (std::is_copy_assignable_v<T> && std::is_default_constructible_v<T> &&
                !std::is_base_of_v<Tracked, T>) {
    type.assign = [](void* to, const void* from) { As<T>(to) = As<T>(from); };
    type.reset = [](void* value) { As<T>(value) = T(); };
  }
  // The order of the tests decides. A codec wins over everything, which keeps std::vector<bool>
  // away from DescribeList. Maps must be tested before lists, because a map with number keys also
  // accepts list[0].
  if constexpr (requires { sizeof(Codec<T>); }) {
    type.kind = Type::Kind::Value;
    type.read = [](void* value, const Json& json, Reading& reading) {
      Codec<T>::Read(As<T>(value), json, reading);
    };
    type.write = [](const void* value) -> Json { return Codec<T>::Write(As<T>(value)); };
  } else if constexpr (std::is_enum_v<T>) {
    DescribeEnum<T>(type);
  } else if constexpr (std::is_base_of_v<AnyRef, T>) {
    DescribeReference<T>(type);
  } else if constexpr (requires(T & record, FieldCollector & collector) {
                         record.Fields(collector);
                       }) {
    DescribeRecord<T>(type);
  } else if constexpr (kIs<T, std::optional> || kIs<T, std::shared_ptr>) {
    DescribeOptional<T>(type);
  } else if constexpr (requires { typename T::mapped_type; }) {
    DescribeMap<T>(type);
  } else {
    static_assert(
        requires(T & list) { list[0]; }, "This type needs FIELDS, or ReadJson and ToJson");
    DescribeList<T>(type);
  }
  return type;
}

}  // namespace detail

// There is one description for each T, made on the first call and never moved, so references and
// pointers to it stay good.
template <class T>
const Type& TypeOf() {
  static const Type type = detail::Describe<T>();
  return type;
}

}  // namespace engine
