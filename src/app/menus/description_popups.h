// The popups that explain a feature in a few paragraphs.
#pragma once

namespace App {

enum class DescriptionType {
  BattlePack,
  LeagueMatchRulePop,
  LegionConstruction,
  SocialStoreDescription,
  SocialDescription
};

// Appends the popup of this feature.
void OpenDescriptionPopup(DescriptionType type);

}  // namespace App
