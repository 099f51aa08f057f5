/*
 * Shows the player's place in a repeating cycle of chests and moves it on after a battle.
 * SetUpBattleChest reads the profile and sets the position that the other methods rely on, so it
 * comes first. ShowChestAnim then either plays the win or jumps straight to the new position. When
 * the cycle's last chest is reached, the next cycle is laid out.
 */
#include "match/results/battle_chest_track.h"

#include "app/session.h"
#include "data/chests/chest_data.h"
#include "data/chests/user_chest_slots.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BattleChestData);
REGISTER_COMPONENT(BattleChestTrack);

void BattleChestData::Wire(Wiring& w) { w.Needs<Animator>(); }

void BattleChestData::SetUp(const Def<ChestData>& chestData, int currentIndex) {
  using enum ChestType;
  // Uses `index`, which the track must set before this call.
  _title->SetText(_winTimesKey.GetLocalized(index));
  _chestIcon->SetSprite(chestData->Thumbnail());
  currentChestIndex = currentIndex;
  const ChestType type = chestData->ChestType();
  SetChestHightLight(type == Diamond || type == Platinum || type == Legendary);
}

void BattleChestData::SetChestHightLight(bool flag) { _hightlight->SetActive(flag); }

void BattleChestData::PlayAnimator() {
  if (index == currentChestIndex) GetComponent<Animator>()->Play("GetChest");
}

void BattleChestTrack::SetUpBattleChest() {
  _cycleLength = static_cast<int>(User::Profile::Data().ChestsOrder().size());
  // An empty order hides the track, and also keeps the remainder below from dividing by zero.
  if (_cycleLength == 0) return SetActive(false);
  _chestsReceived = App::UserProfile().ChestsReceived();
  // With 8 chests received and a cycle of 5, the player is 3 into the cycle, the current position
  // is 4, and the first card stands for chest 5.
  const int intoCycle = _chestsReceived % _cycleLength;
  currentOtherIndex = intoCycle + 1;
  isLast = currentOtherIndex == _cycleLength;
  _battleChestSlider->SetRange(0, _cycleLength);
  _battleChestSlider->SetValue(intoCycle);
  LayOut(_chestList, *_chestListContent, _chestsReceived - intoCycle);
}

void BattleChestTrack::LayOut(Cycle& cycle, SceneObject& parent, int firstChest) {
  for (int k = 0; k < _cycleLength; ++k) {
    // Cards from an earlier layout are reused; new ones are made only past the end of the list.
    if (k == std::ssize(cycle)) cycle.push_back(&Instantiate(*_chestTemplate, &parent));
    const int number = firstChest + k;
    cycle[k]->index = k + 1;
    cycle[k]->SetActive(true);
    // Chest number 0 is the tutorial chest, which has its own definition; the others are looked up
    // by number.
    cycle[k]->SetUp(number == 0 ? UserLocalProfileData::TutorialChest()
                                : App::UserProfile().GetChestData(number),
                    currentOtherIndex);
  }
}

void BattleChestTrack::ExhibitionNextRoundChests(Cycle& cycle, SceneObject& parent) {
  // Meant for the last position: with 9 received and a cycle of 5, the chest being won is number 9
  // and the next cycle begins at 10.
  LayOut(cycle, parent, _chestsReceived + 1);
}

void BattleChestTrack::ShowChestAnim(bool hasChest) {
  if (!ActiveInHierarchy()) return;
  if (hasChest && App::UserProfile().ChestSlots().HasEmptySlot()) return void(Start(WinChest()));
  // Without the animation the slider goes at once to where the animation would have ended, which
  // is 0 after a full cycle.
  _battleChestSlider->SetValue(isLast ? 0 : currentOtherIndex);
  if (isLast) ExhibitionNextRoundChests(_chestList, *_chestListContent);
}

Routine BattleChestTrack::WinChest() {
  // Awaited, so that the slider arrives before the sound and the chest's jump.
  co_await TweenSlider(*_battleChestSlider, currentOtherIndex, 0.4f, {.ease = Ease::Linear});
  ui::Sounds().PlayRewardSound();
  for (const Ref<BattleChestData>& chest : _chestList) chest->PlayAnimator();
  if (!isLast) co_return;
  // The next cycle goes into a second list, so the card that is still jumping isn't overwritten.
  ExhibitionNextRoundChests(_newChestList, *_newChestListContent);
  co_await Seconds{0.8f};
  ShowNewChestCycleAnim();
}

void BattleChestTrack::ShowNewChestCycleAnim() {
  _newChestListContent->SetActive(true);
  GetComponent<Animator>()->Play("ShowNewChest");
  // Not awaited: the slider runs back while the new chests come in.
  TweenSlider(*_battleChestSlider, 0, 0.4f);
}
