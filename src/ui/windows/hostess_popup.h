#pragma once

#include "engine/canvas/text/text.h"
#include "engine/loading/scenes.h"
#include "ui/screen_manager.h"
#include "ui/window.h"

enum class HostessOrientation { Left, Right };

// A message of the hostess at a given place. Her window belongs to the tutorial, which joins the
// two:
//   class HostessPopup final : public HostessPopupOf<HostessWindow> {};
// The base has `Setup(phase, timeExpand)` and a text `_message`.
template <std::derived_from<GameScreen::Window> HostessWindow>
class HostessPopupOf : public HostessWindow {
 public:
  using HostessOrientation = ::HostessOrientation;

  void ShowHostessPopup(HostessOrientation orientation, Vector2 pos, auto phase, bool mask = false,
                        float timeExpand = 0) {
    _content->SetAnchoredPosition(pos);
    _mask->SetActive(mask);
    const Vector3 scale{orientation == HostessOrientation::Right ? 1 : -1, 1, 1};
    _content->Object().SetLocalScale(scale);
    // All texts, those of the buttons too, are mirrored twice, so they stay readable.
    for (const Text* text : _content->Object().template GetComponentsInChildren<Text>())
      text->Object().SetLocalScale(scale);
    this->_message->Object().SetLocalScale(scale);  // It may not be part of `_content`.
    this->Setup(phase, timeExpand);
    if (auto* screens = GameScreen::ScreenManager::Instance())
      screens->AppendWindow(this);
    else
      this->Show();
  }

  void Back() override {
    if (!this->IsInvoking("Close")) this->Invoke("Close", 0.6f, [this] { Close(); });
  }

  void Close() {
    HostessWindow::Back();
    if (Service<Scenes>().Active().name == "TrainStation") this->SetActive(false);
  }

 private:
  Ref<SceneObject> _mask;
  Ref<RectTransform> _content;
  Ref<Text> _hosterssNameText;
  FIELDS_AND(HostessWindow, _mask, _content, _hosterssNameText)
};
