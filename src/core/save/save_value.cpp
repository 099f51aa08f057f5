/*
 * Implements the parts of the save tree that need complete object and array types, along with its
 * Base64 form. An object becomes text by passing through SaveWriter into a stream in memory, then
 * through the encoder; loading runs the same path backwards with SaveReader. Neither stream gets a
 * key, so the text is encoded but not enciphered.
 */
#include "core/save/save_value.h"

#include <sstream>

#include "core/crypto/encodings.h"
#include "core/save/save_binary.h"
#include "engine/math/scalar.h"

namespace Framework {

SaveValue::SaveValue(SaveObject object) : _node(std::make_shared<SaveObject>(std::move(object))) {}

SaveValue::SaveValue(SaveArray array) : _node(std::make_shared<SaveArray>(std::move(array))) {}

SaveValue SaveValue::Instantiate(SaveValueType type) {
  switch (type) {
    case SaveValueType::Object:
      return SaveObject();
    case SaveValueType::Array:
      return SaveArray();
    case SaveValueType::String:
      return "";
    case SaveValueType::Number:
      // The literal is an int, so it matches the arithmetic constructor exactly and not the one
      // for `const char*`; the node holds 0.0.
      return 0;
    case SaveValueType::Bool:
      return false;
    default:
      return {};
  }
}

int SaveValue::AsInt() const { return TruncateToInt(AsDouble()); }

// The value comes by way of a double, so whole numbers beyond 2^53 may already have been rounded.
int64_t SaveValue::AsInt64() const { return TruncateToInt<int64_t>(AsDouble()); }

std::string SaveObject::ToBase64String() const {
  std::stringbuf bytes;
  SaveStream stream(bytes);
  SaveWriter(stream).Write(*this);
  return Crypto::ToBase64(bytes.view());
}

std::optional<SaveObject> SaveObject::FromBase64String(std::string_view text) {
  if (text.empty()) return std::nullopt;
  const Expected<std::string> decoded = Crypto::FromBase64(text);
  if (!decoded) throw FormatError(decoded.error());
  std::stringbuf bytes(*decoded);
  SaveStream stream(bytes);
  SaveObject object;
  SaveReader(stream).ReadInto(object);
  return object;
}

const SaveValue& SaveArray::operator[](int index) const {
  if (index < 0 || index >= Count())
    throw RangeError(fmt::format("The saved array has no element {}", index), "index");
  // The reference points into the vector, so a later Add may invalidate it.
  return _items[index];
}

}  // namespace Framework
