/*
 * Draws a node of the tech tree, together with the lines, texts and lock around it that `_around`
 * names. `UpdateState` does the main work: it finds the frontier, the node on the way to this one
 * where something can be done, colours the parts by the states of both, and lets `ShowSegment`
 * draw the progress. `Setup`, tree events, a change of highlight and a delivered order lead there.
 * `Sweep` and `Blink` animate the bars between updates. `TechTreeBigCell` adds panels for its own
 * state and `Fill`, which moves its bar and shows the effect for finished research.
 */
#include "garage/tech_tree/tech_tree_cell.h"

#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "core/text/time_texts.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/kit/pointers.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TechTreeCell);
REGISTER_COMPONENT(TechTreeBigCell);

namespace {

// Positions in `_around.progressLines`, so whoever fills that list must keep this order. A shorter
// list is fine, as `ProgressLine` returns null beyond its end.
enum ProgressLineIndex { kRunning, kCanResearch, kWhole, kSegmentEnd };

constexpr float kSweepSeconds = 10, kFadeSeconds = 20, kFaded = 0.2f, kArrived = 0.001f;
constexpr float kFarMarkSize = 0.65f;
constexpr float kFlashSeconds = 0.8f, kDoneEffectDelay = 0.5f, kFillSeconds = 0.5f;

bool IsFinished(TechTreeUtils::NodeState state) {
  return state == TechTreeUtils::NodeState::Done || state == TechTreeUtils::NodeState::Equipped;
}

// The colour of the card itself: the further a node has come, the warmer.
Color FaceColor(TechTreeUtils::NodeState state) {
  using enum TechTreeUtils::NodeState;
  // Without a default case the compiler can warn when a state is missing here.
  switch (state) {
    case Done:
    case Equipped:
      return ui::Theme::kGreen;
    case ReadyToClaim:
    case InProgress:
      return ui::Theme::kGold;
    case Available:
      return ui::Theme::kBlue;
    case Blocked:
      break;
  }
  return ui::Theme::kSteel;
}

}  // namespace

void TechTreeCell::Wire(Wiring& w) {
  w.OwnClick([this] { Delegate.Raise(*this); });
  w.StartsHidden(_selectedPanel, _alertObj, _canUpgradeObj, _claimPanel, _progressPanel,
                 _doneEffectGo, _flashFeedback, _TechTreeCellTutorial);
}

void TechTreeCell::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.TechPointsChanged.Bind(this, &TechTreeCell::Refresh);
  });
}

void TechTreeCell::OnEnabled() {
  // The animations start only while the cell is active, so one that was set up or changed while
  // hidden begins them here.
  if (_techNode) UpdateState();
}

void TechTreeCell::Setup(std::shared_ptr<TankItem> tank, const TechTreeNode& node,
                         Surroundings surroundings) {
  SetSelected(false);
  // A cell may be given another tank; without this it would go on reacting to the old one's
  // events.
  if (_tank) {
    _tank->TechTreeState().NodeStateChanged.RemoveAll(this);
    _tank->TechTreeState().TechSkillNodeChanged.RemoveAll(this);
  }
  _tank = std::move(tank);
  _tank->TechTreeState().NodeStateChanged.Bind(this, &TechTreeCell::OnNodeUpgraded);
  _tank->TechTreeState().TechSkillNodeChanged.Bind(this, &TechTreeCell::Refresh);
  _techNode = &node;
  _around = std::move(surroundings);
  if (_around.tankText) _around.tankText->SetText(_tank->Title());
  _thumbnail->SetSprite(node.Type()->Thumbnail());
  UpdateState();
}

void TechTreeCell::SetSelected(bool selected) {
  _selected = selected;
  _selectedPanel->SetActive(selected);
}

void TechTreeCell::SetHighlighted(bool highlighted) {
  // `UpdateState` restarts the animations, so it runs only if the value changes.
  if (std::exchange(_highlighted, highlighted) != highlighted) UpdateState();
}

void TechTreeCell::Flash() {
  _flashFeedback->SetActive(true);
  Invoke("EndFlash", kFlashSeconds, [this] { _flashFeedback->SetActive(false); });
}

void TechTreeCell::SetConnectors(bool up, bool down, bool left, bool right) {
  _upConnector->SetActive(up);
  _downConnector->SetActive(down);
  _leftConnector->SetActive(left);
  _rightConnector->SetActive(right);
}

