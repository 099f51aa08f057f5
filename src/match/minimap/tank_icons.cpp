/*
 * Draws the tanks and the conquest area for both the minimap and the placement map, each of which
 * passes its own projection. Draw places the player, then the teammates, then the enemies; icons
 * are taken from the front of a fixed list and the rest are hidden. For each enemy SightingOf
 * collects the facts, and EnemySighting::Alpha decides from them whether and how strongly it is
 * shown. Found returns the booster's holder and the revenge target's place to the caller.
 */
#include "match/minimap/tank_icons.h"

#include "battle/modes/conquest_controller.h"
#include "battle/scene/map_info.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "match/hud/bars/energy_bar.h"
#include "match/hud/game_hud.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(RevengeContorl);
REGISTER_COMPONENT(TankIcons);
REGISTER_COMPONENT(ConquestIcon);

namespace {

EnemySighting SightingOf(const TankController& enemy, const TankController& player,
                         int16_t revengeId) {
  const GameHud* hud = GameHud::Find();
  const EnergyBar* bar = hud ? hud->EnergyBarOf(enemy.UserId()) : nullptr;
  EnemySighting sighting{.hasEnergyBar = bar != nullptr,
                         .uav = player.UAV() > 0,
                         .inRadioReach = player.HasSignalToReach(enemy),
                         .barInView = bar && bar->InView(),
                         .revengeTarget = enemy.UserId() == revengeId};
  // The check of ShotTime prevents a division by zero. The progress stays empty while the tank
  // isn't shooting.
  if (const ITankVisual& look = enemy.TankVisual(); look.Shooting() && look.ShotTime() > 0)
    sighting.shotProgress = look.ShootElapsed() / look.ShotTime();
  return sighting;
}

// Outside team modes nobody counts as a mate, so all other living tanks are enemies. The filter
// runs lazily and holds a reference to the player, who must outlive the loop.
auto LivingTanks(const TankController& player, bool mates) {
  return Session().SpawnedOnClient() |
         std::views::filter([&player, mates](const Ref<TankController>& tank) {
           return tank && tank.Get() != &player && tank->IsAlive() &&
                  (Session().IsTeams() && tank->Team() == player.Team()) == mates;
         });
}

}  // namespace

// Also switches the icon on, so one that HideIcons has hidden returns as soon as it is used again.
void PlaceIcon(Component& icon, Vector2 place) {
  RectOf(icon).SetAnchoredPosition(place);
  icon.SetActive(true);
}

// No value means that the enemy gets no icon. The order matters: radio reach limits the checks
// below it, but not the UAV.
std::optional<float> EnemySighting::Alpha() const {
  if (!hasEnergyBar || uav) return 1;
  if (!inRadioReach) return std::nullopt;
  if (barInView || revengeTarget) return 1;
  // A shot that is a quarter over gives 0.75. A finished one gives 0, which is still a value, so
  // the enemy keeps an icon that is fully transparent.
  return shotProgress.transform([](float progress) { return Clamp01(1 - progress); });
}

void RevengeContorl::Wire(Wiring& w) { w.StartsHidden(_Revenge); }

void RevengeContorl::Setup(bool isRevenge) {
  _isRevenge = isRevenge;
  _image->SetEnabled(!isRevenge);
  _Revenge->SetActive(isRevenge);
}

// Fades only the normal picture. The revenge picture needs no fading, since Alpha gives a revenge
// target either 1 or nothing.
void RevengeContorl::SetAlpha(float alpha) { _image->SetAlpha(alpha); }

void TankIcons::Defaults() {
  _teammatesIcons.resize(5);
  _enemiesIcons.resize(11);
}

void TankIcons::Wire(Wiring& w) {
  for (const auto& icon : _teammatesIcons) w.StartsHidden(icon);
  for (const auto& icon : _enemiesIcons) w.StartsHidden(icon);
}

