/*
 * Draws a clan badge as one tinted shape, with fallbacks for missing data.
 */
#include "social/profiles/clan_shape.h"

#include "app/catalogue.h"
#include "data/clans/clan_badge_data.h"
#include "ui/kit/labels.h"

void ShowClanShape(Image& image, const std::optional<ClanBadgeInfo>& badge) {
  const auto& shapes = App::ClanBadgeShapes();
  Def<ClanBadgeData> shape = badge ? shapes.Get(badge->Shape) : nullptr;
  // A missing badge or unknown shape falls back to the first shape, if there is one.
  if (!shape && shapes.Count() > 0) shape = shapes[0];
  ui::ShowOrHide(image, shape ? shape->Sprite() : Asset<Sprite>());
  // ShapeColor is stored without "#"; unreadable text gives white.
  image.SetColor(badge ? Color::Parse("#" + badge->ShapeColor).value_or(Color::White())
                       : Color::White());
}
