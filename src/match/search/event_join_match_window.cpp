/*
 * Keeps a waiting window alive with a clock, a fill bar and a download display. Show starts
 * CountTime, whose counter feeds both the clock text and Wait, the routine that Reveal returns.
 * UpdateProgress stores the byte counts that DownloadFinished reads later to decide on its prompt.
 */
#include "match/search/event_join_match_window.h"

#include "core/text/amount_texts.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "garage/toasts/game_events_controller.h"

void EventJoinMatchWindow::Show() {
  constexpr float kFillSeconds = 12;
  IDownloadMapHandler::Show();
  _download->SetActive(false);
  _tipsText->SetText(Tip());
  // A tween left from an earlier showing would compete with the new one for the fill amount.
  KillTweens(*slider);
  slider->SetFillAmount(0);
  TweenFill(*slider, 1, kFillSeconds);
  Start("Time", CountTime());
}

Routine EventJoinMatchWindow::CountTime() {
  for (_countTime = 0;; ++_countTime) {
    _timeText->SetText(fmt::format("{:02}", static_cast<int>(_countTime) % 60));
    co_await Seconds{1};
  }
}

Routine EventJoinMatchWindow::Wait() {
  constexpr float kLeastSeconds = 3;
  // Time already shown counts: with the counter at 2, one more tick is enough.
  co_await WaitWhile([this] { return _countTime < kLeastSeconds; });
}

void EventJoinMatchWindow::DownloadNeeded() {
  _download->SetActive(true);
  UpdateProgress(0, 0);
}

void EventJoinMatchWindow::UpdateProgress(int64_t downloaded, int64_t toDownload) {
  _downLoaded = downloaded;
  _toDownLoaded = toDownload;
  // A total below 1 counts as complete, which avoids a division by zero.
  const float share =
      toDownload < 1 ? 1 : static_cast<float>(downloaded) / static_cast<float>(toDownload);
  _downloadStatus->SetText(Utils::FormatBytes(downloaded, toDownload));
  _progressBar->SetValue(share);
  _progressText->SetText(Format("({0:F0}%)", share * 100));
}

void EventJoinMatchWindow::DownloadFinished() {
  _download->SetActive(false);
  if (_toDownLoaded < 1 || _downLoaded < _toDownLoaded) return;
  App::Get<GameEventsController>().PlainTextPrompt(LocalizationKey(DownloadedKey()).GetLocalized());
}
