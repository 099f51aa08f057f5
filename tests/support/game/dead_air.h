/*
 * Hands out the client end of an in-memory link and stores the server end unused, so that end
 * lives as long as the dialer.
 */
#pragma once

#include "engine/netplay/enet_link.h"
#include "engine/netplay/memory_link.h"

// Calls a room that never answers.
struct DeadAir : engine::Dialer {
  std::unique_ptr<engine::NetworkLink> Dial(const std::string&, int) override {
    engine::LinkPair link = engine::MakeMemoryLink();
    _silent.push_back(std::move(link.server));
    return std::move(link.client);
  }

 private:
  std::vector<std::unique_ptr<engine::NetworkLink>> _silent;
};
