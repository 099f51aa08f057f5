/*
 * Turns an event's arguments into an optional debug line and named parameters, pairing keys and
 * values by index.
 */
#include "core/analytics/event.h"

#include <fmt/args.h>

#include "engine/base/log.h"

namespace Analytics {
namespace {

std::string LogLine(Text pattern, std::span<const Json> values) {
  fmt::dynamic_format_arg_store<fmt::format_context> texts;
  for (const Json& value : values) texts.push_back(TextOf(value));
  return fmt::vformat(pattern, texts);
}

}  // namespace

void RecordServiceEvent(Text name, std::span<const Text> keys, std::span<Json> values, Text log) {
  // This must precede the loop, which moves the values out and would leave nothing to print.
  if (!log.empty()) Log::Write(Log::Level::Debug, LogLine(log, values));
  Params parameters;
  for (size_t i = 0; i < keys.size(); ++i) {
    // An argument without a key can still appear in the debug line.
    if (!keys[i].empty()) parameters.Set(keys[i], std::move(values[i]));
  }
  ThinkingLogEvent(name, std::move(parameters));
}

}  // namespace Analytics
