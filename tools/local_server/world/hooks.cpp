#include "local_server/world/hooks.h"

#include "data/catalogue.h"
#include "engine/world/world.h"
#include "local_server/world/transaction.h"

namespace LocalServer {

constexpr size_t kMostDefectsKept = 100;

void Defects::Report(std::string what) {
  Log::Error("[LocalServer] {}", what);
  std::vector<std::string>& reported = Service<Defects>().reported;
  if (reported.size() < kMostDefectsKept) reported.push_back(std::move(what));
}

void Defects::Guard(std::string_view who, const std::function<void()>& work) {
  try {
    work();
  } catch (const Refusal& refusal) {
    Report(fmt::format("{} has refused: {}", who, refusal.error));
  } catch (...) {
    Report(fmt::format("{} has failed: {}", who, Fault::Current().ToString()));
  }
}

bool HasDefinitions() { return static_cast<bool>(Catalogue::Current().userProfileData); }

}  // namespace LocalServer
