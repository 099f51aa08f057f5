#pragma once

#include "app/managers.h"
#include "garage/commanders/next_step.h"

class CommanderFragmentData;

// Puts the commanders into the order of the lists, tells which of them want the player's attention,
// and ends their loans when the time is up.
class CommanderController final : public Component {
 public:
  using Role = HandlerResponses::Metagame::CommanderRoleResult;

  // Every commander of the game, those with something to do first.
  std::vector<Def<CommanderData>> AllRole() const;
  // The smaller, the earlier.
  int Sort(const Def<CommanderData>& commander) const;
  // How many of the commander's own fragments the player holds.
  int FragmentCountSort(const Def<CommanderData>& commander) const;

  bool Locked() const;
  bool HasNotificition() const;
  bool HasNotificitionByRoleId(UniqueId commanderId) const;
  static bool IsValidExperienceRole(const Role* loan);

  // The commander whom this fragment recruits, or null.
  Def<CommanderData> GetRole(const Def<CommanderFragmentData>& fragment) const;
  // Whether the fragment's commander needs no more of them.
  bool IsFullLevelByFragment(const Def<CommanderFragmentData>& fragment) const;
  // The running order of the commander's next step, or null.
  OrderPtr GetCurrUpgradeOrder(const Def<CommanderData>& commander) const;

 private:
  void OnCreated() override;
  void Refresh();
  void CheckExpiringExperienceCards();
};
