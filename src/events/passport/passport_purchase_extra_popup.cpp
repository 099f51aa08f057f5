// The two packs that sell the extra track of a battle pass.
#include "app/catalogue.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/buy_mode_ui_controller.h"
#include "data/packs/pack_item_data.h"
#include "data/themes/pass_port_ui_data.h"
#include "events/passport/passport_manager.h"
#include "events/passport/passport_purchase_popup.h"
#include "events/passport/passport_tiles.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(PassportPurchaseExtraPopup);

namespace {

// The customs of a pack, patterns first, and its tank shreds.
std::vector<ui::RewardLook> ExtrasOf(const Def<PackItemData>& pack) {
  LocalAnnex extras = PassportManager::ExtrasOf(pack);
  // Takes the shreds out of the annex before the looks are made, so that their tile comes once,
  // and after the customs.
  const int shreds = std::exchange(extras.tankShredCurrency, 0);
  std::vector<ui::RewardLook> looks = Rewards::LooksOf(extras);
  if (shreds > 0) looks.push_back(Rewards::LookOf({nullptr, ItemType::TankShredCurrency, shreds}));
  return looks;
}

}  // namespace

// The category must be set before the window is appended, because `Show` finds the pass by it.
void PassportPurchaseExtraPopup::Open(int category) {
  const auto popup = ui::Get<PassportPurchaseExtraPopup>();
  popup->_category = category;
  App::ScreenManager()->AppendWindow(popup);
}

void PassportPurchaseExtraPopup::Wire(Wiring& w) {
  w.Click(_purchaseButton, &PassportPurchaseExtraPopup::Buy);
  w.Click(_purchaseDeluxeEditionButton, &PassportPurchaseExtraPopup::DeluxeEditionBuy);
  w.On(_buyModeUiController->IsPointModeAciton, &PassportPurchaseExtraPopup::RefreshButtonState);
}

void PassportPurchaseExtraPopup::OnCreated() {
  Window::OnCreated();
  auto* manager = App::Find<PassportManager>();
  if (!manager) return;
  manager->Changed.Bind(this, [this, manager](int) {
    // A hidden popup can ignore the event, since `Show` reads everything anew.
    if (!ActiveInHierarchy()) return;
    RefreshButtonState();
    // Another device of the player has bought it.
    const auto* pass = PassportManager::RunningPass(_category);
    // The player's own purchase must not close the popup from here while its rewards are being
    // revealed. During the order, `IsBuyingTrack` holds it open. When the new record arrives, that
    // flag is already cleared, so the reveal popup is tested as well; `ExtraTrackBought` then
    // closes this one after the reveal.
    if (pass && pass->hasExtraRewards && !manager->IsBuyingTrack() &&
        !ObtainItemPopupView::IsOnScreen())
      App::ScreenManager()->Close(this);
  });
  manager->ExtraTrackBought.Bind(this, [this](int) {
    if (ActiveInHierarchy()) App::ScreenManager()->Close(this);
  });
}

void PassportPurchaseExtraPopup::Show() {
  Window::Show();
  InitInfos();
}

// Fills the popup for the running season, and closes it if there is none or if either pack is
// missing, as both are offered side by side.
void PassportPurchaseExtraPopup::InitInfos() {
  const auto* pass = PassportManager::RunningPass(_category);
  const User::MilitaryMeritData* season = PassportUtil::SeasonOf(pass);
  if (!season || !season->config.seniorPack || !season->config.luxuryPack)
    return App::ScreenManager()->Close(this);
  // The packs are kept because `BuyPack` sells exactly these two, the ones whose prices the
  // buttons show.
  _seniorPack = season->config.seniorPack;
  _luxuryPack = season->config.luxuryPack;
  // The popup closes by itself when the season ends while it is open.
  _timeText->CountTo(pass->endDate, {.ended = [this] { App::ScreenManager()->Close(this); }});

  // A season whose pack adds no levels hides that line.
  const int levels = season->config.luxuryAddLevel;
  _deluxeEditionLevelUpContent->SetActive(levels > 0);
  _deluxeEditionLevelUpText->SetText(LocalizationKey("pass.deluxe.levels").GetLocalized(levels));
  ShowOnTiles(_deluxeEditionItems, *_deluxeEditionItem, *_deluxeItemParent, ExtrasOf(_luxuryPack));
  App::CurrentPassPortUiData(pass->eventId.ToString(),
                             [self = Ref(this)](const Def<PassPortUIData>& theme) {
                               if (!self || !theme) return;
                               if (theme->BuyLevelWindowBg())
                                 self->_backgroundImage->SetSprite(theme->BuyLevelWindowBg());
                               if (theme->MainRewardSprite())
                                 self->_mainRewardIcon->SetSprite(theme->MainRewardSprite());
                               self->_bundleText->SetText(TextOrEmpty(theme->BundlesNameKey()));
                             });
  // The switch between the ways of paying is shown as soon as one of the two packs has a price in
  // points.
  _buyModeUiController->SetActive(_seniorPack->BaseStoreInfo()._currencyPointsCost.has_value() ||
                                  _luxuryPack->BaseStoreInfo()._currencyPointsCost.has_value());
  RefreshButtonState();
}

void PassportPurchaseExtraPopup::RefreshButtonState() {
  // Events can arrive before `InitInfos` has found the packs.
  if (!_seniorPack || !_luxuryPack) return;
  const auto* pass = PassportManager::RunningPass(_category);
  // A pass that has ended, a track that is owned and an order under way each turn off both
  // buttons. The prices are still drawn, and drawn again on each call, since a change of the
  // paying mode also leads here.
  const bool canBuy =
      pass && !pass->hasExtraRewards && !App::Get<PassportManager>().IsBuyingTrack();
  _purchaseButton->Show(App::PriceLookOf(*_seniorPack->CreatePackItem()));
  _purchaseDeluxeEditionButton->Show(App::PriceLookOf(*_luxuryPack->CreatePackItem()));
  _purchaseButton->SetInteractable(canBuy);
  _purchaseDeluxeEditionButton->SetInteractable(canBuy);
}

// The season and the ownership are checked again by `BuyExtraTrack`, so a tap on an outdated
// button sells nothing.
void PassportPurchaseExtraPopup::BuyPack(bool deluxe) {
  App::Get<PassportManager>().BuyExtraTrack(_category, deluxe ? _luxuryPack : _seniorPack);
}
