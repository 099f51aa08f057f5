/*
 * Fills the home screen from the player's profile and refills it as the profile changes. OnCreated
 * has Follow called with the profile; Follow binds each event to one of three fill methods, then
 * runs all three, as the texts would otherwise wait for a first change. The fill methods take no
 * arguments and read the current profile anew each time.
 */
#include "garage/garage_home_window.h"

#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"

REGISTER_COMPONENT(GarageHomeWindow);

void GarageHomeWindow::OnCreated() {
  Window::OnCreated();
  // A nickname is plain text, so markup typed into it has to appear as it is.
  _nickname->SetRichText(false);
  App::FollowProfile(this, [this](User::LocalProfile& profile) { Follow(profile); });
}

void GarageHomeWindow::Follow(User::LocalProfile& profile) {
  for (Event<>* changed : {&profile.NicknameChanged, &profile.BattleStatsChanged})
    changed->Bind(this, &GarageHomeWindow::ShowPlayer);
  for (Event<>* changed :
       {&profile.EnergyChanged, &profile.SoftCurrencyChanged, &profile.HardCurrencyChanged})
    changed->Bind(this, &GarageHomeWindow::ShowCurrencies);
  profile.EquippedTankChanged.Bind(this, &GarageHomeWindow::ShowTank);
  ShowPlayer();
  ShowCurrencies();
  ShowTank();
}

void GarageHomeWindow::ShowPlayer() {
  const User::LocalProfile& profile = App::UserProfile();
  _nickname->SetText(profile.Nickname());
  _rankIcon->SetSprite(profile.Rank()->Sprite());
  _standing->SetText(
      _standingKey.GetLocalized(profile.Rank()->TitleWithoutGrade(), profile.Level()));
}

void GarageHomeWindow::ShowCurrencies() {
  const User::LocalProfile& profile = App::UserProfile();
  _energy->SetText(fmt::format("{}/{}", profile.Energy(), profile.MaxEnergy()));
  _softCurrency->SetText(Utils::MinifyLong(profile.SoftCurrency()));
  _hardCurrency->SetText(Utils::MinifyLong(profile.HardCurrency()));
}

void GarageHomeWindow::ShowTank() {
  const std::shared_ptr<TankItem>& tank = App::UserProfile().EquippedTank();
  // Without a tank the card is hidden and its old texts stay in it, so the return must come before
  // the tank is read.
  _tankCard->SetActive(tank != nullptr);
  if (!tank) return;
  _tankTitle->SetText(tank->Title());
  // A tank of tier 4 passes "IV" and its type to the localized pattern.
  _tankKind->SetText(
      _tankKindKey.GetLocalized(Utils::IntToRoman(tank->Tier()), tank->Data()->TypeDescription()));
}
