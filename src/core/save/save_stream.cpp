/*
 * Moves bytes between callers and a stream buffer, with an optional RC4 layer and a running
 * CRC-32. Write and Read each advance the cipher and the checksum, so a reader must take the bytes
 * in the order in which they were written, starting from the same key. The side used last, reading
 * or writing, decides which position of the buffer the seeking methods consult.
 */
#include "core/save/save_stream.h"

#include <zlib.h>

#include <numeric>
#include <sstream>

#include "core/crypto/raw_bytes.h"
#include "core/text/plain_texts.h"

namespace Framework {

void SaveStream::Rc4::SetKey(std::string_view key) {
  if (key.empty()) throw ArgumentError("The cipher key is empty", "key");
  std::iota(_state.begin(), _state.end(), 0);
  uint8_t j = 0;
  for (size_t i = 0; i < _state.size(); ++i) {
    // The key repeats to cover all 256 entries, and j wraps at 256 because it is a byte: 250 + 10
    // gives 4.
    j += _state[i] + key[i % key.size()];
    std::swap(_state[i], _state[j]);
  }
  Reset();
}

void SaveStream::Rc4::ProcessInPlace(std::span<char> bytes) {
  for (char& byte : bytes) {
    _y += _state[++_x];
    std::swap(_state[_x], _state[_y]);
    // XOR undoes itself, so this one method both enciphers and deciphers. The position in the key
    // stream carries over between calls, so splitting the data into pieces does not change the
    // outcome.
    byte ^= _state[(_state[_x] + _state[_y]) & 0xff];
  }
}

int64_t SaveStream::Seek(int64_t offset, std::ios::seekdir origin) {
  const int64_t position = _buffer.pubseekoff(offset, origin, _side);
  if (position < 0)
    throw RangeError(fmt::format("Cannot seek by {} in the save", offset), "offset");
  // The other side follows to the same absolute position. Its result is ignored, as a buffer
  // opened for one direction may refuse it.
  _buffer.pubseekpos(position, _side == std::ios::in ? std::ios::out : std::ios::in);
  return position;
}

int64_t SaveStream::Length() const {
  const int64_t position = Position();
  if (position < 0) throw NotSupportedError("The length of this save is unknown");
  const int64_t length = _buffer.pubseekoff(0, std::ios::end, _side);
  // Measuring moved the position to the end, so it has to be put back.
  _buffer.pubseekpos(position, _side);
  return length;
}

void SaveStream::SetLength(size_t length) {
  auto* memory = dynamic_cast<std::stringbuf*>(&_buffer);
  if (!memory || !CanWrite()) throw NotSupportedError("The length of this save cannot be set");
  const int64_t position = Position();
  std::string bytes = memory->str();
  bytes.resize(length);
  memory->str(std::move(bytes));
  // Replacing the text resets the buffer's positions. A position past the new end is pulled back
  // to it: 10 becomes 4 when the length is cut to 4.
  SetPosition(std::min<int64_t>(position, length));
}

void SaveStream::Flush() {
  if (_buffer.pubsync() != 0) throw Error("The save cannot be written in full");
}

void SaveStream::Write(std::string bytes) {
  _side = std::ios::out;
  if (_rc4) _rc4->ProcessInPlace(bytes);
  // The checksum follows the enciphering here and precedes the deciphering in Read, so both sides
  // sum the same bytes.
  _crc = CrcOfBytes(bytes, _crc);
  if (_buffer.sputn(bytes.data(), bytes.size()) != std::ssize(bytes))
    throw Error("The save cannot be written in full");
}

// In pieces, so that a damaged length asks for no more memory than the save has bytes.
std::string SaveStream::Read(size_t count) {
  _side = std::ios::in;
  std::string bytes;
  while (bytes.size() < count) {
    char piece[512];
    const std::streamsize length =
        _buffer.sgetn(piece, std::min(sizeof piece, count - bytes.size()));
    // A short piece is no error yet; the loop asks again until nothing comes. A count of 1200
    // takes pieces of 512, 512 and 176.
    if (length <= 0) throw FormatError("The save ends early");
    bytes.append(piece, length);
  }
  _crc = CrcOfBytes(bytes, _crc);
  if (_rc4) _rc4->ProcessInPlace(bytes);
  return bytes;
}

uint32_t SaveStream::CrcOfBytes(std::string_view bytes, uint32_t before) {
  // Passing the earlier CRC in chains the pieces: summing "a" and then "b" gives the CRC of "ab".
  return crc32_z(before, Crypto::Raw(bytes), bytes.size());
}

uint32_t SaveStream::GetCrc(std::string_view text) { return CrcOfBytes(Utils::ToAscii(text)); }

uint32_t SaveStream::GetCrc(std::streambuf& buffer) {
  const std::streampos position = buffer.pubseekoff(0, std::ios::cur, std::ios::in);
  uint32_t crc = 0;
  char piece[512];
  while (const size_t length = buffer.sgetn(piece, sizeof piece))
    crc = CrcOfBytes({piece, length}, crc);
  buffer.pubseekpos(position, std::ios::in);
  return crc;
}

}  // namespace Framework
