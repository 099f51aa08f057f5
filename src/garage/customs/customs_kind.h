#pragma once

#include <memory>

#include "platform/localization/localization_key.h"

class DataItem;
namespace HandlerResponses {
enum class ClanItemType;
}

// The kinds of things that a tank can wear. These are also the tabs of the `DecorateWindow`; `Null`
// stands for no tab.
enum class CustomsKind { Parrern, Decals, Drones, Trail, ClanCard, ClanCardFlag, Null };

// A `TimedGearItem`, or a `SocialCardItem` for the last two kinds.
using CustomPtr = std::shared_ptr<DataItem>;

CustomsKind KindOf(const DataItem& custom);
// `kind` must be one of the last two.
HandlerResponses::ClanItemType CardTypeOf(CustomsKind kind);
// The name that the player reads, such as "Pattern" or "Drone".
LocalizationKey NameOf(CustomsKind kind);
