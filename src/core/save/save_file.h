#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "core/fwd.h"
#include "engine/base/expected.h"

namespace ZRV::Core {

// One text in a file, enciphered under a password. The name may come from a server: with one that
// is no plain file name, the file never exists and cannot be written.
class SaveFile {
 public:
  SaveFile(std::string name, std::filesystem::path folder)
      : _name(std::move(name)), _path(std::move(folder)) {}

  std::filesystem::path FullPath() const { return _path.string() + "/" + _name; }
  bool Exists() const;
  void Delete() const;

  // All or nothing.
  Expected<> Write(std::string_view secret, std::string_view content) const;
  Expected<std::string> Read(std::string_view secret) const;

 private:
  std::string _name;
  std::filesystem::path _path;
};

}  // namespace ZRV::Core
