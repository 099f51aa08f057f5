/*
 * Redraws the corner minimap once a frame: it picks the tank to centre on, sets the projection's
 * zoom, centre and yaw, and places the icons through it. RevengeId, SetIntegralState and the list
 * of icon records say what is to be marked, and the next redraw finds the places. TankIcons and
 * ConquestIcon draw with the same projection, and what TankIcons reports about enemies steers the
 * revenge and booster marks. While the tank is jammed, the map is hidden and nothing is redrawn.
 */
#include "match/minimap/minimap_controller.h"

#include "battle/audio/battle_audio.h"
#include "battle/cameras/spectator_controller.h"
#include "battle/modes/capture_the_flag_controller.h"
#include "battle/scene/map_info.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/graphics/camera.h"
#include "engine/world/component_class.h"
#include "match/hud/game_hud.h"
#include "match/minimap/map_disc.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(PowerUpMinimapIcon);
REGISTER_COMPONENT(MinimapRing);
REGISTER_COMPONENT(MinimapController);

void PowerUpMinimapIcon::SetUp(const PowerUpMinimapIconData& data) {
  _image->SetSprite(data.sprite);
  _backing->SetColor(data.team ? MapColors::kOurs : MapColors::kTheirs);
}

void MinimapRing::Appear() {
  _age = 0;
  SetActive(true);
}

void MinimapRing::Follow(Vector2 mark) {
  constexpr float kWait = 0.4f, kGlide = 0.33f, kFirstScale = 4;
  _age += Time::DeltaTime();
  // The age grows only in this method, so a ring whose target has no place yet begins its glide
  // when one is found. At age 0.565 it is half-way to the mark, at scale 2.5.
  const float way = glm::smoothstep(kWait, kWait + kGlide, _age);
  PlaceIcon(*this, mark * way);
  Object().SetLocalScale(Vector3(Lerp(kFirstScale, 1.f, way)));
}

void MinimapController::Wire(Wiring& w) {
  w.StartsHidden(_flagAreaA, _flagAreaB, _flagA, _flagB, _integralObject, _revengeObject,
                 _integralRingObj, _empAttackEffect, _uavEffect);
  for (const auto& icon : _powerUpIcons) w.StartsHidden(icon);
}

void MinimapController::RevengeId(int16_t id) {
  // Setting the same id again must not restart the ring's glide.
  if (std::exchange(_revengeId, id) == id) return;
  if (id < 0)
    _revengeObject->SetActive(false);
  else
    _revengeObject->Appear();
}

void MinimapController::SetIntegralState(bool show, Vector3 position) {
  _integralPos = position;
  _integralObject->SetActive(show);
  _integralRingObj->SetActive(false);
  if (show) _integralRingObj->Appear();
}

void MinimapController::Zoom(float scale) {
  _view.zoom = std::max(scale, 0.1f);
  // The radius is in map units, so it shrinks as the zoom grows: a map 200 wide reaches 100 at
  // zoom 1 and 50 at zoom 2. The lower bound on the zoom prevents a division by zero.
  _view.radius = _map->Width() / 2 / _view.zoom;
}

// Returns false until the scene has a MapInfo, so the search is repeated each frame. The flag
// controller is looked for only at the moment the map is found.
bool MinimapController::FindMap() {
  if (_mapInfo) return true;
  _mapInfo = World::Current().FindFirst<MapInfo>();
  if (!_mapInfo) return false;
  _captureTheFlagController = World::Current().FindFirst<CaptureTheFlagController>();
  if (const auto picture = _mapInfo->MinimapImage().Get()) {
    _rawImage->SetPicture(picture);
    // A picture 1024 wide for a map of 512 metres gives 2 units per metre.
    _view.factor = picture->size / glm::max(_mapInfo->MapSize(), 1.f);
  }
  return true;
}

void MinimapController::OnLateFrame() {
  const TankController* player = Session().LocalController();
  if (!player && Session().SpectatorMode) {
    if (!_spectator) _spectator = World::Current().FindFirst<SpectatorController>();
    if (_spectator) player = _spectator->CurrentSpectator().Get();
  }
  // Comes before the early return, so that jamming also ends when there is no tank to follow.
  ShowJamming(player && player->EMP() > 0);
  if (!player || _empPlaying || !FindMap()) return;
  _uavEffect->SetActive(player->UAV() > 0);
  if (const Camera* camera = Camera::Main()) Redraw(*player, camera->Object().EulerAngles().y);
}

