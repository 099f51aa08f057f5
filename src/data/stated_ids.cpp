/*
 * Walks a definition's JSON depth first and sorts each id found into declared or referred by the
 * key it stands under, together with its path.
 */
#include "data/stated_ids.h"

#include <fmt/format.h>

namespace {

constexpr std::string_view kForeignKeys[] = {"_templateAssetId", "eventId", "themeId", "uniqueId"};

void Collect(StatedIds& ids, const Json& value, std::string_view key, const std::string& path) {
  // Returns before the recursion, so everything nested under such a key is left out too.
  if (std::ranges::count(kForeignKeys, key) > 0) return;
  if (const UniqueId id = UniqueId::ParseOrEmpty(value.AsString()); !id.IsEmpty())
    (key == "_uniqueId" ? ids.declared : ids.referred).push_back({path, id});
  // Array items inherit the array's key, so ids in a list are judged by the name of that list.
  for (size_t index = 0; const Json& item : value.Items())
    Collect(ids, item, key, fmt::format("{}[{}]", path, index++));
  for (const auto& [name, member] : value.Members())
    Collect(ids, member, name, path.empty() ? name : path + "." + name);
}

}  // namespace

StatedIds StatedIds::In(const Json& fields) {
  StatedIds ids;
  Collect(ids, fields, "", "");
  return ids;
}
