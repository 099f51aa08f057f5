#pragma once

#include <string>

namespace engine {

// The calls that have led to the caller, the innermost first and one a line: "brakmor+0x1a2b3c".
// `llvm-symbolizer --obj=PROGRAM OFFSET` turns an offset into a function, a file and a line.
std::string StackTrace();

}  // namespace engine
