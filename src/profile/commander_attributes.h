#pragma once

#include "data/tokens/commander_attributes_change.h"
#include "data/tokens/commander_modifier.h"

namespace User {

// What a player's commanders add up to. Every profile has one, and its tanks point to it.
class CommanderAttributes final : public ICommanderModifier {
 public:
  void GenerateAttributes(Commanders commanders) override;
  const Commanders& allUserCommander() const override { return _commanders; }
  void SetAllUserCommander(Commanders commanders) override { _commanders = std::move(commanders); }
  // Keeps the best entry of each commander that has not expired.
  void RoleFilter(Commanders& commanders) const override;
  UniqueId Id() const override { return _id; }

  // Works only for the signed-in player. If the fourth slot is closed, a fourth card above the
  // troop's tier is removed from the deck.
  void CheckUnlock4thSlot() override;
  bool Unlock4thSlot() const override { return _unlock4thSlot; }

  void SetPosts(IdMap<std::vector<UniqueId>> commandersByTank) override;
  TankAttributesChange ChangeOfTank(UniqueId tankId) const override;

  void SetUpAttributesChange(const std::vector<UniqueId>& equipCommanderIds) override;
  TankAttributesChange GetAttributesChange() const override;
  DroneAttributesChange GetDroneAttributesChange() const override;
  TankAttributesChange ShellChange(const AmmoData& ammo) const override;
  const std::vector<Def<SkillData>>& UnlockedSkills() const override { return _tank.skills; }
  bool SingleUnlock4thSlot() const override { return _tank.Opens4thSlot(); }
  ScaleBias CardUseTime() const override { return _tank.change.CardUseTime(); }
  ScaleBias CardCd() const override { return _tank.change.CardCd(); }
  ScaleBias DefenseCardCd() const { return _tank.change.CardCdForDefense(); }
  std::optional<ReduceCdClass> SpecialCardCd() const override;

 private:
  struct Sum {
    bool Opens4thSlot() const;

    CommanderAttributesChange change;
    std::vector<Def<SkillData>> skills;
    std::optional<ReduceCdClass> defenseRule;
  };

  Sum SumOf(const std::vector<UniqueId>& ids) const;
  void SumPosts();

  Commanders _commanders;
  UniqueId _id;
  Sum _tank;
  std::optional<IdMap<std::vector<UniqueId>>> _posts;
  IdMap<TankAttributesChange> _changes;  // Only tanks that have commanders.
  bool _unlock4thSlot = false;
};

}  // namespace User
