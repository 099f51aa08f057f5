/*
 * Common ground for the tests that inject game data. A test edits the fixture's document and calls
 * Inject, which writes it into the definitions and records what was written. CurrentGameData then
 * turns the definitions back into JSON, and Differences compares that with what was expected.
 */
#pragma once

#include "app/injection/inject.h"
#include "local_server/game_data/game_data.h"
#include "metagame/records/mapping.h"
#include "support/data/shipped_content_test.h"

inline constexpr UniqueId kUnknownId = "0badf00d-0000-4000-8000-000000000001"_id;

// The game data that the current definitions stand for.
inline Json CurrentGameData() {
  return HandlerResponses::WriteGameData(LocalServer::GameDataOf(Catalogue::Current()));
}

// "path: expected, found" for each value that differs by more than a float's rounding.
inline std::vector<std::string> Differences(const Json& expected, const Json& found,
                                            const std::string& path = "") {
  std::vector<std::string> all;
  const auto compare = [&](const Json& a, const Json& b, const auto& step) {
    // Each level adds a dot and a key or index, so a path begins with a dot, as in
    // ".game.maxEnergy".
    std::ranges::move(Differences(a, b, fmt::format("{}.{}", path, step)), std::back_inserter(all));
  };
  // If the kind or the number of entries differs, the whole value is reported once, without going
  // deeper.
  const bool sameShape = expected.GetKind() == found.GetKind() &&
                         expected.Items().size() == found.Items().size() &&
                         expected.Members().size() == found.Members().size();
  if (expected.IsNumber() && found.IsNumber()) {
    // The tolerance is relative: 1000 may be off by 0.01, while an expected 0 must be met exactly.
    if (std::abs(expected.AsDouble() - found.AsDouble()) <= 1e-5 * std::abs(expected.AsDouble()))
      return {};
  } else if (sameShape && (expected.IsObject() || expected.IsArray())) {
    for (const auto& [key, value] : expected.Members()) compare(value, found[key], key);
    for (size_t i = 0; i < expected.Items().size(); ++i) compare(expected[i], found[i], i);
    return all;
  }
  if (expected != found)
    all.push_back(fmt::format("{}: {}, {}", path, expected.ToString(), found.ToString()));
  return all;
}

// The shipped definitions, and their own document to edit and inject.
class InjectionTest : public ShippedContentTest {
 public:
  void Inject() {
    // Cleared first, so that the list describes the latest injection only.
    reported.clear();
    const Expected<> injected =
        App::InjectMetagame(document, [&](IOverridable& written) { reported.push_back(&written); });
    ASSERT_TRUE(injected) << injected.error();
  }

  int TimesReported(IOverridable& written) const { return std::ranges::count(reported, &written); }

  HandlerResponses::Metagame::Document document = LocalServer::GameDataOf(catalogue);
  std::vector<IOverridable*> reported;
};
