#pragma once

#include "core/fwd.h"
#include "engine/math/color.h"

namespace engine {
class GradientEffect;
}

namespace Utils {

// Gilds a VIP's name, and gives any other the plain colour. A label without an outline gets one,
// which at first shows for a VIP only. Nothing happens without the effect.
void ShowVipName(bool isVip, const Ref<GradientEffect>& userName, Color color);

}  // namespace Utils
