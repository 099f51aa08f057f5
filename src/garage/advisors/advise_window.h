#pragma once

#include <memory>
#include <variant>
#include <vector>

#include "data/fwd.h"
#include "ui/window.h"

class BuyablePartUpgrade;

enum class AdviseType { None, NewTank, Pattern, Decal, UpgradeClaim, UpgradeBuy };

// What is suggested to the player: a tank, several tanks, a pattern or decal, or a part's upgrade.
using Advice = std::variant<std::monostate, Def<TankData>, std::vector<Def<TankData>>,
                            Def<TankCustomsData>, std::shared_ptr<BuyablePartUpgrade>>;

class IAdvisable {
 public:
  virtual ~IAdvisable() = default;

  // A window ignores what it cannot show.
  virtual void TakeAdvise(const Advice& advice) = 0;
};

// The base of windows that show a suggestion, or start from one.
class AdviseWindow : public GameScreen::Window, public IAdvisable {
 public:
  virtual void AcceptAdvise() {}
};
