#pragma once

#include <string>
#include <vector>

class AppTest;

// Plays until the reveal popup shows a page that can be closed, and taps "Collect". Returns the
// page's cards as "TITLE AMOUNT", such as "Gems x50". Fails the test if no popup comes.
std::vector<std::string> CollectRewards(AppTest& test);
// The same for small rewards: waits for the badge that pops up, and returns the amounts that it
// shows until it has gone.
std::vector<std::string> WatchBadge(AppTest& test);
