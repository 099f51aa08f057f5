#include "social/clans/war/rewards/clan_war_chest_details.h"

#include "core/assets/asset_manager.h"
#include "core/text/format.h"
#include "data/chests/chest_data.h"
#include "data/chests/crate_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(ClanWarChestDetails);

void ClanWarChestDetails::Setup(const Def<ChestData>& chest, int64_t warLevel) {
  _chest = chest;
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
  if (ActiveInHierarchy()) OnEnabled();
}

void ClanWarChestDetails::SetAmount(int amount) {
  _title->SetText(fmt::format("{}X {}", amount, _title->GetText()));
}

void ClanWarChestDetails::OnEnabled() {
  if (_chestPosition && _chest && _chest->CrateData()) Start(ShowModel());
}

void ClanWarChestDetails::OnDisabled() {
  StopAll();
  if (_model) _model->SetActive(false);
}

Routine ClanWarChestDetails::ShowModel() {
  const AssetSystem::ObjectTemplateId crate = _chest->CrateData()->Template();
  const auto bundles = AssetSystem::AssetManager::LoadBundlesTask({crate});
  co_await bundles;
  const auto model = bundles->Exception() ? nullptr : bundles->LoadAsset(crate);
  if (!model) {
    Log::Warning("The model of the chest \"{}\" could not be loaded", _chest->AssetName());
    co_return;
  }
  if (_model) _model->Destroy();
  _model = &Instantiate(model->Root(), _chestPosition.Get());
}
