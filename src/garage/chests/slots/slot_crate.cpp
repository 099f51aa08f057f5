// The crate that a `ChestItemUI` can have in the hall.
#include "data/chests/crate_data.h"
#include "engine/storage/object_template.h"
#include "engine/time/clock.h"
#include "engine/world/instantiate.h"
#include "garage/chests/crane_controller.h"
#include "garage/chests/opening/chest_opener.h"
#include "garage/chests/slots/chest_item_ui.h"

ChestOpener* ChestItemUI::Chest() const { return _chest.Get(); }

void ChestItemUI::Reset() {
  if (_chest) DestroyChest();
  _slot = -1;
}

void ChestItemUI::DestroyChest() {
  if (const auto crate = std::exchange(_chest, nullptr)) crate->Object().Destroy();
  RefreshState();
}

void ChestItemUI::DeliverCrate(CraneController& crane, SceneObject& place) {
  if (_getChestTask && !_chest) Start("Crate", CarryCrate(&crane, &place));
}

Routine ChestItemUI::CarryCrate(Ref<CraneController> crane, Ref<SceneObject> place) {
  constexpr float kGravity = 9.81f, kFallScale = 5;
  const Def<ChestData> chest = _chestItem;
  const auto bundles = _getChestTask;
  co_await bundles;
  const auto model =
      bundles->Exception() ? nullptr : bundles->LoadAsset(chest->CrateData()->Template());
  if (!model || !crane || !place || chest != _chestItem) co_return;

  SceneObject& crate = Instantiate(model->Root(), crane->PivotFor(chest->ChestType()).Get());
  _chest = &crate.GetOrAddComponent<ChestOpener>();
  Tracked listener;
  bool released = false;
  crane->EventPlayAudio.Bind(&listener, [this] {
    if (_chest) _chest->PlayDropAudio();
  });
  crane->EventFinishedCraneAnim.Bind(&listener, [&] { released = true; });
  crane->PlayAnimation(place->Position());
  co_await WaitUntil([&] { return released || !crane; });
  if (!_chest || !place) co_return;

  float height = crate.Position().y - place->Position().y;
  crate.SetParent(place.Get());
  for (float speed = 0; _chest && height > 0; co_await NextFrame{}) {
    speed += kGravity * Time::DeltaTime();
    height -= speed * kFallScale * Time::DeltaTime();
    crate.SetLocalPosition({0, height > 0 ? height : 0, 0});
  }
  if (_chest) crate.SetLocalPosition({});
}
