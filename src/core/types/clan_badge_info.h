#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>

#include "core/types/unique_id.h"
#include "engine/fields/fields.h"

// A clan's badge: three layers, each the id of a badge definition and a colour as six hex digits.
struct ClanBadgeInfo {
  // Eight hues, each in five steps from bright to dark.
  static constexpr std::array<std::string_view, 40> colors = {
      "ffffff", "cccccc", "999999", "666666", "333333", "ff0000", "cc0000", "990000",
      "660000", "330000", "fa9b28", "c87c20", "965d18", "643e10", "321f08", "f0c84b",
      "c0a03c", "90782d", "60501e", "30280f", "23af5f", "1c8c4c", "156939", "0e4626",
      "072313", "2d9bdc", "247cb0", "1b5d84", "123e58", "091f2c", "4646f0", "3838c0",
      "2a2a90", "1c1c60", "0e0e30", "9b50e1", "7c40b4", "5d3087", "3e205a", "1f102d"};

  // The badge of a clan that has none, picked by its id from the ids of the catalogue's lists. The
  // first overlay and symbol are never picked; a layer with nothing to pick from stays empty.
  static ClanBadgeInfo GetFromClanId(UniqueId clanId, std::span<const UniqueId> shapes,
                                     std::span<const UniqueId> overlays,
                                     std::span<const UniqueId> symbols);

  bool operator==(const ClanBadgeInfo&) const = default;

  UniqueId Shape, Overlay, Symbol;
  std::string ShapeColor, OverlayColor, SymbolColor;
  FIELDS(Shape, ShapeColor, Overlay, OverlayColor, Symbol, SymbolColor)
};
