/*
 * Gathers the tables, tank models, maps, garage hall, items and mode models in one Output. The
 * tank designs are read first, so a file that can't be read or parsed returns its error before
 * anything is added.
 */
#include "content_generator/generator.h"

#include "content_generator/maps/scenes.h"
#include "content_generator/models/item_models.h"
#include "content_generator/models/mode_models.h"
#include "content_generator/models/tank_model.h"
#include "content_generator/tables/tables.h"
#include "engine/fields/mapping.h"
#include "engine/math/random.h"
#include "engine/storage/files.h"

namespace ContentGenerator {

Expected<Output> Generate(const std::filesystem::path& project, int seed) {
  const std::filesystem::path file = project / "tools/content_generator/designs/tanks.json";
  const Expected<std::string> text = ReadFile(file);
  if (!text) return std::unexpected(text.error());
  std::vector<TankDesign> tanks;
  if (const auto read = ReadOwnFile(tanks, *text, file.string()); !read)
    return std::unexpected(read.error());

  Output output;
  AddTankTable(output, tanks);
  AddLadders(output);
  for (const TankDesign& tank : tanks) AddTankModel(output, tank);
  // One draw per map, in list order: a theme put in front shifts the draws of those after it.
  for (Random seeds(seed); const Theme& theme : {Millbrook(), Saltpan(), Frostdock()})
    AddMap(output, theme, seeds.Range(0, INT_MAX));
  AddGarageHall(output);
  AddItems(output);
  AddModeModels(output);
  return output;
}

}  // namespace ContentGenerator
