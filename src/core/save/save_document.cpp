/*
 * Wraps the binary tree in a file with a tag, a checksum and a cipher flag, and keeps it on disk
 * beside a backup. `Save` goes through `SaveToBinary`, and `Load` through `LoadFromBinary`, which
 * checks the header and the checksum before it parses anything. The raw form used by
 * `SaveDocumentAsset` shares the same body code without the header.
 */
#include "core/save/save_document.h"

#include <fcntl.h>
#include <sys/stat.h>

#include <cstring>
#include <sstream>

#include "core/save/save_binary.h"
#include "engine/storage/files.h"

namespace Framework {
namespace {

namespace fs = std::filesystem;

// The tag takes 4 bytes, the checksum 4 and the flag 1, so the body starts at 9.
constexpr size_t kChecksumAt = 4, kFlagAt = 8, kBodyAt = 9;

// Appends to the name and replaces no extension: "slot" becomes "slot.bin", then "slot.bin.tmp" or
// "slot.bin.bkp".
fs::path Plus(fs::path path, std::string_view extension) { return path += extension; }

uint32_t FirstWord(std::string_view bytes) {
  uint32_t word;
  if (bytes.size() < sizeof word)
    throw ArgumentError("The cipher key has fewer than four bytes", "key");
  std::memcpy(&word, bytes.data(), sizeof word);
  return word;
}

uint32_t Checksum(uint32_t crc, SaveDocument::Key key) { return key ? crc ^ FirstWord(*key) : crc; }

// An exception and a rejected file both end as no document, which lets `Load` go on to the backup.
std::optional<SaveDocument> LoadFile(const fs::path& path, SaveDocument::Key key) {
  try {
    const Expected<std::string> bytes = ReadFile(path);
    if (!bytes) throw Error(bytes.error());
    return SaveDocument::LoadFromBinary(*bytes, key);
  } catch (const std::exception& error) {
    Log::Error("Error reading savegame: {}", error.what());
    return std::nullopt;
  }
}

}  // namespace

bool SaveDocument::Save(const fs::path& savePath, Key encryptionKey) const {
  const fs::path path = Plus(savePath, ".bin"), temporary = Plus(path, ".tmp");
  try {
    // The new save is written in full under a temporary name, so a failure here leaves the current
    // file and its backup as they were.
    if (const Expected<> written = WriteFile(temporary, SaveToBinary(encryptionKey)); !written)
      throw Error(written.error());
    // Replaces the older backup. Until the next rename is done there is no ".bin", and `Load`
    // would take this backup.
    if (fs::exists(path)) fs::rename(path, Plus(path, BackupExtension));
    fs::rename(temporary, path);
    return true;
  } catch (const std::exception& error) {
    Log::Error("Error writing savegame: {}", error.what());
    return false;
  }
}

std::optional<SaveDocument> SaveDocument::Load(const fs::path& savePath, Key encryptionKey) {
  const fs::path path = Plus(savePath, ".bin");
  // With an error code `exists` does not throw, so a path that can't be examined counts as
  // missing.
  if (std::error_code absent; fs::exists(path, absent)) {
    if (std::optional<SaveDocument> document = LoadFile(path, encryptionKey)) return document;
  }
  return LoadFile(Plus(path, BackupExtension), encryptionKey);
}

DateTime SaveDocument::GetCreationDateUtc(const fs::path& savePath, DateTime defaultDate) {
  struct statx status;
  if (statx(AT_FDCWD, Plus(savePath, ".bin").c_str(), 0, STATX_BTIME | STATX_MTIME, &status) != 0)
    return defaultDate;
  // A save is never changed in place, so the two times agree.
  const statx_timestamp time = status.stx_mask & STATX_BTIME ? status.stx_btime : status.stx_mtime;
  // A tick is 100 ns, so 250,000,000 ns become 2,500,000 ticks.
  return DateTime::UnixEpoch().AddSeconds(time.tv_sec) + TimeSpan::FromTicks(time.tv_nsec / 100);
}

std::string SaveDocument::SaveToBinary(Key key) const {
  std::stringbuf body, file;
  // Only the body's stream gets the key; the header stays readable without it.
  SaveStream bodyStream(body, key), fileStream(file);
  // The body comes first because the header needs its checksum.
  WriteBinary(bodyStream);
  fileStream.Write(std::string(BinaryTag));
  fileStream.WriteNumber(Checksum(bodyStream.Crc(), key));
  fileStream.WriteNumber<uint8_t>(key.has_value());
  return file.str() + body.str();
}

std::optional<SaveDocument> SaveDocument::LoadFromBinary(std::string_view file, Key key) {
  if (file.size() < kBodyAt || !file.starts_with(BinaryTag)) return std::nullopt;
  // The file's flag decides, not the caller: a key given for a plain file is dropped, which also
  // keeps it out of the checksum.
  if (file[kFlagAt] != 1)
    key.reset();
  else if (!key)
    return std::nullopt;

  std::stringbuf body(std::string(file.substr(kBodyAt)));
  // The checksum covers the bytes as stored, so it is compared before anything is deciphered. The
  // size test above ensures that four bytes can be read here.
  if (Checksum(SaveStream::CrcOfBytes(body.view()), key) != FirstWord(file.substr(kChecksumAt)))
    return std::nullopt;
  SaveStream stream(body, key);
  SaveDocument document;
  document.ReadBinary(stream);
  return document;
}

std::string SaveDocument::ToRawBytes() const { return SaveToBinary(std::nullopt).substr(kBodyAt); }

SaveDocument SaveDocument::FromRawBytes(std::string_view bytes) {
  // With parentheses in place of the braces this line would declare a function.
  std::stringbuf buffer{std::string(bytes)};
  SaveStream stream(buffer);
  SaveDocument document;
  // Without bytes there is no version to read, so the document keeps `UndefinedVersion` and an
  // empty root.
  if (!bytes.empty()) document.ReadBinary(stream);
  return document;
}

void SaveDocument::WriteBinary(SaveStream& stream) const {
  stream.WriteNumber<int32_t>(Version);
  // A new writer for each document starts with no known keys, as the new reader in `ReadBinary`
  // does.
  SaveWriter(stream).Write(Root);
}

void SaveDocument::ReadBinary(SaveStream& stream) {
  Version = stream.ReadNumber<int32_t>();
  SaveReader(stream).ReadInto(Root);
}

// Parses the bytes anew at each call, so changes to the result reach the asset only through
// `SetDocument`.
SaveDocument SaveDocumentAsset::Document() const {
  return SaveDocument::FromRawBytes(std::string(_data.begin(), _data.end()));
}

void SaveDocumentAsset::SetDocument(const SaveDocument& document) {
  const std::string bytes = document.ToRawBytes();
  _data.assign(bytes.begin(), bytes.end());
}

}  // namespace Framework
