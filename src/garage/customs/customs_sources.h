// The events and offers that give customs away. Those customs are listed although the store does
// not sell them, and their cards name the event in place of a price.
#pragma once

#include <vector>

#include "data/customs/customs_showcase.h"
#include "engine/time/date_time.h"
#include "garage/customs/customs_kind.h"

struct CustomsSource {
  ActityCustomsType type = ActityCustomsType::Null;
  std::vector<UniqueId> ids;
  // When the list of ids changes; unset if other code keeps it up to date.
  DateTime end;
};

// The running events and offers that give away drones or trails. If several give away the same
// item, the first one counts.
std::vector<CustomsSource> RunningSources(CustomsKind kind);

// The source of a custom of any kind, or `Null`.
ActityCustomsType SourceOf(CustomsKind kind, UniqueId id);
