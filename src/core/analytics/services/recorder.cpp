/*
 * Replaces the outside analytics services with classes that write down each call instead of
 * sending it. Install puts them into the current world, and from then on their calls meet in
 * Recorder::Add. That keeps the entries in memory until WriteTo has opened a file, and afterwards
 * writes them there as lines of JSON. Names in parentheses mark calls of the service itself, as
 * opposed to events.
 */
#include "core/analytics/services/recorder.h"

#include "core/analytics/module.h"
#include "core/analytics/services/services.h"
#include "engine/storage/files.h"
#include "engine/world/world.h"

namespace Analytics {
namespace {

using To = Recorder::To;

// Binds a service interface to the destination under which its calls are recorded. Interface is
// what Provide registers the class by.
template <class Outside, To kTo>
class Recorded : public Outside {
 public:
  using Interface = Outside;
  // Callers such as Monitor::LogEvent return early when nobody listens, so without this their
  // events would never reach the record.
  bool Listens() const override { return true; }

 protected:
  void Add(Text event, Params parameters = {}) {
    Service<Recorder>().Add(kTo, event, std::move(parameters));
  }
};

class RecordedEvents final : public Recorded<EventService, To::Events> {
  void Start(Text timeServer) override { Add("(start)", {{"timeServer", timeServer}}); }
  void LogIn(Text publicId) override { Add("(log in)", {{"id", publicId}}); }
  std::string DeviceId() const override { return ZRV::Modules::Analytics::FirstInstallId(); }

  void Track(Text event, const Params& parameters, bool firstOnly) override {
    // The mark is an entry of its own, directly before the event it belongs to.
    if (firstOnly) Add("(first only)");
    Add(event, parameters);
  }
  void SetUser(UserWrite write, const Params& properties) override {
    const Text call = write == UserWrite::Set       ? "(set)"
                      : write == UserWrite::SetOnce ? "(set once)"
                                                    : "(add)";
    // Bypasses the inherited Add, since user properties are recorded under To::User and not among
    // the events.
    Service<Recorder>().Add(To::User, call, properties);
  }
};

class RecordedMilestones final : public Recorded<Milestones, To::Milestones> {
  void Send(Text event, const Params& parameters) override { Add(event, parameters); }
  void Purchase(float price, Text name, Text currency) override {
    Add("(purchase)", {{"price", price}, {"name", name}, {"currency", currency}});
  }
};

// The keys that services are started with are secrets, and stay out of the record.
class RecordedAttribution final : public Recorded<Attribution, To::Attribution> {
  void Start(Text key) override { Add("(start)"); }
  std::string DeviceId() const override { return ZRV::Modules::Analytics::FirstInstallId(); }
  void SetUser(Text publicId) override { Add("(user)", {{"id", publicId}}); }
  void Log(Text event, const Params& texts) override { Add(event, texts); }
};

class RecordedCrashes final : public Recorded<CrashService, To::Crash> {
  void Start(std::function<void(Expected<>)> done) override {
    Add("(start)");
    // Reports success at once, before Start returns, so the caller's continuation must be ready to
    // run inside this call.
    done({});
  }
  void Log(Text event, const Params& texts) override { Add(event, texts); }
  // The whole line takes the place of the event name, and there are no parameters.
  void Breadcrumb(Text line) override { Service<Recorder>().Add(To::Breadcrumbs, line); }
  void SetKey(Text key, Text value) override { Add("(key)", {{std::string(key), value}}); }
  void SetUser(Text publicId) override { Add("(user)", {{"id", publicId}}); }
  void ReportError(Text error) override { Add("(error)", {{"error", error}}); }
};

class RecordedNative final : public Recorded<NativeAnalytics, To::Native> {
  void Start(Text key, bool debugBuild) override { Add("(start)", {{"debug", debugBuild}}); }
  // The timed flag is not recorded, so timed and untimed events look the same here.
  void Log(Text event, const Params& texts, bool timed) override { Add(event, texts); }
  void SetHeader(const Params& texts) override { Add("(header)", texts); }
};

class RecordedMonitor final : public Recorded<NativeMonitor, To::Monitor> {
  void Start() override { Add("(start)"); }
  void Send(Text event, const Params& texts) override { Add(event, texts); }
};

// Makes one shared object of each class and registers it under its service interface, in the order
// of the list.
template <class... StandIn>
void Provide(World& world) {
  (world.Provide<typename StandIn::Interface>(std::make_shared<StandIn>()), ...);
}

}  // namespace

std::string Recorder::Entry::ToString() const {
  return fmt::format("{} {} {}", EnumName(to), event, parameters.ToJson().ToString());
}

Recorder& Recorder::Install() {
  Recorder& recorder = Service<Recorder>();
  Provide<RecordedEvents, RecordedMilestones, RecordedAttribution, RecordedCrashes, RecordedNative,
          RecordedMonitor>(World::Current());
  return recorder;
}

Expected<> Recorder::WriteTo(const std::filesystem::path& file) {
  // Made this way, the file is its owner's alone.
  std::error_code unused;
  if (!std::filesystem::exists(file, unused)) {
    if (Expected<> made = WriteFile(file, ""); !made) return made;
  }
  // Appends, so a file from an earlier run keeps its lines. Entries already held in memory stay
  // there and are not copied into the file. If opening fails, Add goes on collecting in memory.
  _file = std::ofstream(file, std::ios::app);
  if (!_file) return Failure("Cannot open {}", file.string());
  return {};
}

void Recorder::Add(To to, Text event, Params parameters) {
  // An entry goes to one place only: memory while no file is open, the file afterwards.
  if (!_file.is_open()) return _entries.push_back({to, std::string(event), std::move(parameters)});
  const Json line = Json::Object{{"to", to}, {"event", event}, {"parameters", parameters}};
  // Flushed after each line, so a later crash of the application does not lose what was recorded
  // before it.
  _file << line.ToString() << std::endl;
}

}  // namespace Analytics
