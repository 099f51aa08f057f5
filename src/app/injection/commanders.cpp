/*
 * Writes prices and attribute changes into the commanders of the tunables, going down from
 * commander to star to level. Each step looks its id up in the list of its parent, so a star or
 * level is only found under the commander or star that owns it. A parent is reported after its
 * children, and the tunables come last, once everything inside them is written.
 */
#include "app/injection/sections.h"
#include "data/tokens/commander_data.h"
#include "data/tunables/user_local_profile_data.h"

namespace Injection {
namespace {

CommanderAttributesChange ChangeOf(const Server::CommanderAddition& addition) {
  const auto scaled = ScaleBias::Scaled;
  // A document may leave these two factors out.
  const auto scaledIfSet = [](float factor) {
    // An unset factor arrives as about 0, and scaling by that would wipe out the attribute. So 0
    // becomes 1, which changes nothing, while 0.85 stays 0.85. The other ten factors are used as
    // they come, zero included.
    return ScaleBias::Scaled(factor < 0.0001f ? 1 : factor);
  };
  return {._cardCd = scaled(addition.cdAddition),
          ._cardUseTime = scaled(addition.useTimeAddition),
          ._movement = scaled(addition.movementAddition),
          ._fireSpeed = scaled(addition.fireSpeedAddition),
          ._droneRoundsPerMinute = scaled(addition.droneFireSpeedAddition),
          ._droneAttackRadius = scaled(addition.droneAttackRadiusAddition),
          ._droneDamage = scaled(addition.droneDamageAddition),
          ._apDamage = scaled(addition.apDamageAddition),
          ._rocketDamage = scaled(addition.rocketDamageAddition),
          ._heDamage = scaled(addition.heDamageAddition),
          ._cardCdForDefense = scaledIfSet(addition.cdForDefenseAddition),
          ._addArmo = scaledIfSet(addition.addArmoAddition)};
}

void InjectLevel(Frame& frame, CommanderQualityData& star, const Server::CommanderLevel& entry) {
  CommanderLevelData* level = star.LevelList().Find(entry.id);
  if (!level) return WarnNotFound("CommanderLevelData", entry.id);
  // Checked before the price is merged, so a level without an addition keeps its old price as
  // well. The cast drops the false, since this function returns nothing.
  if (!entry.addition) return void(Unsound(entry.id, "it has no addition"));
  MergePrice(*level, entry.purchaseInfo);
  level->SetAttributesChange(ChangeOf(*entry.addition));
  frame.Report(*level);
}

void InjectStar(Frame& frame, CommanderData& commander, const Server::CommanderStar& entry) {
  CommanderQualityData* star = commander.StarList().Find(entry.id);
  if (!star) return WarnNotFound("CommanderQualityData", entry.id);
  MergePrice(*star, entry.purchaseInfo);
  // An unknown or refused level is skipped by itself; its siblings and the star are still written.
  for (const Server::CommanderLevel& level : entry.levels) InjectLevel(frame, *star, level);
  frame.Report(*star);
}

}  // namespace

void InjectCommanders(Frame& frame, const Document& document) {
  UserLocalProfileData& tunables = frame.Tunables();
  if (const auto& info = document.commander) {
    // The config is set as one value, so the present commanders are handed back in with it.
    // Without them the list that the next call searches would be lost.
    tunables.SetCommanderConfig({info->enable,
                                 frame.catalogue.playerLevels.Get(info->levelUnlocked),
                                 Local(info->unLockReward), tunables.CommanderDatas()});
    frame.Apply(info->roles, tunables.CommanderDatas(), kSilent,
                [&](CommanderData& commander, const Server::CommanderRole& role) {
                  for (const Server::CommanderStar& star : role.stars)
                    InjectStar(frame, commander, star);
                });
  }
  frame.Report(tunables);  // No later section writes the tunables.
}

}  // namespace Injection
