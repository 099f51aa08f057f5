/*
 * Runs the board of a tower floor: deals the cards, takes a pick and shows the answer. A pick,
 * tapped or drawn at random, locks the board, stores `_cardClickedId` and raises CardClicked.
 * OnPlaySuccess then turns the cards around that id. After a bomb the board stays as it is until
 * Rearm; a prize is shown, counted in the bottom bar and cleared away, and BoardCleared follows
 * unless the run is finished. Setup must come first, since it supplies the bar, the audio and the
 * skip control that these steps use.
 */
#include "events/tower_of_fortune/play/tower_cards_panel.h"

#include "core/analytics/events/commerce/tower.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/math/random.h"
#include "engine/time/clock.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/tower_of_fortune/play/tower_bottom_bar.h"
#include "events/tower_of_fortune/play/tower_card.h"
#include "events/tower_of_fortune/play/tower_picks.h"
#include "events/tower_of_fortune/play/tower_pieces.h"
#include "events/tower_of_fortune/tower_of_fortune_manager.h"
#include "events/tower_of_fortune/tower_rewards.h"
#include "events/tower_of_fortune/tower_tutorials.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/garage_audio.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TowerOfFortuneFloorMark);
REGISTER_COMPONENT(TowerOfFortuneCardsPanel);

Vector3 TowerOfFortuneFloorMark::Place() const { return _face->Object().Position(); }

void TowerOfFortuneFloorMark::Wire(Wiring& w) {
  w.OwnClick([this] { Tapped.Raise(); });
}

void TowerOfFortuneFloorMark::Show(int floor, bool reached) {
  const bool isSupply = TowerOfFortuneData::IsFloorSuperLucky(floor);
  _safe->SetActive(!isSupply);
  _supply->SetActive(isSupply);
  // A floor that is not reached yet is steel, whatever its kind. Gold and green tell the kinds
  // apart only from then on.
  _face->SetColor(!reached ? ui::Theme::kSteel : isSupply ? ui::Theme::kGold : ui::Theme::kGreen);
  _number->SetText(std::to_string(floor));
}

void TowerOfFortuneCardsPanel::Defaults() {
  cardPositionList.resize(kCards);
  _level.resize(12);
}

void TowerOfFortuneCardsPanel::Wire(Wiring& w) {
  w.Click(_randomButton, &TowerOfFortuneCardsPanel::OnRandomClickCards);
  // The index is captured by value, and LeftFloorTip works out the floor from it.
  for (int i = 0; i < std::ssize(_level); ++i)
    if (_level[i]) w.On(_level[i]->Tapped, [this, i] { LeftFloorTip(i); });
  w.StartsHidden(SignNode, _currnetRewards, _floorTipPanel, _leftFloorTipPanel);
}

// A panel that is closed while the icons are in flight still counts the prize.
void TowerOfFortuneCardsPanel::OnDisabled() { CountPrize(); }

void TowerOfFortuneCardsPanel::Setup(const Parts& parts, const SceneObject* cardTemplate) {
  // Only the addresses are kept, so the parts must outlive their use by this panel.
  _bottomBar = &parts.bottomBar;
  _audio = &parts.audio;
  _skipDelays = &parts.skipDelays;
  _onboarding = &parts.onboarding;
  // Setup can be called again: the cards of the last time are destroyed first, or two sets would
  // lie on the same places.
  for (const auto& card : std::exchange(_cards, {}))
    if (card) card->Object().Destroy();
  for (int i = 0; i < kCards; ++i) {
    // The caller's template goes before the panel's own, which is used if `cardTemplate` is null.
    SceneObject& made = Instantiate(cardTemplate ? *cardTemplate : _cardTemplate->Object(),
                                    cardPositionList[i].Get());
    auto& card = made.GetOrAddComponent<TowerOfFortuneCard>();
    // `i` is also the card's index in `_cards` and `cardPositionList`, so the three must keep the
    // same order.
    card.OnToFCardClick.Bind(this, [this, i] { OnSomeCardClicked(i); });
    _cards.emplace_back(&card);
  }
  SetupCardsOnScreen();
}

void TowerOfFortuneCardsPanel::SetupCardsOnScreen() {
  constexpr float kDealSeconds = 0.05f;  // Between two cards.
  const auto& run = App::TowerOfFortuneManager().ActiveTowerOfFortune();
  if (!run) return;
  // The bombs are remembered for one board and must not reach the next one.
  _bombs.clear();
  // The cards start 0, 0.05, 0.1 seconds and so on after the call.
  for (int i = 0; i < std::ssize(_cards); ++i)
    _cards[i]->Restart(run->CurrentFloorType(), kDealSeconds * i);
  if (run->State == TowerOfFortuneState::Playing) _audio->PlayCardsDrawn();
  _currnetRewards->SetActive(false);
  ShowTutorialsIfNeeded();
  SetUpLevel();
  AllowPick(true);
}

// `_bombs` is kept, unlike in SetupCardsOnScreen, because the next answer has to fit the bombs
// that already lie open.
void TowerOfFortuneCardsPanel::Rearm() {
  for (const auto& card : _cards) card->Rearm();
  AllowPick(true);
}

