/*
 * Turns JSON texts into a catalogue and collects the mistakes on the way. `Loader` first creates a
 * blank definition for each usable entry, then reads the fields, so that references resolve
 * whatever the order of the files. Next it runs `OnLoaded`, fills and sorts the lists, and checks
 * the content if asked. Its methods share the growing `_entries` and report through `Note`, which
 * turns a place into a file name and line. The free functions below read a folder, run the loader,
 * and install the result only if there were no problems.
 */
#include "data/catalogue_loader.h"

#include <fmt/ranges.h>

#include "core/definitions/definition_class.h"
#include "core/definitions/definition_reading.h"
#include "data/catalogue.h"
#include "data/content_check.h"
#include "data/missing_content.h"
#include "data/stated_ids.h"
#include "data/store/finish_early.h"
#include "data/tanks/tank_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/storage/files.h"

namespace {

// A file of this kind holds one object with the lists instead of an array of definitions.
constexpr std::string_view kListsName = "catalogue";

// "tanks/TankData.heavy.json" gives "TankData".
std::string_view KindOf(const DefinitionFile& file) {
  // Without a slash `rfind` gives `npos`, and `npos + 1` wraps to 0, so "TankData.json" is kept
  // whole.
  const std::string_view name = std::string_view(file.name).substr(file.name.rfind('/') + 1);
  return name.substr(0, name.find('.'));
}

// "[3]" and "_tier" give "[3]._tier". If either part is empty, the other is returned without a
// dot.
std::string JoinPath(const std::string& outer, const std::string& inner) {
  return outer.empty() || inner.empty() ? outer + inner : outer + "." + inner;
}

// Where a definition stands.
struct Place {
  // Not owned: it points into the files given to `Run`, or to `_noLists`, and has to outlive the
  // place.
  const DefinitionFile* file;
  std::string path;   // "[3]", to find the line.
  std::string label;  // "Scout", for people.

  Place Below(const std::string& inner) const {
    return {file, JoinPath(path, inner), JoinPath(label, inner)};
  }
};

// The catalogue owns the definition. The fields are kept after reading because the id checks
// search them again.
struct Entry {
  Place place;
  const DefinitionClass* kind;
  DefinitionAsset* definition;
  Json fields;
};

// A list that catalogue.json leaves out holds all definitions of its class.
template <class List>
void FillByDefault(List& list, const DefinitionSet& set) {
  // Fields that are no list of references, such as numbers and single `Def`s, are passed over at
  // compile time.
  if constexpr (requires { typename List::value_type::Target; }) {
    using Reference = List::value_type;
    for (DefinitionAsset* definition : set.AllOf(TypeName<typename Reference::Target>())) {
      const Reference reference = Reference::Unchecked(definition);
      // Vectors simply take the reference; the other lists have `Add`, and are asked first so that
      // nothing is added twice.
      if constexpr (requires { list.push_back(reference); })
        list.push_back(reference);
      else if (!list.Contains(reference))
        list.Add(reference);
    }
  }
}

// A reference to a missing definition has been reported already, so it must not be used here.
template <class List>
void DropMissing(List& list) {
  if constexpr (requires { typename List::value_type::Target; }) {
    std::vector<typename List::value_type> kept(list.begin(), list.end());
    // The list is rebuilt only if something was erased, so an intact one is left as it is.
    if (std::erase(kept, nullptr) > 0) list = List(std::move(kept));
  }
}

template <class T>
void TakeTheOnlyOne(Def<T>& table, const DefinitionSet& set) {
  // With none or several to choose from, the reference stays null until catalogue.json names one.
  if (const auto all = set.AllOf(TypeName<T>()); all.size() == 1)
    table = Def<T>::Unchecked(all.front());
}

// Good for one run: `Run` can only be called on an rvalue, since it moves the catalogue and the
// problems out.
class Loader {
 public:
  LoadedCatalogue Run(std::span<const DefinitionFile> files, ContentBounds bounds) && {
    // All files are declared before any field is read; otherwise a reference to a later file would
    // not be found.
    for (const DefinitionFile& file : files) Declare(file);
    // While the fields are read, definitions that are written in place of a reference are added to
    // the entries.
    for (size_t i = 0, count = _entries.size(); i < count; ++i) ReadFields(_entries[i]);
    // This waits until all fields are read, so that a definition may look at those it refers to.
    // The loop includes the entries added during reading.
    for (const Entry& entry : _entries) entry.definition->OnLoaded();
    ReadLists();
    if (bounds == ContentBounds::Check) CheckBounds();
    return {std::move(_catalogue), std::move(_problems)};
  }

