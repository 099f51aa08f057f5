/*
 * Fills and runs two announcement windows: one for a new coupon or new tickets, the other for a
 * new tank. A `Setup` or `Init` call puts the definition's picture and texts in place, and a tap
 * then leads on to the store, to the caller's action or to the tank's presentation.
 */
#include "garage/rewards/popups/new_item_popup.h"

#include "app/services.h"
#include "commerce/store/window/store_window.h"
#include "data/packs/coupon_data.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/rewards/reveal/new_tank.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(NewItemPopup);
REGISTER_COMPONENT(NewTankWindow);

namespace {

// The name "coupon.use" becomes the key "newItem.coupon.use"; the parameters fill the places in
// the translated text.
std::string NewItemText(std::string_view name, const auto&... parameters) {
  return LocalizationKey(fmt::format("newItem.{}", name)).GetLocalized(parameters...);
}

}  // namespace

void NewItemPopup::Wire(Wiring& w) {
  w.Click(_button, &NewItemPopup::RunAction);
  w.Click(_useButton, &NewItemPopup::RunAction);
  w.StartsHidden(_raffleTicketsPanel);
}

void NewItemPopup::Setup(const Def<PackCouponData>& coupon) {
  // Both overloads set both panels, so a popup that is set up again does not keep the other kind's
  // panel.
  _cashCouponPanel->SetActive(true);
  _raffleTicketsPanel->SetActive(false);
  _cashCouponIcon->SetSprite(coupon->Thumbnail());
  _couponValue->SetText(coupon->Discount());
  // This replaces any earlier action, so a caller that wants another one must set it after
  // `Setup`.
  SetButtonEvent(GoToStore);
  SetTexts(NewItemText("coupon"), NewItemText("coupon.use"),
           NewItemText("coupon.about", coupon->ExpirationHours(), coupon->Discount()));
}

// Leaves `_action` as it is, so `SetButtonEvent` may come before or after this call.
void NewItemPopup::Setup(const Def<RaffleTicketsData>& tickets) {
  _cashCouponPanel->SetActive(false);
  _raffleTicketsPanel->SetActive(true);
  _raffleTicketsIcon->SetSprite(tickets->Thumbnail());
  SetTexts(NewItemText("tickets"), NewItemText("tickets.use"), tickets->Description());
}

void NewItemPopup::SetTexts(std::string title, std::string button, std::string description) {
  _titleText->SetText(std::move(title));
  _buttomText->SetText(std::move(button));
  _descriptionText->SetText(std::move(description));
}

// The action may close the popup, which drops it, so a copy runs.
void NewItemPopup::RunAction() {
  if (const auto action = _action) action();
}

void NewItemPopup::GoToStore() {
  ui::Sounds().PlayOpenStore();
  App::ScreenManager()->ShowScreen(Screens::Store);
  ui::Get<StoreWindow>()->ShowHard();
}

void NewItemPopup::Dismiss() {
  Window::Dismiss();
  // Releases whatever the action holds, and keeps a later `Setup` for tickets from inheriting it.
  _action = nullptr;
}

void NewTankWindow::Wire(Wiring& w) { w.Control("Look", &NewTankWindow::ToTankScreen); }

void NewTankWindow::Init(const Def<TankData>& tank) {
  _tank = tank;
  _tankIcon->SetSprite(tank->Thumbnail());
  _tankTitle->SetText(tank->Title());
  _tankBG->SetColor(tank->TierColor());
  // The preview list is updated only if `ui::Find` returns one.
  if (const auto preview = ui::Find<TankPreviewListWindow>()) preview->SetCurrentShowTankInfo();
}

void NewTankWindow::ToTankScreen() {
  App::ScreenManager()->Close(this);
  // Without an earlier `Init` there is no tank, and the window just closes.
  if (_tank) Rewards::PresentNewTank(_tank, false);
}
