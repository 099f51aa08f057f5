/*
 * Fills one slot's card from the player's equipped tanks and marks the chosen card by size and
 * highlight.
 */
#include "garage/customs/pattern_decal_item_select_tank.h"

#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/bottom_bar/troop_slot_view.h"
#include "garage/troop/slot_state_view.h"
#include "profile/local_profile.h"

REGISTER_COMPONENT(PatternDecalItemSelectTank);

void PatternDecalItemSelectTank::SetUp(int index) {
  const auto& tanks = App::UserProfile().EquippedTanks();
  // An index past the end of the troop leaves the card as it was. A slot that exists without a
  // tank holds a null pointer instead, and gets the other view.
  if (index >= std::ssize(tanks)) return;
  const std::shared_ptr<TankItem>& tank = tanks[index];
  _equipped->SetActive(tank != nullptr);
  _notEquipped->SetActive(!tank);
  _button->SetInteractable(tank != nullptr);
  if (!tank) return _notEquipped->Show(index);
  _tank->Setup(tank);
  _premiumImage->SetActive(tank->Data()->RequiresPremium());
  _localPointsAmount->SetText(Utils::MinifyLong(tank->TechPoints()));
}

void PatternDecalItemSelectTank::Select(bool select) {
  constexpr float kSelectedSize = 1.1f;
  // The scale is set, not multiplied, so selecting twice still gives 1.1.
  Object().SetLocalScale(Vector3(select ? kSelectedSize : 1));
  _selectGo->SetActive(select);
}
