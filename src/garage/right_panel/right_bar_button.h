// The buttons of the garage's right panel. A feature adds its button from a file of its own:
//   class PiggyBankButton final : public RightBarButton { void Refresh() override; ... };
//   REGISTER_COMPONENT(PiggyBankButton);
//   RIGHT_BAR_BUTTON(Last, PiggyBankButton);
// Its layout uses the piece "rightBarButton". See docs/panels.md.
#pragma once

#include <set>
#include <string>

#include "engine/base/type_name.h"
#include "ui/widget.h"

#define RIGHT_BAR_BUTTON(row, Class)                    \
  [[maybe_unused]] static const bool kRightBar##Class = \
      ::DeclareRightBarButton(::RightBarRow::row, ::engine::TypeName<Class>())

class GarageRightPanel;

// Buttons of the same priority stand in this order. This list does not grow: a new button takes
// `Last`, and those stand in the order of their names.
enum class RightBarRow {
  Passport,
  CumulativeRecharge,
  PiggyBank,
  UnlimitedEnergy,
  BattlePack,
  Championship,
  BountyWar,
  CrossAdvertisement,
  VictoryGift,
  NewFirstPay,
  SocialFollow,
  DailyLogin,
  Gashapon,
  IntegralShop,
  Offers,
  Last,
};

// A button is hidden until `CanShow` is set. `OnCreated` runs when the panel is created, so that is
// the place to bind events, which reach a hidden button too. Routines belong on `Panel()`.
class RightBarButton : public ui::Widget {
 public:
  // Raised when `Priority` or `CanShow` takes another value.
  Event<> EventChange;

  // The lowest value stands at the top. A layout sets it as "_priority".
  int Priority() const { return _priority; }
  void SetPriority(int priority);
  virtual bool CanShow() const { return _canShow; }
  virtual void SetCanShow(bool canShow);

  // The panel calls the following, whether the button is shown or not.
  // The full refresh of the rows: when the panel opens, after a connect, and after a tank has been
  // bought. An inserted button does not get it.
  virtual void Refresh() {}
  // Runs in every frame in which the panel is active, so it must not allocate. A timer is a
  // countdown on its label and needs none of this.
  virtual void Step() {}
  // After a connect, before the full refresh.
  virtual void OnServerSyncDone() {}
  virtual void OnPanelShown() {}
  virtual void OnPanelDismissed() {}
  // A screen has been hidden, and the home is on top again.
  virtual void OnBackAtHome() {}

  // The panel's hint points at a button that is scrolled out of view and answers true here.
  virtual bool HasNews() { return false; }
  virtual bool HasReward() { return false; }

 protected:
  static GarageRightPanel& Panel();

  int _priority = 0;
  bool _canShow = false;
  FIELDS(_priority, _canShow)
};

// The argument of an event by which a layout hands a button to the panel.
using RightBarInsertionEvent = Event<RightBarButton*>;

// For the macro and the panel.
bool DeclareRightBarButton(RightBarRow row, std::string className);
const std::set<std::pair<RightBarRow, std::string>>& DeclaredRightBarButtons();
