/*
 * Keeps a dropdown, a price and two tips in step with the player's entry in the bounty war. A
 * choice is sent to the manager, and the manager's success, failure and entry events bring control
 * back to Refresh, which rebuilds the whole display from the entry.
 */
#include "events/bounty_war/double_battle_switch.h"

#include "app/session.h"
#include "engine/canvas/controls/dropdown.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/championship/championship_data.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(DoubleBattleSwitch);

void DoubleBattleSwitch::Wire(Wiring& w) {
  w.Changed(_doubleBattleDropdown, &DoubleBattleSwitch::DoubleBattleChanged);
  w.StartsHidden(_doubleBattleDropdown, _doubleBattlePricePanel, _doubleBattleTipsOne,
                 _doubleBattleTipsTwo);
}

void DoubleBattleSwitch::OnStart() {
  // The order matters: option 0 is the double battle and option 1 the normal one, as Refresh and
  // DoubleBattleChanged assume.
  _doubleBattleDropdown->SetOptions({LocalizationKey("championship.doubleBattle").GetLocalized(),
                                     LocalizationKey("championship.normalBattle").GetLocalized()});
  ChampionshipManager& championships = App::ChampionshipManager();
  for (Event<>* changed :
       {&championships.SetIsDoubleSuccess, &championships.SetIsDoubleSuccessFailed,
        &championships.ChampionshipEntryRefreshed})
    changed->Bind(this, &DoubleBattleSwitch::Refresh);
  Refresh();
}

void DoubleBattleSwitch::Refresh() {
  using enum ChampionshipPhase;
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto entry = championships.BountyWarChampionshipEntry();
  const bool isOver = entry && (entry->Phase() == Out || entry->Phase() == Results);
  const bool offers = entry && entry->championship->modeDouble && !isOver;
  const bool isDouble = entry && entry->IsDoubleBattle();
  // Visibility is set before the check for an entry, so without one all four parts are hidden and
  // the old price text does no harm.
  _doubleBattleDropdown->SetActive(offers);
  // The price of a retry contains that of the double battle.
  _doubleBattlePricePanel->SetActive(offers && isDouble &&
                                     !championships.BountyWarPlayerMatchesCompleted());
  _doubleBattleTipsOne->SetActive(offers && isDouble);
  _doubleBattleTipsTwo->SetActive(offers && !isDouble);
  if (!entry) return;
  // Set silently, because a change event here would send the choice to the manager again.
  _doubleBattleDropdown->SetValueSilently(isDouble ? 0 : 1);
  _doubleBattlePrice->SetText(std::to_string(entry->DoubleCost()));
}

void DoubleBattleSwitch::DoubleBattleChanged(int option) {
  const auto entry = App::ChampionshipManager().BountyWarChampionshipEntry();
  if (!entry) return;
  App::ChampionshipManager().BountyWarSetIsDouble(entry->championship->id, option == 0);
  // Shows what the entry says now. If the request fails later, the bound failure event puts the
  // dropdown back to the entry's state.
  Refresh();
}
