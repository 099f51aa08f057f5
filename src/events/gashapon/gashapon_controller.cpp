// What the lucky wheel does in the menus while its page is closed: it takes the feed of others'
// prizes, and announces new tickets.
#include "app/menus/follow_profile.h"
#include "app/push_events.h"
#include "app/services.h"
#include "app/session.h"
#include "data/tokens/token_kinds.h"
#include "engine/fields/mapping.h"
#include "events/gashapon/gashapon_manager.h"
#include "garage/rewards/popups/new_item_popup.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

namespace Windows {
inline const ui::Key<NewItemPopup> NewTicketsPopup{"NewTicketsPopup"};
}

class GashaponController final : public Component {
 private:
  void OnCreated() override {
    App::GashaponPrizeUpdated().Bind(this, [](const Json& push) {
      if (auto prize = PrizeIn(push)) App::GashaponManager().AddGashaponPrize(*prize);
    });
    App::GashaponPrizeUpdatedForLuck().Bind(this, [](const Json& push) {
      if (auto prize = PrizeIn(push)) App::GashaponManager().AddGashaponPrizeForLuck(*prize);
    });
    App::FollowProfile(this, [this](User::LocalProfile& profile) {
      // A queued popup must be removed when another player signs in.
      if (const UniqueId player = profile.PublicId(); std::exchange(_player, player) != player)
        if (auto* popup = Windows::NewTicketsPopup.Find())
          App::ScreenManager()->DequeueWindow(popup);
      profile.Inventory().Added.Bind(this, &GashaponController::OnAdded);
    });
  }

  // The record may come by itself or as the member "action".
  static std::optional<GashaponManager::Prize> PrizeIn(const Json& push) {
    const Json& record = push.Contains("action") ? push["action"] : push;
    if (!record["rewards"].IsObject()) return std::nullopt;
    const auto prize = FromJson<GashaponManager::Prize>(record);
    return prize ? std::optional(*prize) : std::nullopt;
  }

  void OnAdded(const User::Inventory::ItemPtr& item) {
    const auto* tickets = dynamic_cast<const RaffleTicketsData::Item*>(item.get());
    if (!tickets || !App::ScreenManager()) return;
    // The page of the wheel already shows the new tickets.
    if (App::ScreenManager()->IsActiveScreen(Screens::Gashapon)) return;
    NewItemPopup& popup = *Windows::NewTicketsPopup;
    popup.Setup(tickets->Data());
    popup.SetButtonEvent([] {
      App::ScreenManager()->Close(Windows::NewTicketsPopup);
      App::GashaponManager().ShowScreen();
    });
    App::ScreenManager()->EnqueueWindow(&popup, GameScreen::WindowPriority::High);
  }

  UniqueId _player;
};

LIVES_WITH_GARAGE(GashaponController);
