/*
 * Finds a rarity's palette colour by its lower-case enum name, such as "epic", or else steel.
 */
#include "ui/kit/rarity.h"

#include "engine/base/enum_names.h"
#include "engine/base/strings.h"
#include "ui/theme.h"

namespace ui {

Color ColorOf(Rarity rarity) {
  return Theme::ColorNamed(ToLower(EnumName(rarity))).value_or(Theme::kSteel);
}

}  // namespace ui
