// Programs that colour the quads of the renderer. The values of a program's uniforms belong to the program:
// set once a frame, they hold for all nodes that use it.
#pragma once

#include "engine/Ref.h"

#include <map>
#include <string>

namespace engine {

/// How a picture mixes with what is behind it.
enum class BlendFactor : std::uint8_t
{
    Zero,
    One,
    SourceAlpha,
    OneMinusSourceAlpha,
    DestinationAlpha,
    OneMinusDestinationAlpha,
    SourceColor,
    DestinationColor,
    OneMinusSourceColor,
    OneMinusDestinationColor
};

struct Blend
{
    BlendFactor source = BlendFactor::SourceAlpha;
    BlendFactor destination = BlendFactor::OneMinusSourceAlpha;

    bool operator==(const Blend&) const = default;
    static Blend normal() { return {}; }
    static Blend additive() { return {BlendFactor::SourceAlpha, BlendFactor::One}; }
};

/// The source has only main(). It finds the picture as "sampler2D picture", its place there as "vec2 place"
/// and the node's colour as "vec4 color"; all colours, the result's too, come with their alpha multiplied in.
class ShaderProgram : public RefCounted
{
public:
    /// The built-in program for ordinary pictures.
    static ShaderProgram* standard();
    /// Built from a fragment file found through the search paths, and kept under the name. Null without the
    /// file.
    static ShaderProgram* load(const std::string& name, const std::string& fragmentFile);
    /// One that was loaded before, or null.
    static ShaderProgram* find(const std::string& name);

    ShaderProgram(std::string name, std::string fragmentSource);
    ~ShaderProgram() override;

    /// Holds until it is set anew. Harmless for a name that the program does not have.
    void setFloat(const std::string& uniform, float value) { m_floats[uniform] = value; }

    /// For the renderer: makes the program current. A broken one colours as the standard one does.
    void use(const float (&worldToScreen)[4]);

private:
    void link();

    std::string m_name;
    std::string m_fragmentSource;
    std::map<std::string, float> m_floats;
    bool m_linked = false;
    unsigned m_id = 0; // 0 before the first use, and for a broken program
};

} // namespace engine
