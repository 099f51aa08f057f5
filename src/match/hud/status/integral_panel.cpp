/*
 * Sets the points counter from a tank, and shows or hides the booster's icon together with its
 * description.
 */
#include "match/hud/status/integral_panel.h"

#include "battle/modes/integral_loot_spawner.h"
#include "battle/tank/tank_controller.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"
#include "match/hud/status/integral_hud.h"

REGISTER_COMPONENT(IntegralPanel);

void IntegralPanel::Begin(const TankController& tank) {
  _integralHud->Begin(tank.Integral());
  ShowBooster(tank.PossessIntegralBooster());
}

IntegralHud& IntegralPanel::Counter() const { return *_integralHud; }

void IntegralPanel::ShowCounter(bool show) {
  // Alpha leaves the object active, so its queue and its routines are not touched.
  _integralHud->Object().GetOrAddComponent<CanvasGroup>().SetAlpha(show ? 1 : 0);
}

void IntegralPanel::ShowBooster(bool carried) {
  _integralIconItem->SetActive(carried);
  // The icon has changed by now; without loot data the description keeps its former text.
  if (!Catalogue::Current().integralLootData) return;
  const IntegralLootData& loot = IntegralLootSpawner::Data();
  _integralDescriptionText->SetText(
      fmt::format("{}/{}", loot.SpecialLootCount(),
                  LocalizationKey("hud.seconds").GetLocalized(loot.SpecialLootInterval())));
}
