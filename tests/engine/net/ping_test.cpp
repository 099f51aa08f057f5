/*
 * Pings the local host by name and by address and expects an answer exactly where the system lets
 * a process send echoes.
 */
#include "engine/net/ping.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <unistd.h>

#include <thread>

namespace engine {
namespace {

int RoundTripTo(const std::string& host) {
  // The Pinger is gone after this statement, so the ping has to finish without it.
  const auto ping = Pinger().Send(host);
  while (!ping->Poll()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  return *ping->Poll();
}

TEST(Pinger, ReachesAHostByNameOrAddressWhereTheSystemAllowsEchoes) {
  // Some systems refuse such sockets to ordinary users.
  const int probe = socket(AF_INET, SOCK_DGRAM, IPPROTO_ICMP);
  const bool allowed = probe >= 0;
  if (allowed) close(probe);
  for (const char* host : {"localhost", "127.0.0.1"})
    EXPECT_EQ(RoundTripTo(host) != Ping::kNoAnswer, allowed) << host;
  EXPECT_EQ(RoundTripTo(""), Ping::kNoAnswer);
}

}  // namespace
}  // namespace engine
