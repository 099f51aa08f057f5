/*
 * Turns an answer's JSON into typed values through run-time type descriptions, so that the
 * header's templates share one untyped reader.
 */
#include "metagame/session/request.h"

void MetagameResponse::ReadInto(const Type& type, void* value, std::string_view member) const {
  const Json* source = member.empty() ? &body : body.Find(member);
  if (!source) throw FormatError(fmt::format("The answer to {} has no \"{}\"", route, member));
  Reading reading;
  reading.Read(type, value, *source);
  if (Expected<> read = reading.Result(); !read) {
    throw FormatError(fmt::format("Malformed answer to {}: {}", route, read.error()));
  }
}

std::optional<HandlerResponses::Error> MetagameResponse::DeserializeError() const {
  if (!body.Contains("error")) return std::nullopt;
  // Without a member name this reads the whole answer as the record, not just its "error".
  return Read<HandlerResponses::Error>();
}
