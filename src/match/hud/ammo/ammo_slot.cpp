/*
 * Draws one shell button and reports taps on it. Setup binds the shell and decides the look:
 * colours, lock, name and low-stock warning. Refresh writes the count afterwards, so it has to
 * follow Setup, which clears the "none left" background and leaves the number alone.
 */
#include "match/hud/ammo/ammo_slot.h"

#include "app/session.h"
#include "data/gear/ammo_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(AmmoSlot);

void AmmoSlot::Wire(Wiring& w) { w.OwnClick(&AmmoSlot::Select); }

void AmmoSlot::Setup(Def<AmmoData> ammo, int ammoNumber) {
  _ammo = std::move(ammo);
  const bool low = ammoNumber <= 3, standard = _ammo->Standard();
  ShotAnimController(low);
  _border->SetColor(_ammo->IngameColor());
  _placeholderAmount->SetColor(_ammo->IngameColor());
  _name->SetColor(_ammo->IngameColor());
  _amount->SetColor(low ? Color{1, 0, 0, 1} : _ammo->IngameColor());
  _thumbnail->SetSprite(_ammo->Thumbnail());
  _placeholderAmount->SetActive(standard);
  _deactivatedBg->SetActive(false);

  int level = 0;
  // A standard shell skips the profile lookup. For the others, the lookup also fills in the level
  // that the lock text names.
  const bool unlocked = standard || App::UserProfile().AmmoUnlocked(_ammo, &level);
  _lockedPanel->SetActive(!unlocked);
  if (!unlocked) _lockTipsText->SetText(lockedLevelKey.GetLocalized(level));
  _name->SetActive(unlocked);
  _amount->SetActive(unlocked && !standard);
  SetupName(unlocked);
}

void AmmoSlot::ShotAnimController(bool low) {
  _ShootingBreathingAnim->SetActive(low);
  if (low && _numberShotAnim->IsActiveAndEnabled()) _numberShotAnim->Play("Low");
}

void AmmoSlot::SetupName(bool unlocked) {
  struct Kind {
    std::string_view keyword;
    const LocalizationKey& name;
    // The number of the battle in which the tutorial points at this shell.
    std::optional<int> taughtIn;
  };
  const Kind kinds[] = {{"ap", _ammoAP, 3}, {"he", _ammoHE, 5},  {"rocket", _ammoRocket, 7},
                        {"em", _ammoEM},    {"clan", _ammoKill}, {"sb", _ammoSB}};
  const std::string acronym = ToLower(_ammo->Acronym());
  if (acronym == "s-ap") return _name->SetText(_ammoSAP.GetLocalized());
  for (const Kind& kind : kinds) {
    if (!kind.keyword.contains(acronym)) continue;
    // Kinds without a battle number hold an empty optional, which equals no count, so they never
    // bring up the hint.
    if (unlocked && kind.taughtIn == App::UserProfile().Stats().Battles) ShowAmmoTutorial(true);
    return _name->SetText(kind.name.GetLocalized());
  }
  if (_ammo->Standard()) return _name->SetText(_ammoStandard.GetLocalized());
  const LocalizationKey own("hud.ammo." + acronym);
  // Without translations for its own key, the shell shows its acronym in the original case.
  _name->SetText(own.Translations().empty() ? _ammo->Acronym() : own.GetLocalized());
}

void AmmoSlot::Refresh(int amount) {
  _amount->SetText(fmt::to_string(amount));
  _deactivatedBg->SetActive(amount == 0);
}

void AmmoSlot::Select() {
  if (!OnSelected.HasHandlers()) return;
  // Handlers get a copy, because one of them may call Setup on this slot and replace `_ammo` while
  // the argument is still in use.
  OnSelected.Raise(Def<AmmoData>(_ammo));
  ShowAmmoTutorial(false);
}

void AmmoSlot::ShowAmmoTutorial(bool canShow) {
  // What counts here is the stock in the profile's inventory, not the number shown on the slot.
  // Passing false hides the hint without looking at either.
  _ammoTutorialObj->SetActive(canShow && _ammo &&
                              App::UserProfile().Inventory().GetAmount(_ammo->CreateItem()) > 0);
}
