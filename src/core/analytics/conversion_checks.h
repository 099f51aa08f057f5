// Counts a new player's early activity, and marks in the stored settings which thresholds it passes
// in the first two, four and seven days. No service is told. Until `Init` all else does nothing.
#pragma once

#include "core/types/currency.h"
#include "core/types/unique_id.h"

namespace AnalyticsEventX {

// At every connection.
void Init(UniqueId userId);

void StartSession();
void ScoreChanged();
void InstantRespawn();
// These count attempts, whatever comes of them.
void UpgradeBought();
void AttemptBuyProduct(Currency currency);
void BoughtProduct(Currency currency);

}  // namespace AnalyticsEventX
