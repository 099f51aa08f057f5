/*
 * Ties a theme, known by its id and its `UiTheme`, to a prize flag and the sprites drawn for it.
 * Callers read through the getters, whose sprite references point into the asset and last only as
 * long as it does.
 */
#pragma once

#include "data/interfaces.h"

// The pictures of one theme of the lucky wheel.
class GashaponWindowUIData final : public DefinitionAsset {
 public:
  // Counts from 1, so a zero matches no theme; the field starts as `First`.
  enum class UiTheme { First = 1, Second = 2 };

  UniqueId ThemeId() const { return themeId; }
  UiTheme UiThemeData() const { return uiThemeData; }
  bool HasPrize() const { return hasPrize; }
  const Asset<Sprite>& ExtraBoxSprite() const { return _extraBoxSprite; }
  const Asset<Sprite>& TurntableBodySprite() const { return _turntableBodySprite; }
  // Replaces the one picture that has a setter.
  void SetTurntableBodySprite(Asset<Sprite> sprite) { _turntableBodySprite = std::move(sprite); }
  const Asset<Sprite>& BgSprite() const { return _bgSprite; }
  const Asset<Sprite>& MainInterfaceEntrySprite() const { return mainInterfaceEntrySprite; }

 private:
  UniqueId themeId;
  UiTheme uiThemeData = UiTheme::First;
  bool hasPrize = false;
  Asset<Sprite> _extraBoxSprite, _turntableBodySprite, _bgSprite, mainInterfaceEntrySprite;
  FIELDS(themeId, uiThemeData, hasPrize, _extraBoxSprite, _turntableBodySprite, _bgSprite,
         mainInterfaceEntrySprite)
};
