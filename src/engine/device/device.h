#pragma once

#include <string>

#include "engine/world/event.h"

namespace engine {

enum class Reachability { NotReachable, CarrierData, LocalAreaNetwork };
enum class Platform { Linux, Android, IOS };

// The machine that a world runs on; a service. It starts as an imaginary one, the same everywhere,
// and a test sets what it needs. The temporary folder is `Folders::cache`.
class Device {
 public:
  // Takes the values of this machine.
  void ReadSystem();

  Reachability reachability = Reachability::LocalAreaNetwork;
  Platform platform = Platform::Linux;
  std::string model = "PC", operatingSystem = "Linux";
  int memoryMegabytes = 4096, processorCount = 4;
  std::string region = "US", language = "en";
  std::string timeZone = "+0000";  // The present distance from UTC.
  // The system's HTTP proxy: empty and -1 where it names none.
  std::string proxyHost;
  int proxyPort = -1;

  // Wishes to the system. Whoever owns the window listens and carries them out.
  // Links often come from outside, so only web and mail addresses are passed on.
  void OpenUrl(const std::string& url) const;
  void MoveToBackground() const { MovedToBackground.Raise(); }
  Event<const std::string&> UrlOpened;
  Event<> MovedToBackground;
};

}  // namespace engine