void MinimapController::ShowJamming(bool jammed) {
  // Goes on only when the state changes, so the audio is called once at the start and once at the
  // end.
  if (std::exchange(_empPlaying, jammed) == jammed) return;
  _map->SetActive(!jammed);
  _empAttackEffect->SetActive(jammed);
  if (const GameHud* hud = GameHud::Find()) hud->Audio().PlayEmp(jammed);
}

void MinimapController::Redraw(const TankController& player, float cameraYaw) {
  // A modifier of 1 gives zoom 1, and 0.5 gives 1.5. Zoom, centre and yaw must be set before any
  // icon is placed, because Pin uses them.
  Zoom(2 - 1.f * player.MapFovModifier.Current());
  _view.centre = _view.player = _view.ToMap(player.Position());
  _view.yaw = cameraYaw;
  _rawImage->Show(_view);

  const TankIcons::Found found =
      _tanks->Draw(player, cameraYaw, _view, {_revengeId, _revengeMaskRadiusOffset});
  if (found.revengeTarget)
    _revengeObject->Follow(*found.revengeTarget);
  else
    _revengeObject->SetActive(false);
  DrawPowerUps();
  _conquest->Draw(player, _view);
  if (_captureTheFlagController && Session().IsMode(GameMode::CaptureTheFlag)) DrawFlags(player);
  // The booster is also drawn if its holder is known: the player may not have seen it appear.
  if (_integralObject->ActiveSelf() || found.boosterHolder || player.PossessIntegralBooster())
    DrawBooster(player, found.boosterHolder);
}

void MinimapController::DrawPowerUps() {
  // Dead targets must go first, since the loop below dereferences each target it draws. Records
  // beyond the last icon wait until earlier ones are removed.
  std::erase_if(_minimapIcons, [](const IconData& record) { return !record.target; });
  const size_t used = std::min(_minimapIcons.size(), _powerUpIcons.size());
  for (size_t index = 0; index < used; ++index) {
    const SceneObject& target = *_minimapIcons[index].target;
    PowerUpMinimapIcon& icon = *_powerUpIcons[index];
    icon.SetUp(_minimapIcons[index]);
    // World yaw runs clockwise and the icon's angle counter-clockwise, hence the subtraction. A
    // target that faces the same way as the camera gets angle 0.
    icon.Object().SetLocalEulerAngles({0, 0, _view.yaw - target.EulerAngles().y});
    PlaceIcon(icon, _view.Pin(target.Position()));
  }
  HideIcons(_powerUpIcons, used);
}

void MinimapController::DrawFlags(const TankController& player) {
  const auto draw = [&](GameTeam team, Image& icon, Vector3 position, float inset) {
    icon.SetColor(team == player.Team() ? MapColors::kOurs : MapColors::kTheirs);
    PlaceIcon(icon, _view.Pin(position, inset));
  };
  const CaptureTheFlagController& flags = *_captureTheFlagController;
  draw(GameTeam::A, *_flagAreaA, flags.SpawnAPosition(), 0);
  draw(GameTeam::B, *_flagAreaB, flags.SpawnBPosition(), 0);
  // At the rim a flag is pinned its own height further in than the area marks.
  draw(GameTeam::A, *_flagA, flags.FlagAPosition(), RectOf(_flagA).Height());
  draw(GameTeam::B, *_flagB, flags.FlagBPosition(), RectOf(_flagB).Height());
}

void MinimapController::DrawBooster(const TankController& player, const TankController* holder) {
  if (player.PossessIntegralBooster()) {
    holder = &player;
    // TankIcons::Draw switches the player's icon on in each redraw, so it has to be hidden after
    // that call.
    _tanks->HidePlayer();
  }
  // Without a known holder the last position is kept, and the mark stays there.
  if (holder) _integralPos = holder->Position();
  const bool hunted = holder && holder->UserId() == _revengeId;
  // The same inset as for the revenge target's own icon, so that both marks meet at the rim.
  const Vector2 place = _view.Pin(_integralPos, hunted ? _revengeMaskRadiusOffset : 0);
  PlaceIcon(*_integralObject, place);
  _integralRingObj->Follow(place);
}
