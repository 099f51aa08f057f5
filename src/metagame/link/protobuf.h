// The compact coding of bodies whose route has a schema in the handshake. A schema reads:
//
//   {"tier":  {"option": "required", "type": "uInt32", "tag": 1},
//    "tanks": {"option": "repeated", "type": "Tank", "tag": 2},
//    "__tags": {"1": "tier", "2": "tanks"}, "__messages": {"Tank": {...}}}
//
// Each field is a key varint, (tag << 3) | wire type, and its value. Repeated numbers have one key,
// then the count of elements, not of bytes; other repeated fields have a key for each element.
#pragma once

#include "core/fwd.h"
#include "engine/json/json.h"

namespace MetagameLink::Protobuf {

class Protobuf {
 public:
  // Both hold schemas by route, and shared message types as "message NAME".
  Protobuf(Json encodeProtos, Json decodeProtos)
      : _encodeProtos(std::move(encodeProtos)), _decodeProtos(std::move(decodeProtos)) {}

  bool Encodes(std::string_view route) const { return _encodeProtos.Contains(route); }
  bool Decodes(std::string_view route) const { return _decodeProtos.Contains(route); }

  Expected<std::string> encode(std::string_view route, const Json& msg) const;
  Expected<Json> decode(std::string_view route, std::string_view body) const;

 private:
  Json _encodeProtos, _decodeProtos;
};

}  // namespace MetagameLink::Protobuf
