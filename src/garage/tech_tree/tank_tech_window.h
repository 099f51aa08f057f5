#pragma once

#include <memory>

#include "data/fwd.h"
#include "ui/window.h"

class TechTreeNode;

// The panel beside the `TankTechListWindow`: researches one skill, and equips it.
class TankTechWindow final : public GameScreen::Window {
 public:
  void Setup(std::shared_ptr<TankItem> tank, const TechTreeNode& techNode);
  // Opens the whole tree of the tank.
  void OpenTechTree();
};
