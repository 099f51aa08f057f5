/*
 * Applies server JSON to a definition in two passes: a rehearsal on a blank definition of the same
 * class, then the real read of what the rehearsal let through. The real definition is thus
 * untouched until the members have been tried. A read error ends the whole attempt, whereas an
 * unknown reference costs that one member.
 */
#include "data/overwrite.h"

#include "core/definitions/definition_class.h"
#include "core/definitions/definition_reading.h"

namespace {

class ServerReading final : public DefinitionReading {
 public:
  DefinitionAsset* Resolve(const std::string& className, const Json& reference) override {
    const auto found = Service<DefinitionSet>().Find(className, reference);
    // A failed lookup gives null to the reader, so the error is noted here for `Rehearse` to see.
    if (!found) unresolved = found.error();
    return found.value_or(nullptr);
  }

  std::string unresolved;
};

// The members that can be taken, found by reading them into a blank definition.
Expected<Json> Rehearse(const DefinitionClass& kind, const DefinitionAsset& definition,
                        const Json& fields) {
  if (!fields.IsObject()) return Failure("expected an object");
  const std::unique_ptr<DefinitionAsset> blank = kind.create();
  Json::Object sound;
  for (const JsonMember& member : fields.Members()) {
    if (member.key == "_uniqueId") continue;
    // A new reader for each member keeps `unresolved` from carrying over, so a failed reference
    // drops that member alone.
    ServerReading reading;
    reading.Read(*kind.type, kind.cast(*blank), Json::Object{member});
    if (Expected<> read = reading.Result(); !read) return std::unexpected(read.error());
    if (reading.unresolved.empty())
      sound.push_back(member);
    else
      Log::Warning("{} keeps its {}: {}", definition.AssetName(), member.key, reading.unresolved);
  }
  return sound;
}

}  // namespace

void OverwriteDefinition(DefinitionAsset& definition, const Json& fields) {
  const DefinitionClass& kind = DefinitionClass::Of(definition);
  const Expected<Json> sound = Rehearse(kind, definition, fields);
  if (!sound) return Log::Error("Cannot overwrite {}: {}", definition.AssetName(), sound.error());

  ServerReading().Read(*kind.type, kind.cast(definition), *sound);
  Log::Info("{} overwritten with {}; {}", definition.AssetName(), fields.ToString(),
            definition.ToString());
}
