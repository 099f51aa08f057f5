#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/raw_image.h"
#include "engine/graphics/texture.h"
#include "support/ui/inspection/checks.h"
#include "ui/build/dressing.h"

namespace ui {

void CheckPictures(ScreenContents& screen) {
  for (const ShownObject& shown : screen.objects) {
    if (!shown.graphic || !shown.IsSeen() || shown.graphic->Alpha() <= 0) continue;
    const auto checkShipped = [&](const auto& asset) {
      if (asset && !asset.Get())
        screen.Report(shown, Flaw::StandIn, fmt::format("there is no picture {}", asset.Path()));
    };
    if (const auto* raw = dynamic_cast<RawImage*>(shown.graphic)) checkShipped(raw->GetTexture());
    if (const auto* image = dynamic_cast<Image*>(shown.graphic)) {
      checkShipped(image->GetSprite());
      if (IsStandIn(image->GetSprite()))
        screen.Report(shown, Flaw::StandIn, "neither the layout nor code has chosen its picture");
    }
  }
}

}  // namespace ui
