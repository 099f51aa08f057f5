#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/storage/stored_file.h"
#include "engine/world/ref.h"

namespace engine {

// A service that stores small values by key from run to run. Without `Open` they stay in memory. A
// key that holds a value of another type reads as the fallback.
class Settings : public Tracked {
 public:
  Settings();
  ~Settings() override;

  // Takes the values from the file, and keeps them there; `StoredFile` tells how damage is handled.
  // After a failure the values stay in memory, and the file is left alone.
  Expected<> Open(std::filesystem::path file, const StoredFile::Check& isSound = {});

  bool HasKey(std::string_view key) const;
  std::string GetString(std::string_view key, std::string_view fallback = {}) const;
  int GetInt(std::string_view key, int fallback = 0) const;
  float GetFloat(std::string_view key, float fallback = 0) const;
  void SetString(std::string_view key, std::string_view value);
  void SetInt(std::string_view key, int value);
  void SetFloat(std::string_view key, float value);
  void DeleteKey(std::string_view key);

  // Has the file written at the end of the frame, however often it is called. Changes are also
  // written when the application pauses or quits. A failed write is repeated every few seconds.
  void Save();
  Expected<> SaveNow();

 private:
  void Set(std::string_view key, Json value);
  void OnFrameEnd();

  StoredFile _file;
  Json _values = Json::Object{};
  bool _changed = false, _saveWanted = false;
  double _nextRetry = 0;
};

}  // namespace engine
