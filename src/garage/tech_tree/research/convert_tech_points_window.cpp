/*
 * Lets the player pick an amount of one tank's points and pay gems to turn them into global
 * points. Typing and the plus and minus buttons all end in `AmountSelector::SetAmount`, which
 * limits the value and raises `OnValueChanged`, and the window then redraws the cost and the
 * convert button. Converting closes the window, asks for confirmation, and checks both balances
 * again before the request is made.
 */
#include "garage/tech_tree/research/convert_tech_points_window.h"

#include <charconv>

#include "app/catalogue.h"
#include "app/menus/follow_profile.h"
#include "app/requests/exchanges.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/store.h"
#include "data/tanks/tank_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/tank_list/tank_facts.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(AmountSelector);
REGISTER_COMPONENT(ConvertTechPointsWindow);

namespace {

constexpr int kPointsStep = 10;
constexpr std::string_view kTooDear = "FF6464FF", kAffordable = "FFFFFFFF";

}  // namespace

void AmountSelector::Wire(Wiring& w) {
  w.Click(_plus, &AmountSelector::Increase);
  w.Click(_minus, &AmountSelector::Decrease);
  // What is typed is kept within the limits at once.
  w.Changed(_inputField, [this] { SetAmount(Amount()); });
}

int AmountSelector::Amount() const {
  const std::string& text = _inputField->GetText();
  int amount = 0;
  // The whole text has to be a number: "12" gives 12, while "12a" and an empty field give 0. A
  // number that does not fit an int counts as the maximum.
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), amount);
  if (error == std::errc::result_out_of_range) return MaxValue;
  return error == std::errc() && end == text.data() + text.size() ? amount : 0;
}

void AmountSelector::SetAmount(int value) {
  const int amount = Clamp(value, 0, MaxValue);
  // Written silently, because a change of the field calls this method again.
  _inputField->SetTextSilently(std::to_string(amount));
  // Raised even if the amount is the same as before. `Refresh` relies on this to redraw the labels
  // when it sets 0 again.
  OnValueChanged.Raise(amount);
}

void AmountSelector::Increase() {
  ui::Sounds().PlaySideBarButtons();
  // The limit can leave the grid of steps: with a step of 10 and a maximum of 95, 90 goes up to
  // 95, and a minus then gives 85.
  SetAmount(Amount() + Step);
}

void AmountSelector::Decrease() {
  ui::Sounds().PlaySideBarButtons();
  SetAmount(Amount() - Step);
}

void ConvertTechPointsWindow::Wire(Wiring& w) {
  w.Click(_convertButton, &ConvertTechPointsWindow::Convert);
  if (_localPointsSelector) {
    w.On(_localPointsSelector->OnValueChanged,
         &ConvertTechPointsWindow::LocalPointsSelectorChanged);
  }
}

void ConvertTechPointsWindow::OnCreated() {
  Window::OnCreated();
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // The cost is coloured by the gem balance, so a new balance has to redraw it for the amount
    // that is already chosen.
    profile.HardCurrencyChanged.Bind(
        this, [this] { LocalPointsSelectorChanged(_localPointsSelector->Amount()); });
    if (_tank) SetUp(FirstOrCreate(_tank->Data()));
  });
}

void ConvertTechPointsWindow::SetUp(std::shared_ptr<TankItem> tank) {
  _tank = std::move(tank);
  Refresh();
}

void ConvertTechPointsWindow::Refresh() {
  _localPointsSelector->Step = kPointsStep;
  if (_tank) {
    // The player can't choose more points than the tank has. This is only updated by `Refresh`, so
    // `ConvertNow` checks the tank's points again.
    _localPointsSelector->MaxValue = _tank->TechPoints();
    _tankPicture->SetSprite(_tank->GarageTumbnail());
    _tankPoints->SetText(Format("{0:N0}", _tank->TechPoints()));
  }
  // Through `OnValueChanged` this also disables the convert button and sets the shown cost to that
  // of 0 points.
  _localPointsSelector->SetAmount(0);
}

int ConvertTechPointsWindow::GetHcCost(int localPointsAmount) {
  // Rounded up, so a part of a gem costs a whole one: at 0.25 gems a point, 10 points make 2.5 and
  // cost 3.
  return CeilToInt(App::UserProfileData().TechPointConversionCostInGems() *
                   static_cast<float>(localPointsAmount));
}

void ConvertTechPointsWindow::LocalPointsSelectorChanged(int localPoints) {
  const int cost = GetHcCost(localPoints);
  _convertButton->SetInteractable(localPoints > 0);
  // One point of the tank becomes one global point, so the same number is shown.
  _globalPointsLabel->SetText(Format("{0:N0}", localPoints));
  _convertLabel->SetText(
      fmt::format("<color=#{}>{}</color>",
                  App::UserProfile().HardCurrency() < cost ? kTooDear : kAffordable, cost));
}

void ConvertTechPointsWindow::SetInputTextConsize() {
  if (_inputFieldText) _inputFieldText->SetWrap(true);
}

void ConvertTechPointsWindow::Convert() {
  ui::Sounds().PlaySideBarButtons();
  // Both numbers are taken before the window closes and are passed on by value, so the player pays
  // the cost named in the question even if the selector is reset meanwhile.
  const int amount = _localPointsSelector->Amount(), cost = GetHcCost(amount);
  if (amount <= 0 || !_tank) return;
  if (App::UserProfile().HardCurrency() < cost) {
    Log::Debug("Insufficient hard currency");
    return App::ShowShortage(Currency::Hard, cost, "ConvertTechPointsWindow");
  }
  App::ScreenManager()->Close(this);
  const std::string question = LocalizationKey("purchase.convertTech").GetLocalized(amount);
  // The answer can come after the window is gone, so the callback holds a `Ref` and tests it
  // first.
  App::Store().ConfirmPurchase(question, cost, Currency::Hard, [self = Ref(this), amount, cost] {
    if (self) self->ConvertNow(amount, cost);
  });
}

// The balances may have changed while the player was asked.
void ConvertTechPointsWindow::ConvertNow(int amount, int cost) {
  // If either balance has become too low, nothing is converted and no message is shown.
  if (App::UserProfile().HardCurrency() >= cost && _tank->TechPoints() >= amount)
    App::ConvertTechPoints(*_tank, amount, cost);
}
