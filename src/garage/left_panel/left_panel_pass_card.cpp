/*
 * Shows the running pass on a card of the left panel: title, backgrounds, level and the score
 * towards the next level. An update takes the server's record of the pass, picks the background,
 * asks for the theme of the event, and turns the total score into a level and a share of the bar.
 * The theme comes through a callback, so the default title is set first and replaced when a theme
 * arrives.
 */
#include "garage/left_panel/left_panel_pass_card.h"

#include <algorithm>

#include "app/catalogue.h"
#include "app/session.h"
#include "data/activity/activity.h"
#include "data/themes/pass_port_ui_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/passport/gift_controller.h"
#include "events/passport/passport_util.h"
#include "metagame/records/events/military_merit.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/progress_track.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LeftPanelPassCard);

namespace {

// Null while the server has told nothing of the pass.
const HandlerResponses::MilitaryMerit* PassState() {
  return App::UserProfile().GetMilitaryMeritData(User::Activity::MilitaryMeritCategory_0);
}

}  // namespace

void LeftPanelPassCard::Wire(Wiring& w) {
  w.OwnClick(&LeftPanelPassCard::OpenPassport);
  w.StartsHidden(_seniorBackground, _lightEffect, _passportAlert, _passPortItem);
}

void LeftPanelPassCard::UpdateGarageLeftPassPortInfo(bool isStart) {
  SetActive(isStart);
  // A card that is switched off is treated like one without data: it gets the waiting texts and
  // hides the bar.
  const auto* state = isStart ? PassState() : nullptr;
  _needScoresSlider->SetActive(state != nullptr);
  if (!state) {
    passportTitle->SetText(LocalizationKey("leftPanel.pass").GetLocalized());
    _passPortLevelText->SetText(LocalizationKey("kit.waiting").GetLocalized());
    return;
  }
  const User::MilitaryMeritData* season = PassportUtil::SeasonOf(state);
  if (!season) return;

  _normalBackground->SetActive(!state->hasExtraRewards);
  _seniorBackground->SetActive(state->hasExtraRewards);
  if (!state->eventId.IsEmpty()) ShowTheme(state->eventId);
  ShowProgress(*season, state->totalScores);
}

void LeftPanelPassCard::ShowTheme(UniqueId eventId) {
  passportTitle->SetText(LocalizationKey("leftPanel.pass").GetLocalized());
  App::CurrentPassPortUiData(eventId.ToString(), [card = Ref(this)](Def<PassPortUIData> theme) {
    // The card may be gone when the theme comes. Without a theme the default title stays.
    if (!card || !theme) return;
    card->passportTitle->SetText(theme->TitleKey().GetLocalized());
    if (const auto& picture = theme->MainMenuNormalBgSprite())
      card->_normalBackground->SetSprite(picture);
    if (const auto& picture = theme->MainMenuSeniorBgSprite())
      card->_seniorBackground->SetSprite(picture);
  });
}

void LeftPanelPassCard::ShowProgress(const User::MilitaryMeritData& season, int scores) {
  const auto& levels = season.contents;
  if (levels.empty()) return;
  // Counts the levels whose target is at or below the score, so the levels must be sorted by
  // rising target. With targets 100, 250 and 450, a score of 300 gives 2, and so does exactly 250.
  const int reached = static_cast<int>(
      std::ranges::upper_bound(levels, scores, {}, &User::MilitaryMeritContent::target) -
      levels.begin());
  const auto targetOf = [&](int level) { return level > 0 ? levels[level - 1].target : 0; };
  const bool isLast = reached == std::ssize(levels);
  // At 300 points the bar runs from 250 to 450 and reads 50/200. After the last level there is no
  // next target, so the last step is shown as full, 200/200. Before that, the next target lies
  // above the score, which keeps the span above zero.
  const int from = targetOf(isLast ? reached - 1 : reached);
  const int span = targetOf(isLast ? reached : reached + 1) - from;
  const int gained = isLast ? span : scores - from;
  _needScoresSlider->ShowShare(isLast ? 1 : static_cast<float>(gained) / static_cast<float>(span),
                               fmt::format("{}/{}", gained, span));
  _passPortLevelText->SetText(_levelKey.GetLocalized(reached));
}

void LeftPanelPassCard::PassPortEffectShow() {
  const bool hasRewards = PassportUtil::Notification(PassState());
  _lightEffect->SetActive(hasRewards);
  _passportAlert->SetActive(hasRewards);
}

void LeftPanelPassCard::OpenPassport() {
  ui::Sounds().PlayPopUpOpen();
  App::Get<GiftController>().OpenPassport();
}
