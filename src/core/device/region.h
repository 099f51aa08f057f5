#pragma once

#include "core/app/singleton.h"

namespace ZRV {

// Where the device says it is. Read at the first use, and again at each pause and resume.
class Region final : public AutoCreateSingleton<Region> {
 public:
  static std::string Id() { return Current().id; }
  static std::string Locale() { return Current().locale; }
  static std::string TimeZone() { return Current().timeZone; }
  static void UpdateInfo();

 private:
  struct Info {
    std::string id, locale, timeZone;
  };

  static Info Ask();
  static Info Current();
  void OnCreated() override { _info = Ask(); }
  void OnPause(bool) override { _info = Ask(); }

  Info _info;
};

}  // namespace ZRV
