// What all cards use to show themselves.
#include "battle/powerups/power_up_controller_base.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "battle/teams_color.h"
#include "battle/visual/tank_visual_customs.h"
#include "engine/graphics/renderer.h"
#include "engine/loading/scenes.h"

namespace {

Color SideColor(bool friendly) { return friendly ? TeamsColor::Allies : TeamsColor::Enemys; }

}  // namespace

// Offline, the tank that plays the card links it to its button.
void PowerUpControllerBase::LinkButton() {
  if (IsClient()) Session().ActivatePowerUpCardEnergyIcon(_casterId, _cardId, Object());
}

// Dereferences the caster, so it must not be called before one is known; `Bind` has made sure of
// that before `Show`.
void PowerUpControllerBase::MarkOnMinimap(SceneObject& target) {
  Session().CreatePowerUpIcon(*_card, *_caster, target);
}

// Also false when either tank is missing, so a spectator sees the card in the enemies' colour.
bool PowerUpControllerBase::IsFriendly() const {
  return _caster && _localTank && _caster->IsAllyOf(*_localTank);
}

void PowerUpControllerBase::Paint(Renderer& badge) const {
  badge.OwnMaterial().SetColor(SideColor(IsFriendly()));
}

SceneObject* PowerUpControllerBase::ShowZone(float radius) {
  return Wear({.effect = "effects/zone", .scale = radius, .tint = SideColor(IsFriendly())},
              Object());
}

SceneObject* PowerUpControllerBase::Wear(const CardEffect& effect, TankController& tank) {
  const TankVisualCustoms* customs = TankVisualCustoms::Of(tank.TankVisual());
  return Wear(effect,
              customs && customs->EffectParent() ? *customs->EffectParent() : tank.TankBody());
}

// The reference kept in `_worn` lets `OnDestroyed` take the effect off, even if its parent is a
// tank that outlives the card. An effect that yields nothing still adds an entry, and null is
// returned.
SceneObject* PowerUpControllerBase::Wear(const CardEffect& effect, SceneObject& parent) {
  return _worn.emplace_back(effect.AttachTo(parent)).Get();
}

// The caller's reference is null afterwards, so it can't release the same effect twice.
void PowerUpControllerBase::TakeOff(Ref<SceneObject>& effect) {
  Effects::Release(std::exchange(effect, nullptr).Get());
}

void PowerUpControllerBase::PlayAtEnd(const CardEffect& effect, Vector3 position) const {
  const auto& scenes = Service<Scenes>().LoadedScenes();
  // `_shown` rules out a server, and the search rules out a scene that is no longer among the
  // loaded ones, where a new effect would have no place.
  if (_shown && std::ranges::count(scenes, Object().Scene(), &Scene::handle) > 0)
    effect.PlayAt(position);
}
