/*
 * Records what the analytics send and puts it into short lines that tests can compare. The account
 * has to be in place before the module starts, and the events of the start are thrown away.
 */
#include "support/core/analytics_test.h"

#include "core/analytics/module.h"
#include "core/analytics/player_facts.h"

using Analytics::Params;

namespace {

std::string Brief(const Analytics::Recorder::Entry& entry) {
  // Only the keys of this count; the null values are never read.
  Params added;
  if (entry.parameters.Contains("Pid")) added = Analytics::CommonProperties({});
  for (const char* key : {"is_debug", "PlayerId", "PlyaerId", "PlayerHasVIPToFirebase",
                          "AppVersion", "Platform", "SystemLanguage", "Locale"}) {
    added.Set(key, nullptr);
  }
  Params own;
  for (const auto& [key, value] : entry.parameters) {
    if (!added.Contains(key)) own.Set(key, value);
  }
  const bool player =
      entry.parameters.Contains("Pid") || entry.parameters.Contains("PlayerHasVIPToFirebase");
  return Analytics::Recorder::Entry{entry.to, entry.event, own}.ToString() +
         (player ? " +player" : "");
}

}  // namespace

AnalyticsTest::AnalyticsTest() {
  world.Provide<Analytics::PlayerSource>(account);
  ZRV::Modules::Analytics::Initialize();
  Frames(2);
  RunFor(1.1);  // By now the queues have delivered the events of the start.
  recorder.Clear();
}

// Leaves the recorder as it is, unlike `Take`.
AnalyticsTest::Lines AnalyticsTest::SentTo(To to) const {
  Lines lines;
  for (const auto& entry : recorder.Entries()) {
    if (entry.to == to) lines.push_back(entry.event + " " + entry.parameters.ToJson().ToString());
  }
  return lines;
}

AnalyticsTest::Lines AnalyticsTest::Take() {
  Lines lines;
  for (const auto& entry : recorder.Entries()) {
    if (entry.to != To::Attribution && entry.to != To::Crash && entry.to != To::Breadcrumbs)
      lines.push_back(Brief(entry));
  }
  // Drops the entries skipped above too, so `SentTo` finds only what came after.
  recorder.Clear();
  return lines;
}
