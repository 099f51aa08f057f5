/*
 * Draws a tournament run as a road with strongholds, and animates what the last battle changed.
 * Show puts everything in place at once. PlayResult calls Show with the counts before the battle
 * and then starts one routine under the name "Result". Show stops that routine first, so that an
 * old animation cannot disturb a new picture.
 */
#include "events/tournament/tournament_track.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TournamentTrack);

namespace {

constexpr int kStrongholds = 8, kLives = 3;
constexpr Color kStanding = Color::Rgb(0xF01E1E), kTaken = Color::Rgb(0x7BD465);

}  // namespace

void TournamentTrack::Defaults() {
  tankItem.resize(kLives);
  _tankExplosion.resize(kLives);
  PointItem.resize(kStrongholds);
  flagItem.resize(kStrongholds);
  _strongHoldExplosion.resize(kStrongholds);
  // One more than the strongholds, since slot 0 is for a run without wins.
  _targetRectTransformArray.resize(kStrongholds + 1);
}

void TournamentTrack::Wire(Wiring& w) {
  for (const auto* explosions : {&_tankExplosion, &_strongHoldExplosion})
    for (const auto& explosion : *explosions) w.StartsHidden(explosion);
}

void TournamentTrack::Show(int wins, int loses, int winsNeeded, int maxLoses) {
  Stop("Result");
  for (const auto* explosions : {&_tankExplosion, &_strongHoldExplosion})
    for (const auto& explosion : *explosions) explosion->SetActive(false);
  ShowLives(maxLoses - loses);
  ShowStrongholds(wins, winsNeeded);
  PlaceTank(SlotFor(wins, winsNeeded));
}

void TournamentTrack::ShowLives(int left) {
  for (int life = 0; life < std::ssize(tankItem); ++life) tankItem[life]->SetActive(life < left);
}

void TournamentTrack::ShowStrongholds(int taken, int all) {
  // With 3 taken out of 5, points 0 to 4 are shown, 0 to 2 of them coloured as taken and flagged,
  // and 5 to 7 are hidden. `flagItem` shares the index, so it must not be shorter.
  for (int i = 0; i < std::ssize(PointItem); ++i) {
    PointItem[i]->SetActive(i < all);
    PointItem[i]->SetColor(i < taken ? kTaken : kStanding);
    flagItem[i]->SetActive(i < taken && i < all);
  }
}

RectTransform& TournamentTrack::SlotAt(int slot) const {
  // TakeStronghold can ask for a slot past the end: the eighth win of 8 gives 7 + 2 = 9, which
  // becomes 8 here.
  return RectOf(*_targetRectTransformArray[std::clamp(slot, 0, kStrongholds)]);
}

void TournamentTrack::PlaceTank(int slot) {
  RectOf(*_tankRectTransform).SetAnchoredPosition(SlotAt(slot).AnchoredPosition());
  _tankRectTransform->SetLocalRotation(SlotAt(slot).Object().LocalRotation());
}

void TournamentTrack::PlayResult(int wins, int loses, int winsNeeded, int maxLoses, bool victory) {
  Show(wins, loses, winsNeeded, maxLoses);
  if (victory)
    Start("Result", TakeStronghold(wins, winsNeeded));
  else
    Start("Result", LoseLife(maxLoses - loses - 1));
}

Routine TournamentTrack::LoseLife(int left) {
  // `left` is also the index of the life that goes. With 3 allowed and 1 lost before, Show leaves
  // tanks 0 and 1; `left` is 1, so tank 1 explodes and is then hidden.
  if (left >= 0 && left < std::ssize(_tankExplosion)) _tankExplosion[left]->SetActive(true);
  co_await Seconds{1};
  ShowLives(left);
}

// The tank starts one slot back, and drives on when the flag is up. The last stronghold ends the
// run, so there it stays.
Routine TournamentTrack::TakeStronghold(int wins, int winsNeeded) {
  // With 2 wins of 5 before the battle, the tank drives from slot 3 to 4, which are SlotFor of 2
  // and of 3 wins. The first win drives from 1 to 2.
  const int next = wins + 2;
  const bool ends = wins + 1 >= winsNeeded;
  PlaceTank(ends ? next : next - 1);
  if (wins < std::ssize(_strongHoldExplosion)) _strongHoldExplosion[wins]->SetActive(true);
  co_await Seconds{2};
  ShowStrongholds(wins + 1, winsNeeded);
  if (!ends) co_await MoveTankRoutine(next);
}

Routine TournamentTrack::MoveTankRoutine(int slot) {
  RectTransform& tank = RectOf(*_tankRectTransform);
  // The loop has no end of its own and runs until "Result" is stopped. `speed` carries over from
  // frame to frame for SmoothDamp, so it must live outside the body.
  for (Vector2 speed{0};; co_await NextFrame{}) {
    tank.SetAnchoredPosition(SmoothDamp(tank.AnchoredPosition(), SlotAt(slot).AnchoredPosition(),
                                        speed, 1, Time::DeltaTime()));
    _tankRectTransform->SetLocalRotation(Slerp(_tankRectTransform->LocalRotation(),
                                               SlotAt(slot).Object().LocalRotation(),
                                               Clamp01(Time::DeltaTime() * _speed)));
  }
}
