#include "metagame/link/protobuf.h"

#include <bit>
#include <cstring>

#include "metagame/link/wire.h"

namespace MetagameLink::Protobuf {
namespace {

static_assert(std::endian::native == std::endian::little,
              "Floats are copied as they lie in memory");

constexpr int kDeepest = 32;
constexpr int64_t kHighestTag = UINT32_MAX >> 3;

enum class Coding { Unsigned, ZigZag, Float, Double, String, Message };

struct FieldSchema {
  Coding coding = Coding::Message;
  uint32_t tag = 0;
  bool repeated = false;
  const Json* message = nullptr;

  bool IsPacked() const { return repeated && coding < Coding::String; }
  uint32_t Key() const {
    constexpr uint32_t kWireTypes[] = {0, 0, 5, 1, 2, 2};
    return tag << 3 | kWireTypes[std::to_underlying(coding)];
  }
};

// The 64-bit integers that a schema may name have no coding, and fail like any unknown type.
Expected<FieldSchema> FieldOf(const Json& protos, const Json& schema, std::string_view name) {
  constexpr std::pair<std::string_view, Coding> kCodings[] = {
      {"uInt32", Coding::Unsigned}, {"int32", Coding::ZigZag},  {"sInt32", Coding::ZigZag},
      {"float", Coding::Float},     {"double", Coding::Double}, {"string", Coding::String}};

  const Json& entry = schema[name];
  const int64_t tag = entry["tag"].AsInt64(-1);
  if (tag < 0 || tag > kHighestTag) return Failure("{} has no valid tag", name);
  FieldSchema field{.tag = static_cast<uint32_t>(tag),
                    .repeated = entry["option"].AsString() == "repeated"};

  const std::string& type = entry["type"].AsString();
  for (const auto& [known, coding] : kCodings) {
    if (type == known) field.coding = coding;
  }
  if (field.coding != Coding::Message) return field;
  field.message = schema["__messages"].Find(type);
  if (!field.message) field.message = protos.Find("message " + type);
  if (!field.message) return Failure("{} is of the type \"{}\", which has no coding", name, type);
  return field;
}

class Encoder {
 public:
  explicit Encoder(const Json& protos) : _protos(protos) {}

  Expected<std::string> Message(const Json& schema, const Json& msg, int depth) const {
    if (depth > kDeepest) return Failure("messages are nested too deeply");
    if (!msg.IsObject()) return Failure("expected an object");
    for (const auto& [name, entry] : schema.Members()) {
      if (entry["option"].AsString() == "required" && msg[name].IsNull())
        return Failure("{} is required", name);
    }
    std::string out;
    for (const auto& [name, value] : msg.Members()) {
      if (value.IsNull() || !schema.Contains(name)) continue;
      const Expected<FieldSchema> field = FieldOf(_protos, schema, name);
      if (!field) return std::unexpected(field.error());
      if (Expected<> done = Field(out, *field, value, depth); !done)
        return Failure("{}: {}", name, done.error());
    }
    return out;
  }

 private:
  Expected<> Field(std::string& out, const FieldSchema& field, const Json& value, int depth) const {
    if (field.repeated && !value.IsArray()) return Failure("expected a list");
    const std::span<const Json> items =
        field.repeated ? std::span(value.Items()) : std::span(&value, 1);
    if (field.IsPacked() && !items.empty()) {
      WriteVarint(out, field.Key());
      WriteVarint(out, items.size());
    }
    for (const Json& item : items) {
      if (!field.IsPacked()) WriteVarint(out, field.Key());
      if (Expected<> done = Value(out, field, item, depth); !done) return done;
    }
    return {};
  }

  Expected<> Value(std::string& out, const FieldSchema& field, const Json& value, int depth) const {
    if (field.coding < Coding::String) return Number(out, field.coding, value);
    if (field.coding == Coding::String && !value.IsString()) return Failure("expected a text");
    const Expected<std::string> bytes =
        field.message ? Message(*field.message, value, depth + 1) : value.AsString();
    if (!bytes) return std::unexpected(bytes.error());
    WriteVarint(out, bytes->size());
    out += *bytes;
    return {};
  }

