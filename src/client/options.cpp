/*
 * Turns the command line into a ClientOptions, or into a message about the first mistake. Parse
 * handles the plain switches itself and hands every other name, with the argument after it, to
 * ReadValueOption, which looks it up in kValueOptions and calls the reader of that row. Rules that
 * join two options are checked once all arguments are read.
 */
#include "client/options.h"

#include "engine/base/strings.h"

const std::string_view ClientOptions::kUsage = R"(Usage: brakmor [OPTION]...
Without options, a local server starts with the client and ends with it.

  --server HOST:PORT   play on another metagame server
  --pin FILE           reach it over TLS, trusting this certificate's key alone
  --home DIR           keep settings, caches and local players here
  --player ID          play as this user, for this run only; the local server also has
                       "veteran" ("veteran-2" ... for a second one), and "battles-N" for a
                       player after N battles
  --lesson NAME        the first lesson of a new player: "arena" or "inverted" in place of the
                       usual one
  --battle MODE        from the garage, search a battle: FreeForAll, TeamBattle, Conquest, Flags...
  --room HOST:PORT     from the garage, join this room
  --size WIDTHxHEIGHT  the size of the window (1280x720)
  --offscreen          draw without a screen or a sound device
  --frames N           end after N frames
  --picture FILE       write the last frame as a PNG
  --gallery            show the windows and the theme instead of the game
  --help               show this text
)";

namespace {

constexpr int kLongestSide = 8192;

// An empty optional compares as less than any number, so text that is no number fails the first
// test and ends as nullopt, like 0 or a number above `max`.
std::optional<int> NumberUpTo(int max, std::string_view text) {
  const std::optional<int> number = ParseNumber<int>(text);
  return number >= 1 && number <= max ? number : std::nullopt;
}

// Splits at the last colon, because an IPv6 host has colons of its own: "[::1]:7000" gives the
// host "::1" and the port 7000. The member is written even when the answer is false, which does no
// harm as Parse then discards the options.
template <auto Member>
bool ReadAddress(ClientOptions& options, std::string_view text) {
  const size_t colon = text.rfind(':');
  if (colon == text.npos) return false;
  std::string_view host = text.substr(0, colon);
  if (host.starts_with('[') && host.ends_with(']')) host = host.substr(1, host.size() - 2);
  const std::optional<int> port = NumberUpTo(UINT16_MAX, text.substr(colon + 1));
  options.*Member = {std::string(host), port.value_or(0)};
  return port && !host.empty();
}

// A bad side becomes 0, which the last line turns into a refusal: "800x600" passes, "800x0" and
// "800" do not.
bool ReadSize(ClientOptions& options, std::string_view text) {
  const auto sides = Split(text, 'x');
  if (sides.size() != 2) return false;
  options.width = NumberUpTo(kLongestSide, sides[0]).value_or(0);
  options.height = NumberUpTo(kLongestSide, sides[1]).value_or(0);
  return options.width && options.height;
}

bool ReadFrames(ClientOptions& options, std::string_view text) {
  options.frames = NumberUpTo(INT32_MAX, text);
  return options.frames.has_value();
}

// Takes the text as it is. ReadValueOption has already refused an empty one, so an empty member
// still means that the option was not given.
template <auto Member>
bool ReadText(ClientOptions& options, std::string_view text) {
  options.*Member = text;
  return true;
}

bool ReadLesson(ClientOptions& options, std::string_view text) {
  options.lesson = text;
  return text == "arena" || text == "inverted";
}

// `needs` completes the message "NAME needs ...", so it has to read as a noun phrase. `read`
// stores the value and answers false if it does not fit.
struct ValueOption {
  std::string_view name, needs;
  bool (*read)(ClientOptions&, std::string_view);
};

// An option that takes a value needs only a row here and a line in kUsage. Switches without a
// value belong in Parse.
constexpr ValueOption kValueOptions[] = {
    {"--server", "HOST:PORT", ReadAddress<&ClientOptions::server>},
    {"--room", "HOST:PORT", ReadAddress<&ClientOptions::room>},
    {"--lesson", "\"arena\" or \"inverted\"", ReadLesson},
    {"--battle", "a mode", ReadText<&ClientOptions::battle>},
    {"--pin", "a file", ReadText<&ClientOptions::pin>},
    {"--home", "a folder", ReadText<&ClientOptions::home>},
    {"--player", "a user id", ReadText<&ClientOptions::player>},
    {"--size", "WIDTHxHEIGHT", ReadSize},
    {"--frames", "a number above 0", ReadFrames},
    {"--picture", "a file", ReadText<&ClientOptions::picture>},
};

Expected<> ReadValueOption(ClientOptions& options, std::string_view name, std::string_view value) {
  const auto option = std::ranges::find(kValueOptions, name, &ValueOption::name);
  if (option == std::end(kValueOptions)) return Failure("Unknown option \"{}\"", name);
  // A value that looks like an option means that the real one was left out: "--home --offscreen"
  // is reported as "--home needs a folder" instead of naming a folder "--offscreen".
  if (value.empty() || value.starts_with("--")) return Failure("{} needs {}", name, option->needs);
  if (!option->read(options, value))
    return Failure("{} needs {}, not \"{}\"", name, option->needs, value);
  return {};
}

}  // namespace

Expected<ClientOptions> ClientOptions::Parse(std::span<const std::string_view> arguments) {
  ClientOptions options;
  // An option with a value moves `i` on to that value, and the loop's own step then reaches the
  // next name. If such an option comes last, an empty value is passed on and refused.
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string_view name = arguments[i];
    if (name == "--help" || name == "-h") {
      options.help = true;
    } else if (name == "--gallery") {
      options.gallery = true;
    } else if (name == "--offscreen") {
      options.offscreen = true;
    } else if (auto read =
                   ReadValueOption(options, name, ++i < arguments.size() ? arguments[i] : "");
               !read) {
      return std::unexpected(read.error());
    }
  }
  // These checks wait for the end of the loop so that the order of the options does not matter.
  if (!options.pin.empty() && !options.server) return Failure("--pin needs --server");
  if (!options.lesson.empty() && options.server)
    return Failure("--lesson needs the local server that starts with the client");
  return options;
}
