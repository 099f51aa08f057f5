#pragma once

#include <set>

#include "engine/base/expected.h"
#include "engine/storage/resources.h"
#include "ui/build/blueprint.h"

namespace ui {

// A file in assets/layouts/ or one of its subfolders: it places and dresses the parts of one class.
// docs/windows.md tells the format.
class LayoutFile : public Resource {
 public:
  static constexpr std::array kExtensions{".json"};
  static Expected<std::shared_ptr<LayoutFile>> Decode(std::string_view bytes,
                                                      std::string_view file);

  // Null for a file that is missing or was refused.
  static std::shared_ptr<LayoutFile> Find(std::string_view name);
  static bool Exists(std::string_view name) { return Find(name) != nullptr; }

  // Whether a part of this name stands anywhere in it.
  bool Names(std::string_view part) const { return _names.contains(part); }
  // No value if the file doesn't name a frame.
  std::optional<Frame> FrameKind() const;
  // A failure names file, line and path, and leaves the tree half done. The file is then refused
  // for good.
  Expected<> LayOver(Blueprint& blueprint);

 private:
  std::string _file, _text;
  Json _root;  // The file's content, with its pieces expanded.
  std::set<std::string, std::less<>> _names;
  Expected<> _expanded;
  bool _refused = false;
};

}  // namespace ui