  static Expected<> Number(std::string& out, Coding coding, const Json& value) {
    if (!value.IsNumber()) return Failure("expected a number");
    if (coding == Coding::Float) return Append(out, static_cast<float>(value.AsDouble()));
    if (coding == Coding::Double) return Append(out, value.AsDouble());

    const int64_t n = value.AsInt64();
    const bool zigZag = coding == Coding::ZigZag;
    if (zigZag ? !std::in_range<int32_t>(n) : !std::in_range<uint32_t>(n))
      return Failure("the number does not fit");
    WriteVarint(out, !zigZag ? n : n >= 0 ? 2 * n : -2 * n - 1);
    return {};
  }

  template <class T>
  static Expected<> Append(std::string& out, T number) {
    out.append(reinterpret_cast<const char*>(&number), sizeof number);
    return {};
  }

  const Json& _protos;
};

class Decoder {
 public:
  explicit Decoder(const Json& protos) : _protos(protos) {}

  Expected<Json> Message(const Json& schema, std::string_view bytes, int depth) const {
    if (depth > kDeepest) return Failure("messages are nested too deeply");
    Json msg = Json::Object{};
    for (WireReader in(bytes); in.Left() > 0;) {
      const uint32_t tag = in.Varint() >> 3;
      if (in.Failed()) return Failure("a key is cut off or too long");
      const Json& name = schema["__tags"][std::to_string(tag)];
      if (!name.IsString()) return Failure("the schema has no tag {}", tag);
      const Expected<FieldSchema> field = FieldOf(_protos, schema, name.AsString());
      if (!field) return std::unexpected(field.error());
      const Expected<> done = Field(in, *field, msg.Member(name.AsString()), depth);
      if (!done) return Failure("{}: {}", name.AsString(), done.error());
    }
    return msg;
  }

 private:
  // Every value takes a byte at least, so a count cannot make more of them than the body has bytes.
  Expected<> Field(WireReader& in, const FieldSchema& field, Json& member, int depth) const {
    if (field.repeated) member.MakeArray();
    for (uint32_t left = field.IsPacked() ? in.Varint() : 1; left > 0 && !in.Failed(); --left) {
      Expected<Json> value = Value(in, field, depth);
      if (!value) return std::unexpected(value.error());
      (field.repeated ? member.MakeArray().emplace_back() : member) = std::move(*value);
    }
    if (in.Failed()) return Failure("the value is cut off or too long");
    return {};
  }

  Expected<Json> Value(WireReader& in, const FieldSchema& field, int depth) const {
    switch (field.coding) {
      case Coding::Unsigned:
        return Json(in.Varint());
      case Coding::ZigZag: {
        const int64_t n = in.Varint();
        return Json(n % 2 ? -(n + 1) / 2 : n / 2);
      }
      case Coding::Float:
        return Json(Take<float>(in));
      case Coding::Double:
        return Json(Take<double>(in));
      case Coding::String:
        return Json(in.Bytes(in.Varint()));
      case Coding::Message:
        return Message(*field.message, in.Bytes(in.Varint()), depth + 1);
    }
    std::unreachable();
  }

  template <class T>
  static T Take(WireReader& in) {
    T number = 0;
    const std::string_view bytes = in.Bytes(sizeof number);
    if (!in.Failed()) std::memcpy(&number, bytes.data(), sizeof number);
    return number;
  }

  const Json& _protos;
};

}  // namespace

Expected<std::string> Protobuf::encode(std::string_view route, const Json& msg) const {
  return Encoder(_encodeProtos).Message(_encodeProtos[route], msg, 0);
}

Expected<Json> Protobuf::decode(std::string_view route, std::string_view body) const {
  return Decoder(_decodeProtos).Message(_decodeProtos[route], body, 0);
}

}  // namespace MetagameLink::Protobuf
