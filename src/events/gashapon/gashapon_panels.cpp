// Beside the lucky wheel: the track of chests, and the feed of others' prizes.
#include "core/text/amount_texts.h"
#include "data/rewards/annexes.h"
#include "engine/animation/tween.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/gashapon/gashapon_chest_node.h"
#include "events/gashapon/gashapon_prizes.h"
#include "events/gashapon/gashapon_window.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/kit/progress_track.h"
#include "ui/texts/player_text.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GashaponMessageCell);

using HandlerResponses::GashaponRarity;

void GashaponMessageCell::SetMessage(std::string message) { _message->SetText(std::move(message)); }

// Measures with the cell's own text, so the cell holds this message afterwards. A text 30 high
// counts as 40 and gives 48 with the gap; one 60 high gives 68.
float GashaponMessageCell::HeightFor(std::string message) {
  constexpr float kTwoLines = 40, kGap = 8;
  SetMessage(std::move(message));
  return std::max(_message->PreferredHeight(), kTwoLines) + kGap;
}

// The first chest is the highest. Each has the same share of the bar, however far apart their
// targets are, and stands at the end of it.
void GashaponWindow::SetChestInfos(bool anim) {
  constexpr float kSeconds = 1;
  const auto& chests = _metadata->gashaponConfig.chestReward;
  const HandlerResponses::GashaponCounters& player = _metadata->gashapon;
  // Nodes are kept and used again. If the list gets shorter, the loop below hides the surplus
  // ones.
  while (_chestNodes.size() < chests.size()) {
    _chestNodes.emplace_back(&Instantiate(*_chestNodeTemplate, _chestNodeContent.Get()));
    _chestNodes.back()->SetActive(true);
  }
  const float height = RectOf(*_chestNodeContent).Size().y / static_cast<float>(chests.size());
  for (size_t i = 0; i < _chestNodes.size(); ++i) {
    _chestNodes[i]->SetActive(i < chests.size());
    if (i >= chests.size()) continue;
    // With a share of 100 and nodes 40 high, the first is placed at 80 and the second at 180. The
    // value is negated below, so that later chests stand lower.
    const float top = height * static_cast<float>(i + 1) - RectOf(*_chestNodes[i]).Size().y / 2;
    RectOf(*_chestNodes[i]).SetAnchoredPosition({0, -top});
    _chestNodes[i]->Setup(chests[i], player.num,
                          std::ranges::count(player.chestClaim, chests[i].target) > 0);
  }
  // An older animation would go on writing its own values over the new ones.
  _progress.Kill();
  const auto spins = static_cast<float>(player.num), points = static_cast<float>(LuckyPoints());
  if (!anim) {
    ShowChestProgress(spins);
    return ShowLuckyPoints(points);
  }
  _progress = Tween(*this);
  // Starts from the values on display, which may be those of an animation cut short just now, so
  // the bars do not jump.
  _progress.AppendValue(
      0.0f, 1.0f, kSeconds,
      [this, spins, points, oldSpins = _shownSpins, oldPoints = _shownPoints](float share) {
        // The record may be dropped while the animation is still running, and both methods below
        // read it.
        if (!_metadata) return;
        ShowChestProgress(Lerp(oldSpins, spins, share));
        ShowLuckyPoints(Lerp(oldPoints, points, share));
      });
}

int GashaponWindow::LuckyPoints() const {
  // During the lucky hours the bar is shown full, whatever points the player has.
  return _metadata->isLuck ? _metadata->gashaponConfig.goldenPoint : _metadata->gashapon.point;
}

void GashaponWindow::ShowLuckyPoints(float points) {
  // Kept unrounded, since the next animation in `SetChestInfos` begins here.
  _shownPoints = points;
  _luckyPoints->Show(RoundToInt(points), _metadata->gashaponConfig.goldenPoint);
}

