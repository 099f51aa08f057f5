/*
 * Prepares an assembled panel in one walk over its graphics, hidden ones included, so that parts
 * shown later are ready too.
 */
#include "match/hud/hud_panel.h"

#include "engine/canvas/controls/control.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/canvas/text/text.h"
#include "ui/theme.h"

void HudPanel::OnAssembled() {
  ui::Widget::OnAssembled();
  for (Graphic* graphic : Object().GetComponentsInChildren<Graphic>(Search::IncludeInactive)) {
    graphic->SetCatchesTouches(graphic->GetComponent<Control>() != nullptr);
    auto* label = dynamic_cast<Text*>(graphic);
    // A label that brings its own outline keeps that and its wrapping.
    if (!label || label->GetComponent<Outline>()) continue;
    label->SetWrap(false);
    Outline& edge = label->Object().AddComponent<Outline>();
    edge.SetEffectColor(ui::Theme::kInk.WithAlpha(0.75f));
    // Larger text gets a wider edge: size 26 still has 1.25, size 27 has 2.
    edge.SetEffectDistance(Vector2(1, -1) * (label->FontSize() > 26 ? 2.f : 1.25f));
  }
}
