/*
 * Keeps shader programs by name and builds them for the renderer. Loading merely stores the
 * source; compiling and linking wait for the first use(), which also sends the stored uniform
 * values. A program that does not link gives way to the standard one.
 */
#include "engine/Shader.h"

#include "engine/Files.h"
#include "engine/Warnings.h"

#include <GLES2/gl2.h>

namespace engine {
namespace {

// The first two numbers of worldToScreen scale and the last two shift: with (0.01, 0.02, -1, -1)
// the point (100, 50) lands at (0, 0), the middle of the screen.
constexpr const char* kVertexSource = R"(
attribute vec2 a_position;
attribute vec4 a_color;
attribute vec2 a_place;
uniform vec4 worldToScreen;
varying vec4 color;
varying vec2 place;
void main()
{
    gl_Position = vec4(a_position * worldToScreen.xy + worldToScreen.zw, 0.0, 1.0);
    color = a_color;
    place = a_place;
}
)";

// Fragment shaders in OpenGL ES 2 have no default precision for floats, so one is set before the
// program's own source follows.
constexpr const char* kFragmentHead = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
uniform sampler2D picture;
varying vec4 color;
varying vec2 place;
#line 1
)";

constexpr const char* kStandardSource = "void main() { gl_FragColor = texture2D(picture, place) * color; }";

std::map<std::string, Ref<ShaderProgram>>& programs()
{
    static auto* programs =
        new std::map<std::string, Ref<ShaderProgram>>; // GL may be gone before statics are
    return *programs;
}

// Does not look at the result: a shader that fails to compile makes the link fail, which link()
// reports.
unsigned compile(GLenum kind, std::initializer_list<const char*> sources)
{
    const unsigned shader = glCreateShader(kind);
    glShaderSource(shader, static_cast<GLsizei>(sources.size()), sources.begin(), nullptr);
    glCompileShader(shader);
    return shader;
}

} // namespace

ShaderProgram* ShaderProgram::standard()
{
    Ref<ShaderProgram>& program = programs()[""];
    if (!program)
        program = make<ShaderProgram>("standard", kStandardSource);
    return program;
}

ShaderProgram* ShaderProgram::load(const std::string& name, const std::string& fragmentFile)
{
    // A known name wins over the file: loading it again with another file returns the first
    // program.
    if (ShaderProgram* known = find(name))
        return known;
    const std::string source = Files::read(fragmentFile);
    if (source.empty()) {
        warn("No shader file " + fragmentFile);
        return nullptr;
    }
    return programs()[name] = make<ShaderProgram>(name, source);
}

ShaderProgram* ShaderProgram::find(const std::string& name)
{
    const auto found = programs().find(name);
    return found == programs().end() ? nullptr : found->second.get();
}

ShaderProgram::ShaderProgram(std::string name, std::string fragmentSource)
    : m_name(std::move(name)), m_fragmentSource(std::move(fragmentSource))
{
}

ShaderProgram::~ShaderProgram()
{
    if (m_id != 0)
        glDeleteProgram(m_id);
}

void ShaderProgram::link()
{
    // Set before the outcome is known, so a broken program is not built again at each use.
    m_linked = true;
    m_id = glCreateProgram();
    for (const unsigned shader : {compile(GL_VERTEX_SHADER, {kVertexSource}),
                                  compile(GL_FRAGMENT_SHADER, {kFragmentHead, m_fragmentSource.c_str()})}) {
        glAttachShader(m_id, shader);
        // GL merely marks the shader for deletion while it is attached; it goes with the program.
        glDeleteShader(shader);
    }
    // Attribute numbers take effect at linking, so they must be bound before it.
    glBindAttribLocation(m_id, 0, "a_position");
    glBindAttribLocation(m_id, 1, "a_color");
    glBindAttribLocation(m_id, 2, "a_place");
    glLinkProgram(m_id);
    int linked = 0;
    glGetProgramiv(m_id, GL_LINK_STATUS, &linked);
    if (linked)
        return;
    char fault[500] = "";
    glGetProgramInfoLog(m_id, sizeof fault, nullptr, fault);
    warn("Broken shader " + m_name + ": " + fault);
    glDeleteProgram(std::exchange(m_id, 0));
}

void ShaderProgram::use(const float (&worldToScreen)[4])
{
    if (!m_linked)
        link();
    // The second condition keeps a broken standard program from calling itself without end.
    if (m_id == 0 && this != standard()) {
        standard()->use(worldToScreen);
        return;
    }
    glUseProgram(m_id);
    // Uniforms are written to the current program, hence after glUseProgram(). GL ignores the
    // location -1 of an unknown name.
    glUniform4fv(glGetUniformLocation(m_id, "worldToScreen"), 1, worldToScreen);
    for (const auto& [name, value] : m_floats)
        glUniform1f(glGetUniformLocation(m_id, name.c_str()), value);
}

} // namespace engine
