/*
 * Shows a tank's own research points beside the player's global ones, with the skill equipped on
 * that tank, and passes taps on the convert button to its owner.
 */
#pragma once

#include <memory>

#include "data/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// The tank of the tree, the skill that it uses, and the points that pay for research.
class TechTreeTopBar final : public ui::Widget {
 public:
  // The bar converts nothing itself; the listener has to act on the tap.
  Event<> ConvertTapped;

  void SetUp(std::shared_ptr<TankItem> tank);

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override { Refresh(); }
  void Refresh();

  // Null until the first SetUp; Refresh does nothing until then.
  std::shared_ptr<TankItem> _tank;

  Ref<Image> _tankThumbnail;
  Ref<Button> _convertButton;
  Ref<Text> _techSkillLabel, _localTechPoints, _globalTechPoints, _equippedTechLabel,
      _localTechPointsLabel, _globalTechPointsLabel;
  // The first two texts take the tank's title as an argument, the third takes none.
  LocalizationKey _equippedTechKey = "techTree.skillOf", _localTechPointsKey = "techTree.ownPoints",
                  _globalTechPointsKey = "techTree.globalPoints";
  FIELDS(_tankThumbnail, _convertButton, _techSkillLabel, _localTechPoints, _globalTechPoints,
         _equippedTechLabel, _localTechPointsLabel, _globalTechPointsLabel, _equippedTechKey,
         _localTechPointsKey, _globalTechPointsKey)
};
