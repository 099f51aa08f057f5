#pragma once

#include "engine/math/color.h"
#include "match/hud/hud_panel.h"

// The state of the main gun's magazine.
struct Magazine {
  // The progress of the shell that is being loaded, from 0 to 1.
  float reload = 0;
  int shells = 0, maxShells = 0;
  // Shells that a card has added: how many of them the rings don't show, and how many get a mark.
  int extraInRings = 0, extraMarked = 0;
  // The tank's skill adds a ring for the second shell.
  bool hasSecondRing = false;

  int OwnShells() const { return shells - extraInRings; }
  bool Full() const { return shells > 0 && shells == maxShells; }
  // This doesn't ask `reload`, which is 0 for a full magazine that was never reloaded.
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
