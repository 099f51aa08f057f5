/*
 * Checks a game data document, saves the present definitions once, and lets the sections write
 * over them. `AdoptGameData` decides by hash whether that is needed, and can put the saved values
 * back. The snapshot and the hash live in one shared `Injected`, which must change together with
 * the definitions.
 */
#include "app/injection/inject.h"

#include <fmt/ranges.h>

#include "app/injection/sections.h"
#include "core/definitions/definition_snapshot.h"
#include "data/activity/activity.h"
#include "engine/world/world.h"

namespace App {
namespace {

using Injection::Document;

struct Injected {
  std::optional<DefinitionSnapshot> before;  // None while nothing is injected.
  std::string hash;
};

Expected<> Check(const Document& document) {
  if (!document.lacking.empty())
    return Failure("The game data lacks {}", fmt::join(document.lacking, ", "));
  const auto& vip = document.game.vipInfo;
  // The VIP section reads the records by index up to this number. With 8 records and 10 announced,
  // it would read past the end.
  if (std::ssize(vip.vipLevels) < vip.numberOfLevels)
    return Failure("The game data has {} of its {} VIP levels", vip.vipLevels.size(),
                   vip.numberOfLevels);
  return {};
}

DefinitionSnapshot SnapshotOfAll() {
  DefinitionSnapshot snapshot;
  for (const auto& definition : Catalogue::Current().All()) snapshot.Add(*definition);
  snapshot.Add(User::Activity::Current());  // The content need not have one.
  return snapshot;
}

void DropOverrides() {
  // Takes the state out and leaves an empty one, so a second call does nothing and the next
  // injection makes a new snapshot.
  const Injected injected = std::exchange(Service<Injected>(), {});
  if (!injected.before) return;
  injected.before->Restore();

  // These are no fields: only the server fills them.
  User::Activity& activity = User::Activity::Current();
  activity._militaryMerit.clear();
  activity.ConjoinedOfferLocalData.reset();
  activity.OfferPackLocalDatas.clear();
  Log::Info("Metagame overrides dropped");
}

}  // namespace

Expected<> InjectMetagame(const Document& metagameJson, const OverridesCallback& overriden) {
  if (Expected<> sound = Check(metagameJson); !sound) return sound;

  Injected& injected = Service<Injected>();
  // Taken only before the first injection. A later snapshot would save injected values as if they
  // were the built-in ones.
  if (!injected.before) injected.before = SnapshotOfAll();
  // From here on the definitions no longer match the old hash. `AdoptGameData` sets the new one
  // only after success, so a direct call to this function leaves no hash that could cause a needed
  // injection to be skipped.
  injected.hash.clear();

  Injection::Frame frame{Catalogue::Current(), overriden};
  Injection::DoInject(frame, metagameJson);
  Log::Info("Metagame injected");
  return {};
}

Expected<> AdoptGameData(const HandlerResponses::MetagameFile& fetched) {
  if (!fetched.requiresInject) DropOverrides();
  if (fetched.hash == Service<Injected>().hash) {
    Log::Info("Metagame inject skipped");
    return {};
  }
  if (Expected<> injected = InjectMetagame(*fetched.metagame); !injected) return injected;
  Service<Injected>().hash = fetched.hash;
  Log::Info("Metagame injected (new hash)");
  return {};
}

}  // namespace App
