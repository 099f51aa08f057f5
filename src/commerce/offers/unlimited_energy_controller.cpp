/*
 * Lives with the garage and reports unlimited energy as inactive, keeping no state of its own.
 */
#include "commerce/offers/unlimited_energy_controller.h"

#include "engine/base/pending.h"

LIVES_WITH_GARAGE(UnlimitedEnergyController);

bool UnlimitedEnergyController::IsActive() const {
  Pending("the special offers");
  return false;
}

void UnlimitedEnergyController::ShowWindow() { Pending("the special offers"); }
