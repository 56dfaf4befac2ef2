// Programs that colour the quads of the renderer. The values of a program's uniforms belong to the program: set
// once a frame, they hold for all nodes that use it.
#pragma once

#include "engine/Ref.h"

#include <map>
#include <memory>
#include <string>

namespace engine {

/// How a picture mixes with what is behind it.
enum class BlendFactor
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

class ShaderProgram : public RefCounted
{
public:
    /// What the vertex shader hands on: texture coordinates and colour, or no colour (for batches).
    enum class Input
    {
        TextureAndColor,
        TextureOnly
    };

    /// The built-in program for ordinary pictures.
    static ShaderProgram* standard();
    /// Built from a fragment file found through the search paths, and kept under the name. Null if it fails.
    static ShaderProgram* load(const std::string& name, const std::string& fragmentFile,
                               Input input = Input::TextureAndColor);
    /// One that was loaded before, or null.
    static ShaderProgram* find(const std::string& name);
    static void clear();

    ShaderProgram(std::string fragmentSource, Input input);
    ~ShaderProgram() override;

    /// Holds until it is set anew. Harmless for a name that the program does not have.
    void setFloat(const std::string& uniform, float value);

private:
    friend class Renderer;
    struct Linked;

    std::string m_fragmentSource;
    Input m_input;
    std::map<std::string, float> m_floats;
    std::unique_ptr<Linked> m_linked; // made by the renderer at the first use
};

} // namespace engine
