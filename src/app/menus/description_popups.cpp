/*
 * Finds the texts of a feature in a fixed table and shows them in the description popup. The table
 * is built at the first request and then reused.
 */
#include "app/menus/description_popups.h"

#include "app/services.h"
#include "ui/screen_manager.h"
#include "ui/windows/description_popup.h"

namespace App {
namespace {

struct FeatureDescription {
  DescriptionType type;
  std::vector<LocalizationKey> keys;  // The title, then the paragraphs.
};

// A new DescriptionType needs an entry here, since a type without one opens nothing and reports no
// error.
const std::vector<FeatureDescription>& FeatureDescriptions() {
  static const std::vector<FeatureDescription> descriptions = {
      {DescriptionType::BattlePack, {"battlePack.title", "battlePack.rules"}},
      {DescriptionType::LeagueMatchRulePop,
       {"describe.league", "describe.league.score", "describe.league.week",
        "describe.league.others"}},
      {DescriptionType::LegionConstruction,
       {"describe.buildings", "describe.buildings.levels", "describe.buildings.missions"}},
      {DescriptionType::SocialStoreDescription,
       {"describe.clanStore", "describe.clanStore.coins", "describe.clanStore.cards"}},
      {DescriptionType::SocialDescription,
       {"describe.clan", "describe.clan.join", "describe.clan.together"}}};
  return descriptions;
}

}  // namespace

void OpenDescriptionPopup(DescriptionType type) {
  const auto& all = FeatureDescriptions();
  // Compares only the `type` field and takes the first match, so a second entry for the same type
  // would never be shown.
  const auto found = std::ranges::find(all, type, &FeatureDescription::type);
  if (found == all.end()) return;
  const Ref popup = ui::Get<DescriptionPopup>();
  // The keys are set before the window is appended, so the popup already has its text when the
  // screen manager receives it.
  popup->SetDescriptionKeys(found->keys);
  ScreenManager()->AppendWindow(popup);
}

}  // namespace App
