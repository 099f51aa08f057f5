#pragma once

#include <memory>

#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "ui/window.h"

// The skills in the equipped tank's tech tree, those in use first. Choosing one fills the
// `TankTechWindow`. The page of upgrades shows both on its tab of the tech tree.
class TankTechListWindow final : public GameScreen::Window {
 public:
  void Show() override;
  // Lists the skills of the equipped tank anew.
  void SetUp();
  // Shows the skill that the tank uses.
  void SetTechButtonExhibition(const std::shared_ptr<TankItem>& tank);
  // Selects the skill of this node. Returns its cell, or null.
  SceneObject* TrySelectCell(UniqueId techNodeId);
};
