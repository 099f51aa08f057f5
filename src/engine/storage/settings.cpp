/*
 * Keeps values in a JSON object in memory and lets StoredFile put them on disk. The setters only
 * mark a change, which reaches the disk through SaveNow: at the end of a frame after Save, on
 * pause, on quitting and in the destructor. OnFrameEnd also repeats a write that is still pending.
 */
#include "engine/storage/settings.h"

#include "engine/world/world.h"

namespace engine {
namespace {

constexpr double kRetrySeconds = 3;

}  // namespace

Settings::Settings() {
  World& world = World::Current();
  world.On(Phase::End).Bind(this, &Settings::OnFrameEnd);
  world.PauseChanged.Bind(this, [this] { (void)SaveNow(); });
  world.Quitting.Bind(this, [this] { (void)SaveNow(); });
}

Settings::~Settings() { (void)SaveNow(); }

Expected<> Settings::Open(std::filesystem::path file, const StoredFile::Check& isSound) {
  StoredFile stored(std::move(file));
  Expected<Json> values = stored.Read(isSound);
  if (!values) return std::unexpected(values.error());
  _file = std::move(stored);
  _values = std::move(*values);
  _changed = false;
  return {};
}

bool Settings::HasKey(std::string_view key) const { return _values.Contains(key); }

std::string Settings::GetString(std::string_view key, std::string_view fallback) const {
  const Json& value = _values[key];
  return value.IsString() ? value.AsString() : std::string(fallback);
}

int Settings::GetInt(std::string_view key, int fallback) const {
  return _values[key].AsInt(fallback);
}

float Settings::GetFloat(std::string_view key, float fallback) const {
  return static_cast<float>(_values[key].AsDouble(fallback));
}

void Settings::SetString(std::string_view key, std::string_view value) { Set(key, value); }
void Settings::SetInt(std::string_view key, int value) { Set(key, value); }
void Settings::SetFloat(std::string_view key, float value) { Set(key, value); }

void Settings::Set(std::string_view key, Json value) {
  if (_values[key] == value) return;
  _values.Set(key, std::move(value));
  _changed = true;
}

void Settings::DeleteKey(std::string_view key) { _changed |= _values.Remove(key); }

void Settings::Save() { _saveWanted = true; }

Expected<> Settings::SaveNow() {
  // The flag is cleared even if the disk write fails, since _file then keeps the text and Retry
  // writes it without a new change.
  return std::exchange(_changed, false) ? _file.Write(_values) : _file.Retry();
}

void Settings::OnFrameEnd() {
  const bool retryIsDue = _file.Unsaved() && Time::Real().seconds >= _nextRetry;
  // The exchange comes first so that the request is cleared even when a retry is due.
  if (!std::exchange(_saveWanted, false) && !retryIsDue) return;
  (void)SaveNow();
  // Real time ignores the time scale. A write that fails at 10 s is tried again from 13 s on.
  _nextRetry = Time::Real().seconds + kRetrySeconds;
}

}  // namespace engine
