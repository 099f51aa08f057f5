// What a player owns, as lines of text that tests can compare.
#pragma once

#include <set>
#include <string>

#include "engine/json/json.h"
#include "profile/local_profile.h"

// Balances, goods, upgrades, orders and the troop. Energy and expired items are left out, because
// the two sides notice the passing of time at different moments.
std::multiset<std::string> Holdings(const User::LocalProfile& player);
// The same from the server's record of a player.
std::multiset<std::string> Holdings(const Json& record);