 private:
  // Reads the fields of one entry and resolves the references in them through the loader.
  class FileReading final : public DefinitionReading {
   public:
    FileReading(Loader& loader, const Place& place)
        : DefinitionReading(UnknownKeys::Refuse), _loader(loader), _place(place) {}

    DefinitionAsset* Resolve(const std::string& className, const Json& reference) override {
      // An object is a definition written in place; anything else is looked up among the declared
      // ones.
      if (reference.IsObject())
        return _loader.ReadInPlace(_place.Below(Path()), className, reference);
      const auto found = _loader._catalogue->Find(className, reference);
      if (found) return *found;
      Report(found.error());
      // Remembered so that `CheckBareIds` does not report the same id a second time.
      _loader._unresolved.insert(UniqueId::ParseOrEmpty(reference.AsString()));
      return nullptr;
    }

   private:
    Loader& _loader;
    const Place& _place;
  };

  void Declare(const DefinitionFile& file) {
    Expected<Json> json = Json::Parse(file.text);
    // The whole file is skipped, but the others are still loaded.
    if (!json) return _problems.push_back(fmt::format("{}: {}", file.name, json.error()));
    if (KindOf(file) == kListsName) {
      _listsPlace.file = &file;
      _lists = std::move(*json);
      return;
    }
    if (!json->IsArray()) return Note({&file}, "expected a list of definitions");
    // The index counts refused entries too, so "[3]" is always the fourth element of the file.
    for (size_t index = 0; Json & fields : json->MakeArray())
      DeclareNamed({&file, fmt::format("[{}]", index++)}, std::move(fields));
  }

  void DeclareNamed(Place place, Json fields) {
    std::string name = fields["name"].AsString();
    // An entry without a name is shown by its position, such as "[3]".
    place.label = name.empty() ? place.path : name;
    if (name.empty()) return Note(place, "has no \"name\"");
    // The name is stored on the definition itself, so it must not be left among the fields, where
    // unknown keys are refused.
    fields.Remove("name");
    const Entry* entry = Create(place, KindOf(*place.file), std::move(name), std::move(fields));
    // The class is part of the key, so definitions of two classes may share a name. Only the
    // second use within a class is noted.
    if (entry && !_names.emplace(entry->kind, place.label).second)
      Note(place.Below("name"), "is used twice");
  }

  // Null after a problem.
  Entry* Create(const Place& place, std::string_view usualClass, std::string name, Json fields) {
    // The class comes from the file name unless the entry states a "type". Entries in
    // TankData.json are thus of the class `TankData` by default.
    const std::string className(fields.Contains("type") ? fields["type"].AsString() : usualClass);
    fields.Remove("type");
    const DefinitionClass* kind = DefinitionClass::Find(className);
    // A class that is known but has no `create` cannot be made from a file, so it is reported like
    // an unknown one.
    if (!kind || !kind->create) {
      Note(place.Below("type"),
           fmt::format("there are no definitions of the class \"{}\"", className));
      return nullptr;
    }
    std::unique_ptr<DefinitionAsset> blank = kind->create();
    blank->name = std::move(name);
    // The catalogue takes ownership here; the entry keeps only a pointer.
    DefinitionAsset& definition = _catalogue->Add(std::move(blank));
    const UniqueId id = UniqueId::ParseOrEmpty(fields["_uniqueId"].AsString());
    // The id is set now, since a list that refers to this definition may be read first.
    if (auto* identified = dynamic_cast<IdentifiedDefinition*>(&definition))
      identified->SetUniqueId(id);
    // An entry without an id skips this, so any number of them may exist.
    if (!id.IsEmpty() && !_catalogue->AddId(id, definition))
      Note(place.Below("_uniqueId"), fmt::format("{} is used twice", id));
    // Appending to a deque leaves references to its elements valid. `ReadFields` depends on that,
    // as it may be in the middle of an earlier entry.
    return &_entries.emplace_back(place, kind, &definition, std::move(fields));
  }

