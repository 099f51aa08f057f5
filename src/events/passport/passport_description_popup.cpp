/*
 * Fills the rules popup with a title and four tips, worded by the pass category and by the rewards
 * its season offers. Setup also stores the category, which TopBarTitle reads later, so it has to
 * run before the title is asked for.
 */
#include "events/passport/passport_description_popup.h"

#include "data/activity/activity.h"

REGISTER_COMPONENT(PassportDescriptionPopup);

// The title of the page that this popup covers.
std::optional<std::string> PassportDescriptionPopup::TopBarTitle() {
  const bool isHonour = _category == User::Activity::MilitaryMeritCategory_1;
  return LocalizationKey(isHonour ? "pass.honour" : "pass.title").GetLocalized();
}

void PassportDescriptionPopup::Setup(int category, const User::MilitaryMeritLocalConfig& season,
                                     int days) {
  _category = category;
  const bool isHonour = category == User::Activity::MilitaryMeritCategory_1;
  _titleText->SetText(
      LocalizationKey(isHonour ? "pass.rules.honour" : "pass.rules").GetLocalized());
  // The number defaults to 0 for the texts that are asked for without one.
  const auto text = [](const char* key, int number = 0) {
    return LocalizationKey(key).GetLocalized(number);
  };
  // Points for the second pass come from daily missions, and points for the other passes from
  // battles.
  const std::string tips[] = {
      text(isHonour ? "pass.rules.missions" : "pass.rules.battle", season.rewardPerBattle),
      season.rewardPerKill > 0 ? text("pass.rules.kill", season.rewardPerKill)
                               : text("pass.rules.levels"),
      season.rewardPerTower > 0 ? text("pass.rules.tower", season.rewardPerTower)
                                : text("pass.rules.extra"),
      text("pass.rules.days", days)};
  // The loop follows the text fields, not the tips, so there must be no more than four fields;
  // Defaults creates exactly four.
  for (size_t i = 0; i < _tipsTexts.size(); ++i) _tipsTexts[i]->SetText(tips[i]);
}
