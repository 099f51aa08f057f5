// The veteran's name, money and supplies. Each feature adds its own share in its own file.
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "local_server/economy/ledger.h"
#include "local_server/players/ready_player.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

void EquipVeteran(Ledger& ledger) {
  HandlerResponses::UserProfile& user = ledger.user;
  const Catalogue& catalogue = Catalogue::Current();
  const std::optional<ReadyPlayer> ready = ReadyPlayerWith(user.id);
  // Number 0 is the plain veteran, and number 2 becomes "Veteran 2". An id that belongs to no
  // ready player gets the plain name too.
  user.name = ready && ready->number > 0 ? fmt::format("Veteran {}", ready->number) : "Veteran";
  user.createdAt = ledger.now.AddDays(-60);
  user.softCurrency = 250'000;
  user.hardCurrency = 5000;
  user.tankShredCurrency = 300;
  user.pointCurrency = 600;
  for (const Def<AmmoData>& ammo : catalogue.ammo) {
    // The standard ammo is passed over and gets no count here.
    if (ammo != catalogue.StandardAmmo()) user.ammoCollection[IdOf(ammo)] = 60;
  }
  for (const Def<PowerUpCardData>& card : catalogue.powerUpCards)
    user.cardCollection[IdOf(card)] = 12;
  // Fills the first slots with the first cards, which the loop above has just given him. A
  // catalogue with fewer than three cards fills fewer slots.
  for (int slot = 0; slot < std::min(3, catalogue.powerUpCards.Count()); ++slot)
    user.battleDeck->at(slot) = IdOf(catalogue.powerUpCards[slot]);
}

const OnVeteran kEquipVeteran(EquipVeteran, -1);

}  // namespace
}  // namespace LocalServer
