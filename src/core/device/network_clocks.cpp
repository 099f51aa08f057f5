/*
 * Asks a network source for the time and publishes it as a DateTime, over UDP with NtpClock or
 * over the web with HTTPClock. Sync first clears readiness; Publish then stores the time and sets
 * the flag before it raises OnReady, so a handler can read both. The NTP answer is polled in the
 * Begin phase up to a deadline, while the web answer is awaited in a coroutine. After a failure
 * the clock stays unready until a later Sync succeeds.
 */
#include "core/device/network_clocks.h"

#include <random>

#include "core/device/date_time_extensions.h"
#include "engine/base/strings.h"
#include "engine/fields/mapping.h"
#include "engine/net/udp_query.h"
#include "engine/net/web_request.h"
#include "engine/storage/resources.h"

namespace ZRV::Core::Ntp {
namespace {

constexpr size_t kPacketSize = 48, kStampSize = 8, kOriginateStamp = 24, kTransmitStamp = 40;
// Binary 00 100 011: no leap warning, version 4, mode 3 for a client.
constexpr char kVersion4Client = 0x23;
constexpr int kServerMode = 4;

std::string RandomStamp() {
  std::random_device random;
  std::string stamp(kStampSize, 0);
  for (char& byte : stamp) byte = static_cast<char>(random());
  return stamp;
}

// Big-endian. The bytes are read as uint8_t because a negative char, such as 0x83 where char is
// signed, would fill the upper bits with ones. The caller has checked the length.
uint64_t ReadWord(std::string_view packet, size_t offset) {
  uint64_t word = 0;
  for (const uint8_t byte : packet.substr(offset, 4)) word = word << 8 | byte;
  return word;
}

std::optional<DateTime> TimeOfAnswer(std::string_view packet, std::string_view stamp) {
  // The length comes first, since the reads below rely on it. The stamp went out in the transmit
  // field, and a server returns it in the originate field.
  if (packet.size() < kPacketSize || packet.substr(kOriginateStamp, kStampSize) != stamp)
    return std::nullopt;
  const int mode = packet[0] & 7, stratum = static_cast<uint8_t>(packet[1]);
  uint64_t seconds = ReadWord(packet, kTransmitStamp);
  const uint64_t fraction = ReadWord(packet, kTransmitStamp + 4);
  if (mode != kServerMode || stratum < 1 || stratum > 15 || (seconds == 0 && fraction == 0))
    return std::nullopt;

  // Counts from 2^31 up are dates from 1968 to 2036; smaller ones are taken as 2036 to 2104.
  if (seconds < 1ull << 31) seconds += 1ull << 32;  // The count starts over in 2036.
  // The fraction counts units of 2^-32 seconds: 0x80000000 * 1000 >> 32 is 500 milliseconds.
  const int64_t milliseconds = seconds * 1000 + (fraction * 1000 >> 32);
  return DateTime(1900, 1, 1) + TimeSpan::FromTicks(milliseconds * TimeSpan::kTicksPerMillisecond);
}

}  // namespace

TimeSources::TimeSources() {
  const auto stored = Service<Resources>().Load<TextResource>("NetworkTime");
  if (!stored) return;
  const Expected<Json> json = Json::Parse(stored->text);
  const Expected<> read = json ? ReadJson(*this, *json) : std::unexpected(json.error());
  if (!read) Log::Error("Cannot read NetworkTime: {}", read.error());
}

void NetworkClock::Publish(DateTime time) {
  _serverTime = time;
  _ready = true;
  OnReady.Raise();
}

NtpClock::NtpClock() { World::Current().On(Phase::Begin).Bind(this, &NtpClock::Poll); }
// Defined here because the header only declares UdpQuery, and unique_ptr needs the whole type to
// delete it.
NtpClock::~NtpClock() = default;

void NtpClock::Sync() {
  Forget();
  const auto& sources = Service<TimeSources>();
  if (sources.ntpServers.empty()) return;
  // Steps before it asks: with three servers the first Sync takes index 1, then 2, then 0. The
  // check above keeps the modulo from dividing by zero.
  _lastServer = (_lastServer + 1) % sources.ntpServers.size();
  _stamp = RandomStamp();
  _deadline = Time::Real() + kTimeout;
  std::string request(kTransmitStamp, 0);
  request[0] = kVersion4Client;
  _query = std::make_unique<UdpQuery>(sources.ntpServers[_lastServer], sources.ntpPort,
                                      request + _stamp);
}

void NtpClock::Poll() {
  // After a long pause of the program, an answer that has waited meanwhile tells an old time.
  if (!_query || Time::Real() > _deadline) return _query.reset();
  const auto packet = _query->Poll();
  if (!packet) {
    _query.reset();
    if (packet.error().empty()) return Log::Warning("No NTP server found!");
    return Log::Warning("Exception occurred acquiring NTP server: {}", packet.error());
  }
  // A packet that TimeOfAnswer refuses leaves the query open, so a stray one does not end the wait
  // for the real answer.
  if (const auto time = *packet ? TimeOfAnswer(**packet, _stamp) : std::nullopt) {
    // Dropped before publishing, so that a handler of OnReady may call Sync without losing its new
    // query.
    _query.reset();
    Publish(*time);
  }
}

Routine HTTPClock::Sync() {
  Forget();
  const std::string url = Service<TimeSources>().serverUrl;
  if (url.empty()) co_return;

  const auto request = co_await WebRequest::Fetch({.url = url, .maxBytes = 64 << 10});
  std::string error = request->ErrorText();
  if (error.empty()) {
    const std::string& body = request->Response().body;
    if (const auto seconds = ParseNumber<int64_t>(Trim(body))) {
      const DateTime time = DateTimeExtensions::FromEpoch(*seconds);
      // A result at either end of the DateTime range is refused like a text that is no number.
      if (time != DateTime::Min() && time != DateTime::Max()) co_return Publish(time);
    }
    error = "failed to parse text to date " + body;
  }
  Log::Warning("Core: error while getting remote clock: {}", error);
}

}  // namespace ZRV::Core::Ntp
