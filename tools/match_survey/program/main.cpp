// Plays many matches side by side, and prints how long they stay open and how often the player
// wins.
#include <atomic>
#include <thread>

#include "core/fwd.h"
#include "engine/base/log.h"
#include "engine/base/strings.h"
#include "match_survey/played_match.h"

namespace {

using namespace MatchSurvey;

constexpr std::string_view kUsage = R"(Usage: match_survey MATCHES [MODE...]
Plays so many matches of each mode with each kind of player, three at a time. The modes are
TeamBattle, Conquest and Flags unless others are named, such as PointsWar.

  won, drawn    by the player's team
  turned        one team has overtaken the other after the first quarter
  settled       the part of the match after which the winner has led for good, in the median
  kills, score  of all tanks, and of both teams, in an average match
  aim           how much of their lives the bots aim at an enemy: while ahead, and while not
)";

constexpr int kMatchesAtATime = 3;
constexpr std::string_view kMaps[] = {"Millbrook", "Saltpan", "Frostdock"};
constexpr int kBattles[] = {3, 30, 300};
// Of a player who has lost most of his battles, and of one who has won them.
constexpr float kSkills[] = {0.4f, 1.5f};
constexpr Driver kDrivers[] = {kWeakDriver, kMiddleDriver};

// `outcome` stays empty if the match has raised an error, and `PrintLine` then leaves the match
// out.
struct Match {
  std::string_view mode;
  Setting setting;
  std::optional<Outcome> outcome;
};

// The seed also decides the map and what the player has behind him.
Match Plan(std::string_view mode, const Driver& driver, int seed) {
  // Seeds 0 to 17 go through each mix of map, battles and skill once, and then it repeats. Seed 10
  // gives Saltpan (10 % 3 = 1), 3 battles (10 / 3 % 3 = 0) and a skill of 1.5 (10 / 9 % 2 = 1).
  return {mode,
          {.play = fmt::format("{}{}", mode, kMaps[seed % 3]),
           .seed = seed,
           .driver = driver,
           .battles = kBattles[seed / 3 % 3],
           .skill = kSkills[seed / 9 % 2]}};
}

// Returns when all matches have been tried: the threads are joined as `threads` is destroyed,
// which comes before `started` goes. The vector must not grow meanwhile, as the threads hold
// references into it.
void PlayAll(std::vector<Match>& matches) {
  std::atomic<size_t> started = 0;
  std::vector<std::jthread> threads;
  for (int i = 0; i < kMatchesAtATime; ++i) {
    threads.emplace_back([&] {
      // The counter hands each index to one thread, so no two write to the same match. It ends
      // above the size, since each thread has to draw one index too many to stop.
      for (size_t next; (next = started++) < matches.size();) {
        Match& match = matches[next];
        // An exception that left the thread's function would end the whole program.
        try {
          match.outcome = Play(match.setting);
        } catch (const std::exception& problem) {
          fmt::print(stderr, "{}, seed {}: {}\n", match.setting.play, match.setting.seed,
                     problem.what());
        }
      }
    });
  }
}

// Prints one line for the matches that `counts` picks, and none if no such match has an outcome.
// The means and the median below need at least one.
void PrintLine(std::string_view title, const std::vector<Match>& matches, auto counts) {
  std::vector<Outcome> outcomes;
  for (const Match& match : matches) {
    if (match.outcome && counts(match)) outcomes.push_back(*match.outcome);
  }
  if (outcomes.empty()) return;
  // `value` may be a method, a field or a lambda. A bool adds 0 or 1, so 100 times its mean is a
  // percentage.
  const auto mean = [&](auto value) {
    double sum = 0;
    for (const Outcome& outcome : outcomes) sum += std::invoke(value, outcome);
    return sum / static_cast<double>(outcomes.size());
  };
  // Divides mean by mean, so a long match weighs more than a short one. The lower limit of 1
  // avoids a division by zero when the bots have not lived a step on that side.
  const auto aim = [&](int side) {
    return 100 * mean([&](const Outcome& each) { return each.aimed[side]; }) /
           std::max(1., mean([&](const Outcome& each) { return each.lived[side]; }));
  };
  // Sorted for the median, which is the upper of the two middle values for an even number: the
  // third of four.
  std::ranges::sort(outcomes, {}, &Outcome::settledAt);
  fmt::print("{:26}{:8}{:7.0f}%{:7.0f}%{:7.0f}%{:7.0f}%{:8.1f}{:8.0f}{:7.0f}%{:7.0f}%\n", title,
             outcomes.size(), 100 * mean(&Outcome::Won), 100 * mean(&Outcome::Drawn),
             100 * mean(&Outcome::turnedLate), 100 * outcomes[outcomes.size() / 2].settledAt,
             mean(&Outcome::kills), mean(&Outcome::points), aim(0), aim(1));
}

void Print(std::span<const std::string_view> modes, const std::vector<Match>& matches) {
  fmt::print("{:26}{:>8}{:>8}{:>8}{:>8}{:>8}{:>8}{:>8}{:>8}\n", "", "matches", "won", "drawn",
             "turned", "settled", "kills", "score", "aim");
  for (const std::string_view mode : modes) {
    for (const Driver& driver : kDrivers) {
      const auto is = [&](const Match& match) {
        return match.mode == mode && match.setting.driver.name == driver.name;
      };
      // First the line for the mode and driver as a whole, then its parts by battles and skill.
      // With fewer than 18 seeds some parts may be empty and are not printed.
      PrintLine(fmt::format("{}, {}", mode, driver.name), matches, is);
      for (const int battles : kBattles) {
        for (const float skill : kSkills)
          PrintLine(fmt::format("  {} battles, {}", battles, skill < 1 ? "lost" : "won"), matches,
                    [&](const Match& match) {
                      // Comparing floats for equality works here, as `Plan` copies the skill from
                      // the same table.
                      return is(match) && match.setting.battles == battles &&
                             match.setting.skill == skill;
                    });
      }
    }
  }
}

}  // namespace

int main(int argc, char** argv) {
  const auto count = argc > 1 ? ParseNumber<int>(argv[1]) : std::nullopt;
  // `--help` also ends up here, as it is no number. It differs from a wrong call only in its exit
  // code.
  if (!count) {
    fmt::print("{}", kUsage);
    return argc == 2 && argv[1] == std::string_view("--help") ? 0 : 2;
  }
  Log::SetPrintedLevel(std::nullopt);
  std::vector<std::string_view> modes(argv + 2, argv + argc);
  if (modes.empty()) modes = {"TeamBattle", "Conquest", "Flags"};

  std::vector<Match> matches;
  // Both drivers get the same seeds, and so the same maps and careers. A count of 10 with three
  // modes makes 10 * 3 * 2 = 60 matches.
  for (int seed = 0; seed < *count; ++seed) {
    for (const std::string_view mode : modes) {
      for (const Driver& driver : kDrivers) matches.push_back(Plan(mode, driver, seed));
    }
  }
  PlayAll(matches);
  Print(modes, matches);
}
