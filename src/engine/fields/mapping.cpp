/*
 * Walks a value and its JSON side by side, guided by the Type tables, to read or write it.
 * Reading::Read picks a method by kind, and records, lists, maps and optionals call Read again for
 * their parts, while Inside keeps the path to the current place. Problems gather in the Reading
 * with that path and do not stop the walk; Result then gives the first. WriteJson makes the same
 * walk the other way, and map keys pass through ReadKey and WriteKey.
 */
#include "engine/fields/mapping.h"

#include "engine/base/strings.h"
#include "engine/json/json_view.h"

namespace engine {
namespace {

// A hostile document must not fill the memory with complaints.
constexpr size_t kMostProblems = 1000;

// Indexed by the number of a Json's kind in Mismatch, so the entries must follow the order of that
// enumeration.
constexpr std::string_view kKindNames[] = {"null",   "true or false", "a number", "a number",
                                           "a text", "a list",        "an object"};

// Keys mostly come in the order of the fields, so the search begins where the last one ended.
const Field* FindField(std::span<const Field> fields, std::string_view name, size_t& next) {
  // After "hard" is found at 0, next is 1 and "soft" matches at once. An unknown name costs one
  // full round and leaves the search at the same place. With no fields the loop never touches the
  // span.
  for (size_t tried = 0; tried < fields.size(); ++tried) {
    if (next == fields.size()) next = 0;
    if (const Field& field = fields[next++]; field.name == name) return &field;
  }
  return nullptr;
}

}  // namespace

void Reading::Read(const Type& type, void* value, const Json& json) {
  if (json.IsNull()) {
    // The empty value is T(), not the default written in the enclosing record: null for a field
    // declared as int tier = 3 gives 0. A type without reset keeps what it has.
    if (type.reset) type.reset(value);
    return;
  }
  switch (type.kind) {
    case Type::Kind::Value:
      return type.read(value, json, *this);
    case Type::Kind::Enum:
      return ReadEnum(type, value, json);
    case Type::Kind::Record:
      return ReadRecord(type, value, json);
    case Type::Kind::List:
      return ReadList(type, value, json);
    case Type::Kind::Map:
      return ReadMap(type, value, json);
    case Type::Kind::Optional:
      return ReadOptional(type, value, json);
    case Type::Kind::Reference:
      return ReadReference(type, *static_cast<AnyRef*>(value), json);
  }
}

// Only the leaves ever become a `Json`.
void Reading::Read(const Type& type, void* value, const JsonView& json) {
  // Null is sent to the default branch whatever the kind, so that the other Read alone decides
  // what null means.
  switch (json.IsNull() ? Type::Kind::Value : type.kind) {
    case Type::Kind::Record:
      return ReadRecord(type, value, json);
    case Type::Kind::List:
      return ReadList(type, value, json);
    case Type::Kind::Map:
      return ReadMap(type, value, json);
    case Type::Kind::Optional:
      return ReadOptional(type, value, json);
    default:
      return Read(type, value, json.ToJson());
  }
}

void Reading::ReadEnum(const Type& type, void* value, const Json& json) {
  // A number is taken without asking whether it has a name. One that does not fit an int falls
  // through and is reported as a mismatch.
  if (json.IsInteger() && std::in_range<int>(json.AsInt64()))
    return type.setEnum(value, json.AsInt());
  if (!json.IsString()) return Mismatch("a name", json);
  if (std::optional<int> number = type.names().Value(json.AsString()))
    return type.setEnum(value, *number);
  Report(fmt::format("\"{:.32}\" is no {}", json.AsString(), TypeName(*type.id)));
}

template <class Node>
void Reading::ReadRecord(const Type& type, void* record, const Node& json) {
  if (!json.IsObject()) return Mismatch("an object", json);
  const std::span<const Field> fields = type.fields(record);
  size_t next = 0;
  for (const auto& [key, value] : json.Members()) {
    // The step is added before the lookup, so an unknown key is named in the path of its own
    // problem.
    Inside inside(*this, key);
    if (const Field* field = FindField(fields, key, next)) {
      Read(field->type(), field->In(record), value);
    } else if (IsStrict()) {
      Report("unknown key");
    }
  }
}

template <class Node>
void Reading::ReadList(const Type& type, void* list, const Node& json) {
  if (!json.IsArray()) return Mismatch("a list", json);
  const auto& items = json.Items();
  // Emptying first makes the entries of a growable list new ones; otherwise old values would show
  // through where the JSON lacks a key.
  type.resize(list, 0);
  type.resize(list, items.size());
  // For three items and a std::array of two, resize does nothing, count is 2, and the third item
  // is reported and dropped.
  const size_t count = std::min(items.size(), type.size(list));
  if (count < items.size()) Report(fmt::format("at most {} entries fit", count));
  const Type& element = type.element();
  for (size_t i = 0; i < count; ++i) {
    Inside inside(*this, i);
    Read(element, type.at(list, i), items[i]);
  }
}

template <class Node>
void Reading::ReadMap(const Type& type, void* map, const Node& json) {
  if (!json.IsObject()) return Mismatch("an object", json);
  const auto& members = json.Members();
  type.resize(map, members.size());
  for (const auto& [key, value] : members) {
    Inside inside(*this, key);
    // A refused key skips only its own entry. An entry whose value has a problem stays in the map.
    if (void* entry = type.insert(map, std::string(key), *this)) Read(type.element(), entry, value);
  }
}

// An absent value stays absent when what is offered is of no use at all.
template <class Node>
void Reading::ReadOptional(const Type& type, void* holder, const Node& json) {
  const bool wasAbsent = type.size(holder) == 0;
  const size_t problems = _problems.size();
  type.resize(holder, 1);
  // The address is fetched after resize, which may have replaced a shared record with a copy.
  Read(type.element(), type.at(holder, 0), json);
  // A last problem at this very path means the value itself was wrong: "abc" for an absent
  // std::optional<int> leaves it absent. A bad field inside a record has a longer path, such as
  // price.hard, so the record stays with its good fields.
  if (wasAbsent && _problems.size() > problems && _problems.back().path == Path())
    type.resize(holder, 0);
}

void Reading::ReadReference(const Type&, AnyRef&, const Json&) {
  Report("only a template can name an object");
}

std::string Reading::Path() const {
  std::string path;
  for (const Step& step : _path) {
    // An index step has a view without data. Testing data and not emptiness keeps an empty key
    // from being taken for an index.
    if (!step.key.data()) {
      path += fmt::format("[{}]", step.index);
    } else {
      path.append(path.empty() ? "" : ".").append(step.key);
    }
  }
  return path;
}

void Reading::Report(std::string path, std::string message) {
  // Later problems are the ones dropped, so the first, which Result gives, is always kept.
  if (_problems.size() < kMostProblems) _problems.push_back({std::move(path), std::move(message)});
}

void Reading::Mismatch(std::string_view expected, const Json& found) {
  Report(fmt::format("expected {}, found {}", expected,
                     kKindNames[static_cast<int>(found.GetKind())]));
}

std::string Problem::ToString() const { return path.empty() ? message : path + ": " + message; }

std::string Problem::ToString(std::string_view file, std::string_view text) const {
  return fmt::format("{}:{}: {}", file, LineOfJsonPath(text, path), ToString());
}

Expected<> Reading::Result() const {
  if (_problems.empty()) return {};
  return std::unexpected(_problems.front().ToString());
}

Expected<> Reading::Result(std::string_view file, std::string_view text) const {
  if (_problems.empty()) return {};
  return std::unexpected(_problems.front().ToString(file, text));
}

Expected<> ReadOwnFile(const Type& type, void* value, std::string_view text,
                       std::string_view file) {
  const Expected<Json> json = Json::Parse(text);
  // A text that does not parse leaves the value untouched; after this point a failure may leave it
  // partly written.
  if (!json) return Failure("{}: {}", file, json.error());
  Reading reading(Reading::UnknownKeys::Refuse);
  reading.Read(type, value, *json);
  return reading.Result(file, text);
}

// With isNumber, "12" becomes the number 12 and is read like any value. Text that is no number
// goes on as text, so the key's own reader reports it. Success means that no problem was added.
bool detail::ReadKey(const Type& type, void* key, const std::string& text, bool isNumber,
                     Reading& reading) {
  const size_t problems = reading.Problems().size();
  const std::optional<int64_t> number = isNumber ? ParseNumber<int64_t>(text) : std::nullopt;
  reading.Read(type, key, number ? Json(*number) : Json(text));
  return reading.Problems().size() == problems;
}

// The result is always a text, 12 becoming "12", because the writing of maps below takes it with
// AsString.
Json detail::WriteKey(const Type& type, const void* key) {
  Json json = WriteJson(type, key);
  return json.IsString() ? json : Json(json.ToString());
}

Json WriteJson(const Type& type, const void* constValue,
               const std::function<Json(const AnyRef&)>& writeReference) {
  // The table's functions take a plain pointer because reading shares them; nothing is changed
  // through it here.
  void* value = const_cast<void*>(constValue);
  auto element = [&](size_t i) {
    return WriteJson(type.element(), type.at(value, i), writeReference);
  };
  Json::Array items;
  Json::Object members;
  switch (type.kind) {
    case Type::Kind::Value:
      return type.write(value);
    case Type::Kind::Enum: {
      const int number = type.getEnum(value);
      const std::string name = type.names().Name(number);
      // If what Name gives is itself a number, the value is written as a number, which ReadEnum
      // takes back.
      return ParseNumber<int>(name) ? Json(number) : Json(name);
    }
    case Type::Kind::Optional:
      // Null for an absent value reads back as absent, since Read resets on null.
      return type.size(value) ? element(0) : Json();
    case Type::Kind::Reference:
      return writeReference ? writeReference(*static_cast<AnyRef*>(value)) : Json();
    case Type::Kind::List:
      for (size_t i = 0; i < type.size(value); ++i) items.push_back(element(i));
      return items;
    case Type::Kind::Map:
      for (size_t i = 0; i < type.size(value); ++i)
        members.emplace_back(type.keyAt(value, i).AsString(), element(i));
      return members;
    case Type::Kind::Record:
      // Every field is written, even one with its default value, and in table order, which is the
      // quickest order for FindField.
      for (const Field& field : type.fields(value)) {
        members.emplace_back(std::string(field.name),
                             WriteJson(field.type(), field.In(value), writeReference));
      }
      return members;
  }
  return {};
}

}  // namespace engine
