/*
 * Builds outgoing frames in one reused buffer and passes them to the link. `BeginFrame` leaves the
 * length at 0, and `SendFrame` fills it in once the body is written.
 */
#include "engine/netplay/connection.h"

#include "engine/base/log.h"

namespace engine {

NetworkWriter& NetworkConnection::BeginFrame(int16_t messageId) {
  _frame.Clear();
  _frame.Write(uint16_t{0}, messageId);
  return _frame;
}

bool NetworkConnection::SendFrame(int channel) {
  const size_t length = _frame.Size() - 4;
  if (length > UINT16_MAX) {
    Log::Error("A message of {} bytes is too long for a frame", length);
    return false;
  }
  _frame.Patch(0, static_cast<uint16_t>(length));
  return !_ended && _link->Send(_frame.Bytes(), channel);
}

void NetworkConnection::Disconnect() {
  _ready = false;
  // Marked first, so the destructor does not close the link again.
  if (!std::exchange(_ended, true)) _link->Close();
}

}  // namespace engine
