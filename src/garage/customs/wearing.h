// Putting customs on the tanks of the troop, and taking them off. The profile's events report each
// change to the server.
#pragma once

#include <vector>

#include "core/types/unique_id.h"
#include "garage/customs/customs_kind.h"
#include "profile/fwd.h"

class TimedGearItem;

// The piece that each slot of the troop wears; null for none. Clan cards are not among them: each
// knows its own slot.
std::vector<std::shared_ptr<TimedGearItem>> WornPieces(const User::LocalProfile& profile,
                                                       CustomsKind kind);
// What the slot's tank wears, of any kind.
CustomPtr WornCustom(CustomsKind kind, int slot);
// The first slot that wears this piece, or -1. An item that the player does not own is worn
// nowhere.
int SlotWearing(const User::LocalProfile& profile, const TimedGearItem& piece);

// These do nothing for an empty slot. If the custom is made for tanks of another tier, it stays
// where it is, and the player is told.

// Makes the slot's tank the equipped one, and puts the custom on it.
void PutOn(const CustomPtr& custom, int slot);
void TakeOff(const CustomPtr& custom, int slot);
// Takes the custom off the tank that wears it, and puts it on the slot's tank.
void MoveTo(const CustomPtr& custom, int slot);
