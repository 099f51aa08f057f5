#include "metagame/records/game_data/document.h"

#include "engine/fields/mapping.h"
#include "engine/json/json_view.h"
#include "metagame/records/mapping.h"

template const Type& engine::TypeOf<HandlerResponses::Metagame::Document>();

namespace HandlerResponses {
namespace {

// The paths of the events that were left out. The server may know kinds that are newer than we are.
std::vector<std::string> DropUnknownEvents(Metagame::Document& document, const Json& events) {
  std::vector<std::string> paths;
  for (const auto& [id, event] : events.Members()) {
    const Json& type = event["type"];
    if (!type.IsString() || ParseEnum<Metagame::OfferEventType>(type.AsString())) continue;
    Log::Warning("Skipped the event {} of the unknown type \"{}\"", id, type.AsString());
    document.events.erase(UniqueId::ParseOrEmpty(id));
    paths.push_back(fmt::format("events.{}.", id));
  }
  return paths;
}

template <class Node>
Expected<> Read(Metagame::Document& document, const Node& json) {
  if (!json.IsObject()) return Failure("The game data is not an object");
  Reading reading;
  reading.Read(TypeOf<Metagame::Document>(), &document, json);

  const std::vector<std::string> dropped = DropUnknownEvents(document, json["events"]);
  for (const Problem& problem : reading.Problems()) {
    const auto holdsProblem = [&](const std::string& event) {
      return problem.path.starts_with(event);
    };
    if (std::ranges::none_of(dropped, holdsProblem))
      return Failure("{}: {}", problem.path, problem.message);
  }
  return {};
}

}  // namespace

Expected<> ReadGameData(Metagame::Document& document, const Json& json) {
  return Read(document, json);
}

Expected<> ReadGameData(Metagame::Document& document, const JsonView& json) {
  return Read(document, json);
}

Json WriteGameData(const Metagame::Document& document) { return WriteJson(document); }

}  // namespace HandlerResponses
