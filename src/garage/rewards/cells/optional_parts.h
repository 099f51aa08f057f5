// Steps on a part that a layout may have left out.
#pragma once

#include "engine/canvas/text/text.h"
#include "ui/fwd.h"

namespace Rewards {

template <class Part>
void ShowIfPresent(const Ref<Part>& part, bool shown) {
  if (part) part->SetActive(shown);
}

inline void WriteIfPresent(const Ref<Text>& label, std::string text) {
  if (label) label->SetText(std::move(text));
}

}  // namespace Rewards
