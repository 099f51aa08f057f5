// How the game looks: one palette, one type scale, and the pictures in assets/ui/.
#pragma once

#include "core/types/currency.h"
#include "engine/math/color.h"
#include "engine/storage/asset.h"
#include "ui/fwd.h"

namespace engine::Stock {
struct Look;
}

namespace ui::Theme {

// Layout files name these without the k: "gold".
inline constexpr Color kText = Color::Rgb(0xF1F4F7), kFaint = Color::Rgb(0x93A3B3);
inline constexpr Color kInk = Color::Rgb(0x0D1319), kSteel = Color::Rgb(0x3A4A5A);
inline constexpr Color kGold = Color::Rgb(0xFFC53D), kGreen = Color::Rgb(0x7DCB4B);
inline constexpr Color kRed = Color::Rgb(0xF0594B), kBlue = Color::Rgb(0x4DB2F5);
inline constexpr Color kPurple = Color::Rgb(0xB583F5), kOrange = Color::Rgb(0xFF9238);

// The room between parts, and around them.
inline constexpr float kGap = 12, kMargin = 24;
// What a page leaves free for the bar at the top.
inline constexpr float kTopBarHeight = 64;

// No label shrinks below this size.
inline constexpr int kSmallestText = 14;

enum class TextStyle {
  Giant,
  Hero,
  Display,
  Headline,
  Title,
  Heading,
  Body,
  Number,
  Label,
  Tag,
  Caption
};
// Green to go on, steel for the rest, gold to pay, red to destroy; a flat one has no face.
enum class ButtonStyle { Primary, Secondary, Gold, Danger, Flat };
// `Plain` and `Round` are white, to be tinted.
enum class Surface { Panel, Header, Card, Selected, Well, Pill, Page, Glow, Plain, Round };

// A name of the palette, alone or with an opacity in percent ("ink/80"), or "#RRGGBB[AA]".
std::optional<Color> ColorNamed(std::string_view name);

// The icon of this name in assets/ui/icons/.
Asset<Sprite> Icon(std::string_view name);
Asset<Sprite> Icon(Currency currency);
// Draws a graphic without its colours.
Asset<Material> Grey();

void Apply(Text& text, TextStyle style);
void Apply(Button& button, ButtonStyle style);
void Apply(Image& image, Surface surface);
// For the engine's stock controls.
Stock::Look Controls();

}  // namespace ui::Theme
