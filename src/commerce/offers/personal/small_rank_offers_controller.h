#pragma once

#include "app/managers.h"
#include "core/definitions/def.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"

// Offers a small pack for some military ranks to those who have never paid, each pack once.
class SmallRankOffersController final : public Component {
 public:
  static constexpr bool unlocked = false;

  // Queues the popup of the rank's pack, if there is one and the player may see it.
  void Show();
  // The pack of the player's rank, or null.
  static Def<PackItemData> GetPackItemData();
  static bool CanPopup(const Def<PackItemData>& pack);

 private:
  void OnCreated() override;
  // Has the server remember that the pack has been offered.
  static void SetExtendRecordTask(UniqueId pack);
};
