#include "events/pve/commander_war_join_match_window.h"

#include "core/text/amount_texts.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/toasts/game_events_controller.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CommanderWarJoinMatchWindow);

namespace {

constexpr int kTips = 4;
constexpr float kLeastSeconds = 3, kFillSeconds = 12;

}  // namespace

void CommanderWarJoinMatchWindow::Show() {
  IDownloadMapHandler::Show();
  _download->SetActive(false);
  const CommanderReplicaManager& campaigns = App::CommanderReplicaManager();
  const auto* stage = campaigns.GetStage(campaigns.CommanderId, campaigns.CommanderStageId);
  _stageText->SetText(
      stage ? LocalizationKey("campaign.stage").GetLocalized(stage->tier, stage->stage) : "");
  _commander->SetSprite(campaigns.ActiveEventPicture());
  _tipsText->SetText(
      LocalizationKey(fmt::format("campaign.tip{}", Service<Random>().Range(0, kTips) + 1))
          .GetLocalized());
  KillTweens(*slider);
  slider->SetFillAmount(0);
  TweenFill(*slider, 1, kFillSeconds);
  Start("Time", CountTime());
}

Routine CommanderWarJoinMatchWindow::CountTime() {
  for (_countTime = 0;; ++_countTime) {
    _timeText->SetText(fmt::format("{:02}", static_cast<int>(_countTime) % 60));
    co_await Seconds{1};
  }
}

Routine CommanderWarJoinMatchWindow::Wait() {
  co_await WaitWhile([this] { return _countTime < kLeastSeconds; });
}

void CommanderWarJoinMatchWindow::DownloadNeeded() {
  _download->SetActive(true);
  UpdateProgress(0, 0);
}

void CommanderWarJoinMatchWindow::UpdateProgress(int64_t downloaded, int64_t toDownload) {
  _downLoaded = downloaded;
  _toDownLoaded = toDownload;
  const float share =
      toDownload < 1 ? 1 : static_cast<float>(downloaded) / static_cast<float>(toDownload);
  _downloadStatus->SetText(Utils::FormatBytes(downloaded, toDownload));
  _progressBar->SetValue(share);
  _progressText->SetText(Format("({0:F0}%)", share * 100));
}

void CommanderWarJoinMatchWindow::DownloadFinished() {
  _download->SetActive(false);
  if (_toDownLoaded < 1 || _downLoaded < _toDownLoaded) return;
  App::Get<GameEventsController>().PlainTextPrompt(
      LocalizationKey("campaign.downloaded").GetLocalized());
}
