/*
 * Turns colours into text and JSON and back; JSON text goes through `Parse`, arrays and objects of
 * numbers through the reader for plain numbers.
 */
#include "engine/math/color.h"

#include <charconv>

#include "engine/fields/mapping.h"

namespace engine {

std::optional<Color> Color::Parse(std::string_view text) {
  if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return std::nullopt;
  uint32_t bits = 0;
  // The digits must reach the end of the text: a stop before it, as in "#12G456", refuses the
  // colour.
  if (std::from_chars(text.begin() + 1, text.end(), bits, 16).ptr != text.end())
    return std::nullopt;
  // With nine characters the low byte is the alpha: "#FF000080" gives red with alpha 128 / 255.
  return text.size() == 7 ? Rgb(bits) : Rgb(bits >> 8, (bits & 255) / 255.f);
}

std::string Color::ToHex() const {
  auto byte = [](float channel) { return TruncateToInt(Clamp01(channel) * 255); };
  return fmt::format("{:02X}{:02X}{:02X}{:02X}", byte(r), byte(g), byte(b), byte(a));
}

void Color::ReadJson(const Json& json, Reading& reading) {
  if (!json.IsString()) return ReadNumbers({&r, &g, &b, &a}, "rgba", json, reading);
  const std::optional<Color> color = Parse(json.AsString());
  if (!color) return reading.Mismatch("a colour like #RRGGBB", json);
  *this = *color;
}

Json Color::ToJson() const { return Json::Array{r, g, b, a}; }

}  // namespace engine
