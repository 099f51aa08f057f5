#pragma once

#include "app/managers.h"
#include "data/fwd.h"
#include "engine/fields/fields.h"
#include "engine/time/date_time.h"

// The offer of unlimited energy. The section "UnlimitedEnergy" of the remote configuration says
// when it runs.
class UnlimitedEnergyController final : public Component {
 public:
  struct Config {
    bool Enabled = false;
    DateTime StartDate, EndDate;
    FIELDS(Enabled, StartDate, EndDate)
  };

  static Config GetConfig();
  // Null if the content has none.
  static Def<PackItemData> Offer();

  bool IsActive() const;
  DateTime ExpirationDate() const { return GetConfig().EndDate; }
  void ShowWindow();
};
