#pragma once

#include "commerce/offers/popups/pack_offer_window.h"
#include "ui/screens/dismiss_guard.h"

class AttributesInfoWindow;
class ModelPreview;
class NewTankSkillCell;

// Sells a tank that the server offers for a few days. The tank turns in the window, beside its
// figures and the skills of its tech tree.
class TankOfferPopup final : public PackOfferWindow {
 public:
  void Show() override;
  void Dismiss() override;
  // Opens the tank's preview. The popup waits in the queue meanwhile.
  void ShowTankStore();
  // The player cannot leave while the tank makes its entry.
  void PlayEffect();
  void PlayEffectOver();

 private:
  void Wire(Wiring& w) override;
  void ShowDetails() override;

  std::vector<Ref<NewTankSkillCell>> _skills;
  GameScreen::DismissGuard _entry;

  Ref<ModelPreview> _preview;
  Ref<AttributesInfoWindow> _attributesInfo;
  Ref<SceneObject> _skillContent, _effect;
  Template<NewTankSkillCell> _template;
  Ref<Button> _lookButton;
  FIELDS_AND(PackOfferWindow, _preview, _attributesInfo, _skillContent, _effect, _template,
             _lookButton)
};
