/*
 * Turns a Magazine into fill, colour and visibility for three rings; Show works out the values and
 * the Update methods only put them on the images.
 */
#include "match/hud/guns/reload_rings.h"

#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(ReloadRings);

void ReloadRings::Show(const Magazine& magazine) {
  const bool full = magazine.Full();
  UpdateReloadBar(magazine.MainAmount(), magazine.RingIsFull() ? _loadedColor : _reloadingColor);
  // With 1 of 2 shells and reload 0.4, the main ring is full while this one stands at 0.4 in the
  // reloading colour; with 2 of 2 it is full, in the loaded colour and faded to 0.7.
  UpdateSecondaryReloadBar(
      magazine.maxShells > 1 && magazine.hasSecondRing, magazine.SecondAmount(),
      magazine.OwnShells() > 1 || full ? _loadedColor : _reloadingColor, full ? 0.7f : 1);
  UpdateThirdReloadBar(magazine.extraMarked > 0);
}

void ReloadRings::UpdateReloadBar(float amount, Color color) {
  _reloadImage->SetFillAmount(amount);
  _reloadImage->SetColor(color);
}

void ReloadRings::UpdateSecondaryReloadBar(bool active, float amount, Color color, float alpha) {
  SetSecondaryReload(active);
  _secondaryReloadBackground->SetAlpha(alpha);
  _secondaryReloadImage->SetFillAmount(amount);
  _secondaryReloadImage->SetColor(color.WithAlpha(alpha));
}

void ReloadRings::SetSecondaryReload(bool active) {
  _secondaryReloadBackground->SetActive(active);
  _secondaryReloadImage->SetActive(active);
}

void ReloadRings::UpdateThirdReloadBar(bool active) {
  _thirdReloadBackground->SetActive(active);
  _thirdReloadImage->SetActive(active);
}
