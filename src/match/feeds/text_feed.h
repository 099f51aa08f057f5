// A short stack of timed lines, the oldest on top: the kill feed and the quick chat.
#pragma once

#include <string>
#include <vector>

#include "engine/canvas/geometry.h"
#include "ui/widget.h"

class TextFeedLine final : public ui::Widget {
 public:
  Event<TextFeedLine&> FadeEndEvent;

  const std::string& Text() const;
  bool InUse() const { return ActiveSelf(); }
  float DisplayTime() const { return _displayTime; }

  void Show(std::string text, float time);
  // Takes over the other line's text and remaining time.
  void Continue(const TextFeedLine& other);
  void Clear();

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void Fade();

  float _displayTime = 0;
  Ref<engine::Text> _label;
  FIELDS(_label)
};

class TextFeed final : public ui::Widget {
 public:
  static constexpr float kLineSeconds = 5;

  const std::vector<Ref<TextFeedLine>>& Lines() const { return _lines; }

  // The text may contain tags. If the feed is full, the oldest line is removed.
  void AddLine(std::string info);
  // While it is set, only two lines are kept: the respawn window needs the room.
  void SetShortened(bool shortened);
  void HidePart();

 private:
  void Defaults() override { _lines.resize(5); }
  void OnAssembled() override;
  void OnFadeEnd(TextFeedLine& line);
  void CloseGap(size_t index);

  bool _shortened = false;
  std::vector<Ref<TextFeedLine>> _lines;
  // Scales the font sizes in the lines' tags, which are written for a font of size 30.
  float _scale = 0.6f;
  Alignment _alignment = Alignment::UpperRight;
  FIELDS(_lines, _scale, _alignment)
};
