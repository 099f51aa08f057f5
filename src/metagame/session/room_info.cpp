/*
 * Reads a pushed room into a plain record first, then converts its textual ids.
 */
#include "metagame/session/room_info.h"

#include "engine/fields/mapping.h"

namespace {

struct RoomRecord {
  std::string host, mapId, modeId;
  int port = 0;
  FIELDS(host, port, mapId, modeId)
};

// Empty text becomes a default id without reaching `Parse`.
UniqueId IdOrEmpty(const std::string& text) {
  return text.empty() ? UniqueId() : UniqueId::Parse(text);
}

}  // namespace

MetagameRoomInfo MetagameRoomInfo::Read(const Json& action) {
  if (!action.IsObject()) return {};
  const Expected<RoomRecord> room = FromJson<RoomRecord>(action);
  if (!room) throw FormatError("Cannot read the room: " + room.error());
  // The values follow the declaration order of the members; the bare braces leave `Error` at its
  // default.
  return {room->host, room->port, {}, IdOrEmpty(room->mapId), IdOrEmpty(room->modeId)};
}