  DefinitionAsset* ReadInPlace(const Place& place, const std::string& wantedClass,
                               const Json& fields) {
    // The empty name marks the entry as standing inside another, which is how `NamedEntries`
    // leaves it out.
    const Entry* entry = Create(place, wantedClass, "", fields);
    if (!entry) return nullptr;
    // Read at once, because the loop in `Run` stops at the number of entries it started with.
    // Nested objects come back here through `Resolve`.
    ReadFields(*entry);
    const DefinitionClass* wanted = DefinitionClass::Find(wantedClass);
    // The entry may state a "type" of its own, so the result is accepted only if it can be cast to
    // the class that the field wants.
    if (wanted && wanted->cast(*entry->definition)) return entry->definition;
    Note(place.Below("type"), "is no kind of " + wantedClass);
    return nullptr;
  }

  void ReadFields(const Entry& entry) {
    FileReading reading(*this, entry.place);
    // The cast turns the base pointer into one to the actual class, which the field reader needs
    // with an untyped record.
    reading.Read(*entry.kind->type, entry.kind->cast(*entry.definition), entry.fields);
    Note(entry.place, reading);
  }

  void ReadLists() {
    Catalogue& c = *_catalogue;
    // Defaults go in first, so that whatever catalogue.json states replaces them.
    c.Fields([&](const char*, auto&... fields) { (FillByDefault(fields, c), ...); });
    [&](auto&... tables) {
      (TakeTheOnlyOne(tables, c), ...);
    }(c.fakeNames, c.enhancedBotNamesDatabase, c.botDecalData, c.botPatternData, c.botDroneData,
      c.botTierData, c.userProfileData, c.activity, c.clan, c.clanRecruitData, c.clanWarData,
      c.offesIconsDict, c.piggyBankData, c.powerUpShopData, c.skipDeliveryData, c.integralLootData);

    FileReading reading(*this, _listsPlace);
    reading.Read(c, _lists);
    Note(_listsPlace, reading);
    // Nulls have to go before the sorting and the checks, which look into the definitions.
    c.Fields([](const char*, auto&... fields) { (DropMissing(fields), ...); });

    c.playerLevels.Sort();
    c.ranks.Sort();
    c.leagues.Sort();
    c.vipLevels.Sort();
  }

  void CheckBounds() {
    for (const Entry& entry : _entries) {
      // `Check` tests the definition's own rules, while `CheckNamedContent` walks its values for
      // content that cannot be found.
      Check(entry.place, *entry.definition);
      CheckNamedContent(entry.place, *entry.kind->type, entry.kind->cast(*entry.definition));
    }
    Check(_listsPlace, *_catalogue);
    CheckNamedContent(_listsPlace, TypeOf<Catalogue>(), _catalogue.get());
    // The inner call runs first and yields the owners of all stated ids, against which the bare
    // ones are compared.
    CheckBareIds(CheckNestedIds());
  }

  using IdOwners = std::unordered_map<UniqueId, const Entry*>;

  // The text of a named entry includes those of the entries that stand in place inside it.
  auto NamedEntries() const {
    return _entries | std::views::filter([](const Entry& entry) {
             return !entry.definition->AssetName().empty();
           });
  }

  // The server names a step or a node by its id alone, so two definitions must not share one.
  IdOwners CheckNestedIds() {
    IdOwners owners;
    // Entries claim their own ids in a first pass. A nested id that equals one of them is then
    // blamed on the nested place, even if that entry comes earlier.
    for (const Entry& entry : NamedEntries())
      owners.emplace(UniqueId::ParseOrEmpty(entry.fields["_uniqueId"].AsString()), &entry);
    for (const Entry& entry : NamedEntries()) {
      for (const auto& [path, id] : StatedIds::In(entry.fields).declared) {
        // `emplace` keeps an existing owner and returns it, so the first to claim an id remains
        // its owner.
        const Entry* owner = owners.emplace(id, &entry).first->second;
        // Two entries with the same "_uniqueId" of their own were already noted by `Create`.
        if (owner != &entry && path != "_uniqueId")
          Note(entry.place.Below(path),
               fmt::format("{} is also used by {}", id, owner->place.label));
      }
    }
    return owners;
  }

  void CheckBareIds(const IdOwners& owners) {
    for (const Entry& entry : NamedEntries()) {
      for (const auto& [path, id] : StatedIds::In(entry.fields).referred) {
        if (!owners.contains(id) && !_unresolved.contains(id))
          Note(entry.place.Below(path), fmt::format("nothing has the id {}", id));
      }
    }
  }

