#pragma once

#include "engine/netplay/connection.h"

namespace engine {

// How bad a link is. Reliable channels only ever get slower: a lost packet comes a round trip
// later, and holds up those behind it.
struct LinkConditions {
  double delay = 0;   // One way, in seconds.
  double jitter = 0;  // At most so much more, which lets packets overtake one another.
  float loss = 0;     // From 0 to 1.
  int seed = 0;
};

struct LinkPair {
  std::unique_ptr<NetworkLink> client, server;
};

// The two ends of a link within the process. It runs on the real clock of whichever world uses an
// end, so step both worlds alike.
LinkPair MakeMemoryLink(LinkConditions conditions = {});

}  // namespace engine
