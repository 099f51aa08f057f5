// A JSON object on disk that must not be lost, such as the settings or a saved game.
//   1. Every write goes to the file and then to a spare copy, "NAME.spare".
//   2. A damaged file is renamed to "NAME.damaged", and the spare copy takes its place.
//   3. What could not be written is kept, and written at `Retry` or when the object is destroyed.
//   4. Damage and failed writes are logged, and listed by `TroublesIn` for telling the player.
#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "engine/json/json.h"

namespace engine {

struct StorageTrouble {
  enum class Kind {
    Restored,  // The file was damaged, and the spare copy has taken its place.
    Lost,      // The file was damaged, and there was no good spare copy.
    Unsaved,   // The last write has failed.
  };

  Kind kind;
  std::filesystem::path file;
  // Where the damaged file is now, or why the write has failed.
  std::string detail;
};

class StoredFile {
 public:
  // Tells whether an object that is valid JSON also makes sense.
  using Check = std::function<bool(const Json&)>;

  // With an empty path nothing is stored.
  explicit StoredFile(std::filesystem::path file = {}) : _file(std::move(file)) {}
  StoredFile(StoredFile&&) = default;
  StoredFile& operator=(StoredFile&&) = default;
  ~StoredFile();

  // Answers with an empty object when nothing is stored. It fails, and moves nothing, when a file
  // exists but cannot be read; the caller must not write then.
  Expected<Json> Read(const Check& isSound = {});
  // Refuses an object that `Read` would take for damage because it is too deep or too large.
  Expected<> Write(const Json& object);

  bool Unsaved() const { return !_unsaved.empty(); }
  // Repeats the last write if that has failed.
  Expected<> Retry();
  // Forgets a write that has failed, since the object is stored elsewhere, too.
  void GiveUp();

  static std::filesystem::path SpareOf(std::filesystem::path file);

  // The troubles of the files in a folder, whichever thread has met them.
  static std::vector<StorageTrouble> TroublesIn(const std::filesystem::path& folder);

 private:
  std::filesystem::path _file;
  std::string _unsaved;
};

}  // namespace engine
