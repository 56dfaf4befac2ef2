// An off-screen picture that nodes are drawn into. It looks as the nodes would look by themselves.
#pragma once

#include "engine/Framebuffer.h"
#include "engine/Texture.h"

#include <functional>
#include <memory>

namespace engine {

class Node;

class Canvas : public RefCounted
{
public:
    /// In points; the picture has whole pixels.
    explicit Canvas(Size size);
    ~Canvas() override;

    /// Empties the picture; draw() works until end(). False: this machine cannot draw.
    bool begin();
    /// At the node's own place, as if the canvas were its parent.
    void draw(Node* node);
    void end();

    /// For a new Picture. It outlives the canvas.
    Ref<Texture> texture() const { return m_texture; }
    Image image() const;

    enum class Format
    {
        Png,
        Jpeg
    };
    /// Writes into the writable folder. With a completion the file is complete when that runs; without one,
    /// when the call returns. False: refused.
    bool save(const std::string& fileName, Format format,
              std::function<void(const std::string& path)> done = {});

private:
    Ref<Texture> m_texture;
    std::unique_ptr<Framebuffer> m_framebuffer;
    bool m_drawing = false;
};

} // namespace engine
