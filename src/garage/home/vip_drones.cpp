#include "app/catalogue.h"
#include "app/clock.h"
#include "app/managers.h"
#include "app/menus/follow_profile.h"
#include "app/requests/rewards.h"
#include "app/services.h"
#include "app/session.h"
#include "data/gear/drone_data.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

// Gets the drones that come free with VIP, and takes them off the troop while the player has none.
class VipDrones final : public Component {
 private:
  static constexpr int kLastingDays = 3650;

  void OnCreated() override {
    App::ServerSyncDone().Bind(this, &VipDrones::UpdateVipDrone);
    App::ServerSyncDone().Bind(this, &VipDrones::CheckVipEquipDrone);
    App::FollowProfile(this, [this](User::LocalProfile& profile) {
      profile.RankChanged.Bind(this, &VipDrones::UpdateVipDrone);
      profile.GradeChanged.Bind(this, &VipDrones::UpdateVipDrone);
      profile.VipExpireChanged.Bind(this, &VipDrones::CheckVipEquipDrone);
    });
  }

  void OnFrame() override {
    const bool expired = !App::UserProfile().HasVip();
    if (!std::exchange(_vipExpire, expired) && expired) CheckVipEquipDrone();
  }

  void CheckVipEquipDrone() {
    User::LocalProfile& profile = App::UserProfile();
    if (profile.HasVip()) return;
    for (const std::shared_ptr<DroneItem>& drone : auto(profile.EquippedDrones())) {
      const int slot = drone && drone->VIPFree() ? profile.UnequipDronesById(drone->Id()) : -1;
      if (slot < 0) continue;
      // The profile only raises this event for the equipped tank, but the server must be told about
      // every slot.
      if (slot != profile.EquippedTankIndex()) profile.DroneChanged.Raise();
      App::Get<GarageTankSelectControllerList>()
          .GetGarageTankSelectControllerForIndex(slot)
          ->SelectDrone(nullptr);
    }
  }

  void UpdateVipDrone() {
    const auto held = App::UserProfile().Inventory().Items<DroneItem>();
    const DateTime lasting = App::ServerTime().AddDays(kLastingDays);
    for (const Def<DronePowerUpData>& drone : Catalogue::Current().dronePowerUps) {
      const auto lasts = [&](const std::shared_ptr<DroneItem>& item) {
        return item->UniqueId() == drone->UniqueId() && item->ExpireTime() > lasting;
      };
      if (drone->VIPFree() && std::ranges::none_of(held, lasts)) return App::GiveFreeDrone();
    }
  }

  bool _vipExpire = false;  // VIP may have ended before the first frame.
};

LIVES_WITH_GARAGE(VipDrones);
