#include "garage/tank_stand.h"

#include "app/session.h"
#include "core/assets/asset_manager.h"
#include "data/tanks/tank_item.h"
#include "engine/graphics/camera.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"
#include "profile/local_profile.h"

namespace {

// From the tank's nose, so that its front and one side show.
constexpr float kViewAngle = 38;

}  // namespace

TankStand::TankStand(Camera& camera) : _camera(&camera) {}

void TankStand::OnCreated() {
  App::ServerSyncDone().Bind(this, &TankStand::FollowProfile);
  FollowProfile();
}

void TankStand::FollowProfile() {
  App::UserProfile().EquippedTankChanged.Bind(this, &TankStand::ShowEquippedTank);
  ShowEquippedTank();
}

void TankStand::ShowEquippedTank() {
  const std::shared_ptr<TankItem>& equipped = App::UserProfile().EquippedTank();
  const Def<TankData> tank = equipped ? equipped->Data() : nullptr;
  if (std::exchange(_tank, tank) == tank) return;
  StopAll();
  if (_model) _model->DestroyNow();
  if (tank) Start(Load(tank));
}

Routine TankStand::Load(Def<TankData> tank) {
  Aim(*tank);
  _claim = AssetSystem::AssetManager::LoadBundlesTask({tank->GarageTemplate()});
  co_await _claim;
  const auto model = _claim->Exception() ? nullptr : _claim->LoadAsset(tank->GarageTemplate());
  if (!model)
    co_return Log::Warning("Cannot show the tank {}: its model is missing", tank->AssetName());
  _model = &Instantiate(model->Root(), &Object());
}

void TankStand::Aim(const TankData& tank) const {
  const TankCamDistance& view = tank.GarageCamera();
  const Vector3 target = Object().TransformPoint(view.PosOffset());
  const Vector3 away = Object().Rotation() * Euler({0, kViewAngle, 0}) *
                       Vector3(0, Lerp(view.MinYDistance(), view.MaxYDistance(), 0.3f),
                               Lerp(view.MinDistance(), view.MaxDistance(), 0.5f));
  _camera->Object().SetPosition(target + away);
  _camera->Object().LookAt(target);
}
