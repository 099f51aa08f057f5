// Which offers the player has seen and bought, as the profile's extend record keeps it.
#pragma once

#include <functional>
#include <vector>

#include "core/definitions/def.h"
#include "core/tasks/task.h"
#include "data/fwd.h"
#include "metagame/records/user/extend_record.h"

namespace App {

// Notes a bought pack in the profile only: the server has noted it with the purchase.
void AddOfferPacksExiendRecord(std::string classify, UniqueId itemId);
// Tells the server of offers that have been shown, and notes them in the profile once it agrees.
// `finished` runs in any case.
void AddTriggerOffersExiendRecord(std::vector<HandlerResponses::UserTriggerOffer> offers,
                                  std::function<void(Framework::Task<bool>&)> finished = {});

// The packs that sell points.
std::vector<Def<PackItemData>> PointCurrencyPackItem();

}  // namespace App
