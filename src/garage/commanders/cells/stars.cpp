/*
 * Keeps a row of stars as long as the highest maximum so far, hiding the surplus and lighting the
 * first ones.
 */
#include "garage/commanders/cells/stars.h"

#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "ui/kit/animate.h"
#include "ui/theme.h"

REGISTER_COMPONENT(CommanderCustomStar);
REGISTER_COMPONENT(StarListItem);

void CommanderCustomStar::SetUp(bool lit) {
  _light->SetMaterial(lit ? Asset<Material>() : ui::Theme::Grey());
  _light->SetColor(Color::White().WithAlpha(lit ? 1 : 0.4f));
}

void StarListItem::SetupStarInfo(int current, int maximum) {
  // Clamped so that StampLastStar stays inside the row: 7 of 5 gives 5, hence index 4. The maximum
  // must not be negative.
  _lit = std::clamp(current, 0, maximum);
  while (std::ssize(_stars) < maximum)
    _stars.emplace_back(&Instantiate(_star, _star->Object().Parent()));
  for (int i = 0; i < std::ssize(_stars); ++i) {
    _stars[i]->SetActive(i < maximum);
    _stars[i]->SetUp(i < current);
  }
}

void StarListItem::StampLastStar() {
  if (_lit > 0) ui::Animate(_stars[_lit - 1]->Object(), "stamp");
}
