#pragma once

#include <string>
#include <string_view>

namespace engine {

// Finds places in a JSON text, for messages; the parser is too quick to keep track of them.
class JsonLocator {
 public:
  // Walks the text up to the first flaw of its syntax, looking out for the path `wanted`.
  JsonLocator(std::string_view text, std::string_view wanted);

  bool FoundFlaw() const { return _flawed; }
  int LineOfFlaw() const { return LineAt(_at); }
  const std::string& PathOfFlaw() const { return _path; }
  int LineOfWanted() const { return LineAt(_nearest); }

 private:
  // Each answers false at a flaw.
  bool Value(int depth);
  bool Entries(char close, int depth);
  bool Key();
  bool String();
  bool Word();
  bool Accept(char c);
  void SkipSpace();
  int LineAt(size_t offset) const;

  std::string_view _text, _wanted;
  std::string _path;
  size_t _at = 0, _nearest = 0;
  bool _flawed = false;
};

}  // namespace engine
