#pragma once

#include <array>
#include <bit>
#include <cstdint>
#include <ios>
#include <optional>
#include <span>
#include <streambuf>
#include <string>
#include <string_view>

namespace Framework {

// Passes bytes to and from a buffer, enciphering them if it has a key, and keeps the CRC-32 of them
// as they stand in the buffer.
class SaveStream {
 public:
  // Keeps a save from casual editing; it is no protection for secrets.
  class Rc4 {
   public:
    explicit Rc4(std::string_view key) { SetKey(key); }

    void SetKey(std::string_view key);
    void Reset() { _x = _y = 0; }
    void ProcessInPlace(std::span<char> bytes);

   private:
    std::array<uint8_t, 256> _state;
    uint8_t _x = 0, _y = 0;
  };

  // `mode` tells what the buffer was opened for.
  explicit SaveStream(std::streambuf& buffer, std::optional<std::string_view> key = {},
                      std::ios::openmode mode = std::ios::in | std::ios::out)
      : _buffer(buffer), _mode(mode), _rc4(key) {}

  bool CanRead() const { return _mode & std::ios::in; }
  bool CanWrite() const { return _mode & std::ios::out; }
  bool CanSeek() const { return Position() >= 0; }

  // These act on the buffer alone: the cipher and the checksum go on from where they were.
  // The position is -1 for a buffer that cannot seek.
  int64_t Position() const { return _buffer.pubseekoff(0, std::ios::cur, _side); }
  void SetPosition(int64_t position) { Seek(position, std::ios::beg); }
  // Returns the new position. One that the buffer refuses raises a range error.
  int64_t Seek(int64_t offset, std::ios::seekdir origin);
  int64_t Length() const;
  // Only a buffer in memory can be cut or padded.
  void SetLength(size_t length);
  void Flush();

  void Write(std::string bytes);
  // Raises a format error when there are fewer.
  std::string Read(size_t count);

  // Numbers go with their least significant byte first, as this machine holds them.
  template <class T>
  void WriteNumber(T number) {
    static_assert(std::endian::native == std::endian::little);
    Write(std::string(reinterpret_cast<const char*>(&number), sizeof number));
  }
  template <class T>
  T ReadNumber() {
    T number;
    Read(sizeof number).copy(reinterpret_cast<char*>(&number), sizeof number);
    return number;
  }

  uint32_t Crc() const { return _crc; }
  // `before` is the CRC of the bytes that came first.
  static uint32_t CrcOfBytes(std::string_view bytes, uint32_t before = 0);
  // Characters beyond ASCII count as "?".
  static uint32_t GetCrc(std::string_view text);
  // Of the bytes from the read position to the end. The position is put back.
  static uint32_t GetCrc(std::streambuf& buffer);

 private:
  std::streambuf& _buffer;
  std::ios::openmode _mode;
  // A buffer may keep a position for reading and one for writing; this one was used last.
  std::ios::openmode _side = CanRead() ? std::ios::in : std::ios::out;
  std::optional<Rc4> _rc4;
  uint32_t _crc = 0;
};

}  // namespace Framework
