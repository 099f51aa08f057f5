#pragma once

#include <filesystem>
#include <fstream>
#include <vector>

#include "core/analytics/params.h"

namespace Analytics {

// Stands in for all outside services, and keeps what they are sent, in order.
class Recorder {
 public:
  enum class To { Events, User, Milestones, Attribution, Crash, Breadcrumbs, Native, Monitor };

  struct Entry {
    To to;
    // A call that is no event is named in brackets: "(start)", "(set once)".
    std::string event;
    Params parameters;

    // `Events login {"first_login":true}`
    std::string ToString() const;
  };

  // Takes the place of the current world's services. Do it before anything is reported.
  static Recorder& Install();

  // From now on entries are appended to the file, a JSON object a line, and are not kept.
  Expected<> WriteTo(const std::filesystem::path& file);

  void Add(To to, Text event, Params parameters = {});
  const std::vector<Entry>& Entries() const { return _entries; }
  void Clear() { _entries.clear(); }

 private:
  std::vector<Entry> _entries;
  std::ofstream _file;
};

}  // namespace Analytics
