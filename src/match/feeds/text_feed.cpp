/*
 * Keeps a stack of timed text lines free of gaps. The line objects stay where they are; only texts
 * and remaining times move between them. AddLine fills the first free line, or pushes out the top
 * one if there is none. A line whose time is up clears itself and raises FadeEndEvent, upon which
 * the feed moves the lower ones up.
 */
#include "match/feeds/text_feed.h"

#include <ranges>

#include "engine/canvas/canvas_group.h"
#include "engine/canvas/layout/layout_group.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TextFeedLine);
REGISTER_COMPONENT(TextFeed);

void TextFeedLine::Wire(Wiring& w) { w.Needs<CanvasGroup>(); }

const std::string& TextFeedLine::Text() const { return _label->GetText(); }

void TextFeedLine::Show(std::string text, float time) {
  _label->SetText(std::move(text));
  _displayTime = time;
  SetActive(true);
  Fade();
}

void TextFeedLine::Continue(const TextFeedLine& other) {
  other._displayTime > 0 ? Show(other.Text(), other._displayTime) : Clear();
}

void TextFeedLine::Clear() {
  _label->SetText("");
  _displayTime = 0;
  SetActive(false);
}

void TextFeedLine::OnFrame() {
  if (_displayTime >= 0) {
    _displayTime -= Time::DeltaTime();
    return Fade();
  }
  // Clearing must come before the event, whose handler may fill this very line with the text from
  // below.
  Clear();
  FadeEndEvent.Raise(*this);
}

void TextFeedLine::Fade() {
  constexpr float kFadeSeconds = 0.4f;
  GetComponent<CanvasGroup>()->SetAlpha(_displayTime / kFadeSeconds);
}

void TextFeed::OnAssembled() {
  ui::Widget::OnAssembled();
  Object().SetLocalScale(Vector3(_scale));
  _lines.front()->Object().Parent()->GetComponent<LayoutGroup>()->SetChildAlignment(_alignment);
  for (const Ref<TextFeedLine>& line : _lines) {
    line->Clear();
    line->FadeEndEvent.Bind(this, &TextFeed::OnFadeEnd);
  }
}

void TextFeed::AddLine(std::string info) {
  auto free = std::ranges::find_if(_lines, [](const auto& line) { return !line->InUse(); });
  if (free == _lines.end()) {
    // Moving the others up overwrites the top line and frees the last one, which is where stepping
    // back from the end leads.
    CloseGap(0);
    --free;
  }
  (*free)->Show(std::move(info), kLineSeconds);
  HidePart();
}

void TextFeed::SetShortened(bool shortened) {
  _shortened = shortened;
  HidePart();
}

void TextFeed::HidePart() {
  if (!_shortened) return;
  for (const Ref<TextFeedLine>& line : _lines | std::views::drop(2)) line->Clear();
}

void TextFeed::OnFadeEnd(TextFeedLine& line) {
  CloseGap(std::ranges::find(_lines, Ref(&line)) - _lines.begin());
}

// Lines that were added in one frame also disappear in one frame, so the gap may be several lines
// high.
void TextFeed::CloseGap(size_t index) {
  // `index` marks the next place to fill while `below` skips lines whose time is up. With
  // remaining times 0, 0, 3, 4 and index 0, the lines with 3 and 4 move to places 0 and 1, and the
  // second loop clears the rest.
  for (size_t below = index + 1; below < _lines.size(); ++below) {
    if (_lines[below]->DisplayTime() > 0) _lines[index++]->Continue(*_lines[below]);
  }
  for (; index < _lines.size(); ++index) _lines[index]->Clear();
}
