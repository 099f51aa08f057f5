#pragma once

#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// A percentage that fills in two seconds, with changing tips or running dots. A new indicator can
// continue at the percentage that the last one had reached.
class Waiting final : public ui::Widget {
 private:
  void Defaults() override;
  void OnCreated() override { ShowTip(); }
  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override { CancelAllInvokes(); }
  void OnDestroyed() override;

  void ShowTip();
  Routine RotateTips();
  void MoveDots();

  Ref<Text> _pointText, _point, _progressText;
  std::vector<std::string> _spotwait{"", ".", "..", "..."};
  std::vector<LocalizationKey> RotatingKey;
  LocalizationKey _waitingKey = "waiting.progress";
  Ref<SceneObject> _oldWaiting, _newWaiting;
  bool _isNew = true;
  float _size = 0;
  size_t _pointNum = 0;
  FIELDS(_pointText, _point, _progressText, _spotwait, RotatingKey, _waitingKey, _oldWaiting,
         _newWaiting, _isNew)
};

namespace App {

// Where one indicator leaves its progress for the next.
bool& NextWaitingInherit();
float& WaitRateofProgress();

}  // namespace App