// The exit button is locked together with the cards while an answer is on its way. The light goes
// out in both cases, so OnRandomClickCards must call this before it starts the animation.
void TowerOfFortuneCardsPanel::AllowPick(bool allowed) {
  _canPick = allowed;
  _randomButton->SetInteractable(allowed);
  allowed ? _bottomBar->ActivateExitButton() : _bottomBar->DeactivateExitButton();
  SignNode->SetActive(false);
}

// ---- Picking ----

void TowerOfFortuneCardsPanel::OnSomeCardClicked(int cardId) {
  if (!_canPick || !_cards.at(cardId)->IsCovered()) return;
  _cardClickedId = cardId;
  // Locked before the event is raised, so that a second tap cannot send another pick.
  AllowPick(false);
  CardClicked.Raise();
}

void TowerOfFortuneCardsPanel::OnRandomClickCards() {
  std::vector<int> covered;
  for (int i = 0; i < std::ssize(_cards); ++i)
    if (_cards[i]->IsCovered()) covered.push_back(i);
  if (!_canPick || covered.empty()) return;
  AllowPick(false);
  // The draw is among covered cards, not among all places: with 1, 3 and 4 covered, a draw of 1
  // means card 3.
  const int drawn = Random::Shared().Range(0, static_cast<int>(covered.size()));
  Start("Light", FruitMachineAnimation(covered[drawn]));
}

Routine TowerOfFortuneCardsPanel::FruitMachineAnimation(int card) {
  SignNode->SetActive(true);
  _skipped = false;
  _skipDelays->Activate();
  // The card is settled before the light starts to move. A skip only cuts the walk short and ends
  // with the same pick.
  for (const TowerLightStep& step : TowerLightWalk({}, static_cast<int>(_cards.size()), card)) {
    const GameTime next = Time::Now() + step.wait;
    co_await WaitUntil([this, next] { return _skipped || Time::Now() >= next; });
    if (_skipped) break;
    // The wait of this step is already over, so the light rests longer on the last covered card
    // instead of stopping at an open one.
    if (!_cards[step.card]->IsCovered()) continue;
    SignNode->Object().SetPosition(cardPositionList[step.card]->Position());
    ui::Sounds().PlayScrollLists();
  }
  _skipDelays->Deactivate();
  SignNode->SetActive(false);
  _cardClickedId = card;
  CardClicked.Raise();
}

// ---- The answer ----

void TowerOfFortuneCardsPanel::OnPlaySuccess(TowerOfFortunePlayData playData) {
  const TowerOfFortuneCardData chosen = playData.ChosenCard();
  // The chosen card is passed on separately, so the list has to fill one place less than the
  // board.
  const int others = static_cast<int>(_cards.size()) - 1;
  std::vector<TowerOfFortuneCardData> left =
      FillTowerCards(std::move(playData.NotChosenCards), chosen, others, !_bombs.empty());
  // Cuts a longer list and fills up a shorter one with default cards, so that its length is fixed
  // for the placing.
  left.resize(others);
  const auto board = PlaceTowerCards(std::move(left), chosen, _cardClickedId, _bombs);
  for (int i = 0; i < std::ssize(_cards); ++i) {
    _cards[i]->OnCardPrizeIsKnown(board[i], i == _cardClickedId, chosen.IsBomb());
    // Only a bomb leaves the board open for another pick, so only then do the positions matter
    // later.
    if (chosen.IsBomb() && board[i].IsBomb()) _bombs.push_back(i);
  }
  _audio->PlayCardFlipped();
  SetUpReward(chosen);
  // After a bomb no routine is started, and the board waits for Rearm.
  if (!chosen.IsBomb())
    Start("Prizes",
          ShowPrizes(chosen, playData.TowerOfFortune.State == TowerOfFortuneState::Finished));
}

void TowerOfFortuneCardsPanel::SetUpReward(const TowerOfFortuneCardData& reward) {
  _currnetRewards->SetActive(!reward.IsBomb());
  if (reward.IsBomb()) return;
  const bool isSpecial = TowerOfFortuneSpecialCustomCard::IsFor(reward.Type);
  _middleIcon->SetActive(!isSpecial);
  _specialCard->SetActive(isSpecial);
  // Setup is virtual, so this reference to the base still reaches the version of the special card.
  TowerOfFortuneMiddleIcon& face = isSpecial ? *_specialCard : *_middleIcon;
  face.Setup(reward);
  _rewardText->SetText(Rewards::TitleOf(App::RewardOfTowerCard(reward)));
  // For patterns and decals, `face` shows the duration itself.
  _rewardCountText->SetActive(!isSpecial || !reward.Duration);
  _rewardCountText->SetText(AmountOfTowerCard(reward));
  // Set before the flight begins. Whichever comes first, the arrival, the end of ShowPrizes or the
  // panel being disabled, then counts the prize.
  _uncounted = reward;
  if (SceneObject* icon = _bottomBar->IconOf(reward.Type)) {
    face.FlyTo(*icon, [this] { CountPrize(); });
    _audio->PlayRewardsGoingToBottomBar();
  }
}

