/*
 * Recognises a JPEG by its first three bytes and declares its decoder.
 */
#pragma once

#include "engine/graphics/texture.h"

namespace engine {

inline bool IsJpeg(std::string_view bytes) { return bytes.starts_with("\xFF\xD8\xFF"); }
Expected<std::shared_ptr<Texture>> DecodeJpeg(std::string_view bytes);

}  // namespace engine
