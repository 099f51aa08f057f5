/*
 * Turns a badge's description, made of part ids and colour texts, into a picture in one of two
 * ways. ShowIn draws a small sprite once for each distinct description and shares it between
 * images. A ClanBadge instead passes each part and colour to the UI::Badge on its own object, and
 * keeps the description in _info beside it. Both ways use the same part lookup, rim and shading,
 * so that they look alike.
 */
#include "social/clans/badges/clan_badge.h"

#include "app/catalogue.h"
#include "data/clans/clan_badge_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "ui/widgets/pictures/badge.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanBadge);

namespace {

// All the characters must be digits. "1G" stops after the 1 and gives nothing, and "-1", which
// from_chars can read, is refused as negative.
std::optional<int> HexByte(std::string_view digits) {
  int value = 0;
  const auto [end, error] =
      std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
  if (error != std::errc() || end != digits.data() + digits.size() || value < 0) return {};
  return value;
}

// An unknown id falls back to the first part. An empty catalogue gives an empty asset, as it has
// no first part to read.
Asset<Sprite> SpriteIn(const auto& parts, UniqueId id) {
  const Def<ClanBadgeData> part = parts.Get(id);
  if (part) return part->Sprite();
  return parts.Count() > 0 ? parts[0]->Sprite() : Asset<Sprite>();
}

constexpr float kRim = 0.1f, kShading = 0.22f;
constexpr int kSmallSize = 96;

// A light tone of the badge's own colour, which stands out from the dark windows.
Color RimOf(Color shape) { return Lerp(shape, Color::White(), 0.6f); }

UI::BadgeLook LookOf(const ClanBadgeInfo& badge) {
  const Color shape = ClanBadge::ColorFromString(badge.ShapeColor);
  return {.shape = SpriteIn(App::ClanBadgeShapes(), badge.Shape),
          .overlay = SpriteIn(App::ClanBadgeOverlays(), badge.Overlay),
          .symbol = SpriteIn(App::ClanBadgeSymbols(), badge.Symbol),
          .shapeColor = shape,
          .overlayColor = ClanBadge::ColorFromString(badge.OverlayColor),
          .symbolColor = ClanBadge::ColorFromString(badge.SymbolColor),
          .outlineColor = RimOf(shape),
          .outlineWidth = kRim,
          .shading = kShading};
}

// The badges drawn so far, by their descriptions.
struct SmallBadges {
  std::map<std::string, Asset<Sprite>> pictures;
};

}  // namespace

// "FF8000" gives 1, 128 / 255 = 0.502 and 0. One bad pair makes the whole colour white, not just
// its channel.
Color ClanBadge::ColorFromString(std::string_view rrggbb) {
  if (rrggbb.size() != 6) return Color::White();
  const auto r = HexByte(rrggbb.substr(0, 2)), g = HexByte(rrggbb.substr(2, 2)),
             b = HexByte(rrggbb.substr(4, 2));
  if (!r || !g || !b) return Color::White();
  const auto share = [](int channel) { return static_cast<float>(channel) / 255; };
  return {share(*r), share(*g), share(*b), 1};
}

std::string ClanBadge::ColorToString(Color color) {
  // A channel that was read from two digits must give the same two digits again.
  const auto byte = [](float channel) {
    // The cast cuts off the fraction. A channel read as 128 / 255 may come back as slightly less
    // than 128 and would turn into 127, so a little more than the rounding error is added. The
    // clamp keeps each channel at two digits: 1.2 gives 306 and ends as FF.
    return std::clamp(static_cast<int>(static_cast<double>(channel) * 255 + 1e-4), 0, 255);
  };
  return fmt::format("{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b));
}

void ClanBadge::ShowIn(Image& image, const std::optional<ClanBadgeInfo>& badge) {
  // Removes an earlier tint, since the picture brings its own colours.
  image.SetColor(Color::White());
  if (!badge) return image.SetSprite(SpriteIn(App::ClanBadgeShapes(), UniqueId()));
  SmallBadges& known = Service<SmallBadges>();
  // The whole description is the key, so a change of any part or colour makes a new picture, while
  // clans with equal badges share one. Nothing here removes old entries.
  Asset<Sprite>& picture = known.pictures[WriteJson(*badge).ToString()];
  if (!picture) picture = LookOf(*badge).ToSprite(kSmallSize);
  image.SetSprite(picture);
}

void ClanBadge::Wire(Wiring& w) { w.Needs<UI::Badge>(); }

void ClanBadge::OnStart() { Start(Redraw()); }

// Sets the rim and the shading at each access, so a component that has just been added has them
// before its first part arrives.
UI::Badge& ClanBadge::Graphic() {
  UI::Badge& graphic = Object().GetOrAddComponent<UI::Badge>();
  graphic.SetOutlineWidth(kRim);
  graphic.SetShading(kShading);
  return graphic;
}

Routine ClanBadge::Redraw() {
  co_await NextFrame{};
  Graphic().ForceUpdate();
}

void ClanBadge::Setup(const ClanBadgeInfo& info) {
  Setup(info.Shape, info.ShapeColor, info.Overlay, info.OverlayColor, info.Symbol,
        info.SymbolColor);
}

// The colour texts are stored as they came, not rebuilt from the parsed colours. "ff8000" stays in
// small letters, and a text that can't be read is drawn white but kept in the description. They
// are moved only after the last parse.
void ClanBadge::Setup(UniqueId shape, std::string shapeColor, UniqueId overlay,
                      std::string overlayColor, UniqueId symbol, std::string symbolColor) {
  SetShape(shape);
  SetOverlay(overlay);
  SetSymbol(symbol);
  Graphic().SetShapeColor(ColorFromString(shapeColor));
  // The rim lies 60% of the way from the shape's colour to white, so pure red gets (1, 0.6, 0.6).
  Graphic().SetOutlineColor(RimOf(ColorFromString(shapeColor)));
  Graphic().SetOverlayColor(ColorFromString(overlayColor));
  Graphic().SetSymbolColor(ColorFromString(symbolColor));
  _info.ShapeColor = std::move(shapeColor);
  _info.OverlayColor = std::move(overlayColor);
  _info.SymbolColor = std::move(symbolColor);
}

void ClanBadge::SetShape(UniqueId id) {
  _info.Shape = id;
  Graphic().SetShapeSprite(SpriteIn(App::ClanBadgeShapes(), id));
}

void ClanBadge::SetOverlay(UniqueId id) {
  _info.Overlay = id;
  Graphic().SetOverlaySprite(SpriteIn(App::ClanBadgeOverlays(), id));
}

void ClanBadge::SetSymbol(UniqueId id) {
  _info.Symbol = id;
  Graphic().SetSymbolSprite(SpriteIn(App::ClanBadgeSymbols(), id));
}

void ClanBadge::SetShapeColor(Color color) {
  _info.ShapeColor = ColorToString(color);
  Graphic().SetShapeColor(color);
  // The rim derives from the shape's colour and has to change with it.
  Graphic().SetOutlineColor(RimOf(color));
}

void ClanBadge::SetOverlayColor(Color color) {
  _info.OverlayColor = ColorToString(color);
  Graphic().SetOverlayColor(color);
}

void ClanBadge::SetSymbolColor(Color color) {
  _info.SymbolColor = ColorToString(color);
  Graphic().SetSymbolColor(color);
}
