// A versioned tree of values. Its raw form is the version as int32 and the root's body (see
// save_binary.h). Its file is:
//   "FSD1"
//   the CRC-32 of the body as stored, XOR the key's first four bytes
//   1 for an enciphered body, else 0
//   the body: the raw form
#pragma once

#include <filesystem>

#include "core/save/save_value.h"
#include "engine/fields/fields.h"
#include "engine/time/date_time.h"

namespace Framework {

class SaveStream;

class SaveDocument {
 public:
  // At least four bytes; none for a plain file.
  using Key = std::optional<std::string_view>;

  static constexpr int UndefinedVersion = 0;
  static constexpr std::string_view BinaryTag = "FSD1", BackupExtension = ".bkp";

  int Version = UndefinedVersion;
  SaveObject Root;

  // Both add ".bin" to the path, and log what goes wrong. Saving keeps the previous file as a
  // backup, which loading takes when the file is missing or no good.
  bool Save(const std::filesystem::path& savePath, Key encryptionKey = {}) const;
  static std::optional<SaveDocument> Load(const std::filesystem::path& savePath,
                                          Key encryptionKey = {});
  static DateTime GetCreationDateUtc(const std::filesystem::path& savePath, DateTime defaultDate);

  // The file's bytes. None for a wrong tag, key or checksum; a malformed body raises a format
  // error.
  std::string SaveToBinary(Key key) const;
  static std::optional<SaveDocument> LoadFromBinary(std::string_view file, Key key);

  std::string ToRawBytes() const;
  // No bytes give an empty document.
  static SaveDocument FromRawBytes(std::string_view bytes);

  void WriteBinary(SaveStream& stream) const;
  // Adds to what the root holds.
  void ReadBinary(SaveStream& stream);
};

// Something that keeps its state as one node of a document.
class ISaveable {
 public:
  virtual ~ISaveable() = default;
  virtual SaveValue Save(SaveDocument& document) = 0;
  virtual void Load(const SaveValue& saveValue, SaveDocument& document) = 0;
};

// A document inside a definition.
class SaveDocumentAsset {
 public:
  SaveDocument Document() const;
  void SetDocument(const SaveDocument& document);

 private:
  std::vector<uint8_t> _data;
  FIELDS(_data)
};

}  // namespace Framework

namespace ZRV::Core {
using Framework::ISaveable;
using Framework::SaveArray;
using Framework::SaveDocument;
using Framework::SaveDocumentAsset;
using Framework::SaveObject;
using Framework::SaveValue;
using Framework::SaveValueType;
}  // namespace ZRV::Core
