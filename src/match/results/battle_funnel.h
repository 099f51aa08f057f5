// A new player's first battles, as the tutorial's funnel counts them. `battles` is the profile's
// count at that moment.
#pragma once

void AnalyticsEnterBattle(int battles);
void AnalyticsEndBattle(int battles);
