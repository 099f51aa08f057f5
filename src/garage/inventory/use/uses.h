// What using something that the player holds means, for each kind that is not worn by a tank.
#pragma once

#include <string>

struct HeldItem;

// What the thing is for, and the caption of the button that uses it.
std::string DescriptionOf(const HeldItem& item);
std::string UseTextOf(const HeldItem& item);
// Uses it, or leads to the place where it is used. A feature that is closed is told in a toast.
void UseHeldItem(const HeldItem& item);
