// A JSON object on disk of which little changes at a time, such as the records of many players.
//   1. A save appends what has changed to "NAME.changes", so it costs no more than that.
//   2. The object itself is a `StoredFile`. It is written when the changes have outgrown it, at the
//      next start if there are changes, and at the end; the changes then begin anew. Where there is
//      no room for that, they just go on growing.
//   3. The changes count only for the text that they were made to. Whoever edits the file, or puts
//      another in its place, finds what he has put there. If the values are still those of the
//      spare copy, its text comes back, and the changes count.
//   4. A file that differs from its spare copy in a single byte is damaged, unless it is newer.
//   5. Each line of the changes has a checksum. A damaged line is left out, and the others count.
//   6. Damaged files, and changes that belong neither to the file nor to its spare copy, are kept
//      as "NAME.damaged", and the log tells of them.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/storage/stored_file.h"

namespace engine {

class JournaledFile {
 public:
  // The keys on the way to a member.
  using Path = std::vector<std::string>;

  // With an empty path nothing is stored. It fails as `StoredFile::Read` does.
  static Expected<std::unique_ptr<JournaledFile>> Open(std::filesystem::path file,
                                                       const StoredFile::Check& isSound = {});
  JournaledFile(const JournaledFile&) = delete;
  ~JournaledFile();

  const Json& Root() const { return _root; }
  // Without a value the member is removed. The way to it is made where it is missing.
  void Set(Path path, std::optional<Json> value);

  // Stores all changes since the last save that has succeeded, wholly or not at all.
  Expected<> Save();
  size_t CountUnsaved() const { return _unsaved.size(); }
  // Takes back the latest unsaved changes, until so many are left.
  void TakeBack(size_t left);

 private:
  struct Change {
    Path path;
    std::optional<Json> before;
  };

  explicit JournaledFile(std::filesystem::path file);
  const Json* Find(const Path& path) const;
  // Answers with what the file holds if that is damage.
  Expected<std::optional<Json>> FindDamage(std::string_view changes,
                                           const StoredFile::Check& isSound) const;
  Expected<> Replay(std::string_view changes);
  Expected<> RetireChanges(std::string_view changes);
  Expected<> Append(const std::string& changes);
  Expected<> Fold();
  void RemoveChanges();
  void ReadHeader();

  const std::filesystem::path _file, _changesFile;
  StoredFile _whole;
  // The first line of the changes, which names the text that they were made to.
  std::string _header;
  Json _root;
  std::vector<Change> _unsaved;
  // The length of the good part of "NAME.changes", and the one beyond which it is folded.
  size_t _length = 0, _longest = 0;
  bool _hasDamagedLines = false;
};

}  // namespace engine
