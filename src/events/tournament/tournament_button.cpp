/*
 * Shows one face of the tournament's button at a time. Each Show method here goes through
 * ShowFace, which switches the labels, the style and the cost held by Deliberate, and then fills
 * in its own price or tier.
 */
#include "events/tournament/tournament_button.h"

#include "core/text/amount_texts.h"
#include "engine/canvas/events/deliberate.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TournamentButton);

void TournamentButton::Wire(Wiring& w) {
  // The battle face isn't in this list, so this call leaves it as the scene has it.
  w.StartsHidden(_buttonEntry, _buttonGarage, _collectRewardsButtonLabel,
                 _acknowledgeLossButtonLabel, _battleButtonHighlight);
}

void TournamentButton::ShowFace(const Ref<SceneObject>& face, int cost) {
  Deliberate& deliberate = Object().GetOrAddComponent<Deliberate>();
  // Compares with the old face and cost, so it must run before both are overwritten. On the same
  // face, a cost going from 0 to 2 renews, but 2 to 0 doesn't.
  if (!face->ActiveSelf() || cost > deliberate.cost) deliberate.Renew();
  deliberate.cost = cost;
  // That one leads to the tanks; all others are the next step.
  using enum ui::Theme::ButtonStyle;
  ui::Theme::Apply(*this, face == _buttonGarage ? Secondary : Gold);
  for (const auto& each : {_buttonEntry, _buttonBattle, _buttonGarage, _collectRewardsButtonLabel,
                           _acknowledgeLossButtonLabel})
    each->SetActive(each == face);
  if (face != _buttonBattle) _battleButtonHighlight->SetActive(false);
}

void TournamentButton::ShowEntry(int price) {
  constexpr int kGems = 2;
  // Passes a fixed level, not the price: a price of 50 gives 2, and a free entry gives 0.
  ShowFace(_buttonEntry, price > 0 ? kGems : 0);
  _freeEntry->SetActive(price == 0);
  _paidEntry->SetActive(price > 0);
  _entryPrice->SetText(std::to_string(price));
}

void TournamentButton::ShowGarage(int tier) {
  ShowFace(_buttonGarage);
  _requiredTierOnGarageButton->SetText(_requiredTierOnGarageButtonEquipKey.GetLocalized(tier));
}

void TournamentButton::ShowCollect(bool hasRewards) {
  ShowFace(hasRewards ? _collectRewardsButtonLabel : _acknowledgeLossButtonLabel);
}
