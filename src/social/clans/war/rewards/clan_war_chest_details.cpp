/*
 * Fills the texts and the thumbnail of one chest, and swaps the thumbnail for a swaying model if
 * the layout has a place for it and the chest has crate data. Setup stores the chest and, on an
 * active widget, restarts the model through OnEnabled when the chest has changed. OnEnabled clears
 * what is there and starts ShowModel as a routine. RemoveModel also runs on disabling, so the
 * stand and its routine do not outlive the time on screen.
 */
#include "social/clans/war/rewards/clan_war_chest_details.h"

#include "core/assets/asset_manager.h"
#include "core/text/format.h"
#include "data/chests/chest_data.h"
#include "data/chests/crate_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/raw_image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/chests/opening/chest_opener.h"
#include "garage/chests/opening/chest_stand.h"

REGISTER_COMPONENT(ClanWarChestDetails);

namespace {

constexpr ChestStand::Framing kOpenChest{0.75f, 24}, kClosedChest{0.45f, 19};
constexpr float kPixelsPerUnit = 2, kSwayDegrees = 32, kSwaySpeed = 0.8f;

}  // namespace

void ClanWarChestDetails::Setup(const Def<ChestData>& chest, int64_t warLevel) {
  // The chest is stored even if it is null, so that a later OnEnabled shows no model. The texts
  // then stay as they were.
  const bool isNew = chest != std::exchange(_chest, chest);
  if (!chest) return;
  const auto range = [](Utils::Range amounts) {
    return Format("{0:N0} - {1:N0}", amounts.Min, amounts.Max);
  };
  _title->SetText(Format(chest->Title(), Format("{0:00}", warLevel)));
  _picture->SetSprite(chest->Thumbnail());
  if (_level) _level->SetText(_levelKey.GetLocalized(warLevel));
  if (_softCurrency) _softCurrency->SetText(range(chest->SoftReward()));
  if (_hardCurrency) _hardCurrency->SetText(range(chest->HardReward()));
  if (_cards) _cards->SetText(_powerups.GetLocalized(chest->NCards()));
  // An inactive widget gets its model when it is enabled. The same chest again keeps its model, so
  // the turning does not start over.
  if (isNew && ActiveInHierarchy()) OnEnabled();
}

// Puts the amount before the current title, so it needs a Setup before each call: 3 and then 2
// would give "2X 3X" and the title.
void ClanWarChestDetails::SetAmount(int amount) {
  _title->SetText(fmt::format("{}X {}", amount, _title->GetText()));
}

void ClanWarChestDetails::OnEnabled() {
  RemoveModel();
  if (_chestPosition && _chest && _chest->CrateData()) Start(ShowModel());
}

void ClanWarChestDetails::RemoveModel() {
  // The routine stops first, as it would otherwise go on turning a table that is destroyed with
  // the stand.
  StopAll();
  if (_stand) _stand->Destroy();
  _picture->SetActive(true);
  if (_chestPosition) _chestPosition->SetTexture({});
}

Routine ClanWarChestDetails::ShowModel() {
  const AssetSystem::ObjectTemplateId crate = _chest->CrateData()->Template();
  // The picture only fills a longer wait, since it would flash up before the model.
  _picture->SetActive(!AssetSystem::AssetManager::AreAssetIdsAvailable({crate}));
  const auto bundles = AssetSystem::AssetManager::LoadBundlesTask({crate});
  co_await bundles;
  // A failed download and a bundle without the model both end as null, and the picture stays in
  // place of the model.
  const auto model = bundles->Exception() ? nullptr : bundles->LoadAsset(crate);
  if (!model) {
    _picture->SetActive(true);
    Log::Warning("The model of the chest \"{}\" could not be loaded", _chest->AssetName());
    co_return;
  }
  const Vector2 size = _chestPosition->Object().GetComponent<RectTransform>()->Size();
  // A place of 200 by 100 units gets a stand of 400 by 200.
  _stand = &ChestStand::Add(size * kPixelsPerUnit, _opens ? kOpenChest : kClosedChest);
  SceneObject& table = _stand->AddChild("Table");
  SceneObject& chest = Instantiate(model->Root(), &table);
  ChestStand::Light(table);
  _stand->SetActive(true);
  if (_opens) chest.AddComponent<ChestOpener>().StartOpening(false);
  _chestPosition->SetTexture(ChestStand::PictureOf(*_stand));
  _picture->SetActive(false);
  // This loop has no end of its own and runs until RemoveModel stops it. The angle swings between
  // -32 and 32 degrees, once in about 7.9 seconds (2 * pi / 0.8).
  for (float time = 0;; time += Time::DeltaTime()) {
    table.SetLocalEulerAngles({0, kSwayDegrees * std::sin(time * kSwaySpeed), 0});
    co_await NextFrame{};
  }
}
