/*
 * Fills the pack popup for a tank sold with its upgrades, either from a user's local offer data or
 * from a bare pack and an end time. Both overloads here only build a StoreOffer and hand it to the
 * inherited Setup, which calls ShowDetails back to choose between the sale, the purchased mark and
 * the locked mark. The look button leaves for the tank's own page or for its preview, and in the
 * second case the popup queues itself to come back.
 */
#include "commerce/offers/popups/full_level_tank_popup.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/personal/full_level_tank_controller.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_data.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/upgrades/customs_store_window.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(FullLevelTankPopup);

namespace {

constexpr UniqueId kTigerKing = "2a618d89-1fa2-240a-7a4b-e574a6cb2c57"_id;

// The key begins with the public GUID, so each GUID has its own flag in the same settings.
std::string ShowedKey() { return App::Env().PublicGUID() + "_FullLevelTankOfferShowed"; }

}  // namespace

void FullLevelTankPopup::Wire(Wiring& w) {
  PackOfferWindow::Wire(w);
  w.Click(_lookButton, &FullLevelTankPopup::JumpToTargetTankScreen);
}

bool FullLevelTankPopup::Setup(const User::OfferPackLocalData& offer) {
  // The result is the start time, from which the end is counted; without one, nothing is set up
  // and the popup keeps its former offer.
  const auto start = App::Get<FullLevelTankController>().CanDisplay(offer);
  if (!start) return false;
  Setup({.kind = StoreOffer::Kind::FullLevel,
         .id = offer.Pack->UniqueId(),
         .pack = offer.Pack,
         .end = *start + offer.Duration,
         .bonusPercent = offer.Pack->PreferentialRate(),
         .fullLevelOffer = offer});
  return true;
}

void FullLevelTankPopup::Setup(const Def<PackItemData>& pack, DateTime endTime) {
  Setup({.kind = StoreOffer::Kind::FullLevel,
         .id = pack->UniqueId(),
         .pack = pack,
         .end = endTime,
         .bonusPercent = pack->PreferentialRate()});
}

void FullLevelTankPopup::ShowDetails() {
  const PackItemData& pack = *Offer().pack.As<PackItemData>();
  const Def<TankData> tank = Offer().Tank();
  ui::ShowOrHide(*_storyText,
                 tank ? LocalizationKey("store.allTech").GetLocalized(tank->Title()) : "");
  // Worked out at each setup, so a popup reused for another tank doesn't keep the flag.
  _isTigerKing = tank && tank->UniqueId() == kTigerKing;
  const bool bought = FullLevelTankController::HasOrder(pack);
  const bool owned = FullLevelTankController::HaveTank(pack);
  // An order for this pack wins over owning the tank: the locked mark is for a tank that came
  // another way. Either case takes the price away.
  _purchasedMark->SetActive(bought);
  _lockedMark->SetActive(owned && !bought);
  ShowSale(!bought && !owned);
}

void FullLevelTankPopup::JumpToTargetTankScreen() {
  // The base window empties its offer when the time runs out, so the pack may be null.
  const Def<TankData> tank = Offer().pack ? Offer().Tank() : nullptr;
  if (!tank) return;
  if (App::UserProfile().HasTank(tank)) return ui::Get<CustomsStoreWindow>()->Inter(tank);
  ui::Get<TankPreviewListWindow>()->TakeAdvise(tank);
  App::ScreenManager()->Close(this);
  App::ScreenManager()->ShowScreen(Screens::TankPreview);
  // The offer returns with the player, who may have bought the tank meanwhile.
  App::ScreenManager()->EnqueueWindow(
      this, GameScreen::WindowPriority::High, [this](auto&) { Setup(StoreOffer(Offer())); }, 0);
}

// Only the presence of the key counts; the stored 0 is never read here.
bool FullLevelTankPopup::Showed() { return Service<Settings>().HasKey(ShowedKey()); }
void FullLevelTankPopup::SaveShowed() { Service<Settings>().SetInt(ShowedKey(), 0); }

bool FullLevelTankPopup::TakeKeepsPremiumOfferAway() {
  const auto popup = ui::Find<FullLevelTankPopup>();
  return popup && std::exchange(popup->_isTigerKing, false);
}
