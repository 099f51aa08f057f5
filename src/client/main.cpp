#include "engine/world/world.h"

int main() {
  engine::World world;
  world.Step(0);
  engine::Log::Info("brakmor is running");
}
