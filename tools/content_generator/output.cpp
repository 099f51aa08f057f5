#include "content_generator/output.h"

#include <fmt/ranges.h>

#include "core/types/unique_id.h"
#include "engine/storage/files.h"

namespace ContentGenerator {
namespace {

constexpr size_t kColumns = 240;

// Three decimals hide the last bits of a float, in which math libraries differ.
std::string Number(double value) {
  return fmt::format("{}", std::nearbyint(value * 1000) / 1000 + 0.0);
}

// What fits stands on one line, so that a shape or an upgrade step reads as a row of a table.
std::string Print(const Json& json, size_t depth) {
  if (json.GetKind() == Json::Kind::Real) return Number(json.AsDouble());
  if (!json.IsArray() && !json.IsObject()) return json.ToString();

  std::vector<std::string> items;
  for (const Json& item : json.Items()) items.push_back(Print(item, depth + 1));
  for (const auto& [key, value] : json.Members())
    items.push_back(fmt::format("\"{}\": {}", key, Print(value, depth + 1)));

  const std::string_view brackets = json.IsArray() ? "[]" : "{}";
  std::string line = fmt::format("{}{}{}", brackets[0], fmt::join(items, ", "), brackets[1]);
  if (line.size() <= kColumns && !line.contains('\n')) return line;
  const std::string indent = "\n" + std::string(depth + 1, ' ');
  return fmt::format("{}{}{}{}", brackets[0], indent, fmt::join(items, "," + indent), brackets[1]);
}

}  // namespace

void Output::Add(const std::string& path, const Json& content) {
  _files[path + ".json"] = Print(content, 0) + "\n";
}

Expected<> Output::WriteTo(const std::filesystem::path& assets) const {
  for (const auto& [path, text] : _files) {
    if (Expected<> written = WriteFile(assets / path, text); !written) return written;
  }
  return {};
}

std::string StableId(std::string_view path) {
  return UniqueId::GenerateName(UniqueId::NamespaceOID, path).ToString();
}

}  // namespace ContentGenerator
