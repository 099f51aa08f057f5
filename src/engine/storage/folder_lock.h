#pragma once

#include <filesystem>
#include <utility>

#include "engine/base/expected.h"

namespace engine {

// Keeps other programs of ours out of a folder for as long as it lives. The system releases the
// lock when the process ends in any way, and it needs no right to write.
class FolderLock {
 public:
  // Makes the folder if it is missing, and removes the unfinished files of its last owner, who gets
  // a few seconds to leave.
  static Expected<FolderLock> Take(const std::filesystem::path& folder);

  FolderLock(FolderLock&& other) : _descriptor(std::exchange(other._descriptor, -1)) {}
  ~FolderLock();

 private:
  explicit FolderLock(int descriptor) : _descriptor(descriptor) {}

  int _descriptor;
};

}  // namespace engine
