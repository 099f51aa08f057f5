#pragma once

#include <map>

#include "engine/json/json.h"
#include "ui/fwd.h"

namespace ui {

// What all layout files share, read once in each world; a service.
class LayoutLibrary {
 public:
  LayoutLibrary();

  // The resource path of the layout of this name, in whichever subfolder of assets/layouts/ it is.
  std::string PathOf(std::string_view layout) const;

  // The pieces of all files in assets/ui/pieces/, by name.
  const Json& Pieces() const { return _pieces; }
  // The tables of assets/ui/theme.json.
  const Json& Gaps() const { return _theme["gaps"]; }
  const Json& Sizes() const { return _theme["sizes"]; }
  const Json& Animations() const { return _theme["animations"]; }

 private:
  std::map<std::string, std::string, std::less<>> _paths;
  Json _pieces, _theme;
};

}  // namespace ui