void GashaponWindow::ShowChestProgress(float spins) {
  _shownSpins = spins;
  _currentTargetText->SetText(std::to_string(RoundToInt(spins)));
  const auto& chests = _metadata->gashaponConfig.chestReward;
  float filled = 0;
  int previous = 0;
  for (const auto& chest : chests) {
    // The targets must rise along the list. The step is at least 1, so that a first target of 0,
    // or two equal ones, cannot cause a division by zero.
    const float step = static_cast<float>(std::max(chest.target - previous, 1));
    // Each chest adds at most 1. With targets of 10 and 50 and 20 spins, the first adds 1 and the
    // second 10 / 40 = 0.25, so the bar is filled to 1.25 / 2 = 0.625.
    filled += Clamp01((spins - static_cast<float>(previous)) / step);
    previous = chest.target;
  }
  _chestSlider->SetFillAmount(filled / static_cast<float>(std::max<size_t>(chests.size(), 1)));
}

// Shows the contents of the chest, which the manager has already booked.
void GashaponWindow::OnChestClaimed(const HandlerResponses::Email::Annex& annex,
                                    const GashaponManager::ChestContents& contents) {
  if (!_metadata) return;
  // If the theme has ended, the page keeps showing its old record, which has to be updated here.
  if (const auto* latest = App::GashaponManager().Metadata())
    _metadata->gashapon = latest->gashapon;
  App::ShowAnnex(Utils::ConvertLocalAnnex(annex), contents);
  // Also marks the chest as received, because `Setup` is given what the `chestClaim` copied above
  // says.
  SetChestInfos(false);
  SetButtonInfo();
}

void GashaponWindow::PreviewChest(const HandlerResponses::GashaponChestReward& chest,
                                  const RectTransform& beside) {
  for (const auto& item : _rewardPreviewContent->Children()) {
    // The active children are the items of the last preview, as each one is activated below.
    // Hidden children are spared.
    if (item->ActiveSelf()) item->Destroy();
  }
  for (const auto& entry : PassportUtil::GetList(Utils::ConvertLocalAnnex(chest.rewards), false)) {
    GashaponRewardItem& item = Instantiate(*_rewardPreviewItem, _rewardPreviewContent.Get());
    item.SetActive(true);
    item.Setup(Rewards::ItemOf(entry), GashaponRarity::Blue);
  }
  constexpr float kGap = 16;
  const Vector2 size = beside.Size();
  // The point is given in the node's own coordinates and turned into a world position, so the two
  // need not share a parent. For a node of 80 by 60 it is (96, -30).
  _rewardPreviewBox->SetPosition(beside.Object().TransformPoint({size.x + kGap, -size.y / 2, 0}));
  _rewardPreviewPanel->SetActive(true);
}

std::string GashaponWindow::GetMessageStr(const GashaponManager::Prize& prize) const {
  // Another player's name may contain tags, which would otherwise change the look of the message.
  const std::string name = Utils::EscapeTags(prize.name);
  // Lucky prizes can still be in the feed after the lucky hours, when `LuckRewardMultiple` would
  // already return 1.
  const int multiple =
      prize.isLuck ? TruncateToInt(App::GashaponManager().LuckRewardMultipleForAnim()) : 1;
  const std::string line =
      fmt::format("<color=#{}>{}</color>", Gashapon::ColorOf(prize.rarity).ToHex(),
                  Gashapon::LineOf(prize.rewards, multiple));
  if (prize.isLuck)
    return LocalizationKey("luckyWheel.feed.lucky").GetLocalized(name, line, multiple);
  return LocalizationKey(prize.rarity == GashaponRarity::Golden ? "luckyWheel.feed.golden"
                                                                : "luckyWheel.feed.purple")
      .GetLocalized(name, line);
}

void GashaponWindow::FillFeed() {
  if (!_metadata) return;
  const GashaponManager& wheel = App::GashaponManager();
  const auto& prizes = EnableLucky() ? wheel.GashaponPrizesFotLuck() : wheel.GashaponPrizes();
  _feed.SetRowsFromStart({prizes.begin(), prizes.end()});
  // New rows start the pause in `RollFeed` afresh.
  _feedRested = 0;
}

// The list stays at its beginning for a moment, and then scrolls to its end by itself.
void GashaponWindow::RollFeed(float seconds) {
  _feedRested += seconds;
  // The delay is given in frames at 60 per second, so 120 means two seconds.
  if (_feedRested < _rollDelayFrame / 60 || _feed.Rows().empty()) return;
  const float position = _messageScroller->Position() + _rollSpeed * seconds;
  // A step that would reach or pass the end is not taken, so the list stops just before it.
  if (position < _messageScroller->ScrollSize()) _messageScroller->SetPosition(position);
}
