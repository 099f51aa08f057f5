// What all sections of the injection share: looking entries up, warning, and reporting.
#pragma once

#include "app/injection/inject.h"
#include "data/catalogue.h"
#include "data/store/buyable_info.h"
#include "engine/base/strings.h"
#include "metagame/records/game_data/document.h"

namespace Injection {

namespace Server = HandlerResponses::Metagame;
using Server::Document;

// Pass this instead of an entry's kind if an unknown id should not be logged as a warning.
inline constexpr std::string_view kSilent;

void WarnNotFound(std::string_view kind, UniqueId id);
// Logs why an entry is skipped, and answers false.
bool Unsound(UniqueId id, std::string_view flaw);

LocalAnnex Local(const HandlerResponses::Email::Annex& annex);
std::optional<LocalAnnex> Local(const std::optional<HandlerResponses::Email::Annex>& annex);
std::vector<LocalAnnex> Local(const std::vector<HandlerResponses::Email::Annex>& annexes);

template <class T>
Def<T> Find(const DefinitionList<T>& list, UniqueId id) {
  return list.Get(id);
}

template <class T>
Def<T> Find(const std::vector<Def<T>>& list, UniqueId id) {
  return UniquelyIdentifiedExtensions::FirstOrDefault(list, id);
}

// The definitions with these ids. Ids that the list doesn't have are left out.
template <class T>
std::vector<Def<T>> FindAll(const DefinitionList<T>& list, const std::vector<UniqueId>& ids) {
  std::vector<Def<T>> found;
  for (const UniqueId id : ids) {
    if (list.Contains(id)) found.push_back(list[id]);
  }
  return found;
}

// By its exact name or its number; none for a number that has no name.
template <class E>
std::optional<E> EnumOf(std::string_view text) {
  for (const auto& [value, name] : EnumTableOf<E>().Entries()) {
    if (text == name || ParseNumber<int>(text) == value) return static_cast<E>(value);
  }
  return std::nullopt;
}

void MergePrice(auto& priced, const Server::PurchaseInfo& price) {
  priced.SetBaseStoreInfo(priced.BaseStoreInfo().MergedWith(price));
}

// One run of the injection.
struct Frame {
  void Report(IOverridable& written) const {
    if (overriden) overriden(written);
  }

  // Calls `write(definition, entry)` for each entry that `list` has a definition for, and reports
  // that definition unless `write` answers false. The entries are a map by id, or a list of records
  // with an `id`.
  void Apply(const auto& entries, const auto& list, std::string_view kind, auto write) const {
    for (const auto& entry : entries) {
      if constexpr (requires { entry.id; })
        ApplyOne(entry.id, entry, list, kind, write);
      else
        ApplyOne(entry.first, entry.second, list, kind, write);
    }
  }

  void ApplyOne(UniqueId id, const auto& entry, const auto& list, std::string_view kind,
                auto& write) const {
    const auto definition = Find(list, id);
    if (!definition) return WarnNotFound(kind, id);
    if constexpr (std::is_void_v<decltype(write(*definition, entry))>)
      write(*definition, entry);
    else if (!write(*definition, entry))
      return;
    Report(*definition);
  }

  UserLocalProfileData& Tunables() const;

  Catalogue& catalogue;
  const App::OverridesCallback& overriden;
};

}  // namespace Injection
