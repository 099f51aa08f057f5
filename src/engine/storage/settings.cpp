#include "engine/storage/settings.h"

#include "engine/storage/files.h"
#include "engine/world/world.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

fs::path Beside(fs::path file, std::string_view suffix) { return file += suffix; }

std::optional<Json> ReadValues(const fs::path& file) {
  std::error_code ignored;
  if (!fs::exists(file, ignored)) return std::nullopt;
  const Expected<std::string> text = ReadFile(file);
  Expected<Json> values = text ? Json::Parse(*text) : std::unexpected(text.error());
  if (values && values->IsObject()) return std::move(*values);
  // The parser's message would name the key at the flaw, and some keys hold the player's private
  // id.
  Log::Error("The settings in {} are damaged: {}", file.string(),
             text ? "not a JSON object" : text.error());
  fs::rename(file, Beside(file, ".damaged"), ignored);
  return std::nullopt;
}

}  // namespace

Settings::Settings() {
  World& world = World::Current();
  world.On(Phase::End).Bind(this, [this] {
    if (std::exchange(_saveWanted, false)) WriteOrLog();
  });
  world.PauseChanged.Bind(this, &Settings::WriteOrLog);
  world.Quitting.Bind(this, &Settings::WriteOrLog);
}

Settings::~Settings() { WriteOrLog(); }

void Settings::Open(fs::path file) {
  _file = std::move(file);
  std::optional<Json> values = ReadValues(_file);
  _changed = !values && (values = ReadValues(Beside(_file, ".spare")));
  _saveWanted = _changed;
  _values = values ? std::move(*values) : Json::Object{};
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

void Settings::DeleteAll() {
  _values = Json::Object{};
  _changed = true;
}

void Settings::Save() { _saveWanted = true; }

Expected<> Settings::SaveNow() {
  if (!_changed || _file.empty()) return {};
  const std::string text = _values.ToPrettyString();
  Expected<> written = WriteFile(_file, text);
  if (written) written = WriteFile(Beside(_file, ".spare"), text);
  _changed = !written;
  return written;
}

void Settings::WriteOrLog() {
  if (const Expected<> written = SaveNow(); !written) Log::Error("{}", written.error());
}

}  // namespace engine
