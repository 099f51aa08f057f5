/*
 * Fills the strip with the catalogue's tanks and keeps the garage showing the one that is
 * selected. `Show` picks the starting tank, `ListTanks` hands the row to the strip, and the
 * strip's `Selected` event comes back to `TankSelected`, which passes the tank to the garage and
 * may start the delayed premium offer. Two fields carry a tank from one showing to the next:
 * `_advised` is set from outside and used up by `Show`, while `_last` is written by `Dismiss`.
 */
#include "garage/troop_editor/tank_list_window.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "data/catalogue.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tech_tree/tech_tree_window.h"
#include "garage/troop_editor/tank_strip.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/screens/comes_back.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankListWindow);

namespace {

constexpr float kPremiumDelay = 2;

}  // namespace

void TankListWindow::Wire(Wiring& w) {
  w.On(_tanks->Selected, &TankListWindow::TankSelected);
  w.Click(_techTreeButton, &TankListWindow::OpenTechTree);
}

void TankListWindow::OnCreated() {
  Window::OnCreated();
  App::FollowProfile(this, [this](User::LocalProfile&) {
    // A hidden page needs no refresh, because `Show` lists the tanks anew. Passing the selected
    // tank keeps the selection across a new profile.
    if (const auto tank = SelectedTank(); tank && ActiveInHierarchy()) ListTanks(tank);
  });
}

void TankListWindow::Show() {
  Window::Show();
  // Advice counts for one showing. It goes before the tank of the last visit, and the equipped
  // tank is used when neither is set.
  const Def<TankData> advised = std::exchange(_advised, nullptr);
  const Def<TankData> first = advised ? advised : _last;
  ListTanks(first ? FirstOrCreate(first) : App::UserProfile().EquippedTank());
}

void TankListWindow::ListTanks(const std::shared_ptr<TankItem>& selected) {
  const User::LocalProfile& player = App::UserProfile();
  std::vector<std::shared_ptr<TankItem>> tanks;
  for (const Def<TankData>& data : Catalogue::Current().tanks) {
    const auto tank = FirstOrCreate(data);
    // Only this error drops a tank from the row. One that cannot be bought for another reason
    // stays listed.
    if (App::Store().CanBuy(*tank).error != OrderError::CurrencyNotAvailable) tanks.push_back(tank);
  }
  // Stable, so both groups keep the catalogue's order: locked A, open B, locked C, open D become
  // B, D, A, C.
  std::ranges::stable_partition(
      tanks, [&](const auto& tank) { return player.IsRankUnlocked(tank.get()); });
  _tanks->Show(tanks, selected);
}

void TankListWindow::Dismiss() {
  // The way back from another page leads to this tank.
  const auto tank = ActiveInHierarchy() ? SelectedTank() : nullptr;
  _last = tank && ui::ComesBack(Screens::TankList) ? tank->Data() : nullptr;
  // Asked before the base class dismisses the window, so a repeated call during the closing does
  // not spawn the tank again.
  if (ActiveInHierarchy() && !Dismissing() && App::GarageControllers())
    App::GarageControllers()->GarageTankSelectController()->SpawnCurrent();
  Window::Dismiss();
}

void TankListWindow::TankSelected(const std::shared_ptr<TankItem>& tank) {
  if (Dismissing() || !App::GarageControllers()) return;
  App::GarageControllers()->GarageTankSelectController()->SelectTank(tank);
  // Comes before the conditions, so every new selection cancels the offer that is still waiting.
  // It appears only if a premium tank stays selected for the full two seconds, not while the
  // player scrolls past.
  Stop("Premium");
  const User::LocalProfile& player = App::UserProfile();
  if (tank->Data()->RequiresPremium() && !player.HasVip() && !player.HasTank(tank->Data()) &&
      player.IsRankUnlocked(tank->Data().get()))
    Start("Premium", ShowPremiumPopUpRoutine());
}

Routine TankListWindow::ShowPremiumPopUpRoutine() {
  co_await Seconds{kPremiumDelay};
  ui::Get<SubscriptionOfferPopUp>()->Init(SubscriptionOfferPopUp::PopUpType::Tanks, "TanksScreen");
  App::ScreenManager()->ShowScreen(Screens::PremiumScreen);
}

std::shared_ptr<TankItem> TankListWindow::SelectedTank() const { return _tanks->Current(); }

void TankListWindow::OpenTechTree() {
  const auto tank = SelectedTank();
  if (!tank) return;
  ui::Get<TechTreeWindow>()->SetUp(tank);
  App::ScreenManager()->ShowScreen(Screens::TechTreeStore);
}

void TankListWindow::ShowChampionshipTank(int tier) {
  // The strip ignores a tank that is not in its row, and the selection then stays as it was.
  if (const auto tank = TankOfTier(tier, true)) _tanks->Select(*tank->Data());
}

void TankListWindow::ShowTournamentTank(int tier) {
  if (const auto tank = TankOfTier(tier, false)) _tanks->Select(*tank->Data());
}