  void CheckNamedContent(const Place& place, const Type& type, void* record) {
    // `field` is the path inside the record, so the complaint points at the nested value and not
    // just at the entry.
    WalkValues(type, record, [&](const Type& kind, void* value, std::string_view field) {
      if (auto complaint = FindMissingContent(kind, value))
        Note(place.Below(std::string(field)), std::move(*complaint));
    });
  }

  void Check(const Place& place, const auto& content) {
    // Content checks write into a `Reading`, so their problems take the same way to `Note` as
    // those found while reading fields.
    Reading reading;
    ContentCheck check(reading);
    content.Check(check);
    Note(place, reading);
  }

  void Note(const Place& place, const Reading& reading) {
    // Problem paths are relative to the entry: "_tier" below "[3]" becomes "[3]._tier", and the
    // label becomes "Scout._tier".
    for (const Problem& problem : reading.Problems())
      Note(place.Below(problem.path), problem.message);
  }

  void Note(const Place& place, std::string message) {
    // The path finds the line in the text, while the label is what people read.
    _problems.push_back(fmt::format("{}:{}: {}", place.file->name,
                                    LineOfJsonPath(place.file->text, place.path),
                                    Problem{place.label, std::move(message)}.ToString()));
  }

  std::shared_ptr<Catalogue> _catalogue = std::make_shared<Catalogue>();
  // A deque and not a vector, because references to entries are held while more are added.
  std::deque<Entry> _entries;
  std::set<std::pair<const DefinitionClass*, std::string>> _names;
  std::unordered_set<UniqueId> _unresolved;  // Reported while reading.
  // Gives `Note` a file name and a text if no lists file was passed. `_listsPlace` points to this
  // member, so a loader must not be copied or moved.
  const DefinitionFile _noLists{"catalogue.json", "{}"};
  Place _listsPlace{&_noLists};
  Json _lists = Json::Object{};
  std::vector<std::string> _problems;
};

}  // namespace

Expected<std::vector<DefinitionFile>> ReadDefinitionFiles(const std::filesystem::path& folder) {
  std::vector<DefinitionFile> files;
  std::error_code error;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
    if (entry.path().extension() != ".json") continue;
    Expected<std::string> text = ReadFile(entry.path());
    if (!text) return std::unexpected(text.error());
    // `generic_string` writes "/" on every platform, which `KindOf` searches for.
    files.emplace_back(entry.path().lexically_relative(folder).generic_string(), std::move(*text));
  }
  if (error) return Failure("Cannot list {}: {}", folder.string(), error.message());
  // Directories are listed in no fixed order. Sorting makes the order of definitions and problems
  // the same on each run.
  std::ranges::sort(files, {}, &DefinitionFile::name);
  return files;
}

LoadedCatalogue LoadCatalogue(std::span<const DefinitionFile> files, ContentBounds bounds) {
  return Loader().Run(files, bounds);
}

Expected<> InstallShippedCatalogue() {
  return InstallCatalogue(Service<Folders>().assets / "definitions");
}

Expected<std::shared_ptr<Catalogue>> ReadCatalogue(const std::filesystem::path& folder) {
  const auto files = ReadDefinitionFiles(folder);
  if (!files) return std::unexpected(files.error());
  LoadedCatalogue loaded = LoadCatalogue(*files);
  // One problem is enough to refuse the catalogue, but the message lists them all.
  if (!loaded.problems.empty())
    return Failure("The definitions have mistakes:\n{}", fmt::join(loaded.problems, "\n"));
  // The game data replaces this list, as it replaces the rules from which the list is made.
  if (const auto& rules = loaded.catalogue->userProfileData)
    rules->SetTankFreeUpgradeParts(
        PartUpgradesFreeToFinish(*loaded.catalogue, rules->TankTierFreeSpeed(),
                                 rules->TankFreeSpeedElements(), &TankData::Tier));
  // The explicit move is needed because a member of a local is not moved implicitly on return.
  return std::move(loaded.catalogue);
}

Expected<> InstallCatalogue(const std::filesystem::path& folder) {
  auto catalogue = ReadCatalogue(folder);
  // Leaving here keeps the catalogue that was installed before.
  if (!catalogue) return std::unexpected(catalogue.error());
  Catalogue::Install(std::move(*catalogue));
  return {};
}
