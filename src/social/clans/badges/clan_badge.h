#pragma once

#include "core/types/clan_badge_info.h"
#include "engine/math/color.h"
#include "ui/widget.h"

namespace UI {
class Badge;
}

// Draws a clan's badge out of its description.
class ClanBadge final : public ui::Widget {
 public:
  // Six hexadecimal digits, two for each channel. Any other text is white.
  static Color ColorFromString(std::string_view rrggbb);
  static std::string ColorToString(Color color);
  // For an image that is not a `ClanBadge`: a small picture of the whole badge. Without a badge it
  // shows the first shape in white.
  static void ShowIn(Image& image, const std::optional<ClanBadgeInfo>& badge);

  void Setup(const ClanBadgeInfo& info);
  void Setup(UniqueId shape, std::string shapeColor, UniqueId overlay, std::string overlayColor,
             UniqueId symbol, std::string symbolColor);

  // An id without a definition shows the first part of its kind.
  void SetShape(UniqueId id);
  void SetOverlay(UniqueId id);
  void SetSymbol(UniqueId id);
  void SetShapeColor(Color color);
  void SetOverlayColor(Color color);
  void SetSymbolColor(Color color);
  const ClanBadgeInfo& Info() const { return _info; }

 private:
  void Wire(Wiring& w) override;
  void OnStart() override;
  UI::Badge& Graphic();
  Routine Redraw();

  ClanBadgeInfo _info;
};
