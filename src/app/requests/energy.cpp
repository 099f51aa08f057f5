/*
 * Gives the player energy, either by a refill or by a pack bought with hard currency. The refill
 * sends its request and fills the profile without waiting for the answer. Both kinds of pack go
 * through `BuyEnergy`, and the unlimited kind adds a callback that starts the free time once the
 * order is paid.
 */
#include "app/requests/energy.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "commerce/orders/purchase.h"
#include "core/analytics/events/commerce/milestones.h"
#include "data/packs/pack_item_data.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "profile/local_profile.h"
#include "ui/screens/keys.h"

namespace App {
namespace {

constexpr UniqueId kThreeHoursOfEnergy = "a433f8ea-f9a1-44b8-8b7b-5f7316b0f1dc"_id;

// A null pack is ignored without a message, and `bought` may be null when nothing has to follow
// the payment.
void BuyEnergy(const Def<PackItemData>& pack, void (*bought)()) {
  if (!pack) return;
  const auto paid = [bought](const OrderPtr&) {
    if (bought) bought();
    Analytics::BuyFuelsLogEvent();
  };
  Purchase(&GetInstance(), {.item = pack->CreatePackItem(),
                            .currency = Currency::Hard,
                            .ask = Ask::Never,
                            .paid = paid});
}

void StartThreeHours() {
  User::LocalProfile& profile = UserProfile();
  // The later of the two ends wins, and times are not added up. With one hour left the end moves
  // to three hours from now, and with five hours left it stays.
  profile.SetFreeEnergyEndingDate(
      std::max(profile.FreeEnergyEndingDate(), ServerTime() + TimeSpan::FromHours(3)));
  // Without a screen manager the free time is still granted, and just the popup is left out.
  if (!ScreenManager()) return;
  const Ref popup = ui::Get<ObtainItemPopupView>();
  popup->ObtainData.Add(UnlimitedEnergyPacks().Get(kThreeHoursOfEnergy));
  popup->FinishAdd();
}

}  // namespace

void RefilEnergy() {
  GetMetagameHandlerClient().RefilEnergy();
  UserProfile().SetEnergy(UserProfile().MaxEnergy());
}

void BuyEnergyPack(Def<PackItemData> pack) { BuyEnergy(pack, nullptr); }
void BuyUnlimitedEnergyPack(Def<PackItemData> pack) { BuyEnergy(pack, StartThreeHours); }

}  // namespace App
