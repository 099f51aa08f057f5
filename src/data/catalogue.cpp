/*
 * Answers searches over the lists of the installed catalogue and checks rules that span several
 * definitions. `Install` publishes one object under two service types, and `Current` hands it out.
 * The searches dereference the references they pass, so they rely on lists without null entries;
 * the loader drops those before it sorts and checks the lists.
 */
#include "data/catalogue.h"

#include "data/chests/chest_data.h"
#include "data/content_check.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/mode_data.h"
#include "data/tanks/tank_data.h"
#include "data/themes/gashapon_window_ui_data.h"

Catalogue& Catalogue::Current() { return Service<Catalogue>(); }

Catalogue& Catalogue::Install(std::shared_ptr<Catalogue> catalogue) {
  // The copy has to be handed over before the move below, which leaves `catalogue` null. Both
  // services then share one object.
  World::Current().Provide<DefinitionSet>(catalogue);
  return World::Current().Provide(std::move(catalogue));
}

Def<AmmoData> Catalogue::StandardAmmo() const { return ammo.Get(AmmoData::StandardAmmoId); }

Def<ChestData> Catalogue::TutorialChestData() const {
  for (const Def<ChestData>& chest : chests) {
    if (chest->Tutorial()) return chest;
  }
  return nullptr;
}

Def<PlayerLevelData> Catalogue::GetUnlockedLevelData(UniqueId id) const {
  // The loader sorts the levels, so index 0 is the lowest; `> 0` turns away both that one and an
  // id without a level.
  return playerLevels.IndexOf(id) > 0 ? playerLevels[id] : nullptr;
}

std::vector<IRankUnlockable*> Catalogue::AllRankUnlockablesData() const {
  // The pointers are borrowed from the catalogue, so they must not outlive it.
  std::vector<IRankUnlockable*> all;
  const auto addCustoms = [&](const auto& customs) {
    for (const auto& custom : customs) {
      if (!custom->IsLimitedTimeOffer()) all.push_back(custom.get());
    }
  };
  for (const Def<TankData>& tank : tanks) all.push_back(tank.get());
  addCustoms(tankDecals);
  addCustoms(tankPatterns);
  for (const Def<PowerUpCardData>& card : powerUpCards) all.push_back(card.get());
  return all;
}

std::vector<ILevelUnlockable*> Catalogue::AllLevelUnlockablesData() const {
  std::vector<ILevelUnlockable*> all;
  for (const Def<ModeData>& mode : modes) all.push_back(mode.get());
  return all;
}

const PassPortUIDataId* Catalogue::FindPassPortUIDataId(std::string_view season) const {
  // The result points into the vector, so it is valid only while the vector is unchanged.
  const auto found = std::ranges::find(passPortUIDataIds, season, &PassPortUIDataId::_uniqueId);
  return found == passPortUIDataIds.end() ? nullptr : &*found;
}

Def<GashaponWindowUIData> Catalogue::CurrentGashaponUiData(UniqueId themeId) const {
  const auto found =
      std::ranges::find(gashaponWindowUIData, themeId, &GashaponWindowUIData::ThemeId);
  return found == gashaponWindowUIData.end() ? nullptr : *found;
}

void Catalogue::Check(ContentCheck& check) const {
  const auto isStandard = [](DefinitionAsset* shell) {
    return static_cast<AmmoData*>(shell)->Standard();
  };
  // This counts all loaded shells, including those that the `ammo` list leaves out.
  check.Expect(ammo.empty() || std::ranges::count_if(AllOf(TypeName<AmmoData>()), isStandard) == 1,
               "ammo", "must hold exactly one standard shell");
  // `insert` yields false for an id already in the set, so the later of two tanks is the one
  // reported.
  for (std::set<UniqueId> templates; const Def<TankData>& tank : tanks) {
    check.Expect(templates.insert(tank->TemplateAssetId()).second, "tanks",
                 tank->Name() + " has the _templateAssetId of another tank");
  }
  check.Expect(ranks.empty() || (ranks[0]->ScoreNeeded() == 0 && ranks[0]->IsMajorRank()), "ranks",
               "must start with a major rank that needs no score");
  check.Expect(playerLevels.empty() || playerLevels[0]->BattlesNeeded() == 0, "playerLevels",
               "must start with a level that needs no battles");
}
