// What happens when the player uses an item that no tank wears.
#pragma once

#include <string>

struct HeldItem;

// What the item is for, and the caption of the button that uses it.
std::string DescriptionOf(const HeldItem& item);
std::string UseTextOf(const HeldItem& item);
// Uses the item, or opens the place where it can be used. If that feature is still locked, a toast
// says so.
void UseHeldItem(const HeldItem& item);
