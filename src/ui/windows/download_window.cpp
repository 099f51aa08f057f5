/*
 * Shows the progress of a download, starting from a reset in Show.
 */
#include "ui/windows/download_window.h"

#include "core/text/amount_texts.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(DownloadWindow);

void DownloadWindow::Wire(Wiring& w) {
  w.Needs<Image>();
  w.StartsHidden(_droneLoadTitleGo);
}

void DownloadWindow::Show() {
  Window::Show();
  // Ends the routine that the base method has just started for the opening.
  StopAll();
  UpdateProgress(0, 0);
}

void DownloadWindow::SetType(DownloadType type) {
  _tankLoadTitleGo->SetActive(type == DownloadType::Tank);
  _droneLoadTitleGo->SetActive(type == DownloadType::Drone);
}

void DownloadWindow::UpdateProgress(int64_t downloaded, int64_t toDownload) {
  _downloadStatus->SetText(Utils::FormatBytes(downloaded, toDownload));
  // A total below 1, as in Show, gives 1 instead of dividing by zero; 25 of 100 gives 0.25 thanks
  // to the cast.
  _progressBar->SetValue(toDownload < 1 ? 1 : static_cast<double>(downloaded) / toDownload);
}

void DownloadWindow::DownloadRequired(bool required) {
  GetComponent<Image>()->SetEnabled(required);
}
