/*
 * Declares the profile types by name, so that headers can refer to them without including their
 * full definitions; code that uses their members must include those itself.
 */
#pragma once

#include "core/fwd.h"

namespace User {
class Activity;
class CommanderAttributes;
class ConsumableInventory;
class ExpiredInventory;
class ICommanderModifier;
class Inventory;
class LocalProfile;
class Profile;
struct BattleStats;
}  // namespace User

namespace Ads {
class PlacementData;
struct PlacementState;
}  // namespace Ads

namespace FriendlyBattleParty {
struct Party;
struct PartyMember;
}  // namespace FriendlyBattleParty

namespace TeamBattleParty {
struct Party;
struct PartyMember;
}  // namespace TeamBattleParty

class ProfileHost;
