// The crate of a `ChestItemUI`. It stands below the hall, on a stand of its own, and the card shows
// its picture.
#include "app/sound/sound_switches.h"
#include "data/chests/crate_data.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/graphics/raw_image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/tweens.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/still_picture.h"
#include "engine/storage/object_template.h"
#include "engine/time/clock.h"
#include "engine/world/instantiate.h"
#include "garage/chests/crane_controller.h"
#include "garage/chests/opening/chest_opener.h"
#include "garage/chests/opening/chest_stand.h"
#include "garage/chests/slots/chest_item_ui.h"

namespace {

// So near that the crate fills the picture.
constexpr ChestStand::Framing kStanding{0.7f, 13, false};
constexpr float kOpeningView = 36, kGrowthSeconds = 0.35f;
constexpr float kSmallestSide = 90, kPixelsPerUnit = 2;
constexpr int kOpeningPixels = 1024, kOverWindows = 570;

}  // namespace

ChestOpener* ChestItemUI::Chest() const { return _chest.Get(); }

void ChestItemUI::Reset() { _slot = -1; }

void ChestItemUI::DestroyChest() {
  RemoveCrate();
  RefreshState();
}

void ChestItemUI::RemoveCrate() {
  // The routine is stopped first, or a crate still loading could arrive after the clearing. The
  // tweens end before the scale is reset, because a shrinking left over from ClearAway would go on
  // and then call DestroyChest on the next crate.
  Stop("Crate");
  if (const auto crate = std::exchange(_chest, nullptr)) crate->Object().Destroy();
  if (const auto stand = std::exchange(_stand, nullptr)) stand->Destroy();
  FinishOpeningChest();
  _isLeaving = false;
  _burstLight->SetActive(false);
  KillTweens(*_crateStage);
  _crateStage->SetLocalScale(Vector3(1));
  _crate->SetTexture({});
  _crate->Object().SetLocalScale(Vector3(1));
}

void ChestItemUI::ClearAway() {
  constexpr float kLeavingSeconds = 0.2f;
  // The flag is tested and set in one step, so repeated calls start only one tween; RemoveCrate
  // clears it again.
  if (!std::exchange(_isLeaving, true))
    TweenScale(*_crateStage, Vector3(0), kLeavingSeconds,
               {.onComplete = [this] { DestroyChest(); }});
}

Routine ChestItemUI::PlaceCrate() {
  const Def<ChestData> held = _chestItem;  // It may be gone by the time its crate has come.
  const auto bundles = _getChestTask;
  co_await bundles;
  // A failed load is treated like a missing model: it ends with a warning and no crate.
  const auto model =
      bundles->Exception() ? nullptr : bundles->LoadAsset(held->CrateData()->Template());
  if (!model) {
    Log::Warning("The crate of the chest \"{}\" could not be loaded", held->AssetName());
    co_return;
  }
  // The floor gives even a stage without any width a usable picture: a width of 0 counts as 90 and
  // makes 180 pixels, while 120 makes 240.
  const float side = std::max(_crateStage->GetComponent<RectTransform>()->Width(), kSmallestSide);
  _stand = &ChestStand::Add(Vector2(side * kPixelsPerUnit), kStanding);
  SceneObject& chest = Instantiate(model->Root(), _stand.Get());
  ChestStand::Light(chest);
  _chest = &chest.GetOrAddComponent<ChestOpener>();
  _chest->dropsIn = false;
  _chest->Burst.Bind(this, [this] { _burstLight->SetActive(true); });
  ChestStand::CameraOf(*_stand).Object().AddComponent<StillPicture>();
  _stand->SetActive(true);
  _crate->SetTexture(ChestStand::PictureOf(*_stand));
  RefreshState();
}

// The camera now sees more around the crate, for the lid and what flies out. The picture grows by
// as much, so the crate itself keeps its size.
void ChestItemUI::StartChestAnimation() {
  _openingChest = true;
  RefreshState();
  // A crate that the crane has brought has no stand, so there is no camera to widen and no picture
  // to enlarge.
  if (!_stand) return;
  Camera& camera = ChestStand::CameraOf(*_stand);
  if (auto* still = camera.GetComponent<StillPicture>()) still->Destroy();
  camera.fieldOfView = kOpeningView;
  camera.targetTexture = Texture::CreateRenderTarget(kOpeningPixels, kOpeningPixels);
  _crate->SetTexture(camera.targetTexture);
  // What a camera sees grows with the tangent of half its angle, not with the angle itself: 36
  // degrees against 18 gives 0.325 / 0.158, about 2.05 and not 2.
  const auto width = [](float view) { return std::tan(view * kDegToRad / 2); };
  _crate->Object().SetLocalScale(Vector3(width(kOpeningView) / width(kStanding.fieldOfView)));
  _crateStage->GetOrAddComponent<Canvas>().SetSortingOrder(kOverWindows);
  TweenScale(*_crateStage, Vector3(_openingScale), kGrowthSeconds, {.ease = Ease::OutBack});
  if (App::AudioEnabled()) _chest->PlayIdleAduio();
}

void ChestItemUI::FinishOpeningChest() {
  _openingChest = false;
  if (auto* canvas = _crateStage->GetComponent<Canvas>()) canvas->SetOverrideSorting(false);
}

void ChestItemUI::DeliverCrate(CraneController& crane, SceneObject& place) {
  if (!_getChestTask) return;
  // Must come before Start, as it stops the routine named "Crate" and would end the new delivery
  // as well.
  RemoveCrate();
  Start("Crate", CarryCrate(&crane, &place));
}

Routine ChestItemUI::CarryCrate(Ref<CraneController> crane, Ref<SceneObject> place) {
  constexpr float kGravity = 9.81f, kFallScale = 5;
  const Def<ChestData> chest = _chestItem;
  const auto bundles = _getChestTask;
  co_await bundles;
  const auto model =
      bundles->Exception() ? nullptr : bundles->LoadAsset(chest->CrateData()->Template());
  // While the bundles were loading, the crane or the place may have gone, or the card may have
  // been given another chest.
  if (!model || !crane || !place || chest != _chestItem) co_return;

  SceneObject& crate = Instantiate(model->Root(), crane->PivotFor(chest->ChestType()).Get());
  _chest = &crate.GetOrAddComponent<ChestOpener>();
  Tracked listener;
  bool released = false;
  crane->EventPlayAudio.Bind(&listener, [this] {
    if (_chest) _chest->PlayDropAudio();
  });
  // This handler writes to a local by reference, so it is bound to the routine's own listener and
  // not to the card.
  crane->EventFinishedCraneAnim.Bind(&listener, [&] { released = true; });
  crane->PlayAnimation(place->Position());
  // Also ends if the crane disappears, since its event could then no longer come.
  co_await WaitUntil([&] { return released || !crane; });
  if (!_chest || !place) co_return;

  // Measured before the crate changes its parent; from then on its position is relative to the
  // place, where a height of 0 means landed.
  float height = crate.Position().y - place->Position().y;
  crate.SetParent(place.Get());
  for (float speed = 0; _chest && height > 0; co_await NextFrame{}) {
    // The speed grows before it is applied: with frames of 0.02 seconds, the first adds 0.196 and
    // lowers the crate by 0.196 * 5 * 0.02 = 0.0196.
    speed += kGravity * Time::DeltaTime();
    height -= speed * kFallScale * Time::DeltaTime();
    crate.SetLocalPosition({0, height > 0 ? height : 0, 0});
  }
  // Puts the crate exactly on the place, even if it did not start above it and the loop never ran.
  if (_chest) crate.SetLocalPosition({});
}
