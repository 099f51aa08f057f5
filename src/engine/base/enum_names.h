// The names of an `enum class`, taken from the compiler: nothing has to be listed twice.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

// Which values are searched for names. Specialise it beside an enumeration that reaches further:
//   template <> inline constexpr engine::EnumRange engine::kEnumRange<Code>{440, 460};
struct EnumRange {
  int first, last;
};
template <class E>
inline constexpr EnumRange kEnumRange{-1, 126};

class EnumTable {
 public:
  struct Entry {
    int value;
    std::string_view name;  // Without a trailing underscore, so that a keyword can be a name.
  };

  // `signature` spells out the values from `first` upwards.
  EnumTable(std::string_view signature, int first);

  std::span<const Entry> Entries() const { return _entries; }
  // The number as text for a value that has no name.
  std::string Name(int value) const;
  std::optional<int> Value(std::string_view name, bool ignoreCase = false) const;

 private:
  std::vector<Entry> _entries;
};

namespace detail {
template <auto... Values>
const char* SignatureOf() {
  return __PRETTY_FUNCTION__;
}
template <class E, int... Offsets>
EnumTable MakeEnumTable(std::integer_sequence<int, Offsets...>) {
  constexpr int first = kEnumRange<E>.first;
  return {SignatureOf<static_cast<E>(first + Offsets)...>(), first};
}
}  // namespace detail

template <class E>
requires std::is_enum_v<E>
const EnumTable& EnumTableOf() {
  static const EnumTable table = detail::MakeEnumTable<E>(
      std::make_integer_sequence<int, kEnumRange<E>.last - kEnumRange<E>.first + 1>());
  return table;
}

template <class E>
std::string EnumName(E value) {
  return EnumTableOf<E>().Name(static_cast<int>(value));
}

template <class E>
std::optional<E> ParseEnum(std::string_view name, bool ignoreCase = false) {
  std::optional<int> value = EnumTableOf<E>().Value(name, ignoreCase);
  return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}

// All named values, ascending.
template <class E>
std::vector<E> EnumValues() {
  std::vector<E> values;
  for (const auto& entry : EnumTableOf<E>().Entries())
    values.push_back(static_cast<E>(entry.value));
  return values;
}

}  // namespace engine
