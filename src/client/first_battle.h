#pragma once

#include "client/options.h"

// Has the battle that the options name begin when the garage is up for the first time.
Expected<> PlanFirstBattle(const ClientOptions& options);