void TechTreeCell::SetUpTechTreeTutorial(bool shown) {
  if (_TechTreeCellTutorial) _TechTreeCellTutorial->SetActive(shown);
}

void TechTreeCell::OnNodeUpgraded(const TechTreeNode& node) {
  // The parent counts too, since its research can open this node. A root's parent is null and
  // equals no node's address.
  if (&node != _techNode && &node != _techNode->Parent()) return;
  RefreshCell.Raise();
  UpdateState();
}

Color TechTreeCell::Colored(NodeState state, bool doneAllNode) const {
  return _highlighted ? TechTreeUtils::GetHighlightedStateColor(state, doneAllNode)
                      : TechTreeUtils::GetStateColor(state, doneAllNode);
}

// Gives the colour for the researched part of the line. While the frontier is available, or runs
// with `IsAhead` true, the part behind it is finished and takes the colour of `Done`.
Color TechTreeCell::SegmentColor() const {
  const Color own = Colored(_shownState, _tank->TechTreeState().IsUpgraded(*_techNode));
  if (_shownState == Available || (_shownState == InProgress && IsAhead()))
    return TechTreeUtils::GetStateColor(Done, false);
  if (_shownState == Equipped && _selected)
    return TechTreeUtils::GetHighlightedStateColor(Equipped, false);
  return own;
}

// With `prepositionNode` at 2, this node at depth 5, an `UpgradeDepth` of 3 and the frontier at
// depth 4, the total is 4, with 2 researched and 3 open. The lower bound of 0 is for a tank that
// hasn't reached the segment yet.
TechTreeCell::Segment TechTreeCell::CountSegment() const {
  const int first = _around.prepositionNode;
  const int researched = _tank->TechTreeState().UpgradeDepth(*_techNode) + 1;
  const int all = _techNode->Depth() + 1 - first;
  return {.total = all > 0 ? all : researched,
          .researched = std::max(0, researched - first),
          .open = std::max(0, _frontier->Depth() + 1 - first)};
}

Image* TechTreeCell::ProgressLine(size_t index) const {
  return index < _around.progressLines.size() ? _around.progressLines[index].Get() : nullptr;
}

void TechTreeCell::UpdateState() {
  if (!_tank || !_techNode) return;
  // `Frontier` may give null; the cell's own node then takes its place, so `_frontier` is set
  // before `CountSegment` dereferences it.
  const TechTreeNode* open = TechTreeUtils::Frontier(_tank, *_techNode);
  _frontier = open ? open : _techNode;
  _currentState = TechTreeUtils::GetState(_tank, *_techNode);
  _shownState = TechTreeUtils::GetState(_tank, *_frontier);
  const bool isBought = _tank->TechTreeState().IsUpgraded(*_techNode);
  const bool hasSegment = _around.prepositionNode >= 0;

  _face->SetColor(FaceColor(_currentState));
  _border->SetColor(_thumbnail->GetColor());
  _upConnector->SetColor(TechTreeUtils::GetStateColor(_shownState, isBought));
  const Color connectors = _shownState == Equipped
                               ? TechTreeUtils::GetHighlightedStateColor(_shownState, isBought)
                               : Colored(_shownState, isBought);
  for (Image* connector : {_downConnector.Get(), _leftConnector.Get(), _rightConnector.Get()})
    connector->SetColor(connectors);
  if (_around.way) {
    const bool owned = _currentState != Blocked;
    _around.way->SetLit(owned && _tank->TechTreeState().CanUpgrade(*_techNode), _highlighted);
  }
  for (const Ref<Image>& line : _around.parentLines) line->SetColor(SegmentColor());

  _blockedPanel->SetActive(!IsFinished(_shownState));
  // Every cell shows what can be done on the way to its node. Only one with a segment also shows a
  // research that runs there.
  _progressPanel->SetActive((hasSegment ? _shownState : _currentState) == InProgress);
  _claimPanel->SetActive(_shownState == ReadyToClaim);
  _alertObj->SetActive(_shownState == ReadyToClaim);
  _canUpgradeObj->SetActive(_shownState == Available && TechTreeUtils::CanBuy(_tank, *_frontier));
  // What waits further up looks smaller there.
  const float size = hasSegment || _frontier == _techNode ? 1 : kFarMarkSize;
  for (const auto& mark : {_claimPanel, _alertObj, _canUpgradeObj})
    mark->SetLocalScale(Vector3(size));
  if (_around.lock) _around.lock->SetActive(_currentState == Blocked && _techNode->IsLeaf());

  const Segment segment = CountSegment();
  if (_progressText) {
    _progressText->SetActive(hasSegment);
    _progressText->SetText(fmt::format("{}/{}", segment.researched, segment.total));
  }
  ShowSegment(segment);
}

