/*
 * Presents the effect of one battle on a tournament run. Setup reads the definition and the
 * player's record, shows the state before the battle, and then starts the slider, the track and
 * the sounds that lead to the new state. Continue ends it all: it silences the sounds, hides the
 * widget, asks for fresh tournament data and raises Continued.
 */
#include "match/results/tournament_feed_back.h"

#include "app/requests/tournaments.h"
#include "battle/audio/battle_audio.h"
#include "data/catalogue.h"
#include "data/competitions/tournament_data.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/world/component_class.h"
#include "events/tournament/tournament_progress.h"
#include "events/tournament/tournament_standing.h"
#include "events/tournament/tournament_track.h"
#include "match/hud/game_hud.h"
#include "metagame/records/competition/tournament.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TournamentFeedBack);

void TournamentFeedBack::Wire(Wiring& w) { w.Control("Continue", &TournamentFeedBack::Continue); }

void TournamentFeedBack::OnAssembled() {
  constexpr float kLargerThanInTheMenus = 1.5f;
  ui::Widget::OnAssembled();
  if (_track) _track->Object().SetLocalScale(Vector3(kLargerThanInTheMenus));
}

void TournamentFeedBack::Setup(UniqueId id, bool victory) {
  const Def<TournamentData> tournament = Catalogue::Current().tournaments.Get(id);
  // A tournament that is not in the catalogue has nothing to show, but Continued must still be
  // raised, or whoever waits for it would be stuck.
  if (!tournament) return Continue();
  SetActive(true);
  _tournamentTitle->SetText(tournament->Title());
  _tournamentIcon->SetSprite(tournament->Thumbnail());
  _winLerp->SetActive(victory);
  _loseLerp->SetActive(!victory);
  const HandlerResponses::UserTournament* record = Tournaments::RecordOf(id);
  // Without a record the title and the verdict stay visible, and only the part about the run is
  // hidden.
  _run->SetActive(record);
  if (!record) return;

  const int winsNeeded = tournament->WinsNeeded(), maxLoses = tournament->MaxLoses();
  const int wins = record->currentWins, loses = record->currentLoses;
  _progressSlider->SetRange(0, winsNeeded);
  _progressSlider->SetValue(wins);
  _losesSlider->SetRange(0, maxLoses);
  _losesSlider->SetValue(loses);
  _wins->Init(winsNeeded, {tournament->MinWins(), winsNeeded});
  _loses->Init(maxLoses, {maxLoses});
  // The bool counts as 1. With 2 wins of 5 and a victory the text says 3 at once, while the slider
  // starts at 2 and moves to 3. After a defeat the losses grow in the same way.
  _tournamentProgress->SetText(std::to_string(wins + victory));
  _MaxProgressText->SetText(fmt::format("/{}", winsNeeded));
  _tournamentLoses->SetText(_tournamentLosesKey.GetLocalized(loses + !victory, maxLoses));
  Log::Info("<color=#00ff00>挑战进度:{}/{}</color>", wins, winsNeeded);
  // The bar starts to move after the explosion.
  TweenSlider(victory ? *_progressSlider : *_losesSlider, (victory ? wins : loses) + 1, 0.6f,
              {.delay = 1});
  _track->PlayResult(wins, loses, winsNeeded, maxLoses, victory);
  Start("Sounds", PlaySounds(victory));
}

// The explosion sounds for 2 seconds. After a victory the driving sound follows for 2.5 more.
Routine TournamentFeedBack::PlaySounds(bool drives) {
  GameHud::Find()->Audio().TankExprolsionStar();
  co_await Seconds{2};
  GameHud::Find()->Audio().TankExprolsionStop();
  if (!drives) co_return;
  GameHud::Find()->Audio().TankMoveStar();
  co_await Seconds{2.5};
  GameHud::Find()->Audio().TankMoveStop();
}

void TournamentFeedBack::Continue() {
  // The player may continue before PlaySounds has reached its own stops, so both sounds are
  // stopped here.
  if (GameHud* hud = GameHud::Find()) {
    hud->Audio().TankExprolsionStop();
    hud->Audio().TankMoveStop();
  }
  SetActive(false);
  // So that the menus know the run as it is now.
  if (App::IsValid()) App::UpdateTournaments();
  Continued.Raise();
}