void TowerOfFortuneCardsPanel::CountPrize() {
  // The prize is taken out as it is read, so later calls find nothing and it is not added twice.
  // The bar is still null if the panel is disabled before Setup.
  const auto prize = std::exchange(_uncounted, std::nullopt);
  if (!prize || !_bottomBar) return;
  _bottomBar->SetElementQuantity(prize->Type, prize->Quantity.value_or(0));
  _audio->PlayGetReward();
}

Routine TowerOfFortuneCardsPanel::ShowPrizes(TowerOfFortuneCardData prize, bool isLast) {
  constexpr double kLookSeconds = 3;
  _skipped = false;
  _skipDelays->Activate();
  const GameTime end = Time::Now() + kLookSeconds;
  // Ends after three seconds, or earlier on a skip.
  co_await WaitUntil([this, end] { return _skipped || Time::Now() >= end; });
  // Stopping drops the callbacks, so CountPrize has to follow. If the icons had arrived before, it
  // does nothing.
  _middleIcon->StopFlight();
  _specialCard->StopFlight();
  CountPrize();
  for (const auto& card : _cards) card->PopCardOut(_cardTargetTransform->Object().Position());
  // The cards deactivate themselves at the end of PopCardOut, so the slowest one decides when this
  // goes on.
  co_await WaitWhile([this] {
    return std::ranges::any_of(_cards, [](const auto& card) { return card->ActiveSelf(); });
  });
  _skipDelays->Deactivate();
  _currnetRewards->SetActive(false);
  if (!isLast) BoardCleared.Raise();
}

// ---- How far the player has come ----

void TowerOfFortuneCardsPanel::SetUpLevel() {
  const TowerOfFortuneManager& manager = App::TowerOfFortuneManager();
  if (!manager.Metadata()) return;
  const int floor = manager.ActiveTowerOfFortune()->Floor, floors = manager.Metadata()->numOfFloors;
  // Counts the floors behind the player: on floor 6 of 10 the share is 5 / 10 = 0.5. Floor 11 of
  // 10 gives a full bar, and the text then stays at 10 of 10.
  const float share = floors > 0 ? static_cast<float>(floor - 1) / floors : 0;
  _currnetNum->SetText(_floorKey.GetLocalized(std::min(floor, floors), floors));
  Analytics::PassFloorMineClearance(Clamp(floor - 1, 0, floors));
  currentExpImage->SetFillAmount(share);
  // On floor 6 of 10 the share is exactly 0.5 and the view stays; floor 7 moves it.
  if (share > 0.5f) _scrollRect->SetNormalizedPosition({1, 1});
  ShowFloorTip(floor);
  _leftFloorTipPanel->SetActive(false);
  for (int i = 0; i < std::ssize(_level); ++i) {
    const int marked = kMarkEvery * (i + 1);
    _level[i]->SetActive(marked <= floors);
    // A mark counts as reached on the very floor it stands for, while the bar fills only once that
    // floor is passed.
    _level[i]->Show(marked, floor >= marked);
  }
}

void TowerOfFortuneCardsPanel::ShowFloorTip(int floor) {
  const FloorType type = TowerOfFortuneData::TypeOfFloor(floor);
  _floorTipPanel->SetActive(type != FloorType::Normal);
  // A normal floor gets a text as well, but its panel is hidden.
  _floorTipText->SetText(
      (type == FloorType::SuperLucky ? _rewardKey : _securityKey).GetLocalized());
}

void TowerOfFortuneCardsPanel::LeftFloorTip(int index) {
  const bool isSupply = TowerOfFortuneData::IsFloorSuperLucky(kMarkEvery * (index + 1));
  _leftFloorTipText->SetText((isSupply ? _rewardKey : _securityKey).GetLocalized());
  _leftFloorTipPanel->SetActive(true);
  const Vector3 mark = _level.at(index)->Place();
  const Vector3 place = _leftFloorTipPanel->Position();
  // Only x follows the mark; height and depth stay as they are.
  _leftFloorTipPanel->SetPosition({mark.x, place.y, place.z});
  // Without this, the timer of an earlier tap would still run: a second tap after 2 seconds would
  // show its tip for only half a second.
  CancelInvoke("HideTip");
  Invoke("HideTip", 2.5f, [this] { _leftFloorTipPanel->SetActive(false); });
}

void TowerOfFortuneCardsPanel::ShowTutorialsIfNeeded() {
  using namespace TowerOfFortuneTutorialController;
  // The run is dereferenced unchecked below; SetupCardsOnScreen calls this only after it has made
  // sure that there is one.
  const auto& run = App::TowerOfFortuneManager().ActiveTowerOfFortune();
  const TowerOfFortuneTutorialType tutorial = WhichTutorialToShow(*run);
  if (tutorial != TowerOfFortuneTutorialType::None)
    _onboarding->ShowOnboarding(static_cast<int>(tutorial), false, true);
  // Noted after the choice, so that the choice is made before this floor counts as noted.
  NoteFloor(run->Floor);
}