void TechTreeCell::ShowSegment(const Segment& segment) {
  const bool hasSegment = _around.prepositionNode >= 0;
  if (const auto& time = _around.progressTimeText)
    time->SetActive(_shownState == InProgress && hasSegment && segment.open > 0);
  if (Image* whole = ProgressLine(kWhole)) whole->SetColor(Colored(Available, false));
  if (!hasSegment) return;

  if (const auto& count = _around.progressText) {
    count->SetText(fmt::format("{}/{}", segment.researched, segment.total));
    const bool runsAhead = _shownState == InProgress && IsAhead();
    count->SetColor(segment.researched <= 0 ? Colored(Blocked, false)
                    : runsAhead             ? Colored(_shownState, false)
                                            : SegmentColor());
  }
  for (const Ref<Image>& line : _around.parentLines)
    line->SetFillAmount(segment.Share(segment.researched));
  if (Image* end = ProgressLine(kSegmentEnd))
    end->SetColor(_shownState == Done ? Colored(Done, true) : Colored(Blocked, false));

  // The old routine must end first, or two would write to the same bar. A new one needs both the
  // bar and the cell to be active.
  _sweep.Stop();
  if (Image* running = ProgressLine(kRunning)) {
    running->SetActive(_shownState == InProgress);
    running->SetColor(TechTreeUtils::SecondProgresss);
    if (running->ActiveInHierarchy() && ActiveInHierarchy()) _sweep = Start(Sweep(running));
  }
  _blink.Stop();
  if (Image* next = ProgressLine(kCanResearch)) {
    next->SetActive(_highlighted && (_shownState == Available || _shownState == Done));
    next->SetFillAmount(segment.Share(segment.open));
    if (next->ActiveInHierarchy() && ActiveInHierarchy()) _blink = Start(Blink(next));
  }
}

// The bar fills up to the frontier, fades, and starts over.
Routine TechTreeCell::Sweep(Ref<Image> bar) {
  float elapsed = 0;
  Color color = TechTreeUtils::SecondProgresss;
  bar->SetFillAmount(0);
  while (bar) {
    const Segment segment = CountSegment();
    const float target = segment.Share(segment.open);
    elapsed += Time::DeltaTime();
    if (target - bar->FillAmount() >= kArrived) {
      // Interpolates from the present fill with a share that grows each frame, so the bar is
      // within `kArrived` of its target well before `kSweepSeconds` are over.
      bar->SetFillAmount(Lerp(bar->FillAmount(), target, elapsed / kSweepSeconds));
      color.a = 1;
    } else {
      color.a = Lerp(color.a, 0, elapsed / kFadeSeconds);
    }
    bar->SetColor(color);
    // Below `kFaded` the bar counts as gone and starts empty. The next pass then finds it short of
    // any target above zero and restores full alpha.
    if (color.a < kFaded) {
      bar->SetFillAmount(0);
      elapsed = 0;
    }
    co_await NextFrame{};
  }
}

Routine TechTreeCell::Blink(Ref<Image> bar) {
  for (float elapsed = 0; bar; elapsed += Time::DeltaTime()) {
    // `PingPong` runs up to 1 and back, so at twice the time the alpha peaks after half a second
    // and is at 0 again after one.
    bar->SetColor(TechTreeUtils::CanProgresss.WithAlpha(PingPong(2 * elapsed, 1)));
    co_await NextFrame{};
  }
}

