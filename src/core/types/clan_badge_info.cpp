/*
 * Derives a badge from the clan id alone, so the same id and lists give the same badge. Each layer
 * takes two 16-bit words of the id, an even one for the shape and the next for its colour.
 */
#include "core/types/clan_badge_info.h"

ClanBadgeInfo ClanBadgeInfo::GetFromClanId(UniqueId clanId, std::span<const UniqueId> shapes,
                                           std::span<const UniqueId> overlays,
                                           std::span<const UniqueId> symbols) {
  const UniqueId::Bytes& bytes = clanId.ToByteArray();
  const auto word = [&](int index) -> size_t {
    return bytes[2 * index] << 8 | bytes[2 * index + 1];
  };
  const auto layer = [&](int index, std::span<const UniqueId> ids, size_t first) {
    // With 5 ids, `first` 1 and a word of 258, 258 % 4 is 2 and picks index 3. The size test also
    // keeps the divisor above zero.
    return ids.size() > first ? ids[first + word(index) % (ids.size() - first)] : UniqueId::Empty;
  };
  const auto color = [&](int index) { return std::string(colors[word(index) % colors.size()]); };
  return {.Shape = layer(0, shapes, 0),
          .Overlay = layer(2, overlays, 1),
          .Symbol = layer(4, symbols, 1),
          .ShapeColor = color(1),
          .OverlayColor = color(3),
          .SymbolColor = color(5)};
}
