#include "engine/storage/journaled_file.h"

#include <fcntl.h>
#include <unistd.h>
#include <zlib.h>

#include <cstring>
#include <functional>
#include <numeric>

#include "engine/base/log.h"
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
  if (written && fdatasync(file) == 0) {
    if (offset == 0) SyncFolderOf(path);  // The file may be new.
    return {};
  }
  const int reason = errno;
  if (file >= 0 && ftruncate(file, offset) == 0) fdatasync(file);
  return Failure("Cannot write {}: {}", path.string(), std::strerror(reason));
}

uint32_t Checksum(std::string_view bytes, uint32_t before = 0) {
  return crc32_z(before, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
}

// The first line of the changes names the text that they were made to.
std::string HeaderFor(std::string_view text) {
  return fmt::format("[{}, {}]\n", text.size(), Checksum(text));
}

// A line's checksum includes the header, so that the line counts for no other text.
std::string SumOf(std::string_view line, std::string_view header) {
  return fmt::format("{:08x} ", Checksum(line, Checksum(header)));
}

// What a file of changes holds for one text.
struct Changes {
  std::vector<Json> lines;
  size_t damaged = 0;
  // That of the header and all finished lines; 0 when the changes were made to another text.
  size_t length = 0;
};

// A line that was cut off by the end of the process was never confirmed to anybody.
Changes ReadChanges(std::string_view text, std::string_view header) {
  const bool isNamed = text.starts_with(header);
  Changes read{.length = text.find('\n') + 1};
  if (read.length == 0) return {};
  for (size_t end; (end = text.find('\n', read.length)) != text.npos; read.length = end + 1) {
    std::string_view line = text.substr(read.length, end - read.length);
    if (line.empty()) continue;
    // Earlier versions have written lines without a checksum.
    bool isSound = isNamed && line.starts_with('[');
    if (!isSound && line.size() > 9) {
      const std::string_view sum = line.substr(0, 9);
      line.remove_prefix(sum.size());
      isSound = sum == SumOf(line, header);
    }
    if (Expected<Json> changes = isSound ? Json::Parse(line) : Failure("damaged"))
      read.lines.push_back(std::move(*changes));
    else
      ++read.damaged;
  }
  return isNamed || !read.lines.empty() ? read : Changes();
}

// Answers with the member's earlier value.
std::optional<Json> Put(Json& root, const JournaledFile::Path& path, std::optional<Json> value) {
  Json* parent = &root;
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

void Apply(const Changes& changes, Json& root) {
  for (const Json& line : changes.lines) {
    for (const Json& change : line.Items()) {
      JournaledFile::Path path;
      for (const Json& key : change[0].Items()) path.push_back(key.AsString());
      Put(root, path, change.Items().size() > 1 ? std::optional(change[1]) : std::nullopt);
    }
  }
}

bool DifferInOneByte(std::string_view a, std::string_view b) {
  return a.size() == b.size() && std::transform_reduce(a.begin(), a.end(), b.begin(), 0,
                                                       std::plus(), std::not_equal_to()) == 1;
}

}  // namespace

JournaledFile::JournaledFile(fs::path file)
    : _file(file), _changesFile(ChangesOf(file)), _whole(std::move(file)) {}

Expected<std::unique_ptr<JournaledFile>> JournaledFile::Open(fs::path file,
                                                             const StoredFile::Check& isSound) {
  std::unique_ptr<JournaledFile> opened(new JournaledFile(std::move(file)));
  std::error_code ignored;
  const bool hasChanges = !opened->_file.empty() && fs::exists(opened->_changesFile, ignored);
  const Expected<std::string> changes = hasChanges ? ReadFile(opened->_changesFile) : "";
  if (!changes) return std::unexpected(changes.error());

  // Reading the file renews its spare copy, so that must wait.
  const Expected<std::optional<Json>> damage =
      hasChanges ? opened->FindDamage(*changes, isSound) : std::nullopt;
  if (!damage) return std::unexpected(damage.error());
  Expected<Json> whole = opened->_whole.Read(
      [&](const Json& read) { return read != *damage && (!isSound || isSound(read)); });
  if (!whole) return std::unexpected(whole.error());
  opened->_root = std::move(*whole);
  opened->ReadHeader();
  const Expected<> replayed = hasChanges ? opened->Replay(*changes) : Expected<>();
  if (!replayed) return std::unexpected(replayed.error());
  return opened;
}

JournaledFile::~JournaledFile() {
  if (_length > 0 || !_unsaved.empty())
    (void)Fold();
  else if (!_file.empty())
    (void)NoteWrite(_file, {});  // What could not be saved was taken back.
}

// The changes may have been made to the spare copy's text, while the file has another. Then the
// process was killed just after folding, or the disk has changed a letter, or somebody has edited
// the file.
Expected<std::optional<Json>> JournaledFile::FindDamage(std::string_view text,
                                                        const StoredFile::Check& isSound) const {
  const fs::path spareFile = StoredFile::SpareOf(_file);
  const std::string found = ReadFile(_file).value_or(""), spare = ReadFile(spareFile).value_or("");
  const Changes changes = ReadChanges(text, HeaderFor(spare));
  if (found == spare || changes.length == 0 || ReadChanges(text, HeaderFor(found)).length > 0)
    return std::nullopt;
  Expected<Json> root = Json::Parse(found), latest = Json::Parse(spare);
  for (const Expected<Json>* copy : {&root, &latest}) {
    // Reading the file finds this damage by itself.
    if (!*copy || !(*copy)->IsObject() || (isSound && !isSound(**copy))) return std::nullopt;
  }
  std::error_code error;
  if (*root == *latest) {
    // An editor has only laid it out anew.
    fs::rename(spareFile, _file, error);
    if (error) return Failure("Cannot restore {}: {}", _file.string(), error.message());
    return std::nullopt;
  }
  Apply(changes, *latest);
  if (*root == *latest) return std::nullopt;
  const bool isNewer = fs::last_write_time(_file, error) > fs::last_write_time(spareFile, error);
  if (DifferInOneByte(found, spare) && !isNewer) return std::move(*root);

  const Expected<std::string> aside = SetAside(spareFile);
  if (!aside) return std::unexpected(aside.error());
  Log::Warning(
      "{} was edited after its program had been killed. The edited file counts. Its earlier text "
      "is kept as {}",
      _file.string(), *aside);
  return std::nullopt;
}

Expected<> JournaledFile::Replay(std::string_view text) {
  const Changes changes = ReadChanges(text, _header);
  if (changes.length == 0) return RetireChanges(text);
  Apply(changes, _root);
  _length = changes.length;
  _hasDamagedLines = changes.damaged > 0;
  if (_hasDamagedLines) {
    Log::Error("{} of the {} lines of {} are damaged, and are left out", changes.damaged,
               changes.damaged + changes.lines.size(), _changesFile.string());
  }
  (void)Fold();
  return {};
}

// Changes that were made to another text have no further use if the file holds them already, since
// the process was killed before it could remove them.
Expected<> JournaledFile::RetireChanges(std::string_view text) {
  const Changes changes = ReadChanges(text, text.substr(0, text.find('\n') + 1));
  Json root = _root;
  Apply(changes, root);
  if (changes.damaged == 0 && root == _root) {
    RemoveChanges();
    return {};
  }
  const Expected<std::string> aside = SetAside(_changesFile);
  if (!aside) return std::unexpected(aside.error());
  Log::Warning("{} belongs to another text of its file, and is kept as {}", _changesFile.string(),
               *aside);
  return {};
}

void JournaledFile::Set(Path path, std::optional<Json> value) {
  std::optional<Json> before = Put(_root, path, std::move(value));
  _unsaved.push_back({std::move(path), std::move(before)});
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
  std::string changes;
  for (const Change& change : _unsaved) {
    changes += fmt::format("{}[{}", changes.empty() ? '[' : ',', Json(change.path).ToString());
    if (const Json* value = Find(change.path)) changes += "," + value->ToString();
    changes += ']';
  }
  const Expected<> saved = Append(changes + "]");
  if (!saved) return saved;
  _unsaved.clear();
  if (_length > _longest) (void)Fold();
  return {};
}

// An empty line stands between the others, so that a damaged end of a line costs only one.
Expected<> JournaledFile::Append(const std::string& changes) {
  const std::string text = fmt::format("{}{}{}\n\n", _length > 0 ? "" : _header + "\n",
                                       SumOf(changes, _header), changes);
  Expected<> written = NoteWrite(_file, WriteEnd(_changesFile, _length, text));
  if (written) _length += text.size();
  return written;
}

Expected<> JournaledFile::Fold() {
  Expected<> written = _whole.Write(_root);
  if (written) {
    RemoveChanges();
    ReadHeader();
  } else if (_unsaved.empty()) {
    _whole.GiveUp();  // All of it is in the changes.
    _longest = 2 * _length;
  }
  return written;
}

void JournaledFile::RemoveChanges() {
  std::error_code ignored;
  if (std::exchange(_hasDamagedLines, false))
    (void)SetAside(_changesFile);
  else if (fs::remove(_changesFile, ignored))
    SyncFolderOf(_changesFile);
  _length = 0;
}

void JournaledFile::ReadHeader() {
  if (_file.empty()) return;
  std::string text = ReadFile(_file).value_or("");
  // On a full disk, a file that was damaged may have only its spare copy.
  if (text.empty()) text = ReadFile(StoredFile::SpareOf(_file)).value_or("");
  _longest = text.size();
  _header = HeaderFor(text);
}

void JournaledFile::TakeBack(size_t left) {
  for (; _unsaved.size() > left; _unsaved.pop_back())
    Put(_root, _unsaved.back().path, std::move(_unsaved.back().before));
}

}  // namespace engine
