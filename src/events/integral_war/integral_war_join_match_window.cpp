#include "events/integral_war/integral_war_join_match_window.h"

#include "core/analytics/events/competition.h"
#include "core/text/amount_texts.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"
#include "garage/toasts/game_events_controller.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(IntegralWarJoinMatchWindow);

namespace {

constexpr int kTips = 4;
constexpr float kLeastSeconds = 3, kFillSeconds = 12;

}  // namespace

void IntegralWarJoinMatchWindow::Show() {
  IDownloadMapHandler::Show();
  _download->SetActive(false);
  _tipsText->SetText(
      LocalizationKey(fmt::format("pointsWar.tip{}", Random::Shared().Range(0, kTips) + 1))
          .GetLocalized());
  KillTweens(*slider);
  slider->SetFillAmount(0);
  TweenFill(*slider, 1, kFillSeconds);
  Start("Time", CountTime());
}

Routine IntegralWarJoinMatchWindow::CountTime() {
  for (_countTime = 0;; ++_countTime) {
    _timeText->SetText(fmt::format("{:02}", static_cast<int>(_countTime) % 60));
    co_await Seconds{1};
  }
}

Routine IntegralWarJoinMatchWindow::Wait() {
  co_await WaitWhile([this] { return _countTime < kLeastSeconds; });
}

void IntegralWarJoinMatchWindow::DownloadNeeded() {
  Analytics::SendBeginBountyWarDownloadMapThinkingLogEvent();
  _download->SetActive(true);
  UpdateProgress(0, 0);
}

void IntegralWarJoinMatchWindow::UpdateProgress(int64_t downloaded, int64_t toDownload) {
  _downLoaded = downloaded;
  _toDownLoaded = toDownload;
  const float share =
      toDownload < 1 ? 1 : static_cast<float>(downloaded) / static_cast<float>(toDownload);
  _downloadStatus->SetText(Utils::FormatBytes(downloaded, toDownload));
  _progressBar->SetValue(share);
  _progressText->SetText(Format("({0:F0}%)", share * 100));
}

void IntegralWarJoinMatchWindow::DownloadFinished() {
  Analytics::SendEndBountyWarDownloadMapThinkingLogEvent();
  _download->SetActive(false);
  if (_toDownLoaded < 1 || _downLoaded < _toDownLoaded) return;
  App::Get<GameEventsController>().PlainTextPrompt(
      LocalizationKey("search.downloaded").GetLocalized());
}
