// The announcement of a feature: its icon appears with its name, and then flies to its button.
#pragma once

#include <functional>

#include "garage/unlocks/function_unlock_anim_status.h"
#include "ui/screens/dismiss_guard.h"
#include "ui/window.h"

class UnlockFunctionEffects final : public GameScreen::Window {
 public:
  struct TransformType {
    UnlockType type{};
    LocalizationKey key;
    Asset<Sprite> image;
    Vector3 spriteMaskSize{1};
    // The feature's button. Without one, the flows' table of buttons tells it.
    Ref<SceneObject> targetTransform;
    FIELDS(type, key, image, spriteMaskSize)
  };

  // The seconds that a caller waits for the whole announcement.
  static constexpr float AnimTime = 3;

  // Prepares the announcement of one feature. `action` runs when its icon has arrived.
  void Setup(UnlockType unlockTypes, std::function<void()> action);
  // For a button that is made at run time.
  void UpdateTransformTypeValue(UnlockType type, SceneObject* targetTransform);
  const std::vector<TransformType>& TransformTypes() const { return _transformtypes; }

  void Show() override;

 private:
  Routine Present();
  void TargetAppears();
  void IconStartAnim();
  Routine IconAnim(TransformType transformType);
  Routine MoveTo(Ref<RectTransform> icon, Vector2 end);
  Routine IconAlphaAnim(Ref<Image> image);
  void ResetInfo();
  SceneObject* Target() const;

  TransformType _unlocks;
  std::function<void()> _backAction;
  GameScreen::DismissGuard _guard;

  Ref<Text> _nameTitle, _tipsText;
  Ref<RectTransform> _parentObject;
  Ref<SceneObject> _spriteMask;  // The round background of the icon.
  Ref<Image> _iconImage, _effects;
  std::vector<TransformType> _transformtypes;
  FIELDS_AND(GameScreen::Window, _nameTitle, _tipsText, _parentObject, _spriteMask, _iconImage,
             _effects, _transformtypes)
};
