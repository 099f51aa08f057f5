#pragma once

#include <memory>

#include "data/fwd.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class TechTreeNode;

// The page of a tank's tech tree. Bind a tank with `SetUp`, then show `Screens::TechTreeStore`.
class TechTreeWindow final : public GameScreen::Window {
 public:
  // The player need not own the tank.
  void SetUp(std::shared_ptr<TankItem> tank);
  // Selects the node's cell, and scrolls to it.
  void SelectNode(const TechTreeNode& node);
  // Flashes the nodes between the selected one, or else the root, and this one.
  void FlashPath(const TechTreeNode& node);
};

namespace Screens {
inline const ui::ScreenKey TechTreeStore{
    "TechTreeStore", ui::Windows<TechTreeWindow>(), {.title = "techTree.title"}};
}
