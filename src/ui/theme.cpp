/*
 * Turns the theme's names and styles into colours, asset paths and settings on labels, buttons and
 * images. Text sizes come from one table, which the stock controls share, so a change there
 * reaches both. Sprites for buttons and surfaces are found by the lower-cased names of the enum
 * values. The Apply functions overwrite what the component had, so a tint or size of one's own has
 * to be set after them.
 */
#include "ui/theme.h"

#include <charconv>

#include "engine/base/enum_names.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/stock_controls.h"
#include "engine/canvas/events/deliberate.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/graphics/material.h"

namespace ui::Theme {
namespace {

struct Lettering {
  int size;
  FontStyle style;
  Color color;
};

Lettering LetteringOf(TextStyle style) {
  switch (style) {
    case TextStyle::Giant:
      return {76, FontStyle::Bold, kText};
    case TextStyle::Hero:
      return {56, FontStyle::Bold, kText};
    case TextStyle::Headline:
      return {36, FontStyle::Bold, kText};
    case TextStyle::Tag:
      return {16, FontStyle::Bold, kText};
    case TextStyle::Display:
      return {44, FontStyle::Bold, kText};
    case TextStyle::Title:
      return {28, FontStyle::Bold, kText};
    case TextStyle::Heading:
      return {22, FontStyle::Bold, kText};
    case TextStyle::Number:
      return {22, FontStyle::Bold, kGold};
    case TextStyle::Label:
      return {20, FontStyle::Bold, kText};
    case TextStyle::Caption:
      return {16, FontStyle::Normal, kFaint};
    case TextStyle::Body:
      // Body leaves the switch for the return below, which also serves a value that has no case.
      break;
  }
  return {20, FontStyle::Normal, kText};
}

}  // namespace

std::optional<Color> ColorNamed(std::string_view name) {
  // clang-format off
  static constexpr std::pair<std::string_view, Color> kPalette[] = {
      {"text", kText}, {"faint", kFaint}, {"ink", kInk}, {"steel", kSteel},
      {"gold", kGold}, {"green", kGreen}, {"red", kRed}, {"blue", kBlue},
      {"purple", kPurple}, {"orange", kOrange},
      {"white", Color::White()}, {"black", Color::Rgb(0x000000)}, {"clear", Color::Clear()},
      {"cream", Color::Rgb(0xFFF6C4)}, {"amber", Color::Rgb(0xF5A81C)},
      {"sky", Color::Rgb(0x8FC8F5)}, {"lime", Color::Rgb(0x9BE564)},
      {"coral", Color::Rgb(0xFF7A6B)}, {"rose", Color::Rgb(0xFFC9C2)},
      {"silver", Color::Rgb(0xC9D4DF)}, {"bronze", Color::Rgb(0xD98F57)},
      {"ally", Color::Rgb(0x2F94DC)}, {"enemy", Color::Rgb(0xDC4438)},
      {"common", Color::Rgb(0x8FA6BC)}, {"uncommon", Color::Rgb(0x62C94A)},
      {"rare", Color::Rgb(0x38A5FF)}, {"epic", Color::Rgb(0xB865FF)},
      {"legendary", Color::Rgb(0xFFB02E)}, {"mythic", Color::Rgb(0xFF5548)}};
  // clang-format on
  const size_t slash = name.find('/');
  // Without a slash the opacity stays at 100, which leaves the colour's alpha as it is.
  int percent = 100;
  if (slash != name.npos) {
    const char* end = name.data() + name.size();
    const auto read = std::from_chars(name.data() + slash + 1, end, percent);
    // The number has to reach the end of the name and lie within 0 to 100: "ink/80" passes, while
    // "ink/", "ink/8x" and "ink/101" give no colour.
    if (read.ec != std::errc() || read.ptr != end || percent < 0 || percent > 100)
      return std::nullopt;
  }
  for (const auto& [known, color] : kPalette) {
    // Without a slash, substr takes the whole name. The percentage scales the alpha of the
    // palette's entry and does not replace it, so "ink/80" has 80/100 of the alpha of "ink".
    if (name.substr(0, slash) == known) return color.WithAlpha(color.a * percent / 100);
  }
  // What is not in the palette is parsed whole, with its slash if it has one.
  return Color::Parse(name);
}

Asset<Sprite> Icon(std::string_view name) { return fmt::format("ui/icons/{}", name); }

Asset<Sprite> Icon(Currency currency) {
  switch (currency) {
    case Currency::Soft:
      return Icon("coin");
    case Currency::Hard:
      return Icon("gem");
    case Currency::TechPoints:
      return Icon("tech");
    case Currency::GlobalTechPoints:
      return Icon("global_tech");
    case Currency::TankShred:
    case Currency::HardTankShred:
      return Icon("shred");
    case Currency::PointCurrency:
      return Icon("point");
    case Currency::Token:
      return Icon("token");
    case Currency::Iap:
    case Currency::FreeIap:
      return Icon("cart");
    // Unknown leaves the switch and gets an empty asset, so a caller has to be ready for a
    // currency without a picture.
    case Currency::Unknown:
      break;
  }
  return {};
}

Asset<Material> Grey() { return "ui/grey"; }

void Apply(Text& text, TextStyle style) {
  const Lettering type = LetteringOf(style);
  text.SetFontSize(type.size);
  // Text that does not fit may shrink to three fifths of its size, in whole numbers, but not below
  // kSmallestText. Title goes from 28 down to 16; Body would reach 12 and stops at 14. The
  // smallest size in the table is 16, so the lower bound stays below the upper one.
  text.SetBestFitRange(std::max(type.size * 3 / 5, kSmallestText), type.size);
  text.SetStyle(type.style);
  text.SetColor(type.color);
}

void Apply(Button& button, ButtonStyle style) {
  Image& face = button.Object().GetOrAddComponent<Image>();
  const bool flat = style == ButtonStyle::Flat;
  face.SetEnabled(true);
  // The picture is named after the enum value: Primary loads "ui/buttons/primary". Renaming a
  // value means renaming its picture too.
  face.SetSprite(flat ? Asset<Sprite>() : "ui/buttons/" + ToLower(EnumName(style)));
  face.SetColor(flat ? Color::Clear() : Color::White());
  // What spends, claims, joins or confirms is one of the others.
  if (!flat && style != ButtonStyle::Secondary) button.Object().GetOrAddComponent<Deliberate>();
  // The caption is looked up by the object name "Label"; a button without one, or with one that
  // has no text, keeps its other styling.
  if (const SceneObject* label = button.Object().Find("Label")) {
    if (auto* text = label->GetComponent<Text>())
      text->SetColor(style == ButtonStyle::Gold ? kInk : kText);
  }
}

void Apply(Image& image, Surface surface) {
  image.SetSprite(surface == Surface::Plain ? Asset<Sprite>()
                                            : "ui/surfaces/" + ToLower(EnumName(surface)));
  // White shows the sprite in its own colours and clears an earlier tint, so a caller tints Plain
  // or Round after this call.
  image.SetColor(Color::White());
  image.SetPreserveAspect(false);
}

Stock::Look Controls() {
  Stock::Look look;
  look.accent = Color::Rgb(0xE9A426);
  look.well = kInk;
  look.raised = kSteel;
  look.text = kText;
  look.faintText = kFaint;
  look.fontSize = LetteringOf(TextStyle::Body).size;
  return look;
}

}  // namespace ui::Theme
