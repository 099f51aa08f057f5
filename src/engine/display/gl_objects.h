// Owners of OpenGL's objects. They live and die while their context is the current one.
#pragma once

#include <GLES3/gl3.h>

#include <map>
#include <span>
#include <string>
#include <string_view>

#include "engine/graphics/texture.h"
#include "engine/math/rect.h"

namespace engine::gl {

template <void (*Generate)(GLsizei, GLuint*), void (*Delete)(GLsizei, const GLuint*)>
class Object {
 public:
  Object() { Generate(1, &_id); }
  Object(const Object&) = delete;
  ~Object() { Delete(1, &_id); }
  operator GLuint() const { return _id; }

 private:
  GLuint _id = 0;
};

using Buffer = Object<glGenBuffers, glDeleteBuffers>;
using Framebuffer = Object<glGenFramebuffers, glDeleteFramebuffers>;
using Image = Object<glGenTextures, glDeleteTextures>;
using Renderbuffer = Object<glGenRenderbuffers, glDeleteRenderbuffers>;
using VertexArray = Object<glGenVertexArrays, glDeleteVertexArrays>;

struct ShaderSource {
  const char *vertex, *fragment;
};

// Compiled at its first use, which spares the start what a run never shows.
class Program {
 public:
  explicit Program(ShaderSource source, std::string defines = "")
      : _source(source), _defines(std::move(defines)) {}
  Program(const Program&) = delete;
  ~Program() { glDeleteProgram(_id); }

  Program& Use();
  // The setters are for the program in use, and `name` is a literal. This one tells which texture
  // unit a sampler reads.
  void SetUnit(const char* name, int unit) { glUniform1i(Location(name), unit); }
  void Set(const char* name, float value) { glUniform1f(Location(name), value); }
  void Set(const char* name, Vector2 value) { glUniform2fv(Location(name), 1, &value.x); }
  void Set(const char* name, Vector3 value) { glUniform3fv(Location(name), 1, &value.x); }
  void Set(const char* name, Vector4 value) { glUniform4fv(Location(name), 1, &value.x); }
  void Set(const char* name, Color value) {
    Set(name, Vector4(value.r, value.g, value.b, value.a));
  }
  void Set(const char* name, const glm::mat3& value) {
    glUniformMatrix3fv(Location(name), 1, false, &value[0].x);
  }
  void Set(const char* name, const Matrix4& value) {
    glUniformMatrix4fv(Location(name), 1, false, &value[0].x);
  }

 private:
  GLint Location(const char* name);

  ShaderSource _source;
  std::string _defines;
  GLuint _id = 0;
  std::map<std::string_view, GLint> _locations;
};

// The numbers of the shaders' inputs.
enum Attribute { kPosition, kNormal, kUv, kColor };

class Triangles {
 public:
  // Leaves the buffers bound, for `Describe`.
  void Upload(std::span<const std::byte> vertices, std::span<const uint32_t> indices);
  // Colours are bytes, all else floats.
  static void Describe(Attribute attribute, int components, size_t stride, size_t offset);

  void Draw() const { Draw(0, _count); }
  void Draw(size_t firstIndex, size_t count) const;

 private:
  VertexArray _array;
  Buffer _vertices, _indices;
  size_t _count = 0;
};

// Something to draw on. With one sample a pixel, it is also a picture to draw with.
class Surface {
 public:
  enum class Depth { Without, With };

  // Transparent at first.
  Surface(int width, int height, Depth depth, int samples = 1);

  PixelRect Area() const { return {0, 0, _width, _height}; }
  GLuint Picture() const { return _picture; }
  // Drawing then goes to this area, and is cut to it.
  void Bind(PixelRect area) const;
  void CopyTo(PixelRect from, const Surface& target, PixelRect to) const {
    CopyTo(from, target._framebuffer, to);
  }
  void CopyToWindow() const { CopyTo(Area(), 0, Area()); }
  Texture Read() const;

 private:
  void CopyTo(PixelRect from, GLuint target, PixelRect to) const;

  int _width, _height;
  Framebuffer _framebuffer;
  Image _picture;
  Renderbuffer _samples, _depth;
};

// Makes the surface anew unless it has this size; tells whether it did.
bool Fit(std::optional<Surface>& surface, int width, int height, Surface::Depth depth,
         int samples = 1);

// Shaders give colours with their alpha multiplied in.
enum class Blend { Off, Over, Add };
void SetBlend(Blend blend);
// For shaders that make their own corners.
inline void DrawOverViewport() { glDrawArrays(GL_TRIANGLES, 0, 3); }

PixelRect ToPixels(const Rect& area);

}  // namespace engine::gl