TankIcons::Found TankIcons::Draw(const TankController& player, float cameraYaw,
                                 const MapProjection& view, Revenge revenge) {
  RectOf(_playerIcon).SetAnchoredPosition(view.Pin(player.Position()));
  // On a map that turns with the camera this is 0. On one with yaw 0, a camera yaw of 90 gives
  // -90, a quarter turn clockwise.
  _playerIcon->Object().SetLocalEulerAngles({0, 0, view.yaw - cameraYaw});
  _playerIcon->SetActive(player.IsAlive());
  DrawTeammates(player, view);
  return DrawEnemies(player, view, revenge);
}

void TankIcons::HidePlayer() { _playerIcon->SetActive(false); }

void TankIcons::DrawTeammates(const TankController& player, const MapProjection& view) {
  size_t used = 0;
  for (const Ref<TankController>& mate : LivingTanks(player, true)) {
    if (used < _teammatesIcons.size())
      PlaceIcon(*_teammatesIcons[used++], view.Pin(mate->Position()));
  }
  HideIcons(_teammatesIcons, used);
}

TankIcons::Found TankIcons::DrawEnemies(const TankController& player, const MapProjection& view,
                                        Revenge revenge) {
  Found found;
  size_t used = 0;
  for (const Ref<TankController>& enemy : LivingTanks(player, false)) {
    if (used == _enemiesIcons.size()) break;
    const EnemySighting sighting = SightingOf(*enemy, player, revenge.id);
    const std::optional<float> alpha = sighting.Alpha();
    // A holder within radio reach is reported even if it gets no icon itself, so the booster's
    // mark can show where it is.
    if (enemy->PossessIntegralBooster() && (alpha || sighting.inRadioReach))
      found.boosterHolder = enemy.Get();
    if (!alpha) continue;

    RevengeContorl& icon = *_enemiesIcons[used++];
    const Vector2 place = view.Pin(enemy->Position(), sighting.revengeTarget ? revenge.inset : 0);
    PlaceIcon(icon, place);
    icon.SetAlpha(*alpha);
    icon.Setup(sighting.revengeTarget);
    // The place is handed back as drawn, inset included, so that the ring settles exactly on the
    // icon.
    if (sighting.revengeTarget) found.revengeTarget = place;
  }
  HideIcons(_enemiesIcons, used);
  return found;
}

void ConquestIcon::Wire(Wiring& w) { w.StartsHidden(_conquestAreaImage); }

void ConquestIcon::Draw(const TankController& player, const MapProjection& view) {
  // In other modes the area is never placed and stays hidden, as Wire left it.
  if (!Session().IsMode(GameMode::Conquest)) return;
  if (!_conquestController) _conquestController = World::Current().FindFirst<ConquestController>();
  if (!_mapInfo) _mapInfo = World::Current().FindFirst<MapInfo>();
  if (!_conquestController || !_mapInfo) return;

  // The conquest position is flat: its y is the world's z.
  const Vector3 centre(_mapInfo->ConquestPosition().x, 0, _mapInfo->ConquestPosition().y);
  PlaceIcon(*_conquestAreaImage, view.Pin(centre));
  // An icon on the rim only shows the direction, so it is smaller.
  const float share = view.Reaches(centre) ? 1 : 0.6f;
  // A radius of 25 metres at factor 2 and zoom 1.5 gives a size of 150, or 90 on the rim.
  RectOf(_conquestAreaImage)
      .SetSize(2 * _mapInfo->ConquestRadius() * view.factor * view.zoom * share);

  // The colour depends on the side of the player whose map is drawn, so the same holder can look
  // different to a spectator who changes tanks.
  const GameTeam holder = _conquestController->ScoringTeam();
  const Color color = holder == GameTeam::None  ? MapColors::kNobody
                      : holder == player.Team() ? MapColors::kOurs
                                                : MapColors::kTheirs;
  _conquestAreaImage->SetColor(color);
  _flagImage->SetColor(color);
}
