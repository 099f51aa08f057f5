/*
 * Shows the point balance under a title that fits the reason for opening, with links to two
 * communities. SetUp stores the reason and writes the title, and Show applies it again and
 * refreshes the balance.
 */
#include "commerce/popups/point_currency_tip_pop.h"

#include "app/links.h"
#include "app/session.h"
#include "engine/canvas/text/text.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(PointCurrencyTipPop);

void PointCurrencyTipPop::Wire(Wiring& w) {
  w.Click(_facebookButton, &PointCurrencyTipPop::OpenFacebookPlatform);
  w.Click(_discordButton, &PointCurrencyTipPop::OpenDiscordPlatform);
  w.Control("Ok", &PointCurrencyTipPop::Back);
}

void PointCurrencyTipPop::SetUp(PointPopTpe type) {
  // A value outside the two known ones leaves the earlier type in place, and the title is written
  // from that.
  if (type == PointPopTpe::GetPoint || type == PointPopTpe::PointNotEnough) _type = type;
  _titleText->SetText(
      (_type == PointPopTpe::GetPoint ? _getPoitnKey : _pointNotEnoughKey).GetLocalized());
}

void PointCurrencyTipPop::Show() {
  Window::Show();
  SetUp(_type);
  _balance->SetText(Format("{0:N0}", App::UserProfile().PointCurrency()));
  // Without links both buttons are hidden.
  _facebookButton->SetActive(App::HasLinks());
  _discordButton->SetActive(App::HasLinks());
}

void PointCurrencyTipPop::OpenFacebookPlatform() { App::OpenLink("facebook"); }
void PointCurrencyTipPop::OpenDiscordPlatform() { App::OpenLink("discord"); }
