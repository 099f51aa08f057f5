/*
 * Turns a tree of save values into bytes and back. `SaveWriter` and `SaveReader` mirror each
 * other: both walk the tree depth first, and each fills its own `KeyStore` on the way. No table of
 * keys is stored, so the two must meet the keys in the same order, or the references would name
 * the wrong ones.
 */
#include "core/save/save_binary.h"

#include "core/text/plain_texts.h"
#include "engine/base/strings.h"

namespace Framework {
namespace {

// Spares the stack, for a crafted file and for a tree that contains itself.
int Deeper(int depth) {
  // The root has depth 0, so 256 levels fit below it and the next one raises the error.
  if (depth >= 256) throw FormatError("The save is nested too deeply");
  return depth + 1;
}

// Gives 3 for "$3" and for "$ +3". A "$" without a number after it, and "$-1", count as ordinary
// keys.
std::optional<int> PlaceNamedBy(std::string_view key) {
  if (!key.starts_with('$')) return std::nullopt;
  key = Trim(key.substr(1));
  const std::optional<int> place = ParseNumber<int>(key.substr(key.starts_with('+')));
  return place == -1 ? std::nullopt : place;
}

}  // namespace

std::string KeyStore::Add(const std::string& key) {
  // Written as it is, such a key would be read back as a reference to another one.
  if (PlaceNamedBy(key)) throw ArgumentError(fmt::format("The key \"{}\" is reserved", key), "key");
  if (const size_t* place = _places.Find(key)) return fmt::format("${}", *place);
  // Places count from 0: the keys "hp", "mp", "hp" are written as "hp", "mp", "$0".
  const size_t next = _places.size();
  _places[key] = next;
  return key;
}

std::string KeyStore::Get(const std::string& written) {
  const std::optional<int> place = PlaceNamedBy(written);
  if (!place) {
    // Takes the next place, just as the writer's `Add` did when it spelt the key out.
    Add(written);
    return written;
  }
  if (*place < 0 || *place >= std::ssize(_places))
    throw FormatError(fmt::format("The save has no key {}", written));
  return _places.begin()[*place].first;
}

void SaveWriter::Write(const SaveObject& object, int depth) {
  // Must leave out the same entries as the loop below, because the reader trusts this count to
  // find the end of the object.
  _stream.WriteNumber<int32_t>(
      std::ranges::count_if(object, [](const auto& entry) { return !entry.second.IsAbsent(); }));
  for (const auto& [key, value] : object) {
    if (value.IsAbsent()) continue;
    WriteText(_keys.Add(key));
    WriteTagged(value, depth);
  }
}

void SaveWriter::Write(const SaveArray& array, int depth) {
  _stream.WriteNumber<int32_t>(std::ranges::count(array, false, &SaveValue::IsAbsent));
  for (const SaveValue& value : array) {
    if (!value.IsAbsent()) WriteTagged(value, depth);
  }
}

void SaveWriter::WriteTagged(const SaveValue& value, int depth) {
  _stream.WriteNumber(value.GetSaveValueType());
  switch (value.GetSaveValueType()) {
    case SaveValueType::Object:
      return Write(*value.AsObject(), Deeper(depth));
    case SaveValueType::Array:
      return Write(*value.AsArray(), Deeper(depth));
    case SaveValueType::String:
      return WriteText(value.AsString());
    case SaveValueType::Number:
      return _stream.WriteNumber(value.AsDouble());
    case SaveValueType::Bool:
      return _stream.WriteNumber<uint8_t>(value.AsBool());
    case SaveValueType::Invalid:
      return;
  }
}

// A set top bit says that another group follows. A length of 300 goes out as 0xAC (the low 7 bits,
// 44, plus 0x80) and then 0x02.
void SaveWriter::WriteText(std::string text) {
  size_t length = text.size();
  for (; length >= 0x80; length >>= 7) _stream.WriteNumber<uint8_t>(length | 0x80);
  _stream.WriteNumber<uint8_t>(length);
  _stream.Write(std::move(text));
}

void SaveReader::ReadInto(SaveObject& object, int depth) {
  // A count of zero or less reads no entries.
  for (int left = _stream.ReadNumber<int32_t>(); left > 0; --left) {
    // The key is resolved before its value is read: nested objects add keys of their own, and the
    // writer numbered this one ahead of them.
    const std::string key = _keys.Get(ReadText());
    if (SaveValue value = ReadTagged(depth); !value.IsAbsent()) object.Set(key, std::move(value));
  }
}

void SaveReader::ReadInto(SaveArray& array, int depth) {
  for (int left = _stream.ReadNumber<int32_t>(); left > 0; --left) {
    if (SaveValue value = ReadTagged(depth); !value.IsAbsent()) array.Add(std::move(value));
  }
}

SaveValue SaveReader::ReadTagged(int depth) {
  const auto type = _stream.ReadNumber<SaveValueType>();
  if (type == SaveValueType::String) return ReadText();
  if (type == SaveValueType::Number) return _stream.ReadNumber<double>();
  if (type == SaveValueType::Bool) return _stream.ReadNumber<uint8_t>() != 0;

  // Types with a nested body are created empty and then filled in place, one level deeper.
  SaveValue node = SaveValue::Instantiate(type);
  if (SaveObject* object = node.AsObject()) ReadInto(*object, Deeper(depth));
  if (SaveArray* array = node.AsArray()) ReadInto(*array, Deeper(depth));
  return node;
}

std::string SaveReader::ReadText() {
  size_t length = 0;
  // Takes at most five groups, 35 bits in all; a fifth that still announces another one is an
  // error.
  for (int shift = 0; shift < 35; shift += 7) {
    const size_t group = _stream.ReadNumber<uint8_t>();
    length |= (group & 0x7f) << shift;
    if (group < 0x80) return Utils::ToValidUtf8(_stream.Read(length));
  }
  throw FormatError("The length of a saved text is malformed");
}

}  // namespace Framework
