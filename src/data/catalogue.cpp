#include "data/catalogue.h"

#include "data/content_check.h"
#include "data/modes/mode_data.h"
#include "data/themes/gashapon_window_ui_data.h"
#include "engine/base/pending.h"

Catalogue& Catalogue::Current() { return Service<Catalogue>(); }

Catalogue& Catalogue::Install(std::shared_ptr<Catalogue> catalogue) {
  World::Current().Provide<DefinitionSet>(catalogue);
  return World::Current().Provide(std::move(catalogue));
}

Def<AmmoData> Catalogue::StandardAmmo() const { return ammo.Get(UniqueId::Empty); }

Def<ChestData> Catalogue::TutorialChestData() const {
  Pending("the chest definitions");
  return nullptr;
}

Def<PlayerLevelData> Catalogue::GetUnlockedLevelData(UniqueId id) const {
  return playerLevels.IndexOf(id) > 0 ? playerLevels[id] : nullptr;
}

std::vector<IRankUnlockable*> Catalogue::AllRankUnlockablesData() const {
  Pending("the tank definitions");
  return {};
}

std::vector<ILevelUnlockable*> Catalogue::AllLevelUnlockablesData() const {
  std::vector<ILevelUnlockable*> all;
  for (const Def<ModeData>& mode : modes) all.push_back(mode.get());
  return all;
}

const PassPortUIDataId* Catalogue::FindPassPortUIDataId(std::string_view season) const {
  const auto found = std::ranges::find(passPortUIDataIds, season, &PassPortUIDataId::_uniqueId);
  return found == passPortUIDataIds.end() ? nullptr : &*found;
}

Def<GashaponWindowUIData> Catalogue::CurrentGashaponUiData(UniqueId themeId) const {
  const auto found =
      std::ranges::find(gashaponWindowUIData, themeId, &GashaponWindowUIData::ThemeId);
  return found == gashaponWindowUIData.end() ? nullptr : *found;
}

void Catalogue::Check(ContentCheck& check) const {
  check.Expect(ranks.empty() || (ranks[0]->ScoreNeeded() == 0 && ranks[0]->IsMajorRank()), "ranks",
               "must start with a major rank that needs no score");
  check.Expect(playerLevels.empty() || playerLevels[0]->BattlesNeeded() == 0, "playerLevels",
               "must start with a level that needs no battles");
}
