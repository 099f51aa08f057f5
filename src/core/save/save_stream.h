#pragma once

#include <array>
#include <bit>
#include <cstdint>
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

  explicit SaveStream(std::streambuf& buffer, std::optional<std::string_view> key = {})
      : _buffer(buffer), _rc4(key) {}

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

 private:
  std::streambuf& _buffer;
  std::optional<Rc4> _rc4;
  uint32_t _crc = 0;
};

}  // namespace Framework
