#include "engine/storage/journaled_file.h"

#include <fcntl.h>
#include <unistd.h>
#include <zlib.h>

#include <cstring>

#include "engine/base/scope_exit.h"
#include "engine/storage/files.h"
#include "engine/storage/storage_troubles.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

fs::path ChangesOf(fs::path file) { return file.empty() ? file : file += ".changes"; }

// Makes `bytes` all that follows after the first `offset` bytes of a file. If that fails, nothing
// follows them.
Expected<> WriteEnd(const fs::path& path, size_t offset, std::string_view bytes) {
  const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
  const ScopeExit closeFile([file] { close(file); });
  bool written = file >= 0 && ftruncate(file, offset) == 0;
  for (size_t at = 0; written && at < bytes.size();) {
    const ssize_t count = pwrite(file, bytes.data() + at, bytes.size() - at, offset + at);
    written = count >= 0 || errno == EINTR;
    at += std::max<ssize_t>(count, 0);
  }
  if (written && fdatasync(file) == 0) return {};
  const int reason = errno;
  if (file >= 0 && ftruncate(file, offset) == 0) fdatasync(file);
  return Failure("Cannot write {}: {}", path.string(), std::strerror(reason));
}

}  // namespace

JournaledFile::JournaledFile(fs::path file)
    : _file(file), _changesFile(ChangesOf(file)), _whole(std::move(file)) {}

Expected<std::unique_ptr<JournaledFile>> JournaledFile::Open(fs::path file,
                                                             const StoredFile::Check& isSound) {
  std::unique_ptr<JournaledFile> opened(new JournaledFile(std::move(file)));
  Expected<Json> whole = opened->_whole.Read(isSound);
  if (!whole) return std::unexpected(whole.error());
  opened->_root = std::move(*whole);
  opened->ReadHeader();
  std::error_code ignored;
  if (opened->_file.empty() || !fs::exists(opened->_changesFile, ignored)) return opened;
  const Expected<std::string> changes = ReadFile(opened->_changesFile);
  if (!changes) return std::unexpected(changes.error());
  opened->Replay(*changes);
  // If this fails, the changes are kept, and grow.
  if (opened->_length > 0)
    (void)opened->WriteWhole();
  else
    fs::remove(opened->_changesFile, ignored);
  return opened;
}

JournaledFile::~JournaledFile() {
  if (_length > 0 || _hasFailed || !_unsaved.empty()) (void)WriteWhole();
}

// A line that was cut off by the end of the process was never confirmed to anybody.
void JournaledFile::Replay(std::string_view changes) {
  if (!changes.starts_with(_header)) return;
  _length = _header.size();
  for (size_t end; (end = changes.find('\n', _length)) != changes.npos; _length = end + 1) {
    const Expected<Json> line = Json::Parse(changes.substr(_length, end - _length));
    if (!line) return;
    for (const Json& change : line->Items()) {
      Path path;
      for (const Json& key : change[0].Items()) path.push_back(key.AsString());
      Put(path, change.Items().size() > 1 ? std::optional(change[1]) : std::nullopt);
    }
  }
}

void JournaledFile::Set(Path path, std::optional<Json> value) {
  std::optional<Json> before = Put(path, std::move(value));
  _unsaved.push_back({std::move(path), std::move(before)});
}

std::optional<Json> JournaledFile::Put(const Path& path, std::optional<Json> value) {
  Json* parent = &_root;
  for (const std::string& key : path | std::views::take(path.size() - 1))
    parent = &parent->Member(key);
  Json* member = parent->Find(path.back());
  std::optional<Json> before = member ? std::optional(std::move(*member)) : std::nullopt;
  if (!value)
    parent->Remove(path.back());
  else if (member)
    *member = std::move(*value);
  else
    parent->Set(path.back(), std::move(*value));
  return before;
}

const Json* JournaledFile::Find(const Path& path) const {
  const Json* found = &_root;
  for (const std::string& key : path)
    if (found) found = found->Find(key);
  return found;
}

Expected<> JournaledFile::Save() {
  if (_file.empty()) _unsaved.clear();
  if (_unsaved.empty()) return {};
  std::string line;
  for (const Change& change : _unsaved) {
    line += fmt::format("{}[{}", line.empty() ? '[' : ',', Json(change.path).ToString());
    if (const Json* value = Find(change.path)) line += "," + value->ToString();
    line += ']';
  }
  Expected<> saved = Append(line + "]\n");
  _hasFailed = !saved;
  if (saved) _unsaved.clear();
  return saved;
}

Expected<> JournaledFile::Append(const std::string& line) {
  if (_length + line.size() > _wholeSize) return WriteWhole();
  const std::string text = _length > 0 ? line : _header + line;
  Expected<> written = NoteWrite(_file, WriteEnd(_changesFile, _length, text));
  if (written) _length += text.size();
  return written;
}

Expected<> JournaledFile::WriteWhole() {
  Expected<> written = _whole.Write(_root);
  if (!written) return written;
  std::error_code ignored;
  fs::remove(_changesFile, ignored);  // They no longer count in any case.
  _length = 0;
  ReadHeader();
  return written;
}

void JournaledFile::ReadHeader() {
  if (_file.empty()) return;
  std::string text = ReadFile(_file).value_or("");
  // On a full disk, a file that was damaged may have only its spare copy.
  if (text.empty()) text = ReadFile(fs::path(_file) += ".spare").value_or("");
  _wholeSize = text.size();
  const auto* bytes = reinterpret_cast<const Bytef*>(text.data());
  _header = fmt::format("[{}, {}]\n", text.size(), crc32_z(0, bytes, text.size()));
}

void JournaledFile::TakeBack(size_t left) {
  for (; _unsaved.size() > left; _unsaved.pop_back())
    Put(_unsaved.back().path, std::move(_unsaved.back().before));
}

}  // namespace engine
