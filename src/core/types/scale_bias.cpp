/*
 * Formats a stat change, scale first; a bias of -0.5 shows as "+-0.5".
 */
#include "core/types/scale_bias.h"

std::string ScaleBias::ToString() const {
  return fmt::format("ScaleBias [*{} +{}]", _scale, _bias);
}
