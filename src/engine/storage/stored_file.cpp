/*
 * Reads, repairs and writes a JSON file that has a spare copy. Read loads both copies, sets
 * damaged ones aside if the main file is no good, and picks the object to return. Read and Write
 * both queue text in _unsaved, and Retry writes it out. Failures and repairs go into one list for
 * the process, guarded by troublesMutex, from which TroublesIn answers.
 */
#include "engine/storage/stored_file.h"

#include <algorithm>
#include <mutex>

#include "engine/base/log.h"
#include "engine/storage/files.h"
#include "engine/storage/storage_troubles.h"

namespace engine {
namespace {

namespace fs = std::filesystem;
using enum StorageTrouble::Kind;

// One list for the process, because the local server keeps its files on a thread of its own.
std::mutex troublesMutex;
std::vector<StorageTrouble> troubles;

// Answers whether the trouble is a new one.
bool Note(StorageTrouble trouble) {
  std::scoped_lock lock(troublesMutex);
  // An entry of the same kind for the same file is replaced, so the detail stays current while a
  // write that keeps failing is logged once.
  const size_t replaced = std::erase_if(troubles, [&](const StorageTrouble& known) {
    return known.kind == trouble.kind && known.file == trouble.file;
  });
  troubles.push_back(std::move(trouble));
  return replaced == 0;
}

// The file or its spare, as it was found.
struct Copy {
  fs::path path;
  bool exists = false;
  std::string text;
  // Empty when the copy is missing or damaged.
  std::optional<Json> object;
};

Expected<Copy> ReadCopy(const fs::path& path, const StoredFile::Check& isSound) {
  std::error_code ignored;
  // Only a definite absence counts as missing. A link without a target exists by this test, and
  // other errors are left for ReadFile to meet, so neither passes for a first run.
  if (fs::symlink_status(path, ignored).type() == fs::file_type::not_found) return Copy{path};
  Expected<std::string> text = ReadFile(path);
  if (!text) return std::unexpected(text.error());
  // The parser's message is dropped: it names the key at the flaw, and some keys are private ids.
  Expected<Json> object = Json::Parse(*text);
  Copy copy{path, true, std::move(*text)};
  if (object && object->IsObject() && (!isSound || isSound(*object)))
    copy.object = std::move(*object);
  return copy;
}

Expected<> SetDamageAside(const Copy& main, const Copy& spare) {
  std::string kept;
  // The spare goes first so that kept ends with the main file's new name if both are damaged.
  for (const Copy* copy : {&spare, &main}) {
    if (!copy->exists || copy->object) continue;
    const Expected<std::string> aside = SetAside(copy->path);
    if (!aside) return std::unexpected(aside.error());
    kept = *aside;
  }
  if (kept.empty()) return {};
  Note({spare.object ? Restored : Lost, main.path, kept});
  Log::Error("{} is damaged, and is kept as {}. {}", main.path.string(), kept,
             spare.object ? "Its spare copy takes its place." : "There is no good spare copy.");
  return {};
}

}  // namespace

Expected<std::string> SetAside(const fs::path& file) {
  std::error_code error;
  std::string aside = file.string() + ".damaged";
  for (int number = 2; fs::exists(aside, error); ++number)
    aside = fmt::format("{}.damaged-{}", file.string(), number);
  fs::rename(file, aside, error);
  if (error)
    return Failure("{} is damaged and cannot be set aside: {}", file.string(), error.message());
  SyncFolderOf(file);
  return aside;
}

Expected<> NoteWrite(const fs::path& file, Expected<> written) {
  if (written) {
    std::scoped_lock lock(troublesMutex);
    // Only the failed write is struck off; a Restored or Lost entry stays listed.
    std::erase_if(troubles, [&](const StorageTrouble& known) {
      return known.kind == Unsaved && known.file == file;
    });
  } else if (Note({Unsaved, file, written.error()})) {
    Log::Error("{}", written.error());
  }
  return written;
}

Expected<> CheckAllIsSaved(const fs::path& folder) {
  for (const StorageTrouble& trouble : StoredFile::TroublesIn(folder)) {
    if (trouble.kind == Unsaved)
      return Failure("The latest progress is not saved. {}", trouble.detail);
  }
  return {};
}

StoredFile::~StoredFile() { (void)Retry(); }

fs::path StoredFile::SpareOf(fs::path file) { return file += ".spare"; }

Expected<Json> StoredFile::Read(const Check& isSound) {
  if (_file.empty()) return Json(Json::Object{});
  Expected<Copy> main = ReadCopy(_file, isSound), spare = ReadCopy(SpareOf(_file), isSound);
  if (!main) return std::unexpected(main.error());
  if (!main->object) {
    // An unreadable spare might be the good copy, so this gives up before anything is renamed.
    if (!spare) return std::unexpected(spare.error());
    if (const Expected<> aside = SetDamageAside(*main, *spare); !aside)
      return std::unexpected(aside.error());
    if (!spare->object) return Json(Json::Object{});
  }
  Copy& good = main->object ? *main : *spare;
  // After a crash between the two writes the spare holds older text, and after damage the main
  // file is gone. Either way the good text is written to both.
  if (!spare || spare->text != main->text) _unsaved = std::move(good.text);
  (void)Retry();
  return std::move(*good.object);
}

Expected<> StoredFile::Write(const Json& object) {
  if (_file.empty()) return {};
  std::string text = object.ToPrettyString();
  // This comes before _unsaved is replaced, so a refused object leaves an earlier pending text in
  // place.
  if (!Json::Parse(text))
    return NoteWrite(_file, Failure("Cannot write {}: it could not be read back", _file.string()));
  _unsaved = std::move(text);
  return Retry();
}

Expected<> StoredFile::Retry() {
  if (!Unsaved()) return {};
  // The spare is touched only after the main file is written, so a failure here leaves the
  // previous spare as it was.
  Expected<> written = NoteWrite(_file, WriteFile(_file, _unsaved));
  // A spare copy that fails is tried again too, but the object is saved without it.
  if (written && WriteFile(SpareOf(_file), _unsaved)) _unsaved.clear();
  return written;
}

void StoredFile::GiveUp() {
  _unsaved.clear();
  (void)NoteWrite(_file, {});
}

std::vector<StorageTrouble> StoredFile::TroublesIn(const fs::path& folder) {
  std::vector<StorageTrouble> found;
  std::scoped_lock lock(troublesMutex);
  for (const StorageTrouble& trouble : troubles) {
    // Matches files directly in the folder, not in its subfolders. Paths are compared as spelled,
    // so saves and ./saves differ.
    if (trouble.file == folder / trouble.file.filename()) found.push_back(trouble);
  }
  return found;
}

}  // namespace engine
