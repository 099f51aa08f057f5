#pragma once

#include <optional>
#include <vector>

#include "data/gear/power_up_card_data.h"
#include "data/tokens/commander_attributes_change.h"
#include "metagame/records/user/commanders.h"

class AmmoData;

namespace User {

// What a player's commanders give a tank. The profile implements it.
class ICommanderModifier {
 public:
  using Commanders = std::vector<HandlerResponses::Metagame::CommanderRoleResult>;

  virtual ~ICommanderModifier() = default;

  // Replaces the list of the player's commanders, and creates a new `Id`.
  virtual void GenerateAttributes(Commanders commanders) = 0;
  virtual const Commanders& allUserCommander() const = 0;
  // Replaces the list, but keeps the `Id`.
  virtual void SetAllUserCommander(Commanders commanders) = 0;
  virtual void RoleFilter(Commanders& commanders) const = 0;
  virtual UniqueId Id() const = 0;
  // Whether a commander on any equipped tank opens the fourth card slot.
  virtual void CheckUnlock4thSlot() = 0;
  virtual bool Unlock4thSlot() const = 0;

  // Sets which commanders serve on which tank, for all tanks of a garage. In a battle only the tank
  // in use is known.
  virtual void SetPosts(IdMap<std::vector<UniqueId>> commandersByTank) = 0;
  // If the posts are unknown, this is the change for the tank in use.
  virtual TankAttributesChange ChangeOfTank(UniqueId tankId) const = 0;

  // Adds up the commanders of the tank in use. All functions below refer to them.
  virtual void SetUpAttributesChange(const std::vector<UniqueId>& equipCommanderIds) = 0;
  virtual TankAttributesChange GetAttributesChange() const = 0;
  virtual DroneAttributesChange GetDroneAttributesChange() const = 0;
  // The change that applies to hits with this ammunition.
  virtual TankAttributesChange ShellChange(const AmmoData& ammo) const = 0;
  virtual const std::vector<Def<SkillData>>& UnlockedSkills() const = 0;
  virtual bool SingleUnlock4thSlot() const = 0;
  virtual ScaleBias CardUseTime() const = 0;
  virtual ScaleBias CardCd() const = 0;
  virtual std::optional<ReduceCdClass> SpecialCardCd() const = 0;
};

}  // namespace User
