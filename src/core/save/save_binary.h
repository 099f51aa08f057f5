// The binary form of a save's nodes:
//   object   int32 count; for each entry its key as a text, a type tag and the body
//   array    int32 count; for each element a type tag and the body
//   text     its length in groups of 7 bits, the lowest first; then UTF-8
//   number   a double           boolean   one byte
// A key is spelt out once; later it is "$" and its place among the keys met so far.
#pragma once

#include "core/save/save_stream.h"
#include "core/save/save_value.h"

namespace Framework {

// The keys of one pass over a tree.
class KeyStore {
 public:
  // What to write for a key.
  std::string Add(const std::string& key);
  // The key for what was read.
  std::string Get(const std::string& written);

 private:
  OrderedMap<std::string, size_t> _places;
};

class SaveWriter {
 public:
  explicit SaveWriter(SaveStream& stream) : _stream(stream) {}

  void Write(const SaveObject& object, int depth = 0);

 private:
  void Write(const SaveArray& array, int depth);
  void WriteTagged(const SaveValue& value, int depth);
  void WriteText(std::string text);

  SaveStream& _stream;
  KeyStore _keys;
};

// Raises a format error for a damaged body.
class SaveReader {
 public:
  explicit SaveReader(SaveStream& stream) : _stream(stream) {}

  void ReadInto(SaveObject& object, int depth = 0);

 private:
  void ReadInto(SaveArray& array, int depth);
  SaveValue ReadTagged(int depth);
  std::string ReadText();

  SaveStream& _stream;
  KeyStore _keys;
};

}  // namespace Framework
