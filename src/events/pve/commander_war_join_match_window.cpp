#include "events/pve/commander_war_join_match_window.h"

#include "app/overlays/loading.h"
#include "core/text/amount_texts.h"
#include "data/tokens/commander_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CommanderWarJoinMatchWindow);

namespace {

constexpr float kLeastSeconds = 3, kFillSeconds = 12;

const LoadingMessageData* DrawTip() {
  static const Loading::MessageGroup kTips{.Messages = {{{.Message = "campaign.tip1"}, 0.3f},
                                                        {{.Message = "campaign.tip2"}, 0.3f},
                                                        {{.Message = "campaign.tip3"}, 0.2f},
                                                        {{.Message = "campaign.tip4"}, 0.2f}}};
  return Loading::GetMessage(kTips, Service<Random>().Range(0.0f, 1.0f));
}

}  // namespace

void CommanderWarJoinMatchWindow::Show() {
  IDownloadMapHandler::Show();
  _download->SetActive(false);
  const CommanderReplicaManager& campaigns = App::CommanderReplicaManager();
  const auto* stage = campaigns.GetStage(campaigns.CommanderId, campaigns.CommanderStageId);
  _stageText->SetText(
      stage ? LocalizationKey("campaign.stage").GetLocalized(stage->tier, stage->stage) : "");
  const auto commander = User::Profile::Data().CommanderDatas().Get(campaigns.CommanderId);
  _commander->SetSprite(commander ? commander->Thumbnail() : Asset<Sprite>());
  if (const LoadingMessageData* tip = DrawTip()) _tipsText->SetText(tip->Message.GetLocalized());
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
