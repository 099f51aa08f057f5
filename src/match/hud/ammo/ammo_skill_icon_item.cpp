/*
 * Shows a timed effect as an icon with a dark overlay that shrinks as time passes. Init fills the
 * icon and starts the count, physics steps advance it, and the item hides itself at the end. A
 * further Init restarts it.
 */
#include "match/hud/ammo/ammo_skill_icon_item.h"

#include "battle/ammo/smokeboob_ammo_controller.h"
#include "data/gear/ammo_data.h"
#include "data/gear/skill_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/object_template.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

REGISTER_COMPONENT(AmmoSkillIconItem);

namespace {

// Only smoke has a text for its effect.
std::string EffectOf(const AmmoData& ammo) {
  const auto effect = ammo.Skill() ? ammo.Skill()->SpecialAmmo().AmmoTemplate().Get() : nullptr;
  const auto* smoke = effect ? effect->Root().GetComponent<SmokeboobAmmoController>() : nullptr;
  return smoke ? smoke->EffectString() : "";
}

}  // namespace

void AmmoSkillIconItem::Init(Def<::AmmoData> ammoData, float time) {
  _ammoData = std::move(ammoData);
  _thumbnail->SetSprite(_ammoData->Thumbnail());
  _effectText->SetText(EffectOf(*_ammoData));
  _overlayImage->SetFillAmount(1);
  _timer = 0;
  _maxTimer = time;
  startCount = true;
  SetActive(true);
}

void AmmoSkillIconItem::OnPhysics() {
  if (!startCount) return;
  _timer += Clock::kPhysicsStep;
  startCount = _timer < _maxTimer;
  // With a time of 4, the overlay stands at 0.75 after one second. A time of 0 ends on the first
  // step, before any division.
  _overlayImage->SetFillAmount(startCount ? 1 - _timer / _maxTimer : 0);
  if (!startCount) SetActive(false);
}
