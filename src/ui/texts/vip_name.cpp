/*
 * Recolours a name's gradient and switches its outline; the same colour at top and bottom makes
 * the gradient look plain.
 */
#include "ui/texts/vip_name.h"

#include "engine/canvas/graphics/mesh_effects.h"

namespace Utils {

void ShowVipName(bool isVip, const Ref<GradientEffect>& userName, Color color) {
  constexpr Color kVipTop = Color::Rgb(0xFAF6BF), kVipBottom = Color::Rgb(0xE7B252);
  if (!userName) return;
  userName->SetColors(isVip ? kVipTop : color, isVip ? kVipBottom : color);
  // Read before the next line adds an outline: one that was there is enabled for anybody, a new
  // one just for a VIP.
  const bool outlined = isVip || userName->GetComponent<Outline>();
  userName->Object().GetOrAddComponent<Outline>().SetEnabled(outlined);
}

}  // namespace Utils
