// JSON to values and back, by their field tables.
//  - A key is a field's exact name. A missing key keeps the field's value, also in nested records,
//    so reading into a used object lays the JSON over it. Lists and maps are replaced.
//  - Null gives the empty value. A fraction is rounded half to even into an integer; a number that
//    does not fit is a problem, as is a value of the wrong kind.
//  - An enumeration is its exact name, or its number.
//  - A value with a problem is skipped and reading goes on, so the caller chooses between refusing
//    the whole and telling what was skipped.
#pragma once

#include "engine/base/expected.h"
#include "engine/fields/type.h"

namespace engine {

class JsonView;

struct Problem {
  std::string path;  // "tanks[2].tier"
  std::string message;

  std::string ToString() const;
  // "FILE:LINE: path: message", given the text that was read.
  std::string ToString(std::string_view file, std::string_view text) const;
};

// One pass over a document. A format with rules of its own derives from it.
class Reading {
 public:
  // Servers send keys that we do not know; in our own files those are mistakes.
  enum class UnknownKeys { Ignore, Refuse };

  explicit Reading(UnknownKeys unknownKeys = UnknownKeys::Ignore) : _unknownKeys(unknownKeys) {}
  virtual ~Reading() = default;

  void Read(const Type& type, void* value, const Json& json);
  void Read(const Type& type, void* value, const JsonView& json);
  template <class T>
  void Read(T& value, const Json& json) {
    Read(TypeOf<T>(), &value, json);
  }

  // While it lives, problems are reported one step further down.
  class [[nodiscard]] Inside {
   public:
    Inside(Reading& reading, std::string_view key) : _reading(reading) {
      reading._path.push_back({key, 0});
    }
    Inside(Reading& reading, size_t index) : _reading(reading) {
      reading._path.push_back({{}, index});
    }
    ~Inside() { _reading._path.pop_back(); }

   private:
    Reading& _reading;
  };

  bool IsStrict() const { return _unknownKeys == UnknownKeys::Refuse; }
  std::string Path() const;
  void Report(std::string message) { Report(Path(), std::move(message)); }
  void Report(std::string path, std::string message);
  // "expected a number, found a text". It never quotes the value, which may be a secret.
  void Mismatch(std::string_view expected, const Json& found);

  const std::vector<Problem>& Problems() const { return _problems; }
  // Fails with the first problem.
  Expected<> Result() const;
  Expected<> Result(std::string_view file, std::string_view text) const;

 protected:
  // Only a format that knows scene objects can read references to them.
  virtual void ReadReference(const Type& type, AnyRef& reference, const Json& json);

 private:
  struct Step {
    std::string_view key;
    size_t index;
  };

  void ReadEnum(const Type& type, void* value, const Json& json);
  // A node is a `Json` or a `JsonView`.
  template <class Node>
  void ReadRecord(const Type& type, void* record, const Node& json);
  template <class Node>
  void ReadList(const Type& type, void* list, const Node& json);
  template <class Node>
  void ReadOptional(const Type& type, void* holder, const Node& json);
  template <class Node>
  void ReadMap(const Type& type, void* map, const Node& json);

  UnknownKeys _unknownKeys;
  std::vector<Step> _path;
  std::vector<Problem> _problems;
};

// For a `ReadJson` of a few numbers, given as a list or as an object with one-letter keys.
void ReadNumbers(std::initializer_list<float*> numbers, std::string_view letters, const Json& json,
                 Reading& reading);

// Lays `json` over `value`. On a failure the good fields have been written.
template <class T>
Expected<> ReadJson(T& value, const Json& json) {
  Reading reading;
  reading.Read(value, json);
  return reading.Result();
}

template <class T>
Expected<T> FromJson(const Json& json) {
  T value{};
  if (Expected<> read = ReadJson(value, json); !read)
    return std::unexpected(std::move(read.error()));
  return value;
}

// For the text of one of our own files: unknown keys are refused, and a failure names file and
// line.
Expected<> ReadOwnFile(const Type& type, void* value, std::string_view text, std::string_view file);
template <class T>
Expected<> ReadOwnFile(T& value, std::string_view text, std::string_view file) {
  return ReadOwnFile(TypeOf<T>(), &value, text, file);
}

// References are written as null, unless `writeReference` knows better.
Json WriteJson(const Type& type, const void* value,
               const std::function<Json(const AnyRef&)>& writeReference = {});
template <class T>
Json WriteJson(const T& value) {
  return WriteJson(TypeOf<T>(), &value);
}

}  // namespace engine
