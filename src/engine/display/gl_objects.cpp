/*
 * Wraps the OpenGL calls that the painters share: programs, indexed triangles, surfaces to draw
 * on, and blending. It works through OpenGL's bound state, so order counts: a program is used
 * before its uniforms are set, and triangles are uploaded before they are described. Binding a
 * surface turns the scissor test on and copying turns it off, so drawing after a copy starts with
 * a new `Bind`.
 */
#include "engine/display/gl_objects.h"

namespace engine::gl {
namespace {

void AttachShader(GLuint program, GLenum kind, const char* defines, const char* source) {
  // The version must come first in a shader, so the defines follow it, and they bring their own
  // line end.
  const char* parts[] = {"#version 300 es\nprecision highp float;\n", defines, source};
  const GLuint shader = glCreateShader(kind);
  glShaderSource(shader, std::size(parts), parts, nullptr);
  glCompileShader(shader);
  glAttachShader(program, shader);
  GLint compiled = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
  char problem[1024] = "";
  glGetShaderInfoLog(shader, sizeof problem, nullptr, problem);
  if (!compiled) Log::Error("A shader does not compile: {}", problem);
  // This only marks the shader, which lives on while it is attached to the program.
  glDeleteShader(shader);
}

void AttachStorage(GLuint renderbuffer, GLenum attachment, GLenum format, PixelRect size,
                   int samples) {
  glBindRenderbuffer(GL_RENDERBUFFER, renderbuffer);
  // A count of 0 gives plain storage, to match a texture beside it: the attachments of a
  // framebuffer need equal numbers of samples.
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, format, size.width,
                                   size.height);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, renderbuffer);
}

}  // namespace

Program& Program::Use() {
  if (!_id) {
    // The number stays set even if building fails, so the error is logged once and not at each
    // use.
    _id = glCreateProgram();
    AttachShader(_id, GL_VERTEX_SHADER, _defines.c_str(), _source.vertex);
    AttachShader(_id, GL_FRAGMENT_SHADER, _defines.c_str(), _source.fragment);
    glLinkProgram(_id);
    GLint linked = 0;
    glGetProgramiv(_id, GL_LINK_STATUS, &linked);
    char problem[1024] = "";
    glGetProgramInfoLog(_id, sizeof problem, nullptr, problem);
    if (!linked) Log::Error("A shader does not link: {}", problem);
  }
  glUseProgram(_id);
  return *this;
}

GLint Program::Location(const char* name) {
  const auto [entry, added] = _locations.try_emplace(name);
  // A name that the program lacks gives -1, which is remembered too, and setting it does nothing.
  if (added) entry->second = glGetUniformLocation(_id, name);
  return entry->second;
}

void Triangles::Upload(std::span<const std::byte> vertices, std::span<const uint32_t> indices) {
  const GLenum usage = _count == 0 ? GL_STATIC_DRAW : GL_DYNAMIC_DRAW;
  // Bound before the index buffer, because the array records that binding.
  glBindVertexArray(_array);
  glBindBuffer(GL_ARRAY_BUFFER, _vertices);
  glBufferData(GL_ARRAY_BUFFER, vertices.size(), vertices.data(), usage);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size_bytes(), indices.data(), usage);
  _count = indices.size();
}

void Triangles::Describe(Attribute attribute, int components, size_t stride, size_t offset) {
  glEnableVertexAttribArray(attribute);
  glVertexAttribPointer(attribute, components, attribute == kColor ? GL_UNSIGNED_BYTE : GL_FLOAT,
                        attribute == kColor, stride, reinterpret_cast<const void*>(offset));
}

void Triangles::Draw(size_t firstIndex, size_t count) const {
  glBindVertexArray(_array);
  // The offset counts bytes: a range from index 6 starts at byte 24.
  glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(firstIndex * sizeof(uint32_t)));
  glBindVertexArray(0);
}

Surface::Surface(int width, int height, Depth depth, int samples) : _width(width), _height(height) {
  // The storage below is attached to whichever framebuffer is bound, so this one must be bound
  // first.
  Bind(Area());
  if (samples > 1) {
    AttachStorage(_samples, GL_COLOR_ATTACHMENT0, GL_RGBA8, Area(), samples);
  } else {
    glBindTexture(GL_TEXTURE_2D, _picture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _picture, 0);
  }
  if (depth == Depth::With)
    AttachStorage(_depth, GL_DEPTH_STENCIL_ATTACHMENT, GL_DEPTH24_STENCIL8, Area(), samples);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
}

void Surface::Bind(PixelRect area) const {
  glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
  glViewport(area.x, area.y, area.width, area.height);
  glEnable(GL_SCISSOR_TEST);
  glScissor(area.x, area.y, area.width, area.height);
}

void Surface::CopyTo(PixelRect from, GLuint target, PixelRect to) const {
  // The scissor test would cut the copy to the area bound last.
  glDisable(GL_SCISSOR_TEST);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, _framebuffer);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target);
  glBlitFramebuffer(from.x, from.y, from.x + from.width, from.y + from.height, to.x, to.y,
                    to.x + to.width, to.y + to.height, GL_COLOR_BUFFER_BIT,
                    from == to ? GL_NEAREST : GL_LINEAR);
}

Texture Surface::Read() const {
  Texture picture(_width, _height);
  std::vector<uint8_t> bytes(picture.Bytes().size());
  glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
  // Works only with one sample a pixel; a multisampled surface must be copied to a plain one
  // first.
  glReadPixels(0, 0, _width, _height, GL_RGBA, GL_UNSIGNED_BYTE, bytes.data());
  picture.Write(Area(), bytes);
  return picture;
}

bool Fit(std::optional<Surface>& surface, int width, int height, Surface::Depth depth,
         int samples) {
  const PixelRect wanted{0, 0, std::max(width, 1), std::max(height, 1)};
  // Only the size is compared, so a surface keeps the depth and samples it was first made with. A
  // new one loses the old contents.
  if (surface && surface->Area() == wanted) return false;
  surface.emplace(wanted.width, wanted.height, depth, samples);
  return true;
}

// `Over` expects colours already multiplied by alpha: half-transparent red (0.5, 0, 0, 0.5) on
// white gives (1, 0.5, 0.5). `Add` leaves the alpha beneath as it was.
void SetBlend(Blend blend) {
  if (blend == Blend::Off) return glDisable(GL_BLEND);
  glEnable(GL_BLEND);
  if (blend == Blend::Over)
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  else
    glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
}

PixelRect ToPixels(const Rect& area) {
  const int x = RoundToInt(area.x), y = RoundToInt(area.y);
  // Rounds the edges and not the size, so that neighbours meet: from 0.4 with a width of 10.3 the
  // right edge is 10.7, thus 11, where the next area starts too.
  return {x, y, RoundToInt(area.Max().x) - x, RoundToInt(area.Max().y) - y};
}

}  // namespace engine::gl
