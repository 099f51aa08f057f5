#include "garage/tank_stand.h"

#include "app/menus/follow_profile.h"
#include "app/scenes.h"
#include "app/session.h"
#include "battle/visual/tank_visual_customs.h"
#include "core/assets/asset_manager.h"
#include "data/tanks/tank_item.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"
#include "garage/cameras/garage_camera.h"
#include "profile/local_profile.h"

namespace {

// Keeps a change of scene from fading in.
struct FadeInHold {
  FadeInHold() { App::SetExtraLoading(true); }
  FadeInHold(const FadeInHold&) = delete;
  ~FadeInHold() {
    if (App::IsValid() && !World::Current().IsQuitting()) App::SetExtraLoading(false);
  }
};

struct PreviewedTank {
  std::shared_ptr<TankItem> tank;
  Event<> changed;
};

}  // namespace

void TankStand::Preview(std::shared_ptr<TankItem> tank) {
  PreviewedTank& previewed = Service<PreviewedTank>();
  previewed.tank = std::move(tank);
  previewed.changed.Raise();
}

TankStand::TankStand(GarageCamera& camera) : _camera(&camera) {}

void TankStand::OnCreated() {
  // The menus may have been left during a preview.
  Service<PreviewedTank>().tank = nullptr;
  Service<PreviewedTank>().changed.Bind(this, &TankStand::ShowEquippedTank);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.EquippedTankChanged.Bind(this, &TankStand::ShowEquippedTank);
    profile.PatternChanged.Bind(this, &TankStand::Dress);
    profile.DecalChanged.Bind(this, &TankStand::Dress);
    ShowEquippedTank();
  });
}

std::shared_ptr<TankItem> TankStand::Tank() const {
  if (const auto& previewed = Service<PreviewedTank>().tank)
    return _place == 0 ? previewed : nullptr;
  const User::LocalProfile& profile = App::UserProfile();
  if (_place == 0) return profile.EquippedTank();
  int place = 0;
  for (const std::shared_ptr<TankItem>& tank : profile.EquippedTanks()) {
    if (tank && tank != profile.EquippedTank() && ++place == _place) return tank;
  }
  return nullptr;
}

void TankStand::ShowEquippedTank() {
  const std::shared_ptr<TankItem> item = Tank();
  const Def<TankData> tank = item ? item->Data() : nullptr;
  if (std::exchange(_tank, tank) == tank) return Dress();
  StopAll();
  if (_model) _model->DestroyNow();
  if (tank) Start(Load(tank));
}

Routine TankStand::Load(Def<TankData> tank) {
  std::optional<FadeInHold> hold;
  if (_place == 0) hold.emplace();  // The garage is not shown without the equipped tank.
  if (_camera) _camera->SetTankGarageCameraPos(tank->GarageCamera());
  _claim = AssetSystem::AssetManager::LoadBundlesTask({tank->GarageTemplate()});
  co_await _claim;
  const auto model = _claim->Exception() ? nullptr : _claim->LoadAsset(tank->GarageTemplate());
  if (!model)
    co_return Log::Warning("Cannot show the tank {}: its model is missing", tank->AssetName());
  _model = &Instantiate(model->Root(), &Object());
  Dress();
}

void TankStand::Dress() {
  auto* customs = _model ? _model->GetComponentInChildren<TankVisualCustoms>() : nullptr;
  const std::shared_ptr<TankItem> tank = Tank();
  if (!customs || !tank) return;
  customs->ApplyPattern(tank->EquippedPattern());
  customs->ApplyDecal(tank->EquippedDecal());
}
