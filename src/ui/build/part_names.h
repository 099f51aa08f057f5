// What the name of a field lets the builder guess about its part.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace ui {

class PartName {
 public:
  explicit PartName(std::string_view name);

  // Whether one of these lower-case words is in the name.
  bool Has(std::initializer_list<std::string_view> words) const;
  // Whether the name consists only of one of these words, apart from words like "Text" and "Btn".
  bool Is(std::initializer_list<std::string_view> words) const;
  // "_maxSpeedText" reads "Max speed".
  std::string Caption() const;
  // One of the theme's icons; empty when none fits.
  std::string_view Icon() const;

 private:
  std::vector<std::string> _words;
};

}  // namespace ui
