/*
 * Shows how many raffle tickets the player holds and leads to places that give more. Show reads
 * the count anew, sets the pass entry from what the passport manager already knows, then asks that
 * manager to refresh. Its Changed event runs the same check again, so the entry can appear or
 * vanish while the popup is open. Both buttons close the popup before they open another screen.
 */
#include "events/gashapon/get_lottery_tickets_popup.h"

#include "app/services.h"
#include "commerce/store/window/store_window.h"
#include "data/activity/activity.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/passport/passport_manager.h"
#include "events/passport/passport_util.h"
#include "events/passport/passport_window.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GetLotteryTicketsPopup);

namespace {

constexpr int kCategory = User::Activity::MilitaryMeritCategory_1;

}  // namespace

void GetLotteryTicketsPopup::Wire(Wiring& w) {
  w.Click(_storeButton, &GetLotteryTicketsPopup::GoToStroe);
  w.Click(_passButton, &GetLotteryTicketsPopup::GoToPass);
  w.StartsHidden(honourWarGo);
}

void GetLotteryTicketsPopup::OnCreated() {
  Window::OnCreated();
  if (auto* passes = App::Find<PassportManager>())
    passes->Changed.Bind(this, &GetLotteryTicketsPopup::CheckPass);
}

void GetLotteryTicketsPopup::Show() {
  Window::Show();
  _held->SetText(std::to_string(App::GashaponManager().RaffleTickets()));
  CheckPass();
  App::Get<PassportManager>().Refresh(kCategory);
}

// Three things must hold: passes are unlocked, a season is found for the running pass, and its
// config has raffle tickets. The season is tested for null before its config is read.
void GetLotteryTicketsPopup::CheckPass() {
  const auto* season = PassportUtil::SeasonOf(PassportManager::RunningPass(kCategory));
  honourWarGo->SetActive(PassportManager::IsUnlocked() && season && season->config.hasRaffleTicket);
}

void GetLotteryTicketsPopup::GoToStroe() {
  App::ScreenManager()->Close(this);
  App::ScreenManager()->ShowScreen(Screens::Store);
  ui::Sounds().PlayBottomBarButtons();
}

void GetLotteryTicketsPopup::GoToPass() {
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->Close(this);
  App::ScreenManager()->ShowScreen(Screens::MilitaryMerit);
}
