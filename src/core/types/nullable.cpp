/*
 * Compares, prints, reads and writes optional values for the three types instantiated at the end.
 * JSON goes through a plain record whose two fields carry the stored names, while a bare value is
 * read straight into the value.
 */
#include "core/types/nullable.h"

#include "core/text/format.h"
#include "engine/fields/mapping.h"

namespace {

template <class T>
struct StoredNullable {
  bool _hasValue = false;
  T _value{};
  FIELDS(_hasValue, _value)
};

}  // namespace

template <class T>
bool Nullable<T>::operator==(const Nullable& other) const {
  // Only a not-a-number differs from itself, so this is false for whole numbers and booleans.
  const bool bothNoNumber = _value != _value && other._value != other._value;
  // The values count even when both sides are empty: an empty one holding 3 differs from an empty
  // one holding 0.
  return _hasValue == other._hasValue && (_value == other._value || bothNoNumber);
}

template <class T>
std::string Nullable<T>::ToString() const {
  return _hasValue ? FormatArgument(_value).ToString() : "";
}

template <class T>
void Nullable<T>::ReadJson(const Json& json, Reading& reading) {
  if (json.IsObject()) {
    // Starts from the present state, so whatever the read leaves untouched is kept.
    StoredNullable<T> stored{_hasValue, _value};
    reading.Read(stored, json);
    _hasValue = stored._hasValue;
    _value = stored._value;
    return;
  }
  // A plain value counts as present only if reading it added no problem to the list.
  const size_t problems = reading.Problems().size();
  reading.Read(_value, json);
  if (reading.Problems().size() == problems) _hasValue = true;
}

template <class T>
Json Nullable<T>::ToJson() const {
  return WriteJson(StoredNullable<T>{_hasValue, _value});
}

// The bodies above are visible only here, so another T needs its own line or it will not link.
template class Nullable<int>;
template class Nullable<float>;
template class Nullable<bool>;
