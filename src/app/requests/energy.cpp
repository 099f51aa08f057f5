#include "app/requests/energy.h"

#include "engine/base/pending.h"
#include "profile/local_profile.h"

namespace App {

void RefilEnergy() {
  GetMetagameHandlerClient().RefilEnergy();
  UserProfile().SetEnergy(UserProfile().MaxEnergy());
}

void BuyEnergyPack(Def<PackItemData> pack) { Pending("the store"); }
void BuyUnlimitedEnergyPack(Def<PackItemData> pack) { Pending("the store"); }

}  // namespace App