void TechTreeCell::OnFrame() {
  if (_shownState != InProgress || !_frontier) return;
  const OrderPtr order = TechTreeUtils::GetOrder(*_frontier);
  if (!order) return;
  // A delivered order ends the countdown, and `UpdateState` looks up the states anew without
  // waiting for an event of the tree.
  if (order->State() == OrderState::Delivered) return UpdateState();
  const auto& time = _around.progressTimeText;
  if (!time) return;
  const TimeSpan left = App::UserProfile().HasVip()
                            ? App::Store().GetOrderRemainingTimeVip(*order)
                            : App::Store().GetOrderRemainingTimeNoVip(*order);
  time->SetText(Utils::FormatTimeSpanShortestTimeLeft(left));
  if (left == TimeSpan()) time->SetActive(false);
}

// Gives each list one entry to start with. Entries can be null, so `UpdateState` tests each before
// use.
void TechTreeBigCell::Defaults() {
  _glowImages.resize(1);
  _availableBorders.resize(1);
  _unavailableBorders.resize(1);
}

void TechTreeBigCell::Setup(std::shared_ptr<TankItem> tank, const TechTreeNode& node,
                            Surroundings surroundings) {
  _title->SetText(node.Type()->Title());
  _skillImg->SetSprite(node.Type()->Thumbnail());
  TechTreeCell::Setup(std::move(tank), node, std::move(surroundings));
}

void TechTreeBigCell::UpdateState() {
  TechTreeCell::UpdateState();
  // The base method may have returned at the same check, but that doesn't stop this one.
  if (!_tank || !_techNode) return;
  const bool hasSkill = _techNode->IsLeaf();
  // These states set the bar to full at once, as `Fill` moves it only while the shown state is
  // `Available`.
  if (_currentState == Equipped || _currentState == ReadyToClaim ||
      (_currentState == Done && hasSkill)) {
    _ProgressFilled->SetFillAmount(1);
  }
  _TechPointProgressPanel->SetActive(_currentState != Available);
  _equippedBgHightLight->SetActive(_currentState == Equipped);
  _equippedPanel->SetActive(_currentState == Equipped);
  _equipPanel->SetActive(_currentState == Done && hasSkill);
  for (const auto& border : _availableBorders)
    if (border) border->SetActive(_currentState != Blocked);
  for (const auto& border : _unavailableBorders)
    if (border) border->SetActive(_currentState == Blocked);
  for (const auto& glow : _glowImages)
    if (glow) glow->SetColor(TechTreeUtils::GetStateColor(_currentState, false));
  _techProgressText->SetActive(_shownState == Blocked || _shownState == Available);

  // Ends a fill that still runs, so that two don't move the bar together.
  _filling.Stop();
  if (ActiveInHierarchy()) _filling = Start(Fill());
}

void TechTreeBigCell::CelebrateDone() {
  _doneEffectGo->SetActive(true);
  ui::Sounds().TechUpgrageDone();
}

// Writes the count, then may move the bar and play the effect. `_lastState` holds the state that
// an earlier run stored, so the effect comes only on the step from running or claimable to
// something further, not when a cell that is already `Done` is drawn again.
Routine TechTreeBigCell::Fill() {
  const int researched = _tank->TechTreeState().UpgradeDepth(*_techNode) + 1;
  const int total = _techNode->Depth() + 1;
  _techProgressText->SetText(fmt::format("{}/{}", researched, total));
  const float target = static_cast<float>(researched) / total;
  _doneEffectGo->SetActive(false);
  if (_shownState == Blocked) co_return;

  const bool wasRunning = _lastState == InProgress || _lastState == ReadyToClaim;
  if (_shownState != Available) {
    const bool isNew = wasRunning && IsFinished(_shownState);
    // Stored before the wait, so a routine restarted during the delay doesn't count the research
    // as new again.
    _lastState = _shownState;
    if (!isNew) co_return;
    co_await Seconds{kDoneEffectDelay};
    CelebrateDone();
    co_return;
  }
  // `SmoothDamp` slows down near its target, so the loop is content with 0.01. `_fillSpeed`
  // carries the speed from frame to frame. A bar already past the target stays where it is.
  while (target - _ProgressFilled->FillAmount() > 0.01f) {
    _ProgressFilled->SetFillAmount(SmoothDamp(_ProgressFilled->FillAmount(), target, _fillSpeed,
                                              kFillSeconds, Time::DeltaTime()));
    co_await NextFrame{};
  }
  // Here a running node has finished and the next is available, so the effect waits until the bar
  // has moved.
  if (wasRunning) CelebrateDone();
  _lastState = _shownState;
}
