/*
 * Writes one line per troop size, from one tank upwards, each time the window is shown.
 */
#include "garage/troop/battle_tank_rules.h"

#include "app/catalogue.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(BattleTankRules);

// No value comes back while the content has no addition data, or has no entry for this number of
// tanks.
std::optional<float> BattleTankRules::BonusFor(int tanks) {
  const auto& addition = App::UserProfileData().AdditionData();
  const auto* multiplier = addition ? addition->tankNum.Find(tanks) : nullptr;
  return multiplier ? std::optional(multiplier->score) : std::nullopt;
}

void BattleTankRules::Show() {
  Window::Show();
  InitializeTankGain();
}

void BattleTankRules::InitializeTankGain() {
  // The order of `_texts` matters: the first stands for one tank, the second for two.
  for (int tanks = 1; const Ref<Text>& text : _texts) {
    const std::optional<float> bonus = BonusFor(tanks++);
    text->SetText(bonus ? LocalizationKey("levelSelect.bonus").GetLocalized(*bonus)
                        : LocalizationKey("levelSelect.noBonus").GetLocalized());
  }
}
