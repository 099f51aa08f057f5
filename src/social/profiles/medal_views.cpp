/*
 * Draws medals, explains how one is won, and announces a new one. A medal item remembers what its
 * Setup() was told, because the requirement window is filled from it later, on a tap. The reward
 * window is filled from outside and plays its sound as part of its setup.
 */
#include "social/profiles/medal_views.h"

#include "app/services.h"
#include "data/competitions/tournament_data.h"
#include "data/progress/medal_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(MedalItem);
REGISTER_COMPONENT(MedalRequirementWindow);
REGISTER_COMPONENT(MedalRewardWindow);

void MedalItem::Wire(Wiring& w) { w.OwnClick(&MedalItem::SetupPopUp); }

void MedalItem::Setup(const Def<MedalData>& medal, bool won, Def<TournamentData> tournament,
                      int from) {
  _won = won;
  _data = std::move(tournament);
  _from = from;
  _icon->SetSprite(medal->Sprite());
  // A medal not yet won is drawn at 30% opacity.
  _icon->SetColor(won ? Color::White() : Color::White().WithAlpha(0.3f));
  _glow->SetActive(won);
  _description->SetActive(won);
  _description->SetText(medal->Title());
  _noneText->SetActive(!won);
  // The other Setup() disables the button, so an item that is used again needs it switched back
  // on.
  GetComponent<Button>()->SetEnabled(true);
}

// Stores no medal details, so the button is disabled and no pop-up can be opened from a tap.
void MedalItem::Setup(const Asset<Sprite>& icon) {
  _icon->SetSprite(icon);
  _glow->SetActive(false);
  for (const Ref<Text>& text : {_description, _noneText}) text->SetActive(false);
  GetComponent<Button>()->SetEnabled(false);
}

void MedalItem::SetupPopUp() {
  const auto window = ui::Get<MedalRequirementWindow>();
  window->Setup(_icon->GetSprite(), _won, _data, _from);
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->AppendWindow(window);
}

void MedalRequirementWindow::Setup(const Asset<Sprite>& icon, bool won,
                                   const Def<TournamentData>& tournament, int minPosition) {
  for (const Ref<Image>& picture : {_icon, _iconmask}) picture->SetSprite(icon);
  // Both images carry the same sprite and exactly one of them is shown.
  _icon->SetActive(won);
  _iconmask->SetActive(!won);
  // A tournament comes first, and the place counts just without one. With no tournament, 1 gives
  // the text for finishing first, and 10 gives the text for the top places with 10 filled in.
  _medalRequirement->SetText(tournament         ? _winChallengekey.GetLocalized(tournament->Title())
                             : minPosition == 1 ? _finishFirstInTournament.GetLocalized()
                                                : _finishTopTournament.GetLocalized(minPosition));
}

void MedalRewardWindow::Wire(Wiring& w) { w.Control("Done", &MedalRewardWindow::Disable); }

void MedalRewardWindow::Setup(const MedalData& medal) {
  _icon->SetSprite(medal.Sprite());
  _title->SetText(medal.Title());
  // The sound starts right here, so call this when the window is about to appear.
  PlaySound();
}

void MedalRewardWindow::Disable() { App::ScreenManager()->Close(this); }
void MedalRewardWindow::PlaySound() { ui::Sounds().PlayeMedalRewardSound(); }
