#pragma once

#include "engine/math/color.h"
#include "match/hud/hud_panel.h"

// How the main gun stands.
struct Magazine {
  // Of the shell that is being loaded, 0 to 1.
  float reload = 0;
  int shells = 0, maxShells = 0;
  // Shells that a card has added: those that the rings leave out, and those that get a mark.
  int extraInRings = 0, extraMarked = 0;
  // The tank's skill gives its second shell a ring.
  bool hasSecondRing = false;

  int OwnShells() const { return shells - extraInRings; }
  bool Full() const { return shells > 0 && shells == maxShells; }
  // A full magazine may never have been reloaded, and then `reload` is 0.
  bool RingIsFull() const { return OwnShells() > 0 || Full(); }
  float MainAmount() const { return RingIsFull() && shells >= 1 ? 1 : reload; }
  float SecondAmount() const { return OwnShells() > 1 ? 1 : OwnShells() == 0 ? 0 : reload; }
};

// Rings that fill while the gun is loaded: the next shell's, the second's, and a card's extra one.
class ReloadRings final : public HudPanel {
 public:
  void Show(const Magazine& magazine);
  void UpdateReloadBar(float amount, Color color);
  void UpdateSecondaryReloadBar(bool active, float amount, Color color, float alpha);
  void SetSecondaryReload(bool active);
  void UpdateThirdReloadBar(bool active);

 private:
  Ref<Image> _reloadImage, _secondaryReloadImage, _secondaryReloadBackground;
  Ref<Image> _thirdReloadImage, _thirdReloadBackground;
  Color _loadedColor, _reloadingColor;
  FIELDS(_reloadImage, _secondaryReloadImage, _secondaryReloadBackground, _thirdReloadImage,
         _thirdReloadBackground, _loadedColor, _reloadingColor)
};
